import { encodeAddress } from './encodeAddress'
// #ifdef H5
import * as web from './websites.web'
// #endif

/** Opens a web page outside the app. To be called right after a tap, because browsers block new windows at other times. */
export function openBrowser(url: string) {
  // #ifdef H5
  web.openWindow(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(encodeAddress(url))
  // #endif
}

/**
 * Returns what an embedded web page may do, for the `sandbox` attribute of its frame. On the phone, a web page has its own web view
 * instead.
 */
export function getIframePermissions(trusted: boolean) {
  // #ifdef H5
  return web.getIframePermissions(trusted)
  // #endif
  // #ifndef H5
  return undefined
  // #endif
}

/** Leaves the app for a web page. Unlike `openBrowser`, it also works without a tap, because it opens no new window. */
export function leaveForWebPage(url: string) {
  // #ifdef H5
  // On a wide screen, the app is shown in a frame. Other websites refuse to be shown there, so they replace the page around it.
  ;(window.frameElement ? parent : window).location.assign(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(encodeAddress(url))
  // #endif
}
