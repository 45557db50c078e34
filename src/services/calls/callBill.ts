import { billingHangup } from '@/api/calls/call'
import { useTrtcStore } from '@/store/call'
import { silent } from '@/utils/calls/request'
import { insist, untilAnswered } from '@/utils/state/timing'
import { draftKey, getToken, hasLeft } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/** Where the phone notes a bill until the platform has closed it: the app or the network may end before the call. */
const note = () => draftKey('openBill')
export const noteBill = (billingId: Id) => uni.setStorageSync(note(), String(billingId))

/** What the platform answers when the bill was closed before. */
const ENDED_BEFORE = 1005

/** Closes a bill, which costs money and keeps the other side busy as long as it is open: a line may be gone for longer than a few tries. */
export async function endBill(billingId: Id) {
  const key = note()
  const token = getToken()
  noteBill(billingId)
  const ended = await insist(async () => {
    const answer = await untilAnswered(
      () => billingHangup({ billingId }, silent),
      () => !hasLeft(token),
    )
    return answer?.code === 200 || answer?.code === ENDED_BEFORE
  })
  if (ended && uni.getStorageSync(key) === String(billingId)) uni.removeStorageSync(key)
}

/** Closes what an earlier call has left open; asked whenever the platform can be reached again. */
export function endLeftBill() {
  const billingId: string = uni.getStorageSync(note())
  if (billingId && billingId !== String(useTrtcStore().billingId)) void endBill(billingId)
}

/** Ends the running bill, once; a call of at least 30 s may be rated. */
export function closeBill(rateAfter = 0) {
  const trtc = useTrtcStore()
  const { billingId, callTime } = trtc
  trtc.setBillingId('')
  trtc.setCreateBillingQuery(null)
  if (!billingId) return
  void endBill(billingId)
  if (callTime >= 30) setTimeout(() => trtc.setShowCommentPopup(true), rateAfter)
}
