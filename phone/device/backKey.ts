/**
 * The phone's ways back. The user presses the back key with the button beside the screen, the Escape key or the browser's back button. On an
 * iPhone he can also swipe.
 */
import { keyEvents } from './events'
import { isIphone } from './system'
import { closeLastPhoneDialog, swipeBack } from './webviews'

function press() {
  if (!closeLastPhoneDialog()) keyEvents.fire('backbutton')
}

document.getElementById('back')!.onclick = press

/**
 * Makes the browser's back button work as the phone's back key. Normally this button would leave the page, so the browser's history gets an
 * extra entry below the page. When the browser arrives at that entry, the function goes forward again at once and presses the back key.
 * @param open Opens a page by the address that the user has typed.
 */
export function listenToBrowserBack(open: (url: string) => void) {
  if (history.state !== 'screen') {
    history.replaceState('below', '')
    history.pushState('screen', '')
  }
  let afterReturn = () => {}
  addEventListener('popstate', ({ state }) => {
    if (state === 'screen') return afterReturn()
    if (state === 'below') {
      afterReturn = press
      return history.forward()
    }
    const url = location.hash.slice(1)
    afterReturn = () => open(url)
    history.back()
  })
}

const followEscape = (page: Document | null) =>
  page?.addEventListener('keydown', event => {
    if (event.key === 'Escape' && !event.isComposing) press()
  })
followEscape(document)

const EDGE = 20 // in px
/** Lets the user of an iPhone go back by dragging with the mouse from the left edge of the screen. */
function followSwipe(page: Document | null) {
  let isFromEdge = false
  page?.addEventListener('pointerdown', ({ clientX }) => (isFromEdge = clientX < EDGE), true)
  page?.addEventListener('pointerup', ({ clientX }) => isFromEdge && clientX > 5 * EDGE && swipeBack(), true)
}

// Each page of the app is a document of its own, which gets the keys and the mouse while the user is in that page. So each page needs these
// listeners.
document.addEventListener(
  'load',
  ({ target }) => {
    const page = (target as HTMLIFrameElement).contentDocument
    followEscape(page)
    if (isIphone) followSwipe(page)
  },
  true,
)
