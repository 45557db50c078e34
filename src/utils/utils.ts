import dayjs from 'dayjs'
import { chunk, debounce as debounced, throttle as throttled } from 'es-toolkit'
import { env } from '@/env'
import { askIos, bearer, isIos, openDocument, share } from '@/platform/native'
import type { ShareRecord } from '@/platform/plugins'
import { buildURL } from './buildURL'
import { downloadFile, type FileRef } from './download'
import { pageUrl, topPage } from './page'
import { reasonOf } from './text'

export { buildURL, parseUrlParams } from './buildURL'
export { showLoginModalSync } from './loginGate'
export { filter, sleep } from './common'

/** Runs at the first call and drops the calls within the wait. */
export const throttle = <Args extends unknown[]>(run: (...args: Args) => void, wait: number) => throttled(run, wait, { edges: ['leading'] })

/** Runs once after a burst of calls, with the last arguments. */
export const debounce = <Args extends unknown[]>(run: (...args: Args) => void, wait = 300) => debounced(run, wait)

export const timeFormat2 = (value: number | string | Date) => dayjs(value).format('YYYY-MM-DD HH:mm:ss')

/** How long ago that was; after a month, the day. */
export function timeAgo(value: number | string | Date) {
  const minutes = dayjs().diff(value, 'minute')
  if (minutes < 5) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (minutes < 1440) return `${Math.floor(minutes / 60)}小时前`
  if (minutes < 43200) return `${Math.floor(minutes / 1440)}天前`
  return dayjs(value).format('MM月DD日')
}

/** Weekdays 1 to 7 as "周一至周三,周五"; the week does not wrap. */
export function convertDayOfWeeksToString(days: number[]) {
  const name = (day: number) => `周${'一二三四五六日'[day - 1]}`
  const runs: number[][] = []
  for (const day of [...days].sort((a, b) => a - b)) {
    const last = runs.at(-1)
    if (last?.at(-1) === day - 1) last.push(day)
    else runs.push([day])
  }
  return runs.map(run => run.length > 1 ? `${name(run[0]!)}至${name(run.at(-1)!)}` : name(run[0]!)).join()
}

export const processedData = chunk

export const getStaticImage = (name: string) => `${env.ALI_CLOUD.OSS.cardUrl}${name}.png`

interface SharePageOptions extends Omit<ShareRecord, 'href'> {
  /** The page's path without a query; the present page when missing. */
  href?: string
  query?: object
}

/** WeChat refuses large thumbnails: the storage host can deliver them smaller. */
async function thumbnail(address: string) {
  if (address.includes('?')) return address
  const filePath = await downloadFile({ path: address })
  const size = await new Promise<number>(resolve => uni.getFileInfo({ filePath, success: info => resolve(info.size), fail: () => resolve(0) }))
  return size > 20480 ? `${address}?x-oss-process=image/resize,m_lfit,w_60,h_60` : address
}

/** Sends a link to a page of the app into a WeChat chat; the link opens the web edition. Tells the user how it went. */
export async function sharePage({ href, query, ...fields }: SharePageOptions = {}) {
  try {
    const path = href?.replace(/\?$/, '') ?? `/${topPage().route}`
    const record = {
      provider: 'weixin', scene: 'WXSceneSession', type: 0, title: 'Drelby小店',
      imageUrl: `${env.ALI_CLOUD.OSS.yxUrl}yxvb_logoImage2.png`,
      href: `${env.API_URL}/#${buildURL(path, { ...query, shareFrom: 'app' })}`,
      ...fields,
    }
    if (isIos()) {
      if ((await askIos('PVisWXAppInstalled', bearer())).data.statu !== 1) throw new Error('分享失败，该分享需要微信支持')
      if (record.type === 0 && record.imageUrl) record.imageUrl = await thumbnail(record.imageUrl)
    }
    await share(record).catch(({ message }: Error) => { throw new Error(message === 'cancel' ? message : `分享失败：${message}`) })
    uni.showToast({ title: '分享成功', icon: 'none' })
  } catch (error) {
    const title = reasonOf(error)
    if (title) uni.showToast({ title, icon: 'none' })
    throw error
  }
}

/** What the phone's document viewer opens. */
export const OPEN_DOCUMENT_TYPE = ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx']

/** Opens a document in the phone's viewer and remembers its local copy in the record; any other file goes to the download page. */
export async function openDocumentSync(file: FileRef, { isTemp = false } = {}) {
  const { path = '', name, tempFilePath } = file
  if (!OPEN_DOCUMENT_TYPE.includes(path.split('.').pop()!)) {
    uni.navigateTo({ url: pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { fileName: name, url: path }) })
    return
  }
  const local = isTemp || tempFilePath ? tempFilePath || path : path.startsWith('http') ? await downloadFile(file) : path
  await openDocument(local, name).catch(() => { throw new Error('文档打开失败，请检查是否安装了文档打开软件') })
  file.tempFilePath = local
  return local
}

export const copyText = (data: string) => uni.setClipboardData({ data, showToast: false, success: () => uni.showToast({ title: '复制成功', icon: 'none' }) })
