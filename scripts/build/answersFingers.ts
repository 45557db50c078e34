// Without it nothing shows that a tap on a card or a row was felt.
import { NodeTypes, type ElementNode, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, directiveOf, hasAttribute } from './attributes'

/** On a computer the pointer becomes a hand over all that shows that it is pressed: in the browser that stands in its attribute `hand`. */
function takesHand({ props }: ElementNode) {
  if (process.env.UNI_PLATFORM !== 'h5') return
  for (const prop of [...props]) {
    if (prop.type === NodeTypes.ATTRIBUTE && prop.name === 'hover-class') props.push({ ...prop, name: 'hand' })
    else if (
      prop.type === NodeTypes.DIRECTIVE &&
      prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION &&
      prop.arg.content === 'hover-class'
    )
      props.push({ ...prop, arg: { ...prop.arg, content: 'hand' } })
  }
}

/** A `view` that hears taps shows that it is pressed. `hover-class="none"` keeps one still. */
export const answersFingers: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT) return
  // here a long press of the mouse is no click
  if (process.env.UNI_PLATFORM === 'h5' && directiveOf(node, 'on', 'longpress')) addAttribute(node, 'data-hold', '')
  if (/^(v-uni-)?view$/.test(node.tag)) {
    addHover(node)
    takesHand(node)
  } else if (process.env.UNI_PLATFORM === 'h5' && hears(node, 'click') && !hasAttribute(node, 'hover-class')) {
    addAttribute(node, 'hand', 'pressed') // a text, a picture, or a piece whose outermost element hears it
  }
}
function hears(node: ElementNode, event: string) {
  const handler = directiveOf(node, 'on', event)?.exp
  return handler?.type === NodeTypes.SIMPLE_EXPRESSION && !/^(noop)?$/.test(handler.content.trim()) // `noop` only stops a tap
}
function addHover(node: ElementNode) {
  // the kit's sheets hear every tap inside them
  if (!hears(node, 'click') || hears(node, 'transitionend') || hasAttribute(node, 'hover-class')) return
  const look = node.props.find(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === 'class')
  // a sheet's ground closes it, and does not blink
  if (look?.type === NodeTypes.ATTRIBUTE && /\binset-0\b/.test(look.value?.content ?? '')) return
  addAttribute(node, 'hover-class', 'pressed')
  addAttribute(node, 'hover-stay-time', '70')
}
