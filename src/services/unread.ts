import { findUnReadTotal, type UnreadTotals } from '@/api/common'
import { useStore } from '@/store'
import { silent } from '@/utils/request'

/** Asks for the unread counts behind all badges; a failure leaves them as they are. */
export async function refreshUnread() {
  const answer = await findUnReadTotal(undefined, silent).catch(() => undefined)
  if (answer?.code === 200) useStore().setMsgnum(answer.data ?? 0)
}

/** One number for both counts; 0 while one of them is missing. */
export function unreadTotal(totals: number | Partial<UnreadTotals>) {
  if (typeof totals === 'number') return totals
  return Number(totals?.noticeCount) + Number(totals?.userMsgCount) || 0
}
