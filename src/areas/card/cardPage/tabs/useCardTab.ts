import { computed } from 'vue'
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
    open: (page: string | (() => Promise<unknown>)) => run(() => (typeof page === 'string' ? openPage(page) : page())),
  }
}
