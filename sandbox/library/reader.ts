// The documents of the library as their readers see them: likes, comments, summaries, and what a download costs
import * as calls from '@/api/library/reader'
import { type DownloadRecord, delDownloadHistory, listDownloadHistory } from '@/api/library/saved'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, allowVisitors, pageOf, Refusal, RawAnswer } from '../answers'
import { countInteractions, hasInteracted, PERSON_TARGET_KIND, setInteraction } from '../interactions'
import { catalogue, nameAndPortraitOf } from '../shopping/catalogue'
import { spendPoints } from '../studio/credits'
import { pollJob, startJob } from '../backgroundJobs'
import { isSaved } from './saved'
import { fileOfText, summaryOf, textByKey } from './texts'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

type StoredComment = Omit<calls.DocumentComment, 'nickName' | 'headImg'> & { target: string; userId: Id }

export const documentReaderRecords = createSandboxData<{
  comments: StoredComment[]
  downloads: Record<Id, DownloadRecord[]>
  /** The points that users have paid for downloads, with one entry for each payment. */
  payments: { userId: Id; textMd5?: string; amount: number }[]
  summaries: Record<string, number>
  settings: Record<Id, calls.RecommendSettings>
  count: number
}>(() => ({
  comments: [
    '条理清楚，正好用在汇报里。',
    '第三部分的案例能再多一些就好了。',
    '收藏了，写方案时参考。',
    '请问附件里的表格在哪里下载？',
  ].map((content, place) => ({
    id: 8800 - place,
    target: 'text0',
    userId: catalogue.persons[place]!.userId,
    createTime: ago(place * 7 + 1, 'hour'),
    content,
    fileList: place === 1 ? ['/files/works/library1.jpg'] : [],
  })),
  downloads: {
    1002: [1, 4, 7, 12].map((place): DownloadRecord => ({
      id: place,
      textMd5: `text${place}`,
      fileName: '',
      name: '',
      createTime: ago(place),
    })),
  },
  payments: [],
  summaries: {},
  settings: {},
  count: 8800,
}))

const TEXT = 'text'
export const hasLikedText = (userId: Id, textMd5: Id) => hasInteracted('like', userId, TEXT, textMd5)

/**
 * Returns a document with its likes and comments. Comments are disabled for the document "text4", so that the sandbox has an example of
 * this case.
 */
answer(calls.yxhomeTopicContent, ({ textMd5 = '' }, { user }) => {
  const text = requireFound(textByKey(textMd5), '资料不存在')
  if (user.userId) setInteraction('see', user.userId, String(text.dataType), textMd5, true)
  return {
    textMd5,
    dataType: String(text.dataType),
    tyxTopicId: text.tyxTopicId,
    topUserType: text.topUserType,
    titleName: text.fileName,
    content: text.nodeText,
    praise: hasLikedText(user.userId, textMd5),
    praiseNum: Math.round((text.hot ?? 0) / 80) + countInteractions('like', TEXT, textMd5),
    collection: isSaved(user.userId, textMd5),
    collectNum: Math.round((text.hot ?? 0) / 180) + countInteractions('keep', String(text.dataType), textMd5),
    commentStatus: textMd5 !== 'text4',
    commemtNum: documentReaderRecords.comments.filter(({ target }) => target === textMd5).length,
  }
})
answer(calls.homePraise, ({ targetId }, { user }) => {
  setInteraction('like', user.userId, TEXT, targetId)
})
answerPage(calls.findPageCommentsByTarget, ({ target }) =>
  documentReaderRecords.comments
    .filter(comment => comment.target === target)
    .map(({ target: _, ...comment }) => ({ ...comment, ...nameAndPortraitOf(comment.userId) })),
)
answer(calls.commonnInsComment, ({ target, content, files }, { user }) => {
  if (content.includes('违规')) return new Refusal(4008, '', '评论内容含有违规信息')
  documentReaderRecords.comments.unshift({
    id: ++documentReaderRecords.count,
    target,
    content,
    userId: user.userId,
    fileList: files ? [files] : [],
    createTime: now(),
  })
})

