// Changes the templates so that a card or a row looks pressed while the user taps it. Otherwise he can't see that the app has noticed his
// tap.
import { NodeTypes, type ElementNode, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, findDirective, hasAttribute } from './attributes'

/**
 * For the browser on a computer: copies `hover-class` into the attribute `hand`. The mouse pointer becomes a hand over elements with this
 * attribute.
 */
function addHandPointer({ props }: ElementNode) {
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

/** Makes each `view` with a tap listener look pressed during a tap. `hover-class="none"` prevents that. */
export const showPressedState: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT) return
  // In the browser, a long press with the mouse would also count as a click. src/platform/computer.web.ts prevents that on elements with
  // this attribute, also on the simulated phone.
  if (findDirective(node, 'on', 'longpress')) addAttribute(node, 'data-hold', '')
  if (/^(v-uni-)?view$/.test(node.tag)) {
    addHover(node)
    addHandPointer(node)
  } else if (process.env.UNI_PLATFORM === 'h5' && hasListener(node, 'click') && !hasAttribute(node, 'hover-class')) {
    addAttribute(node, 'hand', 'pressed') // A text, a picture or a component that reacts to clicks: the mouse pointer becomes a hand over it, too.
  }
}
function hasListener(node: ElementNode, event: string) {
  const handler = findDirective(node, 'on', event)?.exp
  return handler?.type === NodeTypes.SIMPLE_EXPRESSION && !/^(noop)?$/.test(handler.content.trim()) // the listener `noop` does nothing: it only prevents the tap from reaching the elements around
}
function addHover(node: ElementNode) {
  // Elements that listen to `transitionend` are the sheets of the UI kit. They get every tap on their content, so they would look pressed
  // all the time.
  if (!hasListener(node, 'click') || hasListener(node, 'transitionend') || hasAttribute(node, 'hover-class')) return
  const classAttribute = node.props.find(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === 'class')
  // An element with the class `inset-0` is the dark background behind a sheet. A tap on it closes the sheet, and shouldn't flash.
  if (classAttribute?.type === NodeTypes.ATTRIBUTE && /\binset-0\b/.test(classAttribute.value?.content ?? '')) return
  addAttribute(node, 'hover-class', 'pressed')
  addAttribute(node, 'hover-stay-time', '70')
}
