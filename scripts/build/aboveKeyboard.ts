// Changes the templates so that the phone's keyboard covers neither the lower part of the row in which the user types, nor the button of a
// sheet.
import { NodeTypes, type ElementNode, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, findDirective, hasAttribute } from './attributes'

/**
 * The room to leave between a field and the keyboard, in px. ROOM_IN_ROW is enough for the lower part of the field's row, ROOM_IN_SHEET
 * also for the button at the end of a sheet.
 */
const ROOM_IN_ROW = '16'
const ROOM_IN_SHEET = '72'

function leaveRoom(node: ElementNode, room: string) {
  if (!/^(v-uni-)?(input|textarea)$/.test(node.tag)) return
  if (!hasAttribute(node, 'cursor-spacing') && !hasAttribute(node, 'cursorSpacing'))
    addAttribute(node, 'cursor-spacing', room)
}
function eachElement(node: ElementNode, visit: (child: ElementNode) => void) {
  for (const child of node.children) {
    if (child.type !== NodeTypes.ELEMENT) continue
    visit(child)
    eachElement(child, visit)
  }
}

/** Whether the sheet ends with a button, which is its prop `action` or the content of its slot `bottom`. */
const hasButton = (sheet: ElementNode) =>
  hasAttribute(sheet, 'action') ||
  sheet.children.some(child => child.type === NodeTypes.ELEMENT && findDirective(child, 'slot', 'bottom'))

/**
 * Sets the attribute `cursor-spacing` of text fields. The phone moves a field above its keyboard and leaves this much room below the field.
 * The shared components for text fields can't know whether they are used in a sheet, so they always get the room that a sheet needs.
 */
export const keepFieldsAboveKeyboard: NodeTransform = (node, { filename }) => {
  if (node.type !== NodeTypes.ELEMENT) return
  if (node.tag === 'Sheet' && hasButton(node)) eachElement(node, field => leaveRoom(field, ROOM_IN_SHEET))
  leaveRoom(node, /components.fields./.test(filename) ? ROOM_IN_SHEET : ROOM_IN_ROW)
}
