// Presentations that the AI makes from a document, a title or a text.
import * as calls from '@/api/writing/ppt'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, pageOf, Refusal, type RequestSender } from '../answers'
import { writeLinesAbout } from '../library/texts'
import { storeDocument, linesOfFile, requireReadableLines } from '../library/wordFiles'
import { pollJob, startJob } from '../backgroundJobs'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { createSandboxData } from '../sandboxData'
import { ago } from '../clock'

/** `text` is the text from which the slides are made, `template` the id of their design. */
type Row = OwnedRow<calls.PptRecord & { text: string; template: number; job?: number }>

const newRow = (id: number, record_name: string, build_type: number, daysAgo = 0, more: Partial<Row> = {}): Row => ({
  id,
  userId: 1002,
  record_name,
  build_type,
  create_time: ago(daysAgo),
  status: calls.PptStatus.done,
  progress_num: 100,
  pptx_url: '',
  cover_img: '',
  docx_url: `/files/word/${record_name}.docx`,
  text: '',
  template: id,
  ...more,
})
const failed = { status: calls.PptStatus.failed, progress_num: 60 }
const rows = (): Row[] => [
  newRow(8801, '第三季度经营分析', 1),
  newRow(8802, '新员工入职培训：制度、流程与常用工具一次讲清楚', 2, 1),
  newRow(8803, '年终总结', 2, 2, failed),
  newRow(8804, '七月客流分析', 4, 2, { ...failed, text: '门店七月客流同比增长两成，新客主要来自周边社区。' }),
  newRow(8805, '供应商合作方案', 3, 4),
  newRow(8806, '安全生产责任书', 3, 5, failed),
  newRow(8807, '读书报告', 5, 9),
  newRow(8808, '社区活动策划', 4, 12),
  newRow(8809, '客户拜访纪要', 1, 20),
  newRow(8810, '产品发布会议程', 2, 31),
]
export const presentations = createSandboxData<{ rows: Row[]; next: number }>(() => ({ rows: rows(), next: 8901 }))

const ownPresentation = (id: Id, { user }: RequestSender) => findOwnRow(presentations.rows, id, user)

/** Starts to make a presentation. If the user has chosen no template, the platform chooses one. */
function start(
  name: string,
  build_type: number,
  template: Id | null,
  { user }: RequestSender,
  more: Partial<Row> = {},
) {
  const id = presentations.next++
  const job = startJob(user.userId, 'ppt', () => null)
  const runningFields = { status: calls.PptStatus.running, progress_num: 5, template: Number(template ?? id) }
  presentations.rows.unshift(newRow(id, name, build_type, 0, { ...runningFields, ...more, job, userId: user.userId }))
  return id
}
answer(calls.buildPPT, ({ name, url, template_id }, caller) => start(name, 1, template_id, caller, { docx_url: url }))
answer(calls.buildOriginPPT, ({ name, url, template_id }, caller) =>
  start(name, 3, template_id, caller, { docx_url: url }),
)
answer(calls.buildByContent, ({ content, template_id }, caller) =>
  start(content.slice(0, 12), 4, template_id, caller, { text: content }),
)
answer(calls.createPPTTask, ({ title, template_id }, caller) => start(title, 2, template_id, caller))

/**
 * The text of the slides. It comes from the document or the text that the user has sent; if there is none, it is a sample text about the
 * title. Unless the user wants the whole document, each paragraph is cut to three sentences.
 */
function linesOf({ record_name, build_type, docx_url = '', text }: Row) {
  const sourceLines = text ? text.split('\n') : build_type === calls.PptSource.title ? [] : linesOfFile(docx_url)
  const lines = sourceLines.length ? sourceLines : writeLinesAbout(record_name)
  const isWhole = build_type === calls.PptSource.documentText
  return [
    record_name.replace(/\.docx?$/i, ''),
    ...lines.map(line => (isWhole ? line : line.replace(/^((?:.+?[。；！？]){3}).*/, '$1'))),
  ]
}
/** Creates the file of a finished presentation. */
function withFile(row: Row) {
  if (row.status === calls.PptStatus.done && !row.pptx_url) {
    row.pptx_url = storeDocument('pptx', linesOf(row), row.template)
    row.cover_img = `/files/slides/${row.template}-${encodeURIComponent(row.record_name)}.svg`
  }
  return row
}
/** Updates the progress of a presentation that the AI is still making. The progress grows each time the app requests the presentation. */
function updateProgress(row: Row) {
  if (row.job === undefined) return withFile(row)
  if (pollJob(row.job, row.userId).state === 'running') row.progress_num = Math.min(95, row.progress_num + 35)
  else Object.assign(row, { job: undefined, status: calls.PptStatus.done, progress_num: 100 })
  return withFile(row)
}
const NOT_FOUND = new Refusal(4004, '记录不存在')
answer(calls.getPPTLogById, ({ id }, caller) => updateProgress(requireFound(ownPresentation(id, caller), NOT_FOUND)))
answerPage(calls.getBuildPPTLogList, (_, { user }) => ownRows(presentations.rows, user).map(withFile))
answer(calls.findBuildInfo, ({ id }, caller) => ({ origin_content: ownPresentation(id, caller)?.text ?? '' }))
answerDeleteRequest(calls.deletePPTRecord, () => presentations.rows)
for (const repeat of [calls.repeatPPTByAIText, calls.repeatPPTByOriginText, calls.repeatAIDesignPPTByAIText])
  answer(repeat, ({ record_id, template_id }, caller) => {
    const row = requireFound(ownPresentation(record_id, caller), NOT_FOUND)
    Object.assign(row, { template: Number(template_id), pptx_url: '' })
    const { pptx_url, cover_img, status } = withFile(row)
    return { pptx_url, cover_img, status }
  })

answer(calls.getDocxFontCount, ({ url }) => requireReadableLines(linesOfFile(url)).join('').length)
answer(calls.checkContent, ({ text }) =>
  text.includes('违禁') ? [{ type: 11, msg: '', hits: [{ words: ['违禁'] }] }] : [],
)

const STYLES = ['[商务]', '[简约]', '[教育]', '[党政]', '[科技]', '[节日]']
const COUNTS = [14, 6, 3, 0, 8, 2]
const styles = (from: number) => STYLES.map((style, index) => ({ id: from + index, style, count: COUNTS[index]! }))
const templates = (from: number) =>
  COUNTS.flatMap((count, style) =>
    Array.from({ length: count }, (_, index) => ({ style, id: from + style * 20 + index })),
  )
const templateRow = ({ id }: { id: number }) => ({ id, url: `/files/slides/${id}.svg` })
answer(calls.findStyleList, () => styles(1))
answer(calls.findAIDesignStyleList, () => styles(101))
answerPage(calls.findMaterialListByStyle, query =>
  templates(3000)
    .filter(({ style }) => !query.style || STYLES[style] === query.style)
    .map(templateRow),
)
answer(calls.findAIDesignMaterialListByStyle, ({ style_id, page, page_size: limit }) =>
  pageOf(
    templates(5000)
      .filter(({ style }) => !Number(style_id) || style === style_id! - 101)
      .map(templateRow),
    { page, limit },
  ),
)
