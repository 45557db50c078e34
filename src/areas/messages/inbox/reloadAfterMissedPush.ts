import { watch } from 'vue'
import type { usePagedList } from '@/components/pages/usePagedList'

/**
 * Loads a list again when a message was pushed while the list was loading, because the answer may not contain that message.
 * Call `notePush` for each pushed message.
 */
export function reloadAfterMissedPush<Row>({ state, refresh: read }: ReturnType<typeof usePagedList<Row>>) {
  let pushCount = 0
  async function refresh() {
    let countBefore: number
    do {
      countBefore = pushCount
      await read()
    } while (pushCount !== countBefore)
  }
  let countAtStart = 0
  watch(
    state,
    state => {
      if (state === 'loading') countAtStart = pushCount
      else if (pushCount !== countAtStart) {
        countAtStart = pushCount
        refresh()
      }
    },
    { flush: 'sync' },
  )
  return {
    refresh,
    notePush: () => {
      pushCount++
    },
  }
}
