import { computed, watch } from 'vue'
import { type UnreadTotals, findUnReadTotal, queryCardAndStore } from '@/api/basics'
import { messageTypeList } from '@/api/messages/message'
import { useStore } from '@/store'
import { inBackground } from '@/utils/calls/request'
import { collectSubjects } from '@/utils/calls/subjects'
import { useRecord } from '@/services/pages/useRecord'
import { onUserChange } from '@/services/session/signals'
import { ignoreFailure } from '@/utils/calls/reportFault'

/** Loads the unread counts for all badges. When that fails, the previous counts stay. */
export async function refreshUnreadCounts() {
  const answer = await findUnReadTotal(undefined, inBackground).catch(ignoreFailure)
  if (answer?.code !== 200) return
  const totals = answer.data ?? 0
  // Only changed counts are stored. Otherwise all lists that follow the counts would load again, also on the pages below this one.
  if (JSON.stringify(totals) !== JSON.stringify(useStore().Msgnum)) useStore().setMsgnum(totals)
}

/** Adds the counts of notices and chat messages. Returns 0 while one of them is missing. */
export function sumUnreadCounts(totals: number | Partial<UnreadTotals>) {
  if (typeof totals === 'number') return totals
  return Number(totals?.noticeCount) + Number(totals?.userMsgCount) || 0
}

/**
 * Returns the kinds of messages with the number of unread ones in each. The first kind also counts the chats. When the totals in the store
 * change, the numbers are loaded from the platform again.
 */
export function useUnreadCounts() {
  const store = useStore()
  async function hasStore() {
    if (store.CardAndStore.hasStore === undefined) {
      const answer = await queryCardAndStore(undefined, inBackground)
      if (answer.code === 200) store.setCardAndStore(answer.data ?? {})
    }
    return store.CardAndStore.hasStore
  }
  // After a notice, the numbers load again together with the totals, not before. Otherwise, a notice that the user reads at once would stay
  // counted. So the subjects of `hasStore` are ignored.
  const { record, reload } = useRecord(async () =>
    messageTypeList({ msgType: (await collectSubjects(new Set(), hasStore)) ? 1 : 0 }),
  )
  watch(() => store.Msgnum, reload)
  onUserChange(refreshUnreadCounts)
  reload()
  refreshUnreadCounts()

  const unreadChats = () => (store.Msgnum ? Number(store.Msgnum.userMsgCount) || 0 : 0)
  return computed(() =>
    (record.value ?? []).map(({ id, fullName, unreadCount, img, selectImg }, place) => ({
      id,
      img,
      selectImg,
      label: fullName ?? '',
      badge: (Number(unreadCount) || 0) + (place ? 0 : unreadChats()),
    })),
  )
}
