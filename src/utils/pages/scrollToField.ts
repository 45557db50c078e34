import { sleep } from '@/utils/state/timing'

/**
 * Scrolls to an element of the page, so that it is below the bar at the top. The runtime's own function would hide it behind the bar. If
 * `when` is "hidden", it only scrolls when the element isn't visible yet.
 */
export const scrollToElement = (id: string, when?: 'hidden') =>
  uni
    .createSelectorQuery()
    .select(`#${id}`)
    .boundingClientRect()
    .select('.page-top')
    .boundingClientRect()
    .selectViewport()
    .scrollOffset(() => {})
    .exec(([part, top, page]: [UniApp.NodeInfo | null, UniApp.NodeInfo | null, UniApp.NodeInfo]) => {
      if (!part) return
      const hiddenHeight = (top?.height ?? 0) + 12
      const isVisible = part.top! >= hiddenHeight && part.top! < uni.getSystemInfoSync().windowHeight * 0.7
      if (when && isVisible) return
      uni.pageScrollTo({ scrollTop: part.top! + page.scrollTop! - hiddenHeight, duration: 200 })
    })

/** Waits until the part of the page that contains a field has unfolded, and then scrolls to the field. */
export async function scrollToField(id: string) {
  await sleep(310)
  scrollToElement(id)
}
