// Comments of users on works, and reviews of services by their buyers.
import dayjs from 'dayjs'
import { type ProductReview, findPageCommentsByTarget } from '@/api/shopping/shopping'
import type { TaskCommentForm } from '@/api/team'
import * as calls from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPublicly, answerPagePublicly, pageOf, Refusal } from '../answers'
import { notifyAboutUserAction, addressOfWorkPage } from '../messages/notices'
import { catalogue, nameAndPortraitOf, workOf, type Service } from './catalogue'
import { isBuyer, ownOrder, orderData } from '../orders/orders'
import { createSandboxData } from '../sandboxData'
import { ago, newestFirst } from '../clock'

interface Entry extends calls.NewComment {
  id: number
  userId: Id
  createTime: string
}

const timeOf = (minutesAgo: number) => ago(minutesAgo, 'minute')
/**
 * Returns the type under which a comment is stored. The type says what the comment is about: 21 is a service, 22 a service that a shop
 * sells for another shop. The reviews of a service are all stored as 21, so that they appear in both shops.
 */
const kindOf = (type: unknown) => (Number(type) === 22 ? 21 : Number(type))

/**
 * Texts for the sample comments. `combine` joins a text from the first line and one from the second line, so that there are many different
 * comments.
 */
const remarks = [
  '看了好几遍 第一眼就停下来了 正好需要 朋友转给我的 说到心里去了 已经收藏 早上刷到，心情都好了 每次更新都来看 没想到还能这样',
  '细节真用心。 谢谢分享！ 期待下一期。 也转给家里人看了。 准备自己试一试。 希望多发一些。 请问还有更多吗？',
].map(parts => parts.split(' '))
const answers = [
  '同感 我也是 被你说中了 确实如此 说得真好 原来不止我一个人 我刚想这么说 有道理 跟你一样',
  '一起等更新。 先收藏了。 哈哈。 回头再看一遍。 周末试试看。 握个手。 又学到一点。',
].map(parts => parts.split(' '))
const combine = (parts: string[][], n: number) => parts.map(options => options[n % options.length]).join('，')
const opinions: [star: number, text: string][] = [
  [5, '很耐心，逐条讲清了风险，修改意见都标在文件里，当天就用上了。'],
  [5, '比约定的时间还早半天交付，沟通也很顺畅。'],
  [4, '第一次在线上找专业人士，比想象中靠谱。'],
  [5, '已经是第三次合作了，一如既往地细致。'],
  [3, '回复有点慢，结果还可以。'],
  [4, '整体不错，中间改过两稿，最后满意。'],
]

const reviewed = ({ productId }: Service) =>
  orderData.orders.filter(({ isSettle, orderDetail }) => isSettle && orderDetail[0]!.productId === productId)

/**
 * Creates the sample comments. Every second comment on a work belongs to the thread of the first one. In this thread, some comments answer
 * each other.
 */
function sampleEntries() {
  const users = catalogue.persons.map(({ userId }) => userId)
  const entries: Entry[] = []
  const add = (entry: Omit<Entry, 'id'>) => entries.push({ id: 9000 + entries.length, ...entry })
  for (const work of catalogue.works) {
    const first = 9000 + entries.length
    const age = dayjs().diff(work.createTime, 'minute')
    for (let n = 0; n < work.comments; n++) {
      const inThread = n % 2 === 1 && { rootId: first, parentId: n % 4 === 3 ? first + n - 2 : first }
      add({
        type: 19,
        target: work.id,
        userId: users[(n * 3 + work.id) % users.length]!,
        content: combine(inThread ? answers : remarks, work.id + (n >> 1)),
        files: n === 4 ? work.images[0] : '',
        createTime: timeOf(Math.floor((age * (work.comments - n)) / (work.comments + 1))),
        ...inThread,
      })
    }
  }
  // four out of five buyers have written a review
  for (const service of catalogue.services)
    for (const [n, order] of reviewed(service).entries()) {
      const [star, content] = opinions[n % opinions.length]!
      const { orderId: relation, userId, createTime } = order
      const files = n % 4 ? '' : service.image
      if (n % 5 < 4) add({ type: 21, target: service.productId, relation, userId, content, star, files, createTime })
    }
  const apps = ['第一次用就上手了，步骤讲得很清楚。', '每天都在用，省了不少时间。', '希望能支持更多科目。']
  const texts = (target: number) => Array.from({ length: 9 }, (_, n) => combine(remarks, target + n))
  const otherSamples = [
    ...[1, 2, 5].map(target => ({ type: 17, target, contents: apps })),
    ...[100, 101, 40, 41].map(target => ({ type: 16, target, contents: texts(target) })),
  ]
  for (const { contents, ...about } of otherSamples)
    for (const [n, content] of contents.entries())
      add({ ...about, userId: users[n]!, content, star: 5 - (n % 3), createTime: timeOf((9 - n) * 173) })
  return entries
}
export const comments = createSandboxData(() => ({ entries: sampleEntries() }))

