import { env } from '@/env'
import { askIos, bearer, isIos, share } from '@/platform/native'
import { ShareType, type ShareRecord } from '@/platform/plugins'
import { buildURL } from './buildURL'
import { downloadFile } from '@/utils/files/download'
import { topPage } from './page'
import { reasonOf } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'

export interface SharePageOptions extends Omit<ShareRecord, 'href'> {
  /** The page's path without a query; the present page when missing. */
  href?: string
  query?: object
}

/** WeChat refuses large thumbnails: the storage host can deliver them smaller. */
async function thumbnail(address: string) {
  if (address.includes('?')) return address
  const filePath = await downloadFile({ path: address })
  const size = await new Promise<number>(resolve =>
    uni.getFileInfo({ filePath, success: info => resolve(info.size), fail: () => resolve(0) }),
  )
  return size > 20480 ? `${address}?x-oss-process=image/resize,m_lfit,w_60,h_60` : address
}

/** Sends a link to a page of the app into a WeChat chat; the link opens the web edition. Tells the user how it went. */
export async function sharePage({ href, query, ...fields }: SharePageOptions = {}) {
  try {
    const path = href?.replace(/\?$/, '') ?? `/${topPage().route}`
    const record = {
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: ShareType.link as number,
      title: 'Drelby小店',
      imageUrl: `${env.ALI_CLOUD.OSS.yxUrl}yxvb_logoImage2.png`,
      href: `${env.API_URL}/#${buildURL(path, { ...query, shareFrom: 'app' })}`,
      ...fields,
    }
    if (isIos()) {
      if ((await askIos('PVisWXAppInstalled', bearer())).data.statu !== 1)
        throw new Error('分享失败，该分享需要微信支持')
      if (record.type === ShareType.link && record.imageUrl) record.imageUrl = await thumbnail(record.imageUrl)
    }
    const done = await share(record).catch(({ message }: Error) => {
      throw new Error(message === 'cancel' ? message : `分享失败：${message}`)
    })
    toast(done)
  } catch (error) {
    const title = reasonOf(error)
    if (title) toast(title)
    throw error
  }
}
