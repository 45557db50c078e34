/** The phone's back key. The user presses it with the button beside the screen, the Escape key or the browser's back button. */
import { keyEvents } from './events'
import { closeLastCover } from './webviews'

function press() {
  if (!closeLastCover()) keyEvents.fire('backbutton')
}

document.getElementById('back')!.onclick = press

/**
 * Makes the browser's back button work as the phone's back key, although it normally leaves the page. For that the history has a second
 * entry below the one of the screen: when the browser arrives there, it goes forward again at once, and the back key counts as pressed.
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
