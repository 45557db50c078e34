import { NodeTypes, type ElementNode } from '@vue/compiler-core'

/** Whether an element of a template has this attribute, bound or not. */
export const hasAttribute = ({ props }: ElementNode, name: string) =>
  props.some(prop =>
    prop.type === NodeTypes.ATTRIBUTE
      ? prop.name === name
      : prop.name === 'bind' && prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION && prop.arg.content === name,
  )

export const addAttribute = ({ props, loc }: ElementNode, name: string, content: string) =>
  props.push({ type: NodeTypes.ATTRIBUTE, name, nameLoc: loc, value: { type: NodeTypes.TEXT, content, loc }, loc })
