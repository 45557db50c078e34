import * as calls from '@/api/account/feedback'
import { appFaults, feedbackKindOf } from '@/areas/account/feedback/feedbackKinds'
import { sameId } from '@/utils/text/id'
import { answer, answerPage, matchesSearch } from '../answers'
import { catalogue } from '../shopping/catalogue'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

const record = (
  id: number,
  sent: Partial<calls.NewFeedback> & { type: number },
  createTime: string,
): calls.FeedbackRecord => ({
  functionExceptionType: 0,
  ...sent,
  id,
  createTime,
  updateTime: createTime,
  typeDescription: feedbackKindOf(sent.type).title,
  functionExceptionDescription: appFaults[(sent.functionExceptionType ?? 0) - 1],
})

const fault = {
  type: 1,
  functionExceptionType: 3,
  content: '打开订单详情后页面卡住，返回再进入也一样。',
  contactInformation: '13800000002',
  imageUrl: '/files/card/userStyle_01.png,/files/card/userStyle_02.png',
  videoUrl: '/files/media/clip.mp4',
}
const feedback = createSandboxData<{ of: Record<string, calls.FeedbackRecord[]> }>(() => ({
  of: {
    1002: [
      record(3, { type: 4, algorithmReporting: '1,3', imageUrl: '/files/card/userStyle_03.png' }, ago(5)),
      record(2, { type: 2, content: '希望收藏夹可以按类别整理，现在翻找老收藏要滑很久。' }, ago(24)),
      record(1, fault, ago(52)),
    ],
  },
}))
const recordsOf = (userId: string | number) => (feedback.of[userId] ??= [])

answerPage(calls.getFeedBackSuggestionsList, (_, { user }) => recordsOf(user.userId))
answer(
  calls.getFeedBackSuggestionById,
  ({ id }, { user }) => recordsOf(user.userId).find(record => sameId(record.id, id)) ?? (null as never),
)
answer(calls.addFeedBackSuggestion, (sent, { user }) => {
  recordsOf(user.userId).unshift(record(Date.now(), sent, now()))
})
answerPage(calls.getProductListByName, ({ productName }) =>
  catalogue.services
    .filter(({ name }) => matchesSearch(productName, name))
    .map(({ productId, name }) => ({ id: productId, productName: name })),
)
