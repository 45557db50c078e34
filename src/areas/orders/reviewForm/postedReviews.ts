import { ReactionTargetKind } from '@/api/works/works'
import { getUserStorageKey } from '@/utils/calls/token'
import { createHandover } from '@/store/handovers'
import { sameId, type Id } from '@/utils/text/id'

/** `files` contains the addresses of the pictures, joined by ",". */
export interface ReviewDraft {
  star: number
  content: string
  files: string
  relation: Id
  target: Id
  type: typeof ReactionTargetKind.service
}
/** The draft of a review. The phone stores only one draft, together with the product that the review is about. */
export const getReviewDraftStorage = () => createHandover<ReviewDraft>(getUserStorageKey('orderComment'))

/**
 * The reviews that this phone has sent, the latest last. They are stored here, because an order doesn't tell which of its products are
 * reviewed.
 */
const storedReviews = () => createHandover<string[]>(getUserStorageKey('postedReviews'))
const MAX_STORED = 100

/** Reads and stores whether the user has reviewed one product of an order. */
export function reviewStateOf(orderId: Id, productId: Id) {
  const review = `${orderId} ${productId}`
  return {
    isPosted: () => !!storedReviews().read()?.includes(review),
    /** To be called when the platform has accepted the review. Its draft is deleted. */
    markPosted() {
      storedReviews().put([...(storedReviews().read() ?? []), review].slice(-MAX_STORED))
      if (sameId(getReviewDraftStorage().read()?.target, productId)) getReviewDraftStorage().drop()
    },
  }
}
