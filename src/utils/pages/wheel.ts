/** Returns the nearest element around this one that can scroll. */
function scrollerOf(element: Element | null) {
  for (; element; element = element.parentElement) {
    const { overflowX, overflowY } = getComputedStyle(element)
    const scrolls = (overflow: string, size: number, room: number) => /auto|scroll/.test(overflow) && size > room
    if (scrolls(overflowY, element.scrollHeight, element.clientHeight)) return { element, sideways: false }
    if (scrolls(overflowX, element.scrollWidth, element.clientWidth)) return { element, sideways: true }
  }
}
/** Returns the nearest element around this one that scrolls up and down. */
function pageOf(element: Element | null): Element | undefined {
  const scroller = scrollerOf(element)
  return scroller?.sideways ? pageOf(scroller.element.parentElement) : scroller?.element
}

const distanceOf = ({ deltaMode, deltaY }: WheelEvent) => (deltaMode ? deltaY * 40 : deltaY)
const sendTurn = (element: Element | null, event: WheelEvent) =>
  element?.dispatchEvent(
    new CustomEvent('turn', { bubbles: true, detail: { by: Math.sign(event.deltaY), far: distanceOf(event) } }),
  )

/**
 * Lets the wheel of a mouse scroll a row that moves sideways. The page scrolls instead when the row has reached its end, when the page is
 * already moving, or when the row is higher than half the screen, such as a table. If nothing below the mouse can scroll, the element there
 * gets the event `turn`.
 */
export function installWheelAndKeyScrolling() {
  addEventListener(
    'wheel',
    event => {
      const { target, deltaX, cancelable, shiftKey, ctrlKey } = event
      if (deltaX || shiftKey || ctrlKey || !cancelable) return
      const scroller = scrollerOf(target as Element)
      if (!scroller) {
        sendTurn(target as Element, event)
      } else if (scroller.sideways && scroller.element.clientHeight < innerHeight / 2) {
        const { element } = scroller
        const formerPosition = element.scrollLeft
        element.scrollLeft += distanceOf(event)
        if (element.scrollLeft !== formerPosition) event.preventDefault()
      }
    },
    { passive: false },
  )

  // The arrow keys, Page Up, Page Down, Home, End and the space bar scroll the element that the user has clicked last. If it can't scroll,
  // or nothing was clicked on this page yet, they scroll the element in the middle of the screen.
  let clicked: Element | null = null
  addEventListener('pointerdown', ({ target }) => (clicked = target as Element), true)
  addEventListener('keydown', ({ target, key }) => {
    if (target !== document.body || !/^(Page|Arrow|Home|End| )/.test(key) || pageOf(clicked)) return
    const scroller = pageOf(document.elementFromPoint(innerWidth / 2, innerHeight / 2)) as HTMLElement | undefined
    if (!scroller || scroller === target) return
    scroller.tabIndex = -1
    scroller.style.setProperty('outline', 'none', 'important')
    scroller.focus({ preventScroll: true })
  })
}

/** On a wide screen, the app is a column in the middle. Beside it, the wheel scrolls the element at the same height in the column. */
export function installWheelBesideColumn() {
  if (!window.frameElement) return
  parent.onwheel = event => {
    const elementBeside = document.elementFromPoint(innerWidth / 2, event.clientY)
    const page = pageOf(elementBeside)
    if (!page) return sendTurn(elementBeside, event)
    ;(page === document.body ? document.documentElement : page).scrollTop += distanceOf(event)
  }
}
