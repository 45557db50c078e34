/** What the phone keeps of its screen for itself: an iPhone has a notch and a home bar, another phone with "?notch" in its address. */
const slim = navigator.userAgent.includes('iPhone') || new URLSearchParams(location.search).has('notch')
export const top = slim ? 47 : 24
export const bottom = slim ? 34 : 0

/** Styles read them as `--status` and `--home`. */
export function markEdges({ documentElement: { style } }: Document) {
  style.setProperty('--status', `${top}px`)
  style.setProperty('--home', `${bottom}px`)
}
markEdges(document)
