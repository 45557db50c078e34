/** What a computer has and a phone does not. The runtime and the kit listen to fingers: of a mouse they follow some drags, and of a key that is pressed with another nothing. */

const FAR = 15 // px: no hand is quite still, and a phone lets a finger wander as far
const SWIPE = 40 // px: no hand slips that far
type Place = Pick<MouseEvent, 'clientX' | 'clientY' | 'pageX' | 'pageY'>
/** `on` hears of fingers that rest on `target`; none are left at the end of a touch. */
function touch(type: string, on: Element, places: Place[], target = on) {
  const fingers = places.map(({ clientX, clientY, pageX, pageY }, identifier) => {
    return { identifier, target, clientX, clientY, pageX, pageY, force: 1 }
  })
  const touches = /start|move/.test(type) ? fingers : []
  const event = new UIEvent(type, { bubbles: true, cancelable: true })
  on.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: fingers }))
}

/** All that one can tap. */
const TAPPED = '[hand]:not([hand=none]), uni-button, uni-switch'

/** What the mouse holds as a finger would; it may wander. In a text that one can select, it selects. */
let held: Element | undefined
let from: Place | undefined
let corner: DOMRect | undefined
/** It has gone so far that things follow. */
let isMoving = false
/** It was dragged, or pressed for long where that means something: as with a finger, no click follows. */
let isDone = false
const isText = (element: Element) =>
  element.matches('input, textarea') || /text|all/.test(getComputedStyle(element).userSelect)
const wayTo = ({ clientX, clientY }: Place) => Math.hypot(clientX - from!.clientX, clientY - from!.clientY)
/** Something has gone along with the mouse: what it holds, or a selection. */
function hasFollowed() {
  if (!held) return !!String(getSelection())
  const { x, y } = held.getBoundingClientRect()
  return x !== corner!.x || y !== corner!.y
}
function letGo(type: string, place = from) {
  const element = held
  if (element) touch(type, element, [place!])
  held = from = undefined
}
addEventListener(
  'pointerdown',
  event => {
    isDone = isMoving = false
    if (event.pointerType !== 'mouse' || event.button) return
    from = event
    if (isText(event.target as Element)) return
    held = event.target as Element
    corner = held.getBoundingClientRect()
    touch('touchstart', held, [event])
  },
  true,
)
addEventListener(
  'pointermove',
  event => {
    if (!from || event.pointerType !== 'mouse') return
    if (!event.buttons) return letGo('touchcancel') // it was let go over a menu of the browser
    const way = wayTo(event)
    isMoving ||= way > FAR || !held?.closest(`${TAPPED}, uni-picker-view`) // what isn't tapped, such as a slider, is moved by little, too
    isDone ||= way > SWIPE
    if (held && isMoving) touch('touchmove', held, [event])
  },
  true,
)
addEventListener(
  'pointerup',
  event => {
    isDone ||= isMoving && hasFollowed()
    letGo('touchend', event)
  },
  true,
)
addEventListener('pointercancel', () => letGo('touchcancel'), true)
addEventListener('blur', () => letGo('touchcancel'))
addEventListener('longpress', ({ target }) => {
  isDone ||= !!held && !!(target as Element).closest('[data-hold]')
})
addEventListener(
  'click',
  event => {
    // the runtime's wheels make a click of their own out of a touch
    if (held || (event.detail && isDone)) event.stopImmediatePropagation()
  },
  true,
)
// the runtime would follow the mouse a second time, its right button too, and lose it when another element goes
for (const type of ['mousedown', 'mouseup']) addEventListener(type, event => event.stopPropagation(), true)
// a picture is not taken out of the app by dragging it
addEventListener('dragstart', event => event.target instanceof HTMLImageElement && event.preventDefault())

