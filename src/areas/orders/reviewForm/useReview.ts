import { ref } from 'vue'
import { tradeSuccess } from '@/api/orders/order'
import { TargetKind, createWorkComment as addComment, deleteUrl } from '@/api/works/works'
import { mediaOf, storedMedia } from '@/components/media/mediaItems'
import { keepDraft } from '@/services/pages/keepDraft'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { useStore } from '@/store'
import { isLost, silent } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { unsettled } from '@/utils/state/unsettled'
import { reasonOf, splitUrls } from '@/utils/text/text'
import { sameId } from '@/utils/text/id'
import { reviewDraft, sentReview, type ReviewDraft } from './postedReviews'

export interface ReviewQuery {
  orderId: string | number
  productId: string | number
  /** Further products of the order wait for their reviews: it stays open. */
  more?: string | number
}
/** Reviews whose answer was lost: the platform may have them, and takes no second one. */
const lost = unsettled('lostReviews')
const forget = (fileUrl: string) => void deleteUrl({ fileUrl }, silent).catch(() => {})

/** The review of an order's product. One that is left unfinished can be kept. */
export function useReview() {
  const kept = reviewDraft()
  let draft: ReviewDraft | undefined
  /** What is being written outlives the app, too, until one has decided about it. */
  let writing: { drop: () => void } | undefined
  let query: ReviewQuery = { orderId: '', productId: '' }
  const sent = () => sentReview(query.orderId, query.productId)

  const star = ref(5)
  const content = ref('')
  const pictures = ref<UploadFileItem[]>([])
  /** `posted`: the platform has the review. `closed`: the order is completed, too. */
  const posted = ref(false)
  const closed = ref(false)
  const review = (): ReviewDraft => ({
    star: star.value,
    content: content.value,
    files: mediaOf(pictures.value.filter(({ status }) => status === UploadStatus.success)).pictures,
    relation: query.orderId,
    target: query.productId,
    type: TargetKind.service,
  })

  /** Begins the review of one product of an order. A draft for the same product is taken up, even if it was begun for another order. */
  function open(asked: ReviewQuery) {
    query = asked
    posted.value = sent().isPosted() // the order is not completed yet: only that is left to do
    if (posted.value) return
    const isOfProduct = (found?: ReviewDraft) => !!found && sameId(found.target, asked.productId)
    const found = kept.read()
    if (isOfProduct(found)) take((draft = found!))
    writing = keepDraft<ReviewDraft>(
      'review',
      () => (unsaved() ? review() : undefined),
      begun => {
        if (isOfProduct(begun)) take(begun!)
      },
    )
  }
  function take(found: ReviewDraft) {
    star.value = found.star
    content.value = found.content
    pictures.value = storedMedia(found.files)
  }

  /** Pictures that were taken out, but that the stored draft still names. They are deleted once it no longer does. */
  const removed = new Set<string>()
  function removePicture(url: string) {
    if (splitUrls(draft?.files).includes(url)) removed.add(url)
    else forget(url)
  }
  function dropRemoved() {
    removed.forEach(forget)
    removed.clear()
  }
  function saveDraft() {
    kept.put(review())
    dropRemoved()
    giveUp()
  }
  const giveUp = () => writing?.drop()

  /** Whether leaving now would lose something that the user has written. */
  function unsaved() {
    if (posted.value || (!content.value && !draft?.files)) return false
    const { star, content: text, files } = review()
    return !draft || draft.star !== star || draft.content !== text || draft.files !== files
  }

  async function post() {
    const id = `${query.orderId} ${query.productId}`
    const answer = await addComment(review()).catch(failure => {
      if (isLost(failure)) lost.put(id, { sentAt: Date.now() })
      throw failure
    })
    if (answer.code !== 200) {
      const question = `${reasonOf(answer)}，是否${query.more ? '标为已评价' : '直接完成订单'}？`
      if (!lost.find(id) || !(await confirm(question))) throw answer
    }
    posted.value = true
    sent().posted()
    dropRemoved()
  }
  /** Posts the review and, with the last one, completes the order; after a posted review another try only does that. Rejects with the refusal. */
  async function submit() {
    if (!posted.value) await post()
    if (!query.more) {
      // lists load again even if the answer is lost, as the order may be complete
      const answer = await tradeSuccess({ orderId: query.orderId }).finally(() =>
        useStore().setUpdateText('commentUpdata'),
      )
      if (answer.code !== 200) throw answer
    }
    closed.value = true
  }
  return { star, content, pictures, posted, closed, open, removePicture, unsaved, saveDraft, giveUp, submit }
}
