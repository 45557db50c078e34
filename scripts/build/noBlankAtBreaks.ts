import { NodeTypes, type NodeTransform } from '@vue/compiler-core'

/** Chinese has no blanks between words: where a template's line breaks beside a text, nothing shows. */
export const noBlankAtBreaks: NodeTransform = (node, context) => {
  if (node.type !== NodeTypes.TEXT) return
  const { source } = node.loc
  if (!source.trim()) return void (source.includes('\n') && context.removeNode())
  if (/^\s*\n/.test(source)) node.content = node.content.trimStart()
  if (/\n\s*$/.test(source)) node.content = node.content.trimEnd()
}
