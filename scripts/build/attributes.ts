import { NodeTypes, type DirectiveNode, type ElementNode } from '@vue/compiler-core'

/**
 * Finds a directive of an element in a template by its name and its argument: "on" and "click" for `v-on:click`, "slot" and "bottom" for
 * `v-slot:bottom`.
 */
export const findDirective = ({ props }: ElementNode, name: string, argument: string) =>
  props.find(
    (prop): prop is DirectiveNode =>
      prop.type === NodeTypes.DIRECTIVE &&
      prop.name === name &&
      prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION &&
      prop.arg.content === argument,
  )

/** Whether an element in a template has this attribute, as `src="…"` or as `:src="…"`. */
export const hasAttribute = (node: ElementNode, name: string) =>
  !!findDirective(node, 'bind', name) ||
  node.props.some(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === name)

export const addAttribute = ({ props, loc }: ElementNode, name: string, content: string) =>
  props.push({ type: NodeTypes.ATTRIBUTE, name, nameLoc: loc, value: { type: NodeTypes.TEXT, content, loc }, loc })
