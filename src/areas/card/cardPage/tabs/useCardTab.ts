import { computed } from 'vue'
import { useCardStore } from '@/store/card'
import { openPage } from '@/utils/pages/page'
import { useBusy } from '@/utils/state/useBusy'
import { useCard } from '@/areas/card/cardPage/useCard'

/** The data and functions that all tabs of a business card need: the card, its owner, and functions that open other pages. */
export function useCardTab() {
  const context = useCard()
  const { own, mode } = context
  const { run } = useBusy()
  return {
    ...context,
    run,
    /** Whether the user can manage the content of the tab. He can't while he sees his own card as visitors do. */
    runs: computed(() => own.value && !mode.value.readonly && !mode.value.preview),
    /**
     * Opens a page. With `changes`, the user can change something there that this tab shows, so the tab is loaded again when he comes back.
     */
    open: (page: string | (() => Promise<unknown>), changes = false) =>
      run(async () => {
        if (changes) useCardStore().setRefreshPage(true)
        await (typeof page === 'string' ? openPage(page) : page())
      }),
  }
}