export const commentsAbout = ({ type, target }: { type: unknown; target: unknown }) =>
  comments.entries.filter(entry => entry.type === kindOf(type) && sameId(entry.target, target as Id))

/** Returns a comment with the fields that the lists of the app need. */
export function commentOf({ id, content, files, createTime, rootId, parentId, userId }: Entry): calls.WorkComment {
  const parent = comments.entries.find(entry => sameId(entry.id, parentId))
  return {
    id,
    content,
    files,
    createTime,
    rootId,
    parentId,
    ...nameAndPortraitOf(userId),
    ...(parent && { parentUserId: parent.userId, parentNickName: nameAndPortraitOf(parent.userId).nickName }),
    childNum: comments.entries.filter(entry => sameId(entry.rootId, id)).length,
  }
}
answerPagePublicly(calls.getWorkCommentByTargetId, body =>
  commentsAbout(body)
    .filter(({ rootId }) => !rootId)
    .map(commentOf),
)
answerPagePublicly(calls.getWorkCommentSonByRootId, body =>
  commentsAbout(body)
    .filter(({ rootId }) => sameId(rootId, body.rootId))
    .map(commentOf),
)

/** The reason why a buyer can't review a product, or an empty text. He can review each product of an order once. */
function reviewProblem({ target, relation }: calls.NewComment, userId: Id) {
  const order = ownOrder(relation, userId, isBuyer)
  if (![220, 230].includes(order.orderStatus)) return '订单暂不能评价'
  if (!order.orderDetail.some(({ productId }) => sameId(productId, target))) return '订单中没有该商品'
  return commentsAbout({ type: 21, target }).some(entry => sameId(entry.relation, relation)) ? '您已经评价过了' : ''
}
answer(calls.createWorkComment, (body, { user }) => {
  const problem = body.relation
    ? reviewProblem(body, user.userId)
    : !body.content && !body.files && !(body as Partial<TaskCommentForm>).fileList?.length
      ? '请输入评论内容'
      : body.content.includes('违规')
        ? '评论含有敏感信息'
        : ''
  if (problem) return new Refusal(4001, '评论失败', problem)
  addComment(body, user)
})
/** Adds a comment. The author of the work and the author of the answered comment get a notice. */
export function addComment(body: calls.NewComment, user: Account) {
  comments.entries.push({
    ...body,
    type: kindOf(body.type),
    id: 9000 + comments.entries.length,
    userId: user.userId,
    createTime: timeOf(0),
  })
  const work = Number(body.type) === 19 && workOf(body.target)
  if (!work) return
  work.comments++
  const answered = comments.entries.find(({ id }) => sameId(id, body.parentId))
  notifyAboutUserAction(user, work.userId, '收到新的评论', `评论了您的作品：${body.content}`, addressOfWorkPage(work))
  if (answered && !sameId(answered.userId, work.userId))
    notifyAboutUserAction(user, answered.userId, '收到新的回复', `回复了您：${body.content}`, addressOfWorkPage(work))
}

/** The average of the stars that these products got, and how many percent of their reviews are good. */
export function ratingOf(products: Id[]) {
  const stars = products.flatMap(target => commentsAbout({ type: 21, target }).map(({ star = 5 }) => star))
  const good = stars.filter(star => star > 3).length
  return {
    mark: Math.round((stars.reduce((sum, star) => sum + star, 0) / (stars.length || 1)) * 10) / 10,
    positive: stars.length ? Math.round((good / stars.length) * 100) : 100,
  }
}

/** The score by which the app filters reviews: 3 for five stars, 2 for four, 1 for fewer. */
const scoreOf = ({ star = 5 }: Entry) => (star > 4 ? 3 : star > 3 ? 2 : 1)
const reviewOf = ({ id, userId, star = 5, createTime, content, files }: Entry): ProductReview => ({
  id,
  ...nameAndPortraitOf(userId),
  star,
  createTime,
  content,
  fileList: files ? files.split(',') : [],
})
answerPublicly(findPageCommentsByTarget, body => {
  const all = newestFirst(commentsAbout(body).reverse())
  const count = (score: number) => all.filter(entry => scoreOf(entry) === score).length
  return {
    commentList: pageOf(
      all.filter(entry => !Number(body.score) || scoreOf(entry) === Number(body.score)).map(reviewOf),
      body,
    ),
    total: all.length,
    commentNum: all.length,
    bestCommentNum: count(3),
    betterCommentNum: count(2),
    commonCommentNum: count(1),
  }
})
