/** The picture that covers the screen while the app starts. */
import manifest from '../../src/manifest.json'
import { findTopView, webview } from './webviews'

const picture = document.createElement('div')
picture.id = 'start-picture'
picture.textContent = manifest.name
document.body.append(picture)

const isBlank = (body?: HTMLElement | null) => !body?.innerText.trim()

/** When and how the picture was closed. Only tests read this. */
export const start = {
  /** How long the picture has covered the screen, in ms. It is 0 until the picture is closed. */
  duration: 0,
  /** Whether the page under the picture was still blank when the picture was closed. */
  wasBlank: false,
}
export function closeStartPicture() {
  if (start.duration) return
  Object.assign(start, {
    duration: performance.now(),
    wasBlank: isBlank(findTopView()?.frame.contentDocument?.body),
  })
  picture.remove()
}

// With this setting, the phone closes the picture itself as soon as the first web view isn't blank.
if (manifest['app-plus'].splashscreen.alwaysShowBeforeRender) {
  setTimeout(closeStartPicture, 10000)
  const check = setInterval(() => {
    const first = webview.getWebviewById('1')
    if (!first?.isVisible() || isBlank(first.frame.contentDocument?.body)) return
    clearInterval(check)
    closeStartPicture()
  }, 50)
}
