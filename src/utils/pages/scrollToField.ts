import { sleep } from '@/utils/state/timing'

/** Brings a field under the page's bar, once its part of the page has opened. */
export async function scrollToField(id: string) {
  await sleep(310)
  const { statusBarHeight = 0 } = uni.getSystemInfoSync()
  uni
    .createSelectorQuery()
    .select(`#${id}`)
    .boundingClientRect()
    .selectViewport()
    .scrollOffset(() => {})
    .exec(([field, page]: [UniApp.NodeInfo | null, UniApp.NodeInfo]) => {
      if (field) uni.pageScrollTo({ scrollTop: field.top! + page.scrollTop! - statusBarHeight - 64, duration: 200 })
    })
}