/** Over a picture that two fingers enlarge, the wheel does. */
let gap = 0
let rest: ReturnType<typeof setTimeout> | undefined
addEventListener('turn', event => {
  const picture = (event.target as Element).closest('uni-movable-view')
  const area = picture?.closest('uni-movable-area')
  if (!area) return
  const pinch = (type: string) =>
    touch(
      type,
      area,
      [0, gap].map(x => ({ clientX: x, clientY: 0, pageX: x, pageY: 0 })),
      picture!,
    )
  if (!gap) {
    gap = 100
    pinch('touchstart')
  }
  gap *= Math.exp(-(event as CustomEvent<{ far: number }>).detail.far / 400)
  pinch('touchmove')
  clearTimeout(rest)
  rest = setTimeout(() => {
    pinch('touchend')
    gap = 0
  }, 200)
})

/**
 * Fields send their text when Enter is let go. It sends nothing where the key has already done something else: with Shift it
 * has begun a new line, of an input method it has ended a word, of a button it has tapped it.
 */
let isSpent = false
const OF_INPUT_METHOD = 229
addEventListener(
  'keydown',
  event => {
    // an input method hides the name of the key, and a phone's keyboard its place
    if (event.key !== 'Enter' && !/Enter$/.test(event.code)) return
    const isNewLine = event.shiftKey && event.target instanceof HTMLTextAreaElement
    isSpent = isNewLine || event.isComposing || event.keyCode === OF_INPUT_METHOD
    if (isNewLine) event.stopPropagation()
  },
  true,
)
addEventListener('keyup', event => event.key === 'Enter' && isSpent && event.stopPropagation(), true)

/** Numbers are written here; neither the wheel nor an arrow counts them up and down. */
const isNumber = (target: EventTarget | null): target is HTMLInputElement =>
  (target as Element).matches('input[type=number]')
addEventListener('wheel', ({ target }) => isNumber(target) && target.blur(), true)
addEventListener('keydown', event => {
  if (/^Arrow(Up|Down)$/.test(event.key) && isNumber(event.target)) event.preventDefault()
})

/** A card of a swiper that is not the one in sight: the Tab key would pull it there, past the swiper. */
function isAside(card: Element) {
  const [own, all] = [card, card.closest('uni-swiper')!].map(element => element.getBoundingClientRect())
  return Math.abs(own!.left - all!.left) > all!.width / 2 || Math.abs(own!.top - all!.top) > all!.height / 2
}
/** What lies open over the page: at the left edge each sheet, question and viewer has at least its ground, which may be empty. */
function layer() {
  const found = document
    .elementFromPoint(1, innerHeight / 2)
    ?.closest('.wd-popup-wrapper, .wd-overlay, uni-modal, uni-actionsheet, .fixed.inset-0')
  return (found?.childElementCount ? found : found?.parentElement) as HTMLElement | null | undefined
}
/** All of the document but this element. */
function around(element: Element): Element[] {
  const { parentElement: parent } = element
  return parent ? [...[...parent.children].filter(child => child !== element), ...around(parent)] : []
}
/** Once somebody uses Tab, it leads to all that one can tap and that nothing covers; Enter or the space bar taps it. */
function toNext(target: Element) {
  for (const element of document.querySelectorAll<HTMLElement>(TAPPED))
    element.tabIndex = element.hasAttribute('disabled') ? -1 : 0
  const top = layer()
  const aside = [...document.querySelectorAll('uni-swiper-item')].filter(isAside)
  if (top) aside.push(...around(top))
  if (top && !top.contains(target)) {
    top.tabIndex = -1
    top.focus({ preventScroll: true }) // from here the key goes on
  }
  for (const element of aside) element.toggleAttribute('inert', true)
  setTimeout(() => aside.forEach(element => element.removeAttribute('inert'))) // the key has done its work
}
addEventListener('keydown', event => {
  const { key, repeat } = event
  const target = event.target as HTMLElement
  if (key === 'Tab') return toNext(target)
  if ((key !== 'Enter' && key !== ' ') || !target.matches(TAPPED)) return
  event.preventDefault()
  isSpent = true
  if (!repeat && (layer()?.contains(target) ?? true)) target.click()
})
