import {
  ElementTypes,
  NodeTypes,
  type ElementNode,
  type NodeTransform,
  type TemplateChildNode,
} from '@vue/compiler-core'

/** What the home shell is made of. */
const shell = /\/src\/(areas\/home|components\/(cards|pages|people|shopping))\//
/** What only the runtime's own component does for a `view`. */
const special = /^(hover-.+|hover[A-Z].*|animation|ref|change:.+)$/

const isPlain = ({ props }: ElementNode) =>
  props.every(prop => {
    if (prop.type === NodeTypes.ATTRIBUTE) return !special.test(prop.name)
    if (prop.name !== 'bind') return prop.name !== 'slot'
    return prop.arg?.type === NodeTypes.SIMPLE_EXPRESSION && prop.arg.isStatic && !special.test(prop.arg.content)
  })

/** Pieces inside a component are drawn again only when they change: that stays so. */
const holdsPieces = ({ children }: { children: TemplateChildNode[] }): boolean =>
  children.some(
    child => child.type === NodeTypes.ELEMENT && (!/^(uni-)?(view|text|image)$/.test(child.tag) || holdsPieces(child)),
  )

/**
 * In the browser each `view` is a component, and the home shell is made of two hundred: one that holds but text and pictures, and asks for
 * nothing special, is a plain element there. A page that brings a picker of the kit needs its own as they are: the wheels would lose their place.
 */
export const plainViews: NodeTransform = (node, { filename }) => {
  if (process.env.UNI_PLATFORM !== 'h5' || node.type !== NodeTypes.ELEMENT || node.tag !== 'view') return
  if (shell.test(filename) && isPlain(node) && !holdsPieces(node))
    Object.assign(node, { tag: 'uni-view', tagType: ElementTypes.ELEMENT })
}
