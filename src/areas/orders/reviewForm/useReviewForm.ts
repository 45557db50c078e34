import { ref } from 'vue'
import { tradeSuccess } from '@/api/orders/order'
import { ReactionTargetKind, createWorkComment as addComment, deleteUrl } from '@/api/works/works'
import { getMediaFormFields, toUploadedMedia } from '@/components/media/mediaItems'
import { keepDraft } from '@/services/pages/keepDraft'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted, isAnswerLost, inBackground } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { getFailureReason } from '@/utils/text/refusals'
import { splitUrls } from '@/utils/text/text'
import { sameId } from '@/utils/text/id'
import { getReviewDraftStorage, reviewStateOf, type ReviewDraft } from './postedReviews'

export interface ReviewQuery {
  orderId: string | number
  productId: string | number
  /** Set while other products of the order have no review yet. In that case, posting this review doesn't complete the order. */
  more?: string | number
}
/** The reviews that were sent, but whose answer was lost. The platform may have stored such a review, and accepts no second one. */
const lostReviews = createPendingActionStore('lostReviews')
const deletePicture = (fileUrl: string) => void deleteUrl({ fileUrl }, inBackground).catch(ignoreFailure)

/** The review of one product of an order. An unfinished review can be stored as a draft. */
export function useReviewForm() {
  const storedDraft = getReviewDraftStorage()
  let draft: ReviewDraft | undefined
  /** The unfinished review. The phone keeps it, even if the app is closed, until the user has decided whether to store it as a draft. */
  let unfinished: { drop: () => void } | undefined
  let query: ReviewQuery = { orderId: '', productId: '' }
  const reviewState = () => reviewStateOf(query.orderId, query.productId)

  const star = ref(5)
  const content = ref('')
  const pictures = ref<UploadFileItem[]>([])
  /**
   * `posted`: the platform has accepted the review. `closed`: the user has nothing more to send. Either the order is completed, too, or it
   * can't be completed yet, because other products need a review first.
   */
  const posted = ref(false)
  const closed = ref(false)
  const review = (): ReviewDraft => ({
    star: star.value,
    content: content.value,
    files: getMediaFormFields(pictures.value.filter(({ status }) => status === UploadStatus.success)).pictures,
    relation: query.orderId,
    target: query.productId,
    type: ReactionTargetKind.service,
  })

  /** Begins the review of one product of an order. A draft for the same product is filled in, even if it was begun for another order. */
  function open(newQuery: ReviewQuery) {
    query = newQuery
    unfinished = keepDraft<ReviewDraft>('review', () => (unsaved() ? review() : undefined), fillIn)
  }
  function fillIn(begun?: ReviewDraft) {
    posted.value = reviewState().isPosted() // if the review is posted already, only the order has to be completed
    const ofProduct = (found?: ReviewDraft) => (sameId(found?.target, query.productId) ? found : undefined)
    draft = ofProduct(storedDraft.read())
    const source = ofProduct(begun) ?? draft
    star.value = source?.star ?? 5
    content.value = source?.content ?? ''
    pictures.value = toUploadedMedia(source?.files)
  }

  /**
   * Pictures that the user has removed, but that the stored draft still contains. They are deleted when that draft is replaced or no longer
   * needed.
   */
  const removed = new Set<string>()
  function removePicture(url: string) {
    if (splitUrls(draft?.files).includes(url)) removed.add(url)
    else deletePicture(url)
  }
  function deleteRemoved() {
    removed.forEach(deletePicture)
    removed.clear()
  }
  function saveDraft() {
    storedDraft.put(review())
    deleteRemoved()
    giveUp()
  }
  const giveUp = () => unfinished?.drop()

  /** Returns whether the user would lose a part of his review if he left the page now. */
  function unsaved() {
    if (posted.value || (!content.value && !draft?.files)) return false
    const { star, content: text, files } = review()
    return !draft || draft.star !== star || draft.content !== text || draft.files !== files
  }

  async function post() {
    const id = `${query.orderId} ${query.productId}`
    const answer = await addComment(review()).catch(failure => {
      if (isAnswerLost(failure)) lostReviews.put(id, { sentAt: Date.now() })
      throw failure
    })
    if (answer.code !== 200) {
      const question = `${getFailureReason(answer)}，是否${query.more ? '标为已评价' : '直接完成订单'}？`
      if (!lostReviews.find(id) || !(await confirm(question))) throw answer
    }
    reviewState().markPosted()
    giveUp() // before the next line, because a posted review no longer counts as unfinished
    posted.value = true
    deleteRemoved()
  }
  /**
   * Posts the review and, after the last product, completes the order. If only the second step has failed, the next call doesn't post the
   * review again. Rejects with the platform's refusal.
   */
  async function submit() {
    if (!posted.value) await post()
    if (!query.more) await accepted(tradeSuccess({ orderId: query.orderId }))
    closed.value = true
  }
  return { star, content, pictures, posted, closed, open, removePicture, unsaved, saveDraft, giveUp, submit }
}
