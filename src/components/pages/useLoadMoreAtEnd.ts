import { getCurrentInstance, nextTick, onBeforeUnmount, watch } from 'vue'
import type { PagedRows } from './usePagedList'

/**
 * Loads more rows whenever the end of a list is visible. The component that calls this function must contain a `ListEnd` with the class
 * `list-end`.
 * A list can't rely on scrolling alone: if the rows don't fill the screen, the user can't scroll. This happens with the first rows, or
 * after rows were deleted.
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
    await nextTick() // waits until the new rows are drawn, because only then the end of the list has moved down
    if (!isReady() || currentObserver) return
    // With the usual threshold of 0, the observer would only report that the end of the list touches the edge of the screen. At that
    // moment, its visible part is still 0, and no further report would follow.
    const observer = (currentObserver = uni.createIntersectionObserver(self, { thresholds: [0.01] }))
    observer.relativeToViewport({ bottom: 200 }).observe('.list-end', ({ intersectionRatio }) => {
      if (intersectionRatio && observer === currentObserver) list().more()
    })
  })
  onBeforeUnmount(stop)
}
