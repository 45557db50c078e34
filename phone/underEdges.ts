/** The texts of a page that lie under the status bar, the back button or, however far one scrolls, the home bar. Runs in the page. */
export function underEdges(body: HTMLElement) {
  const { documentElement: page, defaultView } = body.ownerDocument
  const view = defaultView!
  const edge = (name: string) => parseFloat(view.getComputedStyle(page).getPropertyValue(name))
  const status = edge('--status') - view.frameElement!.getBoundingClientRect().top
  const home = view.innerHeight - edge('--home')
  const back = body.querySelector('.i-lucide-chevron-left')?.getBoundingClientRect()
  const found: string[] = []

  const texts = page.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const node = texts.currentNode
    const words = node.nodeValue!.trim().slice(0, 20)
    if (!words || !node.parentElement!.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue
    const range = page.ownerDocument.createRange()
    range.selectNodeContents(node)
    let { top, bottom, left, right } = range.getBoundingClientRect()
    let last = bottom // once all is scrolled to its end
    let stays = false
    for (let box = node.parentElement; box && box !== body; box = box.parentElement) {
      const { overflowY, position, bottom: foot } = view.getComputedStyle(box)
      if (overflowY !== 'visible') {
        const frame = box.getBoundingClientRect()
        if (!stays && overflowY !== 'hidden') last -= box.scrollHeight - box.clientHeight - box.scrollTop
        last = Math.min(last, frame.bottom)
        top = Math.max(top, frame.top)
        bottom = Math.min(bottom, frame.bottom)
        left = Math.max(left, frame.left)
        right = Math.min(right, frame.right)
      }
      stays ||= position === 'fixed' || (position === 'sticky' && foot !== 'auto')
      if (position === 'fixed') break
    }
    if (!stays) last -= page.scrollHeight - view.innerHeight - view.scrollY
    if (right - left < 1 || right < 0 || left > view.innerWidth) continue
    if (last > home + 1 && last < view.innerHeight + 100) found.push(`${words}: under the home bar`)
    if (bottom - top < 1 || bottom < 0) continue
    if (top < status - 1) found.push(`${words}: under the status bar`)
    else if (back && top < back.bottom && bottom > back.top && left < back.right && right > back.left)
      found.push(`${words}: under the back button`)
  }
  return found
}

/** Nothing moves on the page: a sheet that comes is there a moment before it rises. Runs in the page. */
export const isStill = ({ ownerDocument: page }: HTMLElement) =>
  !page.querySelector('[class*="-enter-active"]:not([class*="-enter-to"])') &&
  page
    .getAnimations()
    .every(({ playState, effect }) => playState !== 'running' || effect!.getComputedTiming().endTime === Infinity)

/** The controls in sight that something lies over, which is neither a sheet nor what stays while the page scrolls. Runs in the page. */
export function covered({ ownerDocument: page }: HTMLElement) {
  const styleOf = (element: Element) => page.defaultView!.getComputedStyle(element)
  const stays = (element: Element | null): boolean =>
    !!element && (/fixed|sticky/.test(styleOf(element).position) || stays(element.parentElement))
  const isScrolledAway = (y: number, box: Element | null): boolean => {
    if (!box) return false
    const { top, bottom } = box.getBoundingClientRect()
    return (styleOf(box).overflowY !== 'visible' && (y < top || y > bottom)) || isScrolledAway(y, box.parentElement)
  }
  return [...page.querySelectorAll('uni-button, .i-lucide-chevron-left')].flatMap(element => {
    const control = element.matches('uni-button') ? element : element.parentElement!
    const { left, top, width, height } = control.getBoundingClientRect()
    const y = top + height / 2
    const over = width && page.elementFromPoint(left + width / 2, y)
    if (!over || control.contains(over) || stays(over) || isScrolledAway(y, control.parentElement)) return []
    return `${control.textContent || 'the arrow'}: under ${over.className || over.tagName}`
  })
}
