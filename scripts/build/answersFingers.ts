// Without it nothing shows that a tap on a card or a row was felt.
import { NodeTypes, type NodeTransform } from '@vue/compiler-core'
import { addAttribute, directiveOf, hasAttribute } from './attributes'

/** A `view` that hears taps shows that it is pressed. `hover-class="none"` keeps one still. */
export const answersFingers: NodeTransform = node => {
  if (node.type !== NodeTypes.ELEMENT || !/^(v-uni-)?view$/.test(node.tag)) return
  const hears = (event: string) => {
    const handler = directiveOf(node, 'on', event)?.exp
    return handler?.type === NodeTypes.SIMPLE_EXPRESSION && !!handler.content.trim()
  }
  // the kit's sheets hear every tap inside them
  if (!hears('click') || hears('transitionend') || hasAttribute(node, 'hover-class')) return
  const look = node.props.find(prop => prop.type === NodeTypes.ATTRIBUTE && prop.name === 'class')
  // a sheet's ground closes it, and does not blink
  if (look?.type === NodeTypes.ATTRIBUTE && /\binset-0\b/.test(look.value?.content ?? '')) return
  addAttribute(node, 'hover-class', 'pressed')
  addAttribute(node, 'hover-stay-time', '70')
}
