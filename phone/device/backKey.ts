/** The phone's back key. The user presses it with the button beside the screen, the Escape key or the browser's back button. */
import { keyEvents } from './events'
import { closeLastPhoneDialog } from './webviews'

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
// Each page of the app is a document of its own, which gets the keys while the user is in that page. So Escape needs a listener in each
// page.
document.addEventListener('load', ({ target }) => followEscape((target as HTMLIFrameElement).contentDocument), true)
