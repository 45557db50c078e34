import { watch } from 'vue'
import type { usePagedList } from '@/components/pages/usePagedList'

/** What is pushed while an answer is on its way may be missing in it: then the list is read once more. */
export function keepFresh<Row>({ state, refresh: read }: ReturnType<typeof usePagedList<Row>>) {
  let heard = 0
  async function refresh() {
    let before: number
    do {
      before = heard
      await read()
    } while (heard !== before)
  }
  let before = 0
  watch(
    state,
    now => {
      if (now === 'loading') before = heard
      else if (heard !== before) {
        before = heard
        refresh()
      }
    },
    { flush: 'sync' },
  )
  return {
    refresh,
    hear: () => {
      heard++
    },
  }
}
