import { env } from '@/env'

export interface WebAppQuery {
  webUrl?: string
  title?: string
  /** A document; it goes to the web page with its name and nothing else. */
  id?: string | number
  flieName?: string
  redirect?: string
  fileId?: string | number
  imgSrc?: string
  /** Goes with `imgSrc`. */
  answerId?: string | number
  execCommand?: string
  uid?: string | number
  /** 1 to 3; 2 takes a `fileType`. */
  type?: string | number
  fileType?: string
}

/** Values travel as they are, but for what would end them. */
const safe = (value: string | number) => String(value).replace(/[%&#+]/g, encodeURIComponent)

/** The web page's address with what it learns about the user and the task. */
export function webAppAddress(query: WebAppQuery, token: string) {
  const {
    webUrl = '',
    id,
    flieName = '',
    redirect,
    fileId,
    imgSrc,
    answerId,
    execCommand,
    uid,
    type,
    fileType = '',
  } = query
  const kind = Number(type)
  const fields: [name: string, value?: string | number][] = id
    ? [
        ['id', id],
        ['flieName', flieName],
        ['token', token],
      ]
    : [
        ['token', token],
        ['app', 1],
        ...Object.entries({
          redirect,
          fileId,
          imgSrc,
          id: imgSrc && answerId,
          execCommand,
          uid,
          type: [1, 2, 3].includes(kind) ? kind : '',
        }).filter(([, value]) => value),
        ...(kind === 2 ? [['fileType', fileType] as [string, string]] : []),
      ]
  return `${webUrl}${webUrl.includes('?') ? '&' : '?'}${fields.map(([name, value]) => `${name}=${safe(value!)}`).join('&')}`
}

/** The platform's own editors, and no other address, are served with what is on the phone. */
export const isEditor = (webUrl: string) =>
  webUrl.startsWith(`${env.OFFICE_URL}/`) && /^(toolHome|markdown)/.test(webUrl.slice(env.OFFICE_URL.length + 1))
