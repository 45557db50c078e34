import { last } from 'es-toolkit'
import { callIosPlugin, getTokenParameter } from './plugins'
// #ifdef H5
import * as web from './system.web'
// #endif

/** Whether this is an iPhone. All other phones are treated as Android. */
export const isIos = () => uni.getDeviceInfo().platform === 'ios'

/** Whether the app offers a login without an account. Only the iPhone's app does, because it can use the id of the phone instead. */
export function canUseAppWithoutAccount() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return isIos()
  // #endif
}

/** With `true`, the screen stays on although the user doesn't touch it, for example during a recording. */
export function keepScreenOn(keepScreenOn: boolean) {
  // #ifdef H5
  web.keepScreenOn(keepScreenOn)
  // #endif
  // #ifndef H5
  uni.setKeepScreenOn({ keepScreenOn })
  // #endif
}

/** Resolves when the phone shows the page that was opened last, with its content. */
export function waitUntilPageIsDrawn() {
  // #ifdef H5
  return Promise.resolve()
  // #endif
  // #ifndef H5
  const page = last(getCurrentPages()) as unknown as { $getAppWebview: () => PlusWebviewWebviewObject }
  const view = page.$getAppWebview()
  return new Promise<void>(resolve => {
    const handleAnswer = () => {
      if (view.isVisible()) resolve()
      else view.addEventListener('show', () => resolve())
    }
    // The web view answers this question after it has drawn the page.
    uni.createSelectorQuery().selectViewport().boundingClientRect(handleAnswer).exec()
  })
  // #endif
}

/** Closes the picture that the phone shows while the app starts. */
export function closeStartPicture() {
  // #ifndef H5
  plus.navigator.closeSplashscreen()
  // #endif
}

/** Returns the address of the page for which a mini program of WeChat has opened the app last, or an empty text. */
export function getRequestedPage() {
  // #ifdef H5
  return ''
  // #endif
  // #ifndef H5
  const { launcher, arguments: address } = plus.runtime as unknown as { launcher: string; arguments?: string }
  return launcher === 'miniProgram' && address?.includes('/') ? address : ''
  // #endif
}

/** Calls `run` each time another app, such as WeChat, opens this app while it is running in the background. */
export function onOpenedByOtherApp(run: () => void) {
  // #ifndef H5
  const { globalEvent } = plus as unknown as {
    globalEvent: { addEventListener: (name: string, run: () => void) => void }
  }
  globalEvent.addEventListener('newintent', run)
  // #endif
}

/** Closes the app. In a browser, a message tells the user to close the page himself. */
export function closeApp() {
  // #ifdef H5
  web.closeApp()
  // #endif
  // #ifndef H5
  if (isIos()) callIosPlugin('exitApplication', getTokenParameter())
  else plus.runtime.quit()
  // #endif
}
