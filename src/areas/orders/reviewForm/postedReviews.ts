import { TargetKind } from '@/api/works/works'
import { draftKey } from '@/utils/calls/token'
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

/** Reviews that this phone has sent, the latest last: an order does not say which of its products are reviewed. */
const kept = () => handover<string[]>(draftKey('postedReviews'))
const MOST = 100

/** The review of one product of an order. */
export function sentReview(orderId: Id, productId: Id) {
  const review = `${orderId} ${productId}`
  return {
    isPosted: () => !!kept().read()?.includes(review),
    /** Notes that the platform has the review; its draft is not needed any more. */
    posted() {
      kept().put([...(kept().read() ?? []), review].slice(-MOST))
      if (sameId(reviewDraft().read()?.target, productId)) reviewDraft().drop()
    },
  }
}
