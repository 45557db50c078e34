/** The nearest element around this one that scrolls, up and down or sideways. */
function scrollerOf(element: Element | null) {
  for (; element; element = element.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(element)
    const scrolls = (overflow: string, size: number, room: number) => /auto|scroll/.test(overflow) && size > room
    if (scrolls(overflowY, element.scrollHeight, element.clientHeight)) return
    if (scrolls(overflowX, element.scrollWidth, element.clientWidth)) return element
  }
}

/** A mouse has no finger to push a strip with: its wheel does it. At the end of the strip, and while the page itself is on the move, it moves the page. */
export function wheelMovesStrips() {
  addEventListener(
    'wheel',
    event => {
      const { deltaX, deltaY, deltaMode, cancelable, shiftKey, ctrlKey } = event
      if (deltaX || shiftKey || ctrlKey || !cancelable) return
      const strip = scrollerOf(event.target as Element)
      const before = strip?.scrollLeft
      strip?.scrollBy({ left: deltaMode ? deltaY * 40 : deltaY, behavior: 'instant' })
      if (strip?.scrollLeft !== before) event.preventDefault()
    },
    { passive: false },
  )
}
