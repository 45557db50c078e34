/**
 * Returns the texts that the user can't read because the status bar, the back button or the home bar covers them. Texts under the home bar
 * that become readable when the user scrolls aren't included. Runs in the browser's page.
 */
export function findTextsUnderBars(body: HTMLElement) {
  const { documentElement: page, defaultView } = body.ownerDocument
  const view = defaultView!
  const readHeight = (name: string) => parseFloat(view.getComputedStyle(page).getPropertyValue(name))
  const statusBarBottom = readHeight('--status') - view.frameElement!.getBoundingClientRect().top
  const homeBarTop = view.innerHeight - readHeight('--home')
  const arrow = body.querySelector('.i-lucide-chevron-left')?.getBoundingClientRect()
  const problems: string[] = []

  const texts = page.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const node = texts.currentNode
    const words = node.nodeValue!.trim().slice(0, 20)
    if (!words || !node.parentElement!.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue
    const range = page.ownerDocument.createRange()
    range.selectNodeContents(node)
    let { top, bottom, left, right } = range.getBoundingClientRect()
    let lowestBottom = bottom // where the bottom of the text lies after the user has scrolled everything to its end
    let isFixed = false
    for (let box = node.parentElement; box && box !== body; box = box.parentElement) {
      const { overflowY, position, bottom: cssBottom } = view.getComputedStyle(box)
      if (overflowY !== 'visible') {
        const frame = box.getBoundingClientRect()
        if (!isFixed && overflowY !== 'hidden') lowestBottom -= box.scrollHeight - box.clientHeight - box.scrollTop
        lowestBottom = Math.min(lowestBottom, frame.bottom)
        top = Math.max(top, frame.top)
        bottom = Math.min(bottom, frame.bottom)
        left = Math.max(left, frame.left)
        right = Math.min(right, frame.right)
      }
      isFixed ||= position === 'fixed' || (position === 'sticky' && cssBottom !== 'auto')
      if (position === 'fixed') break
    }
    if (!isFixed) lowestBottom -= page.scrollHeight - view.innerHeight - view.scrollY
    if (right - left < 1 || right < 0 || left > view.innerWidth) continue
    if (lowestBottom > homeBarTop + 1 && lowestBottom < view.innerHeight + 100)
      problems.push(`${words}: under the home bar`)
    if (bottom - top < 1 || bottom < 0) continue
    if (top < statusBarBottom - 1) problems.push(`${words}: under the status bar`)
    else if (arrow && top < arrow.bottom && bottom > arrow.top && left < arrow.right && right > arrow.left)
      problems.push(`${words}: under the back button`)
  }
  return problems
}

/**
 * Returns whether no animation runs on the page. Endless animations don't count. A sheet that is about to open does, because its element
 * exists a moment before its animation starts. Runs in the browser's page.
 */
export const hasNoAnimation = ({ ownerDocument: page }: HTMLElement) =>
  !page.querySelector('[class*="-enter-active"]:not([class*="-enter-to"])') &&
  page
    .getAnimations()
    .every(({ playState, effect }) => playState !== 'running' || effect!.getComputedTiming().endTime === Infinity)

/**
 * Returns the visible buttons that another element covers. Ignores covering elements that stay in place while the page scrolls, such as
 * sheets and bars, because the user can scroll the button out from below a bar. Runs in the browser's page.
 */
export function findCoveredButtons({ ownerDocument: page }: HTMLElement) {
  const styleOf = (element: Element) => page.defaultView!.getComputedStyle(element)
  const isFixed = (element: Element | null): boolean =>
    !!element && (/fixed|sticky/.test(styleOf(element).position) || isFixed(element.parentElement))
  const isScrolledAway = (y: number, box: Element | null): boolean => {
    if (!box) return false
    const { top, bottom } = box.getBoundingClientRect()
    return (styleOf(box).overflowY !== 'visible' && (y < top || y > bottom)) || isScrolledAway(y, box.parentElement)
  }
  return [...page.querySelectorAll('uni-button, .i-lucide-chevron-left')].flatMap(element => {
    const control = element.matches('uni-button') ? element : element.parentElement!
    const { left, top, width, height } = control.getBoundingClientRect()
    const y = top + height / 2
    const coveringElement = width && page.elementFromPoint(left + width / 2, y)
    if (
      !coveringElement ||
      control.contains(coveringElement) ||
      isFixed(coveringElement) ||
      isScrolledAway(y, control.parentElement)
    )
      return []
    return `${control.textContent || 'the arrow'}: under ${coveringElement.className || coveringElement.tagName}`
  })
}
