import { ElementTypes, NodeTypes, type NodeTransform } from '@vue/compiler-core'

/** What only the runtime's own component does for a `view`. */
const special = /^(hover-.+|hover[A-Z].*|animation|ref|change:.+)$/

/**
 * In the browser each `view` is a component, and a screen is made of hundreds: one that asks for nothing special is a plain element.
 * The root of a component that takes a `hover-class` from its hosts has one of its own.
 */
export const plainViews: NodeTransform = node => {
  if (process.env.UNI_PLATFORM !== 'h5' || node.type !== NodeTypes.ELEMENT || node.tag !== 'view') return
  const plain = node.props.every(prop => {
    if (prop.type === NodeTypes.ATTRIBUTE) return !special.test(prop.name)
    if (prop.name !== 'bind') return prop.name !== 'slot'
    return prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION && prop.arg.isStatic && !special.test(prop.arg.content)
  })
  if (plain) Object.assign(node, { tag: 'uni-view', tagType: ElementTypes.ELEMENT })
}
