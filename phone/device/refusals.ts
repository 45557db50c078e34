import { isIphone } from './system'

/**
 * To be called when the app does something that a real phone refuses or ignores because the app's code is wrong. The tests then fail. What
 * happens to correct code, such as a lost connection, is only reported to the app.
 */
export const reportRefusal = (reason: string) =>
  console.error(`A real phone refuses this (${isIphone ? 'iPhone' : 'Android'}): ${reason}`)

/**
 * Returns whether the phone can read a web address. An iPhone refuses addresses with Chinese letters, spaces and other characters that must
 * be encoded. Browsers and Android encode them. The files of the demo platform have addresses without a host, which are allowed here.
 */
export function isReadableAddress(url: string) {
  const isReadable =
    /^((https?|wss?):\/\/[^/]|\/)/.test(url) && !(isIphone && /[^!#-;=?-[\]_a-z~]|%(?![\da-f]{2})/i.test(url))
  if (!isReadable) reportRefusal(`the address ${url}`)
  return isReadable
}
