import { ref } from 'vue'
import { deleteUrl, tradeSuccess } from '@/api/order'
import { findPageCommentsByTarget } from '@/api/shop'
import { createWorkComment as addComment } from '@/api/works'
import { mediaOf, storedMedia } from '@/components/media/mediaItems'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { useStore } from '@/store'
import { handover } from '@/utils/pages/handover'
import { quiet, silent } from '@/utils/calls/request'
import { splitUrls } from '@/utils/text/text'
import { draftKey, storedUser } from '@/utils/calls/token'
import { isPosted, rememberPosted } from './postedReviews'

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
    posted.value = isPosted(asked.orderId, asked.productId) // the trade is still open: only that is left to do
    const found = kept.read()
    if (!found || String(found.target) !== String(asked.productId)) return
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

  /** Sent then, and never answered. */
  let sentAt: number | undefined
  /** Whether that review is out all the same. */
  async function isOut({ target, content }: Draft) {
    if (!sentAt) return false
    const { code, data } = await findPageCommentsByTarget({ target, type: 21, score: 0, page: 1, limit: 10 }, quiet)
    if (code !== 200) throw new Error('网络错误，请稍后重试')
    return data.commentList?.data?.some(
      ({ userId, createTime, ...sent }) =>
        String(userId) === String(storedUser().userId) &&
        (sent.content ?? '') === content &&
        Date.parse(`${createTime.replace(' ', 'T')}+08:00`) >= sentAt! - 60000,
    )
  }
  async function post() {
    const mine = review()
    if (!(await isOut(mine))) {
      sentAt = Date.now()
      const answer = await addComment(mine, quiet)
      sentAt = undefined
      if (answer.code !== 200) throw answer
    }
    posted.value = true
    rememberPosted(query.orderId, query.productId)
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
