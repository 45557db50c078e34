import { findPageCommentsByTarget } from '@/api/shop'
import { draftKey, storedUser } from '@/utils/calls/token'
import { handover } from '@/utils/pages/handover'
import { sameId, type Id } from '@/utils/text/id'

/** `files`: pictures, joined by ",". */
export interface ReviewDraft {
  star: number
  content: string
  files: string
  relation: Id
  target: Id
  type: 21
}
/** A review that was left unfinished. There is one, and it serves only the product it was written for. */
export const reviewDraft = () => handover<ReviewDraft>(draftKey('orderComment'))

interface SentReview {
  order: string
  product: string
  /** When it went out, if no answer came. */
  lost?: number
}

/** Reviews that this phone has sent, the latest last: an order does not say which of its products are reviewed. */
const kept = () => handover<SentReview[]>(draftKey('postedReviews'))
const MOST = 100

/** The review of one product of an order. */
export function sentReview(orderId: Id, productId: Id) {
  const [order, product] = [String(orderId), String(productId)]
  const isIt = (sent: SentReview) => sent.order === order && sent.product === product
  const find = () => kept().read()?.find(isIt)
  const write = (...now: SentReview[]) =>
    kept().put([...(kept().read() ?? []).filter(sent => !isIt(sent)), ...now].slice(-MOST))
  const isPosted = () => {
    const sent = find()
    return !!sent && !sent.lost
  }
  /** Its draft has served. */
  function posted() {
    write({ order, product })
    if (String(reviewDraft().read()?.target) === product) reviewDraft().drop()
  }
  return {
    isPosted,
    posted,
    sending: () => write({ order, product, lost: find()?.lost ?? Date.now() }),
    refused: () => write(),
    /** Also asks for one whose answer was lost. */
    async look() {
      const { lost } = find() ?? {}
      if (!lost) return isPosted()
      const query = { target: productId, type: 21, score: 0, page: 1, limit: 50 } as const
      const { code, data } = await findPageCommentsByTarget(query)
      if (code !== 200) throw new Error('网络错误，请稍后重试')
      const isMine = ({ userId, createTime }: { userId: Id; createTime: string }) =>
        sameId(userId, storedUser().userId) && Date.parse(`${createTime.replace(' ', 'T')}+08:00`) >= lost - 60000
      if (!data.commentList?.data?.some(isMine)) return false
      posted()
      return true
    },
  }
}
