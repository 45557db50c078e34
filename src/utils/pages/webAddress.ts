import { env } from '@/env'

const { ALI_CLOUD, FAF, OFFICE_URL, TRTC_URL, WORD_URL, YX_WORK_URL } = env
/** Where the platform's own web pages lie. */
const pages = [OFFICE_URL, TRTC_URL, YX_WORK_URL].filter(Boolean)
/** Anybody's uploads can lie here. */
const storage = [...Object.values(ALI_CLOUD.OSS), FAF.RES_URL, WORD_URL].filter(Boolean)
/** The rest of a path that leads where it says: with dots or signs in code it could lead out of its folder. */
const PLAIN = /^(?:\/+[\w~-][\w.~-]*)*\/*$/

export const hostOf = (address: string) =>
  /^https?:\/\/(?:[^/?#\\]*@)?([^/?#\\@]+)/i.exec(address)?.[1]?.toLowerCase() ?? ''

/** One of the platform's own web pages, not just a file on one of its hosts. */
export function isOwn(address: string) {
  const path = address.replace(/[?#][^]*$/, '')
  const isStored = (folder: string) => storage.some(place => place.startsWith(folder) && path.startsWith(place))
  return pages.some(folder => path.startsWith(folder) && PLAIN.test(path.slice(folder.length)) && !isStored(folder))
}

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

/** The login goes to the platform's own pages and to what a screen has just handed over, not to whatever a link names. */
export const mayKnowLogin = (address: string) => address !== '' && (address === handed || isOwn(address))
