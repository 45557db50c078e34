/**
 * Makes the app usable with the mouse and the keyboard of a computer. The runtime and the UI kit are made for fingers: they follow only
 * some movements of a mouse, and ignore keys that are pressed together. So this file turns the events of the mouse into touches, and gives
 * the keys their usual meaning.
 */

const TAP_TOLERANCE = 15 // in px; a shorter movement of the mouse is still a tap, because no hand is quite still
const SWIPE_DISTANCE = 40 // in px; a longer movement of the mouse is a swipe, because nobody moves it that far by mistake
type Place = Pick<MouseEvent, 'clientX' | 'clientY' | 'pageX' | 'pageY'>
/**
 * Sends a touch event to the element `on`, as if a finger were at each of the `places`. `target` is the element under the fingers. When a
 * touch ends, the event's list of fingers on the screen is empty.
 */
function touch(type: string, on: Element, places: Place[], target = on) {
  const fingers = places.map(({ clientX, clientY, pageX, pageY }, identifier) => {
    return { identifier, target, clientX, clientY, pageX, pageY, force: 1 }
  })
  const touches = /start|move/.test(type) ? fingers : []
  const event = new UIEvent(type, { bubbles: true, cancelable: true })
  on.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches: fingers }))
}

/** The elements that the user can tap. */
const TAPPABLE = '[hand]:not([hand=none]), uni-button, uni-switch'

/**
 * The element that the mouse button was pressed on. It gets all touches until the button is released, also when the mouse has left it.
 * Undefined if the mouse was pressed on a text, because it then selects the text.
 */
let pressedElement: Element | undefined
let pressedAt: Place | undefined
let boxWhenPressed: DOMRect | undefined
/** Whether the mouse has moved far enough to drag the pressed element. */
let isMoving = false
/**
 * Whether the browser's next click is ignored, because the mouse has dragged something, or was held down on an element that reacts to a
 * long press. A finger causes no click then either.
 */
let isNoClick = false
const isText = (element: Element) =>
  element.matches('input, textarea') || /text|all/.test(getComputedStyle(element).userSelect)
const distanceTo = ({ clientX, clientY }: Place) =>
  Math.hypot(clientX - pressedAt!.clientX, clientY - pressedAt!.clientY)
/** Whether the mouse has moved the pressed element or selected a text. */
function hasFollowed() {
  if (!pressedElement) return !!String(getSelection())
  const { x, y } = pressedElement.getBoundingClientRect()
  return x !== boxWhenPressed!.x || y !== boxWhenPressed!.y
}
function release(type: string, place = pressedAt) {
  const element = pressedElement
  if (element) touch(type, element, [place!])
  pressedElement = pressedAt = undefined
}
addEventListener(
  'pointerdown',
  event => {
    isNoClick = isMoving = false
    if (event.pointerType !== 'mouse' || event.button) return
    pressedAt = event
    if (isText(event.target as Element)) return
    pressedElement = event.target as Element
    boxWhenPressed = pressedElement.getBoundingClientRect()
    touch('touchstart', pressedElement, [event])
  },
  true,
)
addEventListener(
  'pointermove',
  event => {
    if (!pressedAt || event.pointerType !== 'mouse') return
    if (!event.buttons) return release('touchcancel') // the mouse button was released over a menu of the browser
    const distance = distanceTo(event)
    // an element that can't be tapped, such as a slider, follows shorter movements too
    isMoving ||= distance > TAP_TOLERANCE || !pressedElement?.closest(`${TAPPABLE}, uni-picker-view`)
    isNoClick ||= distance > SWIPE_DISTANCE
    if (pressedElement && isMoving) touch('touchmove', pressedElement, [event])
  },
  true,
)
addEventListener(
  'pointerup',
  event => {
    isNoClick ||= isMoving && hasFollowed()
    release('touchend', event)
  },
  true,
)
addEventListener('pointercancel', () => release('touchcancel'), true)
addEventListener('blur', () => release('touchcancel'))
addEventListener('longpress', ({ target }) => {
  isNoClick ||= !!pressedElement && !!(target as Element).closest('[data-hold]')
})
addEventListener(
  'click',
  event => {
    // ignores a click that comes before the mouse button is released: the runtime's picker creates such a click from the simulated touch
    if (pressedElement || (event.detail && isNoClick)) event.stopImmediatePropagation()
  },
  true,
)
// Hides these events from the runtime, which also listens to the mouse. Otherwise, a dragged element would react twice to each movement and
// also to the right mouse button. The drag would also end when another draggable element is removed from the page.
for (const type of ['mousedown', 'mouseup']) addEventListener(type, event => event.stopPropagation(), true)
// prevents that the user drags a picture out of the app by mistake
addEventListener('dragstart', event => event.target instanceof HTMLImageElement && event.preventDefault())

/**
 * The wheel of the mouse enlarges a picture by simulating two fingers that move apart. This is the simulated distance between them in px.
 * It is 0 while the wheel isn't turning.
 */
