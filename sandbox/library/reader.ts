// documents of the information base as their readers see them: hearts and stars, comments, summaries, what a download costs
import { portraitOf } from '../accounts'
import dayjs from 'dayjs'
import {
  type DocumentComment,
  type RecommendSettings,
  checkDownloadBenefits,
  commonnInsComment,
  downloadByMd5,
  downloadOrder,
  findPageCommentsByTarget,
  getMD5ToWord,
  getUserRecommendSettings,
  homePraise,
  setUserRecommendSettings,
  topicAiSummary,
  topicAiSummaryQuery,
  yxhomeTopicContent,
} from '@/api/library/reader'
import { type DownloadRecord, delDownloadHistory, listDownloadHistory } from '@/api/library/saved'
import { sameId, type Id } from '@/utils/text/id'
import { answer, open, pageOf, Refusal, Whole } from '../answers'
import { sample } from '../drawings/samples'
import type { StoredFile } from '../files'
import { catalogue } from '../shopping/catalogue'
import { spend } from '../studio/credits'
import { askJob, startJob } from '../jobs'
import { libraryTexts } from '../home/library'
import { isSaved } from './saved'
import { world } from '../world'

type Said = DocumentComment & { target: string }

const file = (id: number, fileName: string, more: Partial<DownloadRecord>): DownloadRecord => ({
  id,
  fileName,
  name: `${fileName}.docx`,
  createTime: dayjs().subtract(id, 'day').format('YYYY-MM-DD 16:02:11'),
  ...more,
})
export const readers = world<{
  comments: Said[]
  praised: Set<string>
  downloads: Record<Id, DownloadRecord[]>
  /** Points paid, payment by payment. */
  payments: { textMd5?: string; amount: number }[]
  summaries: Record<string, number>
  settings: Record<Id, RecommendSettings>
}>({
  full: () => ({
    comments: Array.from({ length: 9 }, (_, place) => ({
      id: 8800 - place,
      target: 'text0',
      nickName: catalogue.persons[place % catalogue.persons.length]!.name,
      headImg: portraitOf(catalogue.persons[place % catalogue.persons.length]!.userId),
      createTime: dayjs()
        .subtract(place * 7, 'hour')
        .format('YYYY-MM-DD HH:mm:ss'),
      content: ['条理清楚，正好用在汇报里。', '第三部分的案例能再多一些就好了。', '收藏了，写方案时参考。'][place % 3]!,
      fileList: place === 1 ? ['/files/works/library1.jpg'] : [],
    })),
    praised: new Set(),
    downloads: {
      1002: [
        file(1, '关于进一步规范合同管理工作的通知', { textMd5: 'text0' }),
        file(2, '年度总结范例', { fileUrl: 'word/sample.docx' }),
        ...Array.from({ length: 11 }, (_, place) => file(place + 3, `会议纪要（${place + 1}）`, { textMd5: 'text0' })),
      ],
    },
    payments: [],
    summaries: {},
    settings: {},
  }),
  empty: () => ({ comments: [], praised: new Set(), downloads: {}, payments: [], summaries: {}, settings: {} }),
})

/** Text 4 has no open comments. */
answer(yxhomeTopicContent, ({ textMd5 = '' }, { user }) => {
  const text = libraryTexts().find(text => text.textMd5 === textMd5)
  if (!text) return new Refusal(4001, '资料不存在')
  const praise = readers.praised.has(`${user.userId}/${textMd5}`)
  const collection = isSaved(user.userId, textMd5)
  return {
    textMd5,
    dataType: 'WK',
    tyxTopicId: text.tyxTopicId,
    topUserType: text.topUserType,
    titleName: text.fileName,
    content: text.nodeText,
    praise,
    praiseNum: 12 + Number(praise),
    collection,
    collectNum: 5 + Number(collection),
    commentStatus: textMd5 !== 'text4',
    commemtNum: readers.comments.filter(({ target }) => target === textMd5).length,
  }
})
answer(homePraise, ({ targetId }, { user }) => {
  const mark = `${user.userId}/${targetId}`
  if (!readers.praised.delete(mark)) readers.praised.add(mark)
  return null
})
answer(findPageCommentsByTarget, ({ target, ...query }) =>
  pageOf(
    readers.comments.filter(comment => comment.target === target).map(({ target: _, ...comment }) => comment),
    query,
  ),
)
answer(commonnInsComment, ({ target, content, files }, { user }) => {
  if (content.includes('违规')) return new Refusal(4008, '', '评论内容含有违规信息')
  readers.comments.unshift({
    id: 8801 + readers.comments.length,
    target,
    content,
    nickName: user.nickName,
    headImg: user.headImg,
    fileList: files ? [files] : [],
    createTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  })
  return null
})

answer(topicAiSummary, ({ textMd5 }, { user }) => {
  readers.summaries[textMd5] = startJob(user.userId, 'summary', () => '本文明确了合同审查的范围、责任分工与完成时限。')
  return null
})
answer(topicAiSummaryQuery, ({ textMd5 }, { user }) => {
  const job = askJob<string>(readers.summaries[textMd5] ?? 0, user.userId)
  return job.state === 'done' ? job.result : new Refusal(4002, '')
})

/** One document for each way that a download can go. */
const gates: Record<string, [checkStatus: number, msg: string]> = {
  text1: [1, '该文档需要支付积分后下载'],
  text4: [2, '关注作者后即可下载该文档'],
  text5: [3, ''],
  text6: [20, '今日免费下载次数已用完'],
  text7: [7, '该文档暂时无法下载'],
}
const PRICE = 30
answer(checkDownloadBenefits, ({ textMd5 = '' }) => {
  const [checkStatus, msg] = gates[textMd5] ?? [0, '']
  return { checkStatus, msg, amount: checkStatus === 1 || checkStatus === 20 ? PRICE : 0 }
})
answer(downloadOrder, ({ textMd5, amount }, { user }) => {
  if (!spend(user.userId, Number(amount), '下载资料')) return new Refusal(10018, '积分不足')
  readers.payments.push({ textMd5, amount: Number(amount) })
  return null
})
answer(getMD5ToWord, () => new Whole((sample('document.docx') as StoredFile).bytes as Buffer))
const downloadsOf = (userId: Id) => (readers.downloads[userId] ??= [])
answer(downloadByMd5, ({ textMd5, fileName }, { user }) => {
  const downloads = downloadsOf(user.userId)
  downloads.unshift({
    id: 900 + downloads.length,
    fileName,
    name: `${fileName}.docx`,
    textMd5,
    createTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  })
  return null
})
answer(listDownloadHistory, (query, { user }) => {
  const { data: records, total } = pageOf(downloadsOf(user.userId), query)
  return { records, total }
})
answer(delDownloadHistory, (ids, { user }) => {
  readers.downloads[user.userId] = downloadsOf(user.userId).filter(({ id }) => !ids.some(gone => sameId(gone, id)))
  return null
})

answer(
  getUserRecommendSettings,
  (_, { user }) => (readers.settings[user.userId] ??= { isOpen: 1, location: 1, search: 0, follow: 1, richness: 1 }),
)
answer(setUserRecommendSettings, (settings, { user }) => {
  readers.settings[user.userId] = Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [name, Number(value)]),
  ) as RecommendSettings
  return null
})
open(yxhomeTopicContent, findPageCommentsByTarget)
