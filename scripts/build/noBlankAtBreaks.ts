// Without it a blank shows between Chinese words wherever the line of a template breaks.
import { NodeTypes, type NodeTransform } from '@vue/compiler-core'

export const noBlankAtBreaks: NodeTransform = (node, context) => {
  if (node.type !== NodeTypes.TEXT) return
  const { source } = node.loc
  if (!source.trim()) return void (source.includes('\n') && context.removeNode())
  if (/^\s*\n/.test(source)) node.content = node.content.trimStart()
  if (/\n\s*$/.test(source)) node.content = node.content.trimEnd()
}
