import { createCallWebPage } from './consult/callSite'
import { getOfficePage } from './writing/officeSite'
import { createPosterOrInvoice } from './drawings/recordPictures'
import { drawPicture } from './drawings/pictures'
import { filmOfScene } from './drawings/scenes'
import { getSampleFile } from './drawings/samples'
import { createAgreementPage } from './library/agreements'
import { fileOfText, textByKey } from './library/texts'
import { createShowroomPage } from './shop/showrooms'

export interface StoredFile {
  type: string
  bytes: string | Buffer
  name?: string
}

/** The files that users have uploaded and those that the platform has made for them, by their path in the storage. */
export const storedFiles = new Map<string, StoredFile>()

export const isVideoPath = (path: string) => /\.(mp4|mov)$/i.test(path)
const drawnPicture = (path: string) => ({ type: 'image/svg+xml', bytes: drawPicture(path) })
/** Returns the file or web page at this address; `undefined` when there is none. */
export function fileOf(url: URL): StoredFile | undefined {
  const { pathname, search } = url
  // the app adds a query to the address of a video to get one of its frames as a picture
  const frame = search && isVideoPath(pathname)
  if (pathname.startsWith('/oss/'))
    return frame ? drawnPicture('film') : storedFiles.get(decodeURIComponent(pathname.slice(5)))
  if (pathname.startsWith('/files/transcripts/')) return storedFiles.get(pathname.slice(7))
  const key = /^\/files\/texts\/(.+)\.docx$/.exec(pathname)?.[1]
  const text = key && textByKey(decodeURIComponent(key))
  if (text) return fileOfText(text)
  if (/^\/(files\/universe|office\/tours)\//.test(pathname)) return createShowroomPage(url)
  if (pathname.startsWith('/files/papers/')) return createPosterOrInvoice(pathname)
  if (pathname.startsWith('/files/') && pathname.endsWith('.mp4') && !frame)
    return { type: 'video/mp4', bytes: filmOfScene(pathname.split('/').pop()!) }
  if (pathname.startsWith('/files/')) return getSampleFile(pathname) || drawnPicture(pathname)
  if (pathname.startsWith('/trtc/')) return createCallWebPage(url)
  if (/^\/(office|works)\//.test(pathname)) return getOfficePage(url) ?? createAgreementPage(pathname)
}
