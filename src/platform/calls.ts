import { callIosPlugin, getNativePlugin } from './plugins'
import { isIos } from './system'
// #ifdef H5
import * as web from './calls.web'
// #endif

/**
 * Tells the other windows of this browser that a phone call is running or a bill is open in this window. `name` says which one, such as
 * "call 12" or "bill 34". This is valid until `ended` resolves or the window is closed. A phone has only one window.
 */
export function announceRunningCall(name: string, ended: Promise<void>) {
  // #ifdef H5
  web.announceRunningCall(name, ended)
  // #endif
}
/** Returns whether the phone call with this `name`, or the bill of a phone call, is running in any window of this browser. */
export async function isCallRunningInAnyWindow(name: string) {
  // #ifdef H5
  return web.isCallRunningInAnyWindow(name)
  // #endif
  // #ifndef H5
  return false
  // #endif
}

/** Shows the dialog of an incoming call while the phone rings. Returns whether the user accepts. */
export const showCallingDialog = (name: string, icon: string, type: number) =>
  isIos()
    ? callIosPlugin('showCallingDialog', { name, icon, type: String(type) }).then(({ value }) => value === '1')
    : new Promise<boolean>(resolve => getNativePlugin('BaseModule').showCallingDialog(name, icon, type, resolve))

export function dismissCallingDialog() {
  if (isIos()) callIosPlugin('dismissCallingDialog', {})
  else getNativePlugin('BaseModule').dismissCallingDialog()
}
