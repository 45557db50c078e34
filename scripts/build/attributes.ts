import { NodeTypes, type DirectiveNode, type ElementNode } from '@vue/compiler-core'

/** What stands behind `v-bind:src`, `v-on:click` or `v-slot:bottom`, by both names. */
export const directiveOf = ({ props }: ElementNode, name: string, argument: string) =>
  props.find(
    (prop): prop is DirectiveNode =>
      prop.type === NodeTypes.DIRECTIVE &&
      prop.name === name &&
      prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION &&
      prop.arg.content === argument,
  )

/** Whether an element of a template has this attribute, bound or not. */
export const hasAttribute = (node: ElementNode, name: string) =>
  !!directiveOf(node, 'bind', name) || node.props.some(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === name)

export const addAttribute = ({ props, loc }: ElementNode, name: string, content: string) =>
  props.push({ type: NodeTypes.ATTRIBUTE, name, nameLoc: loc, value: { type: NodeTypes.TEXT, content, loc }, loc })
