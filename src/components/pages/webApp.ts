import { env } from '@/env'

export interface WebAppQuery {
  webUrl?: string
  title?: string
  /**
   * The id of a document. If it is set, the web page only gets this id, the name of the document (`flieName`) and the login. The other
   * fields are left out.
   */
  id?: string | number
  flieName?: string
  redirect?: string
  fileId?: string | number
  imgSrc?: string
  /** The web page gets this value as its parameter `id`, but only if `imgSrc` is set, too. */
  answerId?: string | number
  execCommand?: string
  uid?: string | number
  /** 1, 2 or 3. The app only passes this number on to the web page. With 2, the web page also gets `fileType`. */
  type?: string | number
  fileType?: string
}

/** Encodes only the characters that would end a value in the address, because the web pages read all others as they are. */
const encodeValue = (value: string | number) => String(value).replace(/[%&#+]/g, encodeURIComponent)

/** Returns the address of the web page, with the user's login and the fields of `query` as its parameters. */
export function getWebAppAddress(query: WebAppQuery, token: string) {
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
  return `${webUrl}${webUrl.includes('?') ? '&' : '?'}${fields.map(([name, value]) => `${name}=${encodeValue(value!)}`).join('&')}`
}

/** Whether this is one of the platform's own editors. Only these may get photos and the text on the clipboard. */
export const isWebEditorUrl = (webUrl: string) =>
  webUrl.startsWith(`${env.OFFICE_URL}/`) && /^(toolHome|markdown)/.test(webUrl.slice(env.OFFICE_URL.length + 1))
