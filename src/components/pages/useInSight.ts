import { onHide, onShow } from '@dcloudio/uni-app'
import { nextTick, ref, watch } from 'vue'

/**
 * For the `scroll-into-view` of a row: the chosen entry comes into sight, also when the entries come late. The one before it stands at the left edge, so that one sees that there are more on both sides.
 * The entries have the ids `name-0`, `name-1` …; the runtime refuses Chinese ones.
 */
export function useInSight(name: string, chosen: () => number, count: () => number) {
  const anchor = ref('')
  async function move() {
    anchor.value = ''
    await nextTick() // the row moves only when its anchor changes, and to what has been drawn
    anchor.value = `${name}-${Math.max(chosen() - 1, 0)}`
  }
  // a row below another page does not move: what is chosen there meanwhile comes into sight on return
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
