import { NodeTypes, type ElementNode, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, hasAttribute } from './attributes'

/** In px: the rest of its row; in a sheet, the button that ends it. */
const ROW = '16'
const SHEET = '72'

function leaveRoom(node: ElementNode, room: string) {
  if (!/^(v-uni-)?(input|textarea)$/.test(node.tag)) return
  if (!hasAttribute(node, 'cursor-spacing') && !hasAttribute(node, 'cursorSpacing'))
    addAttribute(node, 'cursor-spacing', room)
}
function eachElement(node: ElementNode, see: (child: ElementNode) => void) {
  for (const child of node.children) {
    if (child.type !== NodeTypes.ELEMENT) continue
    see(child)
    eachElement(child, see)
  }
}

/** The phone moves a field just above its keyboard: here with some of what lies below it. */
export const aboveKeyboard: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT) return
  if (node.tag === 'Sheet' && hasAttribute(node, 'action')) eachElement(node, field => leaveRoom(field, SHEET))
  leaveRoom(node, ROW)
}
