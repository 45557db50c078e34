import { getCurrentInstance, nextTick, onBeforeUnmount, watch } from 'vue'
import type { PagedRows } from './usePagedList'

/**
 * Loads more rows whenever the end of a list is visible. The end is the `ListEnd` in this component, which needs the class `list-end`. This
 * also works where no scrolling reports the end: if the first rows don't fill the screen, or if rows were deleted.
 */
export function useLoadMoreAtEnd(list: () => PagedRows<unknown>) {
  const self = getCurrentInstance()!.proxy
  let currentObserver: UniApp.IntersectionObserver | undefined
  const stop = () => {
    currentObserver?.disconnect()
    currentObserver = undefined
  }
  const isReady = () => list().state.value === 'ready'
  watch(isReady, async () => {
    stop()
    await nextTick() // The phone draws the new rows only now. Until then, the end of the list is still where these rows will begin.
    if (!isReady() || currentObserver) return
    // With the usual threshold of 0, an end that only touches the edge of the screen would count as visible.
    const observer = (currentObserver = uni.createIntersectionObserver(self, { thresholds: [0.01] }))
    observer.relativeToViewport({ bottom: 200 }).observe('.list-end', ({ intersectionRatio }) => {
      if (intersectionRatio && observer === currentObserver) list().more()
    })
  })
  onBeforeUnmount(stop)
}
