// Without it the phone's keyboard covers the button of a sheet and the rest of the row that one types in.
import { NodeTypes, type ElementNode, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, directiveOf, hasAttribute } from './attributes'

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

/** A sheet ends with a button: its `action`, or what stands in its slot `bottom`. */
const hasButton = (sheet: ElementNode) =>
  hasAttribute(sheet, 'action') ||
  sheet.children.some(child => child.type === NodeTypes.ELEMENT && directiveOf(child, 'slot', 'bottom'))

/** The phone moves a field just above its keyboard, and leaves as much room below the field as `cursor-spacing` says. The shared fields do not know whether they stand in a sheet. */
export const aboveKeyboard: NodeTransform = (node, { filename }) => {
  if (node.type !== NodeTypes.ELEMENT) return
  if (node.tag === 'Sheet' && hasButton(node)) eachElement(node, field => leaveRoom(field, SHEET))
  leaveRoom(node, /components.fields./.test(filename) ? SHEET : ROW)
}
