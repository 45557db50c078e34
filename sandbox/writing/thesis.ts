// long texts that the AI writes for points
import {
  type WritingLog,
  generateArticle,
  getWritingTypeList,
  getWritingTypeLogList,
  retryGenerateArticle,
} from '@/api/writing/thesis'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, openAnswer, Refusal } from '../answers'
import { fileAbout } from '../library/texts'
import { spend } from '../studio/credits'
import { askJob, startJob } from '../longWork'
import { ownOf, ownOne, type Owned } from './owned'
import { world } from '../world'
import { ago } from '../clock'

type Row = Owned<WritingLog & { job?: number }>

const types = [
  '毕业论文 选题到结论，结构完整',
  '期刊论文 摘要、方法、讨论齐全',
  '开题报告 研究背景、意义与计划',
  '文献综述 梳理脉络，找出空白',
  '调研报告 数据说话，结论清楚',
  '实践报告 把做过的事写明白',
  '课程论文 紧扣题目，论证有据',
  '可行性研究报告 市场、技术、财务三方面论证',
  '心得体会 真情实感，不落俗套',
].map((line, index) => {
  const [title, intro] = line.split(' ') as [string, string]
  return { id: index + 1, title, intro, icon: `/files/thesis/app_icon${index + 1}.png` }
})
const row = (id: Id, fileName: string, daysAgo: number, more: Partial<Row> = {}): Row => ({
  id,
  userId: 1002,
  fileName,
  createTime: ago(daysAgo),
  status: 1,
  integral: 60,
  retryCount: 0,
  ossUrl: fileAbout(fileName),
  ...more,
})
const theses = world<{ types: typeof types; rows: Row[]; next: number }>(() => ({
  types,
  rows: [
    row(7601, '社区零售数字化转型研究', 0),
    row(7602, '短视频平台对中小商家获客的影响：以杭州市三个街区为例', 1, { integral: 120 }),
    row(7603, '县域物流配送优化', 2, { status: 2, retryCount: 3 }),
    row(7604, '非遗手工艺的线上传播', 3, { status: 2, retryCount: 2 }),
    row(7605, '小区停车难的协商机制', 5),
  ],
  next: 7701,
}))

openAnswer(getWritingTypeList, ({ query }) => theses.types.filter(({ title }) => title.includes(query ?? '')))
answer(generateArticle, ({ title, length }, { user }) => {
  const integral = length / 100
  if (!spend(user.userId, integral, 'AI论文')) return new Refusal(10018, '积分不足')
  const job = startJob(user.userId, 'thesis', () => null)
  const more = { status: 0, integral, ossUrl: '', userId: user.userId, job }
  theses.rows.unshift(row(theses.next++, title, 0, more))
})
/** Looking at the list moves what is being written on. */
function follow(row: Row) {
  const { state } = row.job === undefined ? { state: 'unknown' } : askJob(row.job, row.userId)
  if (state === 'done') Object.assign(row, { status: 1, ossUrl: fileAbout(row.fileName) })
  return row
}
answerPage(getWritingTypeLogList, (query, { user }) =>
  ownOf(theses.rows, user)
    .filter(({ fileName }) => fileName.includes(query.fileName))
    .map(follow),
)
answer(retryGenerateArticle, ({ id }, { user }) => {
  const found = ownOne(theses.rows, id, user)
  if (!found) return new Refusal(4004, '记录不存在')
  Object.assign(found, { status: 0, job: startJob(user.userId, 'thesis', () => null) })
})
