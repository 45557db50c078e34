import { findUnReadTotal } from '@/api/common'
import { useStore } from '@/store'

/** Asks for the unread counts behind all badges; a failure leaves them as they are. */
export async function refreshUnread() {
  const answer = await findUnReadTotal(undefined, { hideLoginModal: true, showToast: true }).catch(() => undefined)
  if (answer?.code === 200) useStore().setMsgnum(answer.data ?? 0)
}
