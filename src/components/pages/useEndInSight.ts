import { getCurrentInstance, nextTick, onBeforeUnmount, watch } from 'vue'
import type { PagedRows } from './usePagedList'

/** Loads more whenever the `ListEnd` of this component, of the class `list-end`, is seen: also for a list that stays at its end or has lost rows, of which no scrolling tells. */
export function useEndInSight(list: () => PagedRows<unknown>) {
  const self = getCurrentInstance()!.proxy
  let sight: UniApp.IntersectionObserver | undefined
  const stop = () => {
    sight?.disconnect()
    sight = undefined
  }
  const isReady = () => list().state.value === 'ready'
  watch(isReady, async () => {
    stop()
    await nextTick() // the phone draws the rows at the end of this flush: until then their end stands where they begin
    if (!isReady() || sight) return
    // the usual threshold of 0 would be passed by an end that only touches the edge, which is not seen yet
    const mine = (sight = uni.createIntersectionObserver(self, { thresholds: [0.01] }))
    mine.relativeToViewport({ bottom: 200 }).observe('.list-end', ({ intersectionRatio }) => {
      if (intersectionRatio && mine === sight) list().more()
    })
  })
  onBeforeUnmount(stop)
}
