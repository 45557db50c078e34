import { computed } from 'vue'
import { useCardStore } from '@/store/card'
import { openPage } from '@/utils/pages/page'
import { useBusy } from '@/utils/state/useBusy'
import { useCard } from '@/areas/card/cardPage/useCard'

/** What the tabs of a card share: whose card it is, who may run things here, and the pages that they lead to. */
export function useTab() {
  const context = useCard()
  const { own, mode } = context
  const { run } = useBusy()
  return {
    ...context,
    run,
    /** The owner runs things here; not while he looks through a visitor's eyes. */
    runs: computed(() => own.value && !mode.value.readonly && !mode.value.preview),
    /** `changes`: what one does there shows here, so that the way back reads the tab again. */
    open: (page: string | (() => Promise<unknown>), changes = false) =>
      run(async () => {
        if (changes) useCardStore().setRefreshPage(true)
        await (typeof page === 'string' ? openPage(page) : page())
      }),
  }
}
