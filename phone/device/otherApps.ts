/** Other apps of the phone that open this one, such as a mini program of WeChat. */
import { appEvents } from './events'

/**
 * Which app has opened this one last, and for which page. Tests and developers put the address of a page into the session storage to
 * simulate a start by a mini program.
 */
const path = sessionStorage.getItem('miniProgramPath') ?? ''
sessionStorage.removeItem('miniProgramPath')
export const launch = { launcher: path ? 'miniProgram' : 'default', arguments: '' }
// An iPhone gets the address only after it has started the app.
const takePath = () => Object.assign(launch, { arguments: path })
if (navigator.userAgent.includes('iPhone')) setTimeout(takePath, 500)
else takePath()

/** Opens the running app as a button in a mini program of WeChat does. */
export function openFromMiniProgram(address: string) {
  appEvents.fire('pause')
  Object.assign(launch, { launcher: 'miniProgram', arguments: address })
  appEvents.fire('resume')
  appEvents.fire('newintent')
}
