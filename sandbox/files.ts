import { art, landscape, sheet } from './drawings/art'
import { callPage } from './consult/callSite'
import { officePage } from './writing/officeSite'
import { picture } from './drawings/pictures'
import { sample } from './drawings/samples'
import { slide } from './drawings/slides'

export interface StoredFile {
  type: string
  bytes: string | Buffer
  name?: string
}

/** What people have uploaded, by object key. */
export const objects = new Map<string, StoredFile>()

/** The platform's own web pages: agreements and rules. */
const pageOf = (path: string): StoredFile => ({
  type: 'text/html; charset=utf-8',
  bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width"><title>${path}</title><body style="font:16px/1.7 system-ui;padding:24px;color:#171A23"><h1 style="font-size:20px">平台网页</h1><p>${path.replace(/[^\w/.-]/g, '')}</p>`,
})

/** A file of the storage host or a page of the office host, or nothing. */
export function fileOf(url: URL): StoredFile | undefined {
  const { pathname, search } = url
  // a query at a video asks for one of its frames
  const frame = search && pathname.endsWith('.mp4')
  if (pathname.startsWith('/oss/'))
    return frame ? picture(pathname) : objects.get(decodeURIComponent(pathname.slice(5)))
  if (pathname.startsWith('/files/transcripts/')) return objects.get(pathname.slice(7))
  if (pathname.startsWith('/files/goods/')) return { type: 'image/svg+xml', bytes: art(pathname.slice(13)) }
  if (pathname.startsWith('/files/paintings/')) return { type: 'image/svg+xml', bytes: landscape(pathname.slice(17)) }
  if (pathname.startsWith('/files/slides/')) return { type: 'image/svg+xml', bytes: slide(pathname) }
  if (pathname.startsWith('/files/sheets/')) return { type: 'image/svg+xml', bytes: sheet(pathname) }
  if (pathname.startsWith('/files/')) return (!frame && sample(pathname)) || picture(pathname + search)
  if (pathname.startsWith('/trtc/')) return callPage(url)
  if (/^\/(office|works)\//.test(pathname)) return officePage(url) ?? pageOf(pathname)
}
