/** What a computer has and a phone does not: the runtime knows neither a mouse that holds nor a key that is pressed with another. */

const LONG = 350
let hold: ReturnType<typeof setTimeout> | undefined
let held: Element | undefined
const say = (type: 'longpress' | 'touchend') =>
  held?.dispatchEvent(Object.assign(new CustomEvent(type, { bubbles: true }), { touches: [], changedTouches: [] }))
function letGo() {
  clearTimeout(hold)
  say('touchend')
  held = undefined
}
/** On what has the attribute `data-hold`, a mouse presses as long as a finger does. */
addEventListener('pointerdown', ({ pointerType, button, target }) => {
  const element = pointerType === 'mouse' && !button && (target as Element).closest('[data-hold]')
  if (!element) return
  hold = setTimeout(() => {
    held = element
    say('longpress')
  }, LONG)
})
for (const end of ['pointerup', 'pointercancel', 'blur']) addEventListener(end, letGo)

/** Where Enter sends a text, Shift and Enter begin a new line. The keys may be let go in any order. */
let breaks = false
function writeOn(event: KeyboardEvent) {
  if (event.key !== 'Enter' || !(event.target instanceof HTMLTextAreaElement)) return
  if (event.type === 'keydown') breaks = event.shiftKey
  if (breaks) event.stopPropagation()
}
addEventListener('keydown', writeOn, true)
addEventListener('keyup', writeOn, true)
