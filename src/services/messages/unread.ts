import { computed, watch } from 'vue'
import { type UnreadTotals, findUnReadTotal, queryCardAndStore } from '@/api/basics'
import { messageTypeList } from '@/api/messages/message'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { useRecord } from '@/services/pages/useRecord'
import { onUserChange } from '@/services/session/signals'

/** Asks for the unread counts behind all badges; a failure leaves them as they are. */
export async function refreshUnread() {
  const answer = await findUnReadTotal(undefined, silent).catch(() => undefined)
  if (answer?.code !== 200) return
  const totals = answer.data ?? 0
  // the same totals again would have every list that follows them load anew, also on pages that are covered
  if (JSON.stringify(totals) !== JSON.stringify(useStore().Msgnum)) useStore().setMsgnum(totals)
}

/** One number for both counts; 0 while one of them is missing. */
export function unreadTotal(totals: number | Partial<UnreadTotals>) {
  if (typeof totals === 'number') return totals
  return Number(totals?.noticeCount) + Number(totals?.userMsgCount) || 0
}

/** The kinds of messages with what is unread in each: its notices, in the first also the chats. Counted anew, never added up, whenever the totals change. */
export function useUnread() {
  const store = useStore()
  async function hasStore() {
    if (store.CardAndStore.hasStore === undefined) {
      const answer = await queryCardAndStore(undefined, silent)
      if (answer.code === 200) store.setCardAndStore(answer.data ?? {})
    }
    return store.CardAndStore.hasStore
  }
  const { record, reload } = useRecord(async () => messageTypeList({ msgType: (await hasStore()) ? 1 : 0 }))
  watch(() => store.Msgnum, reload)
  onUserChange(refreshUnread)
  reload()
  refreshUnread()

  const chats = () => (store.Msgnum ? Number(store.Msgnum.userMsgCount) || 0 : 0)
  return computed(() =>
    (record.value ?? []).map(({ id, fullName, unreadCount, img, selectImg }, place) => ({
      id,
      img,
      selectImg,
      label: fullName ?? '',
      badge: (Number(unreadCount) || 0) + (place ? 0 : chats()),
    })),
  )
}
