// Removes the spaces at the line breaks of templates. Otherwise a space appears between two Chinese words wherever a line of a template
// ends between them.
import { NodeTypes, type NodeTransform } from '@vue/compiler-core'

export const removeSpacesAtLineBreaks: NodeTransform = (node, context) => {
  if (node.type !== NodeTypes.TEXT) return
  const { source } = node.loc
  if (!source.trim()) return void (source.includes('\n') && context.removeNode())
  if (/^\s*\n/.test(source)) node.content = node.content.trimStart()
  if (/\n\s*$/.test(source)) node.content = node.content.trimEnd()
}
