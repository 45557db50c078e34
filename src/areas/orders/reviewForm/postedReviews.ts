import { findPageCommentsByTarget } from '@/api/shopping/shopping'
import { TargetKind } from '@/api/works/works'
import { mayFollow } from '@/utils/calls/request'
import { draftKey, storedUser } from '@/utils/calls/token'
import { handover } from '@/store/handovers'
import { sameId, type Id } from '@/utils/text/id'

/** `files`: pictures, joined by ",". */
export interface ReviewDraft {
  star: number
  content: string
  files: string
  relation: Id
  target: Id
  type: typeof TargetKind.service
}
/** A review that was left unfinished. The phone keeps one, for the product it was written for. */
export const reviewDraft = () => handover<ReviewDraft>(draftKey('orderComment'))

interface SentReview {
  order: string
  product: string
  /** When it was sent, in ms; only while its answer is missing. */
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
  /** Notes that the platform has the review; its draft is not needed any more. */
  function posted() {
    write({ order, product })
    if (String(reviewDraft().read()?.target) === product) reviewDraft().drop()
  }
  return {
    isPosted,
    posted,
    sending: () => write({ order, product, lost: find()?.lost ?? Date.now() }),
    refused: () => write(),
    /** Tells whether the review is posted. If its answer was lost, the platform is asked. */
    async look() {
      const { lost } = find() ?? {}
      if (!lost) return isPosted()
      const query = { target: productId, type: TargetKind.service, score: 0, page: 1, limit: 50 } as const
      const { code, data } = await findPageCommentsByTarget(query)
      if (code !== 200) throw new Error('网络错误，请稍后重试')
      const isMine = ({ userId, createTime }: { userId: Id; createTime: string }) =>
        sameId(userId, storedUser().userId) && mayFollow(lost, createTime)
      if (!data.commentList?.data?.some(isMine)) return false
      posted()
      return true
    },
  }
}
