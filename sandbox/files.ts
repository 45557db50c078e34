import { callPage } from './consult/callSite'
import { officePage } from './writing/officeSite'
import { paper } from './drawings/papers'
import { picture } from './drawings/pictures'
import { sample, WORD } from './drawings/samples'
import { fileOfText, textOf } from './library/texts'
import { showroomPage } from './shop/showrooms'

export interface StoredFile {
  type: string
  bytes: string | Buffer
  name?: string
}

/** What people have uploaded, by object key. */
export const objects = new Map<string, StoredFile>()

const agreements: Record<string, string> = {
  agreement: '用户服务协议',
  userAgreement: '用户服务协议',
  privacy: '隐私政策',
  potential: '会员服务协议',
  partnershipAgreement: '合伙人协议',
  marginAgreement: '保证金服务协议',
  settleInService: '服务商入驻协议',
  particularsRule: '服务商信息发布管理细则',
  invitationRules: '邀请规则',
  redPacket: '红包活动规则',
}
/** The platform's own web pages: agreements and rules. */
function pageOf(path: string): StoredFile {
  const title = agreements[path.split('/').pop()!] ?? '平台服务说明'
  const body = `<h1 style="font-size:20px">${title}</h1><p>请在使用前阅读本页。继续使用即表示您同意其中的约定。</p><p>平台会按约定提供服务，并保护您的个人信息；规则有变化时，会提前通知您。</p>`
  return {
    type: 'text/html; charset=utf-8',
    bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width"><title>${title}</title><body style="font:16px/1.7 system-ui;padding:24px;color:#171A23">${body}`,
  }
}

const drawn = (path: string) => ({ type: 'image/svg+xml', bytes: picture(path) })
/** A file of the storage host or a page of the office host, or nothing. */
export function fileOf(url: URL): StoredFile | undefined {
  const { pathname, search } = url
  // a query at a video asks for one of its frames
  const frame = search && pathname.endsWith('.mp4')
  if (pathname.startsWith('/oss/')) return frame ? drawn(pathname) : objects.get(decodeURIComponent(pathname.slice(5)))
  if (pathname.startsWith('/files/transcripts/')) return objects.get(pathname.slice(7))
  const text = /^\/files\/texts\/(.+)\.docx$/.exec(decodeURI(pathname))
  if (text) return { type: WORD, bytes: fileOfText(textOf(text[1])!) }
  if (pathname.startsWith('/files/universe/')) return showroomPage(url)
  if (pathname.startsWith('/files/papers/')) return paper(pathname)
  if (pathname.startsWith('/files/')) return (!frame && sample(pathname)) || drawn(pathname)
  if (pathname.startsWith('/trtc/')) return callPage(url)
  if (/^\/(office|works)\//.test(pathname)) return officePage(url) ?? pageOf(pathname)
}
