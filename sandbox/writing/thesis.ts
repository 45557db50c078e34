// Theses and other long texts, which the AI writes for points.
import * as calls from '@/api/writing/thesis'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, answerPublicly, Refusal, matchesSearch } from '../answers'
import { writePaperAbout } from '../library/texts'
import { storeWordFile } from '../library/wordFiles'
import { spendPoints } from '../studio/credits'
import { pollJob, startJob } from '../backgroundJobs'
import { ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { parseTable, createSandboxData } from '../sandboxData'
import { ago } from '../clock'

/**
 * Offers kinds of long texts, takes orders for them against points and hands out the finished Word
 * files. An order spends the points, starts a job and puts a row that remembers this job at the
 * head of `rows`. Reading the log is what moves a row on: it polls the job and stores the file
 * once the text is done. A retry gives the same row a new job, which the next reading of the log
 * picks up.
 */
type Row = OwnedRow<calls.WritingLog & { type: number; integral: number; job?: number }>

/** The columns: title, description, chapters, icon. */
const genres = parseTable(`
毕业论文|选题到结论，结构完整|绪论 文献综述 现状分析 主要问题 对策建议 结论|GraduationCap
期刊论文|摘要、方法、讨论齐全|摘要 研究方法 结果 讨论 结论|Newspaper
开题报告|研究背景、意义与计划|研究背景 研究意义 研究内容 研究计划|Flag
文献综述|梳理脉络，找出空白|研究脉络 主要观点 研究空白 展望|LibraryBig
调研报告|数据说话，结论清楚|调研概况 数据分析 主要问题 结论与建议|ChartColumn
实践报告|把做过的事写明白|实践概况 实践过程 收获 不足与改进|Footprints
课程论文|紧扣题目，论证有据|问题的提出 分析论证 结论|NotebookPen
可行性研究报告|市场、技术、财务三方面论证|项目概况 市场分析 技术方案 财务测算 结论|ClipboardCheck
心得体会|真情实感，不落俗套|缘起 经历 体会 今后的打算|Lightbulb`)
/**
 * The id is the position in `genres` plus one, and `updateProgress` finds the chapters by it: type
 * 3 reads `genres[2]`. Moving a line in the table would change the type of existing rows.
 */
const types = genres.map(([title, intro, , icon], index) => ({
  id: index + 1,
  title: title!,
  intro: intro!,
  icon: `/files/thesis/app${index + 1}-${icon}.png`,
}))
/**
 * `more` is spread last and overrides the defaults. Orders must pass their own `userId`, or the
 * row would belong to user 1002.
 */
const row = (id: Id, fileName: string, daysAgo: number, more: Partial<Row> = {}): Row => ({
  id,
  userId: 1002,
  fileName,
  createTime: ago(daysAgo),
  status: 1,
  integral: 60,
  retryCount: 0,
  ossUrl: '',
  type: 1,
  ...more,
})
const theses = createSandboxData<{ types: typeof types; rows: Row[]; next: number }>(() => ({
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

answerPublicly(calls.getWritingTypeList, ({ query }) =>
  theses.types.filter(({ title, intro }) => matchesSearch(query, title, intro)),
)
answer(calls.generateArticle, ({ id, title, length }, { user }) => {
  // A point pays for 100 units of length, so a length of 6000 costs 60. `updateProgress`
  // multiplies by 100 again to get the ordered length back.
  const integral = length / 100
  // Paying comes first, so a refused order leaves neither a job nor a row.
  if (!spendPoints(user.userId, integral, 'AI论文')) return new Refusal(10018, '积分不足')
  const job = startJob(user.userId, 'thesis', () => null)
  const more = { status: 0, type: Number(id), integral, userId: user.userId, job }
  // The log isn't sorted later, so new rows must go to the front.
  theses.rows.unshift(row(theses.next++, title, 0, more))
})
/** A text that is being written makes progress each time the user opens the list. */
function updateProgress(row: Row) {
  // Sample rows have no job and keep the status they were given.
  const { state } = row.job === undefined ? { state: 'unknown' } : pollJob(row.job, row.userId)
  if (state === 'done') row.status = calls.WritingStatus.done
  // Tested apart from the job's state, so that finished rows without a job get a file too. `||=`
  // stores it only once, and later readings reuse the path.
  if (row.status === calls.WritingStatus.done) {
    const chapters = genres[row.type - 1]![2]!.split(' ')
    row.ossUrl ||= storeWordFile([row.fileName, ...writePaperAbout(row.fileName, chapters, row.integral * 100)])
  }
  return row
}
answerPage(calls.getWritingTypeLogList, (query, { user }) =>
  ownRows(theses.rows, user)
    .filter(({ fileName }) => matchesSearch(query.fileName, fileName))
    .map(updateProgress),
)
answer(calls.retryGenerateArticle, ({ id }, { user }) => {
  const found = requireFound(findOwnRow(theses.rows, id, user), '记录不存在', 4004)
  // A retry spends no points. The row keeps its `integral`, and with it the length of the text.
  Object.assign(found, { status: 0, job: startJob(user.userId, 'thesis', () => null) })
})
