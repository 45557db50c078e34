import { sleep } from '@/utils/state/timing'

/** Brings a part of the page under what stays at its top, which the runtime's own way there knows nothing of. `hidden`: unless it shows already. */
export const scrollToPart = (id: string, when?: 'hidden') =>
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
      const covered = (top?.height ?? 0) + 12
      const shows = part.top! >= covered && part.top! < uni.getSystemInfoSync().windowHeight * 0.7
      if (when && shows) return
      uni.pageScrollTo({ scrollTop: part.top! + page.scrollTop! - covered, duration: 200 })
    })

/** The same for a field, once its part of the page has opened. */
export async function scrollToField(id: string) {
  await sleep(310)
  scrollToPart(id)
}
