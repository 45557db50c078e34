import { onHide, onShow } from '@dcloudio/uni-app'
import { nextTick, ref, watch } from 'vue'

/**
 * Returns the `scroll-into-view` for a row of entries, so that the chosen entry is visible, also if the entries are loaded later. The entry
 * before the chosen one stands at the left edge, so that the user sees that there are more on both sides.
 * The entries need the ids `name-0`, `name-1` and so on, and the element that contains them the id `start-name`. The runtime refuses Chinese
 * ids.
 */
export function useScrollToChosenEntry(name: string, chosen: () => number, count: () => number) {
  const anchor = ref('')
  async function move() {
    anchor.value = ''
    await nextTick() // the row only scrolls when its anchor changes, and only to an entry that is drawn already
    anchor.value = chosen() > 1 ? `${name}-${chosen() - 1}` : `start-${name}` // at the start, the first entry keeps its distance from the edge
  }
  // While another page covers the row, it can't scroll. If the choice changes then, the row scrolls when the user comes back.
  let isHidden = false
  let isLate = false
  onHide(() => {
    isHidden = true
  })
  onShow(() => {
    isHidden = false
    if (isLate) move()
    isLate = false
  })
  watch(
    [chosen, count],
    ([index], [before]) => {
      if (index < 0 || (!index && !before)) return
      if (isHidden) isLate = true
      else move()
    },
    { immediate: true, flush: 'post' },
  )
  return anchor
}
