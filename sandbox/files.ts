import { callPage } from './consult/callSite'
import { officePage } from './writing/officeSite'
import { paper } from './drawings/papers'
import { picture } from './drawings/pictures'
import { film } from './drawings/scenes'
import { sample } from './drawings/samples'
import { agreement } from './library/agreements'
import { fileOfText, textOf } from './library/texts'
import { showroomPage } from './shop/showrooms'

export interface StoredFile {
  type: string
  bytes: string | Buffer
  name?: string
}

/** What people have uploaded, by object key. */
export const objects = new Map<string, StoredFile>()

export const isFilm = (path: string) => /\.(mp4|mov)$/i.test(path)
const drawn = (path: string) => ({ type: 'image/svg+xml', bytes: picture(path) })
/** A file of the storage host or a page of the office host, or nothing. */
export function fileOf(url: URL): StoredFile | undefined {
  const { pathname, search } = url
  // a query at a video asks for one of its frames
  const frame = search && isFilm(pathname)
  if (pathname.startsWith('/oss/')) return frame ? drawn('film') : objects.get(decodeURIComponent(pathname.slice(5)))
  if (pathname.startsWith('/files/transcripts/')) return objects.get(pathname.slice(7))
  const key = /^\/files\/texts\/(.+)\.docx$/.exec(pathname)?.[1]
  const text = key && textOf(decodeURIComponent(key))
  if (text) return fileOfText(text)
  if (/^\/(files\/universe|office\/tours)\//.test(pathname)) return showroomPage(url)
  if (pathname.startsWith('/files/papers/')) return paper(pathname)
  if (pathname.startsWith('/files/') && pathname.endsWith('.mp4') && !frame)
    return { type: 'video/mp4', bytes: film(pathname.split('/').pop()!) }
  if (pathname.startsWith('/files/')) return sample(pathname) || drawn(pathname)
  if (pathname.startsWith('/trtc/')) return callPage(url)
  if (/^\/(office|works)\//.test(pathname)) return officePage(url) ?? agreement(pathname)
}