answer(calls.topicAiSummary, ({ textMd5 }, { user }) => {
  documentReaderRecords.summaries[`${user.userId}/${textMd5}`] = startJob(user.userId, 'summary', () =>
    summaryOf(textByKey(textMd5)!),
  )
})
answer(calls.topicAiSummaryQuery, ({ textMd5 }, { user }) => {
  const job = pollJob<string>(documentReaderRecords.summaries[`${user.userId}/${textMd5}`] ?? 0, user.userId)
  return job.state === 'done' ? job.result : new Refusal(4002, '')
})

/**
 * Sample documents that not everybody can download for free. `checkStatus` is 1 if the download costs points, 2 if it is only for followers
 * of the author, 3 if it isn't allowed, and 20 if the user has reached his daily limit.
 */
const gates: Record<string, [checkStatus: number, msg: string]> = {
  text1: [1, '该文档需要支付积分后下载'],
  text4: [2, '关注作者后即可下载该文档'],
  text5: [3, ''],
  text6: [20, '今日免费下载次数已用完'],
}
const PRICE = 30
const follows = (userId: Id, textMd5: string) =>
  hasInteracted('follow', userId, PERSON_TARGET_KIND, textByKey(textMd5)?.tyxTopicId ?? '')
/**
 * Checks whether the user can download a document. He always can once he has paid for it. Some documents only require that he follows the
 * author. Users with a paid membership have no daily limit.
 */
answer(calls.checkDownloadBenefits, ({ textMd5 = '' }, { user: { userId, memberlevel } }) => {
  const isPaid = documentReaderRecords.payments.some(one => one.textMd5 === textMd5 && sameId(one.userId, userId))
  const gate = gates[textMd5]
  const isOpen =
    !gate || isPaid || (gate[0] === 2 && follows(userId, textMd5)) || (gate[0] === 20 && Number(memberlevel) > 1)
  const [checkStatus, msg] = isOpen ? [0, ''] : gate
  return { checkStatus, msg, amount: checkStatus === 1 || checkStatus === 20 ? PRICE : 0 }
})
answer(calls.downloadOrder, ({ textMd5, amount }, { user }) => {
  if (!spendPoints(user.userId, Number(amount), '下载资料')) return new Refusal(10018, '积分不足')
  documentReaderRecords.payments.push({ userId: user.userId, textMd5, amount: Number(amount) })
})
answer(calls.getMD5ToWord, ({ md5Label }) => {
  const text = textByKey(md5Label)
  return text ? new RawAnswer(fileOfText(text).bytes as Buffer) : new RawAnswer({ message: '资料不存在' }, 404)
})
const downloadsOf = (userId: Id) => (documentReaderRecords.downloads[userId] ??= [])
answer(calls.downloadByMd5, ({ textMd5, fileName }, { user }) => {
  const name = `${fileName}.docx`
  downloadsOf(user.userId).unshift({ id: ++documentReaderRecords.count, fileName, name, textMd5, createTime: now() })
})
answer(listDownloadHistory, (query, { user }) => {
  const { data, total } = pageOf(downloadsOf(user.userId), query)
  const named = ({ fileName, ...row }: DownloadRecord) => {
    const name = fileName || textByKey(row.textMd5)!.fileName
    return { ...row, fileName: name, name: `${name}.docx` }
  }
  return { records: data.map(named), total }
})
answer(delDownloadHistory, (ids, { user }) => {
  documentReaderRecords.downloads[user.userId] = downloadsOf(user.userId).filter(
    ({ id }) => !ids.some(deletedId => sameId(deletedId, id)),
  )
})

answer(
  calls.getUserRecommendSettings,
  (_, { user }) =>
    (documentReaderRecords.settings[user.userId] ??= { isOpen: 1, location: 1, search: 0, follow: 1, richness: 1 }),
)
answer(calls.setUserRecommendSettings, (settings, { user }) => {
  documentReaderRecords.settings[user.userId] = Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [name, Number(value)]),
  ) as calls.RecommendSettings
})
allowVisitors(calls.yxhomeTopicContent, calls.findPageCommentsByTarget)
