import { env } from '@/env'
import { callIosPlugin, getTokenParameter } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { share, ShareType, type SharedMessage } from '@/platform/wechat'
import { reportFault } from '@/utils/calls/reportFault'
import { buildURL } from './buildURL'
import { downloadFile } from '@/utils/files/download'
import { currentPage, whileHere } from './page'
import { toast } from '@/utils/state/toast'

export interface SharePageOptions extends Omit<SharedMessage, 'href'> {
  /** The path of the page to share, without a query. By default, it is the page on the screen. */
  href?: string
  query?: object
}

/**
 * Returns the address of a thumbnail that WeChat accepts. For a large picture, it is the address of a smaller copy, which the file storage
 * makes.
 */
async function thumbnail(address: string) {
  if (address.includes('?')) return address
  const filePath = await downloadFile({ path: address })
  const size = await new Promise<number>(resolve =>
    uni.getFileInfo({ filePath, success: info => resolve(info.size), fail: () => resolve(0) }),
  )
  return size > 20480 ? `${address}?x-oss-process=image/resize,m_lfit,w_60,h_60` : address
}

/** Cuts a text that is too long for WeChat, which otherwise doesn't open. An emoji counts as one character and stays whole. */
const cut = (text: string, length: number) => [...text].slice(0, length).join('')

/**
 * Sends a link to a page of the app into a WeChat chat. In a browser, it only copies the link. The link opens the web edition. A toast
 * tells the user that it was sent. The promise rejects with the reason when sharing has failed.
 */
export async function sharePage({ href, query, title, summary, imageUrl, ...fields }: SharePageOptions = {}) {
  const path = href?.replace(/\?$/, '') ?? `/${currentPage().route}`
  const record = {
    provider: 'weixin',
    scene: 'WXSceneSession',
    type: ShareType.link as number,
    title: cut(title || 'Drelby小店', 100),
    summary: cut(summary ?? '', 200),
    imageUrl: imageUrl || `${env.ALI_CLOUD.OSS.yxUrl}yxvb_logoImage2.png`,
    href: `${env.API_URL}/#${buildURL(path, { ...query, shareFrom: 'app' })}`,
    ...fields,
  }
  if (isIos()) {
    if ((await callIosPlugin('PVisWXAppInstalled', getTokenParameter())).data.statu !== 1)
      throw new Error('分享失败，该分享需要微信支持')
    if (record.type === ShareType.link) record.imageUrl = await whileHere(thumbnail(record.imageUrl))
  }
  const successMessage = await share(record).catch((failure: Error) => {
    reportFault(failure)
    const { message } = failure
    throw new Error(message === 'cancel' ? message : `分享失败：${message}`)
  })
  toast(successMessage)
}
