// presentations that the AI makes of a document, a title or a text
import {
  type PptRecord,
  buildByContent,
  buildOriginPPT,
  buildPPT,
  checkContent,
  createPPTTask,
  deletePPTRecord,
  findAIDesignMaterialListByStyle,
  findAIDesignStyleList,
  findBuildInfo,
  findMaterialListByStyle,
  findStyleList,
  getBuildPPTLogList,
  getDocxFontCount,
  getPPTLogById,
  repeatAIDesignPPTByAIText,
  repeatPPTByAIText,
  repeatPPTByOriginText,
} from '@/api/writing/ppt'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, pageOf, Refusal, type Caller } from '../answers'
import { objects } from '../files'
import { askJob, startJob } from '../longWork'
import { answerDelete, ownOf, ownOne, type Owned } from './owned'
import { world } from '../world'
import { ago } from '../clock'

/** `text`: what it was made from; `made`: how often. */
type Row = Owned<PptRecord & { text: string; made: number; job?: number }>

const ready = (id: Id) => ({
  status: 3,
  progress_num: 100,
  pptx_url: `/files/ppt/made/${id}-1.pptx`,
  cover_img: `/files/slides/${id}.svg`,
})
const newRow = (id: Id, record_name: string, build_type: number, daysAgo = 0, more: Partial<Row> = {}): Row => ({
  id,
  userId: 1002,
  record_name,
  build_type,
  create_time: ago(daysAgo),
  ...ready(id),
  docx_url: '/files/word/sample.docx',
  text: '',
  made: 1,
  ...more,
})
const failed = { status: 4, progress_num: 60, pptx_url: '', cover_img: '' }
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
export const presentations = world<{ rows: Row[]; next: number }>(() => ({ rows: rows(), next: 8901 }))

const mine = (id: Id, { user }: Caller) => ownOne(presentations.rows, id, user)

function start(name: string, build_type: number, { user }: Caller, more: Partial<Row> = {}) {
  const id = presentations.next++
  const job = startJob(user.userId, 'ppt', () => null)
  const begun = { status: 2, progress_num: 5, pptx_url: '', cover_img: '' }
  presentations.rows.unshift(newRow(id, name, build_type, 0, { ...begun, ...more, job, userId: user.userId }))
  return id
}
answer(buildPPT, ({ name, url }, caller) => start(name, 1, caller, { docx_url: url }))
answer(buildOriginPPT, ({ name, url }, caller) => start(name, 3, caller, { docx_url: url }))
answer(buildByContent, ({ content }, caller) => start(content.slice(0, 12), 4, caller, { text: content }))
answer(createPPTTask, ({ title }, caller) => start(title, 2, caller))

/** A question moves a running record on. */
function follow(row: Row) {
  if (row.job === undefined) return row
  const { state } = askJob(row.job, row.userId)
  if (state === 'running') row.progress_num = Math.min(95, row.progress_num + 35)
  else Object.assign(row, { job: undefined }, ready(row.id))
  return row
}
const missing = new Refusal(4004, '记录不存在')
answer(getPPTLogById, ({ id }, caller) => {
  const row = mine(id, caller)
  return row ? follow(row) : missing
})
answerPage(getBuildPPTLogList, (_, { user }) => ownOf(presentations.rows, user))
answer(findBuildInfo, ({ id }, caller) => ({ origin_content: mine(id, caller)?.text ?? '' }))
answerDelete(deletePPTRecord, () => presentations.rows)
for (const repeat of [repeatPPTByAIText, repeatPPTByOriginText, repeatAIDesignPPTByAIText])
  answer(repeat, ({ record_id, template_id }, caller) => {
    const row = mine(record_id, caller)
    if (!row) return missing
    row.made++
    row.pptx_url = `/files/ppt/made/${row.id}-${row.made}.pptx`
    row.cover_img = `/files/slides/${template_id}.svg`
    const { pptx_url, cover_img, status } = row
    return { pptx_url, cover_img, status }
  })

answer(getDocxFontCount, ({ url }) => {
  const file = objects.get(decodeURIComponent(url.split('/oss/')[1] ?? ''))
  return file ? file.bytes.toString().length : new Refusal(4004, '文档不存在')
})
answer(checkContent, ({ text }) => (text.includes('违禁') ? [{ type: 11, msg: '', hits: [{ words: ['违禁'] }] }] : []))

const STYLES = ['[商务]', '[简约]', '[教育]', '[党政]', '[科技]', '[节日]']
const COUNTS = [14, 6, 3, 0, 8, 2]
const styles = (from: number) => STYLES.map((style, index) => ({ id: from + index, style, count: COUNTS[index]! }))
const templates = (from: number) =>
  COUNTS.flatMap((count, style) =>
    Array.from({ length: count }, (_, index) => ({ style, id: from + style * 20 + index })),
  )
const show = ({ id }: { id: number }) => ({ id, url: `/files/slides/${id}.svg` })
answer(findStyleList, () => styles(1))
answer(findAIDesignStyleList, () => styles(101))
answerPage(findMaterialListByStyle, query =>
  templates(3000)
    .filter(({ style }) => !query.style || STYLES[style] === query.style)
    .map(show),
)
answer(findAIDesignMaterialListByStyle, ({ style_id, page, page_size: limit }) =>
  pageOf(
    templates(5000)
      .filter(({ style }) => !Number(style_id) || style === style_id! - 101)
      .map(show),
    { page, limit },
  ),
)