let fingerDistance = 0
let endTimer: ReturnType<typeof setTimeout> | undefined
addEventListener('turn', event => {
  const picture = (event.target as Element).closest('uni-movable-view')
  const area = picture?.closest('uni-movable-area')
  if (!area) return
  const pinch = (type: string) =>
    touch(
      type,
      area,
      [0, fingerDistance].map(x => ({ clientX: x, clientY: 0, pageX: x, pageY: 0 })),
      picture!,
    )
  if (!fingerDistance) {
    fingerDistance = 100
    pinch('touchstart')
  }
  fingerDistance *= Math.exp(-(event as CustomEvent<{ far: number }>).detail.far / 400)
  pinch('touchmove')
  clearTimeout(endTimer)
  endTimer = setTimeout(() => {
    pinch('touchend')
    fingerDistance = 0
  }, 200)
})

/**
 * Whether the Enter key has already done something: begun a new line (with Shift), ended a word in an input method, or tapped a button.
 * Then a text field must not send its text when the key is released.
 */
let isEnterUsed = false
const INPUT_METHOD_KEY = 229
addEventListener(
  'keydown',
  event => {
    // An input method doesn't report the `key`, and a phone's keyboard doesn't report the `code`. So both are checked.
    if (event.key !== 'Enter' && !/Enter$/.test(event.code)) return
    const isNewLine = event.shiftKey && event.target instanceof HTMLTextAreaElement
    isEnterUsed = isNewLine || event.isComposing || event.keyCode === INPUT_METHOD_KEY
    if (isNewLine) event.stopPropagation()
  },
  true,
)
addEventListener('keyup', event => event.key === 'Enter' && isEnterUsed && event.stopPropagation(), true)

/** Whether an element is a field for numbers. Its number is typed: the wheel and the arrow keys must not change it. */
const isNumber = (target: EventTarget | null): target is HTMLInputElement =>
  (target as Element).matches('input[type=number]')
addEventListener('wheel', ({ target }) => isNumber(target) && target.blur(), true)
addEventListener('keydown', event => {
  if (/^Arrow(Up|Down)$/.test(event.key) && isNumber(event.target)) event.preventDefault()
})

/**
 * Whether a card of a swiper is out of sight. The Tab key must skip it. Otherwise the browser would scroll to the card, and the swiper
 * wouldn't notice.
 */
function isOutOfSight(card: Element) {
  const [cardBox, swiperBox] = [card, card.closest('uni-swiper')!].map(element => element.getBoundingClientRect())
  return (
    Math.abs(cardBox!.left - swiperBox!.left) > swiperBox!.width / 2 ||
    Math.abs(cardBox!.top - swiperBox!.top) > swiperBox!.height / 2
  )
}
/**
 * Returns the sheet, dialog or viewer that is open over the page. It is searched at the left edge of the screen, because each of them
 * covers that edge, at least with its background. If the background is an empty element, its parent is returned.
 */
function topLayer() {
  const found = document
    .elementFromPoint(1, innerHeight / 2)
    ?.closest('.wd-popup-wrapper, .wd-overlay, uni-modal, uni-actionsheet, .fixed.inset-0')
  return (found?.childElementCount ? found : found?.parentElement) as HTMLElement | null | undefined
}
/** Returns the elements of the document that neither contain this element nor are inside it. */
function elementsOutside(element: Element): Element[] {
  const { parentElement: parent } = element
  return parent ? [...[...parent.children].filter(child => child !== element), ...elementsOutside(parent)] : []
}
/** Prepares the next step of the Tab key, so that it selects only elements which the user can tap and which nothing covers. */
function prepareTab(target: Element) {
  for (const element of document.querySelectorAll<HTMLElement>(TAPPABLE))
    element.tabIndex = element.hasAttribute('disabled') ? -1 : 0
  const top = topLayer()
  const skipped = [...document.querySelectorAll('uni-swiper-item')].filter(isOutOfSight)
  if (top) skipped.push(...elementsOutside(top))
  if (top && !top.contains(target)) {
    top.tabIndex = -1
    top.focus({ preventScroll: true }) // the Tab key continues from the element that is selected here
  }
  for (const element of skipped) element.toggleAttribute('inert', true)
  // Makes the skipped elements reachable again, after the browser has moved the focus to the next element.
  setTimeout(() => skipped.forEach(element => element.removeAttribute('inert')))
}
addEventListener('keydown', event => {
  const { key, repeat } = event
  const target = event.target as HTMLElement
  if (key === 'Tab') return prepareTab(target)
  if ((key !== 'Enter' && key !== ' ') || !target.matches(TAPPABLE)) return
  event.preventDefault()
  isEnterUsed = true
  const isClosing = target.closest('[class*="-leave-active"]') // a sheet or dialog that closes must not do its work again
  if (!repeat && !isClosing && (topLayer()?.contains(target) ?? true)) target.click()
})
