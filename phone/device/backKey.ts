/** The phone's back key: the button beside the screen, the Escape key, and the browser's back button. */
import { key } from './events'
import { leaveCover } from './webviews'

function press() {
  if (!leaveCover()) key.fire('backbutton')
}

document.getElementById('back')!.onclick = press

/**
 * The browser's back button only works as a key if it stays on this page. So the history has an entry below that of the screen: from there the
 * browser goes forward again at once.
 * @param open opens a page by the address that the user has typed
 */
export function followBrowser(open: (url: string) => void) {
  if (history.state !== 'screen') {
    history.replaceState('below', '')
    history.pushState('screen', '')
  }
  let onScreen = () => {}
  addEventListener('popstate', ({ state }) => {
    if (state === 'screen') return onScreen()
    if (state === 'below') {
      onScreen = press
      return history.forward()
    }
    const url = location.hash.slice(1)
    onScreen = () => open(url)
    history.back()
  })
}

const followEscape = (page: Document | null) =>
  page?.addEventListener('keydown', event => {
    if (event.key === 'Escape' && !event.isComposing) press()
  })
followEscape(document)
// each page of the app is a document of its own, which gets the keys while the user is in it
document.addEventListener('load', ({ target }) => followEscape((target as HTMLIFrameElement).contentDocument), true)
