/** The sources of a PPT. `types` are the ways in which the PPT can be made from this source. */
export const sourceTabs = [
  { key: 'uploadFile', name: '上传文件', types: ['sumUp', 'originalText'] },
  { key: 'themeInput', name: '标题', types: ['autoGenerate'] },
  { key: 'contentInput', name: '内容', types: ['sumUp'] },
] as const

export const generateTypes = [
  { name: '智能总结生成', desc: '自动总结原文生成纲要内容', key: 'sumUp', icon: 'i-lucide-sparkles' },
  { name: '保留原文生成', desc: '根据原文纲要内容生成', key: 'originalText', icon: 'i-lucide-file-text' },
  { name: 'AI智能生成', desc: '根据标题AI生成PPT内容', key: 'autoGenerate', icon: 'i-lucide-wand-sparkles' },
] as const
export type PptGenerateType = (typeof generateTypes)[number]['key']

export interface PptSourceFile {
  name: string
  path: string
  /** The number of characters in the document. */
  fontCount: number
}
export const createEmptySourceFile = (): PptSourceFile => ({ name: '', path: '', fontCount: 0 })

export const themeSuggestion = ['年终总结', '读书报告', 'AIGC用户调研']

export const guideInfos = [
  {
    title: '生成PPT内容区别来源',
    content: [
      {
        title: '1.上传文档生成',
        desc: '根据用户上传自己文档，智能解析文档内文字内容，进行总结式或留原文式生成PPT纲要和内容。',
      },
      { title: '2.输入标题生成', desc: '用户只输入一个标题（主题），根据当前主题，AI自动生成PPT纲要和内容。' },
      {
        title: '3.输入内容生成',
        desc: '用户输入一段文本，根据此文本进行总结式、保留原文式。生成PPT纲要和内容。',
      },
    ],
  },
  {
    title: '总结式、保留原文式生成的区别',
    content: [
      { title: '总结式', desc: '自动拆分文档内容，进行内容总结和摘要提取，形成PPT纲要内容。' },
      {
        title: '保留原文式',
        desc: '自动解析文档结构：一级标题、二级标题、三级标题和正文内容，拆分生成PPT纲要和内容。',
      },
    ],
  },
]

/**
 * Whether a document is too short or too long for a PPT that keeps the document's own text. Then the app asks the user whether the AI
 * should summarise the text instead.
 */
export const isUnusualDocumentLength = (count: number) => count <= 200 || count >= 20000
