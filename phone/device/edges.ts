import { isIphone } from './system'

/**
 * The heights of the bars that the phone draws over its top and bottom edge, in px. An iPhone has a notch and a home bar; with "?notch" in
 * the address, an Android phone has them, too.
 */
const hasNotch = isIphone || new URLSearchParams(location.search).has('notch')
export const STATUS_BAR_HEIGHT = hasNotch ? 47 : 24
export const HOME_BAR_HEIGHT = hasNotch ? 34 : 0

/** Sets the heights of the status bar and the home bar as the CSS variables `--status` and `--home` of a document. */
export function setBarHeights({ documentElement: { style } }: Document) {
  style.setProperty('--status', `${STATUS_BAR_HEIGHT}px`)
  style.setProperty('--home', `${HOME_BAR_HEIGHT}px`)
}
setBarHeights(document)
