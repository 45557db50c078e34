/** What the wheel would move: the nearest element around this one that scrolls. */
function scrollerOf(element: Element | null) {
  for (; element; element = element.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(element)
    const scrolls = (overflow: string, size: number, room: number) => /auto|scroll/.test(overflow) && size > room
    if (scrolls(overflowY, element.scrollHeight, element.clientHeight)) return { element, sideways: false }
    if (scrolls(overflowX, element.scrollWidth, element.clientWidth)) return { element, sideways: true }
  }
}

/**
 * A mouse has no finger to push a strip with: its wheel does it. At the end of the strip, and while the page is on the move, it moves the page.
 * Where nothing scrolls, what lies there hears of it as the event `turn`.
 */
export function followWheel() {
  addEventListener(
    'wheel',
    event => {
      const { target, deltaX, deltaY, deltaMode, cancelable, shiftKey, ctrlKey } = event
      const far = deltaMode ? deltaY * 40 : deltaY
      if (deltaX || shiftKey || ctrlKey || !cancelable) return
      const scroller = scrollerOf(target as Element)
      if (!scroller) {
        target!.dispatchEvent(new CustomEvent('turn', { bubbles: true, detail: { by: Math.sign(deltaY), far } }))
      } else if (scroller.sideways) {
        const { element } = scroller
        const before = element.scrollLeft
        element.scrollLeft += far
        if (element.scrollLeft !== before) event.preventDefault()
      }
    },
    { passive: false },
  )
}
