import { env } from '@/env'
import { decodeUrlPart } from './buildURL'

const { ALI_CLOUD, FAF, OFFICE_URL, TRTC_URL, WORD_URL, YX_WORK_URL } = env
/** The folders of the platform's own web pages. */
const pageFolders = [OFFICE_URL, TRTC_URL, YX_WORK_URL].filter(Boolean)
/** The folders that can contain files from any user. */
const storageFolders = [...Object.values(ALI_CLOUD.OSS), FAF.RES_URL, WORD_URL].filter(Boolean)
/**
 * Matches the part of a path below an allowed folder. This part must not contain ".." or encoded characters, because they could lead out of
 * the folder.
 */
const SAFE_PATH = /^(?:\/+[\w~-][\w.~-]*)*\/*$/

export const hostOf = (address: string) =>
  /^https?:\/\/(?:[^/?#\\]*@)?([^/?#\\@]+)/i.exec(address)?.[1]?.toLowerCase() ?? ''

/** Whether an address is one of the platform's own web pages, and not a file that a user has uploaded to the same host. */
export function isPlatformPage(address: string) {
  const path = address.replace(/[?#][^]*$/, '')
  const isStored = (folder: string) => storageFolders.some(place => place.startsWith(folder) && path.startsWith(place))
  return pageFolders.some(
    folder => path.startsWith(folder) && SAFE_PATH.test(path.slice(folder.length)) && !isStored(folder),
  )
}

/**
 * Returns the complete address if an embedded page may show it, otherwise an empty text. The address can come from a pasted link or a
 * scanned code. If it begins with "/", the platform's own address is put before it.
 */
export function toWebAddress(address = '') {
  const fullAddress = address.startsWith('/') ? env.API_URL + address : address
  return hostOf(fullAddress) && fullAddress
}

let trustedAddress = ''
/** Call this just before opening one of the app's own addresses in an embedded page, so that the page gets the user's login. */
export const trustWebAddress = (address: string) => {
  trustedAddress = address
}

/**
 * Returns the address for an embedded page. The runtime decodes the query of a page twice, which can damage the address. If the address was
 * passed to `trustWebAddress` before, this function returns it undamaged.
 */
export const undoWebAddressDecoding = (address = '') =>
  address && address === decodeUrlPart(trustedAddress) ? trustedAddress : address

/**
 * Whether an embedded page may get the user's login: only one of the platform's own pages, or the address that was passed to
 * `trustWebAddress`. An address in a link must not get it.
 */
export const canPageGetLoginToken = (address: string) =>
  address !== '' && (address === trustedAddress || isPlatformPage(address))
