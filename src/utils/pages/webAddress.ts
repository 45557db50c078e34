import { env } from '@/env'

export const hostOf = (address: string) =>
  /^https?:\/\/(?:[^/?#\\]*@)?([^/?#\\@]+)/i.exec(address)?.[1]?.toLowerCase() ?? ''
const own = [env.API_URL, env.OFFICE_URL, env.TRTC_URL, env.YX_WORK_URL].map(hostOf).filter(Boolean)

/** One of the platform's own hosts. */
export const isOwn = (address: string) => own.includes(hostOf(address))

/** An address that an embedded page may show, else nothing: it can come from a pasted link or a scanned code. One that begins with "/" lies under the platform's own. */
export function webAddress(address = '') {
  const whole = address.startsWith('/') ? env.API_URL + address : address
  return hostOf(whole) && whole
}

let handed = ''
/** A screen calls this just before it opens an address of its own in an embedded page that signs the user in. */
export const trustAddress = (address: string) => {
  handed = address
}

const decoded = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
/** The runtime decodes a page's query twice. What a screen has just handed over is taken as it was. */
export const handedAddress = (address = '') => (address && address === decoded(handed) ? handed : address)

/** The login goes to the platform's own hosts and to what a screen has just handed over, not to whatever a link names. */
export const mayKnowLogin = (address: string) => address !== '' && (address === handed || isOwn(address))
