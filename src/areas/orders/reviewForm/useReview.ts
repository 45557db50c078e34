import { ref } from 'vue'
import { deleteUrl, tradeSuccess } from '@/api/order'
import { createWorkComment as addComment } from '@/api/works'
import { mediaOf, storedMedia } from '@/components/media/mediaItems'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { useStore } from '@/store'
import { handover } from '@/utils/pages/handover'
import { quiet, silent } from '@/utils/calls/request'
import { splitUrls } from '@/utils/text/text'
import { draftKey } from '@/utils/calls/token'
import { sentReview } from './postedReviews'

export interface ReviewQuery {
  orderId: string | number
  productId: string | number
}
/** `files`: pictures, joined by ",". */
interface Draft {
  star: number
  content: string
  files: string
  relation: string | number
  target: string | number
  type: 21
}

const forget = (fileUrl: string) => void deleteUrl({ fileUrl }, silent).catch(() => {})

/** The review of an order's product. One that is left unfinished can be kept: there is one such draft, and it serves only the product it was written for. */
export function useReview() {
  const kept = handover<Draft>(draftKey('orderComment'))
  let draft: Draft | undefined
  let query: ReviewQuery = { orderId: '', productId: '' }
  const sent = () => sentReview(query.orderId, query.productId)

  const star = ref(5)
  const content = ref('')
  const pictures = ref<UploadFileItem[]>([])
  /** The review is out; `closed`: the trade too. */
  const posted = ref(false)
  const closed = ref(false)
  const review = (): Draft => ({
    star: star.value,
    content: content.value,
    files: mediaOf(pictures.value.filter(({ status }) => status === UploadStatus.success)).pictures,
    relation: query.orderId,
    target: query.productId,
    type: 21,
  })

  /** The order is the one that is asked for, whichever the draft was begun with. */
  function open(asked: ReviewQuery) {
    query = asked
    const found = kept.read()
    const isForIt = String(found?.target) === String(asked.productId)
    const isDone = () => {
      posted.value = true // the trade is still open: only that is left to do
      if (isForIt && String(found!.relation) === String(asked.orderId)) kept.drop()
    }
    if (sent().isPosted()) return isDone()
    // one whose answer was lost may be out; if this fails, "提交" asks again
    const looked = sent()
      .look()
      .catch(() => false)
    void looked.then(isOut => isOut && isDone())
    if (!found || !isForIt) return
    draft = found
    star.value = draft.star
    content.value = draft.content
    pictures.value = storedMedia(draft.files)
  }

  /** Pictures that a draft names go only with the draft. */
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
  }

  /** Whether leaving now would lose what somebody has written. */
  function unsaved() {
    if (posted.value || (!content.value && !draft?.files)) return false
    const { star, content: text, files } = review()
    return !draft || draft.star !== star || draft.content !== text || draft.files !== files
  }

  async function post() {
    if (!(await sent().look())) {
      sent().sending()
      const answer = await addComment(review(), quiet)
      if (answer.code !== 200) {
        sent().refused()
        throw answer
      }
    }
    posted.value = true
    sent().posted()
    // also one that was saved while the answer was on its way
    if (String(kept.read()?.target) === String(query.productId)) kept.drop()
    dropRemoved()
  }
  /** Posts the review and closes the trade; once it is posted, another try only closes the trade. Rejects with the answer that refuses. */
  async function submit() {
    if (!posted.value) await post()
    const answer = await tradeSuccess({ orderId: query.orderId }, quiet)
    if (answer.code !== 200) throw answer
    closed.value = true
    useStore().setUpdateText('commentUpdata')
  }
  return { star, content, pictures, posted, closed, open, removePicture, unsaved, saveDraft, submit }
}
