import { NodeTypes, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, hasAttribute } from './attributes'

/** The phone moves a field just above its keyboard; with some room below, one sees the whole row. */
export const aboveKeyboard: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT || !/^(v-uni-)?(input|textarea)$/.test(node.tag)) return
  if (!hasAttribute(node, 'cursor-spacing') && !hasAttribute(node, 'cursorSpacing'))
    addAttribute(node, 'cursor-spacing', '16')
}
