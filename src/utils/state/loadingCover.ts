/** The loading cover on the screen. There is only one: a newer call of `withLoadingCover` replaces it. */
let cover: { mask: boolean; isClosed?: boolean } | undefined

/** A cover that blocks taps lets them through after this time, so that a slow request doesn't lock the page. */
const LONGEST_MASK = 10000

/**
 * Shows a loading cover while `work` runs. With `mask` it blocks taps on the page, for 10 s at most;
 * without, the page stays usable and the cover closes when the user leaves it.
 */
export function withLoadingCover<Result>(work: () => Promise<Result>, title = '', mask = true) {
  const thisCover: typeof cover = (cover = { mask })
  uni.showLoading({ title, mask })
  const unmask = setTimeout(() => {
    if (!thisCover.mask || cover !== thisCover) return
    thisCover.mask = false
    uni.showLoading({ title, mask: false })
  }, LONGEST_MASK)
  return work().finally(() => {
    clearTimeout(unmask)
    const isReplaced = cover && cover !== thisCover
    if (thisCover.isClosed || isReplaced) return
    cover = undefined
    uni.hideLoading()
  })
}

/** Closes the loading cover before its `work` has ended, because the user has to see or do something else now. */
export function closeLoadingCover() {
  if (!cover) return
  cover.isClosed = true
  cover = undefined
  uni.hideLoading()
}

/** Closes the loading cover when the user leaves the page, unless the cover blocks taps. */
export function closeLoadingCoverOnLeave() {
  if (!cover?.mask) closeLoadingCover()
}
