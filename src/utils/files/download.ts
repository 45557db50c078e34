import { env } from '@/env'
import { encodeAddress } from '@/platform/encodeAddress'
import { getAppFolderPath, storeFile, openDocument, saveToAlbum, writePictureFile } from '@/platform/files'
import { openAppSettings } from '@/platform/permissions'
import { callIosPlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { hasWechat, share, ShareType, type SharedMessage } from '@/platform/wechat'
import { rememberCurrentPage } from '@/utils/pages/page'
import { failWith, reportFault } from '@/utils/calls/reportFault'
import { buildURL, decodeUrlPart } from '@/utils/pages/buildURL'
import { confirm } from '@/utils/pages/confirm'
import { getFileExtension, withExtension } from './fileType'
import type { Signal } from '@/utils/calls/request'
import { toast } from '@/utils/state/toast'

export interface FileRef {
  path: string
  name?: string
  tempFilePath?: string
}

/** Downloads a file. It rejects when the server answers with an error page, which `uni.downloadFile` reports as a success. */
export const fetchFile = (
  options: Omit<UniApp.DownloadFileOption, 'success' | 'fail'>,
  onStart?: (task: UniApp.DownloadTask) => void,
) =>
  new Promise<UniApp.DownloadSuccessData>((resolve, reject) => {
    const task = uni.downloadFile({
      ...options,
      url: encodeAddress(options.url),
      success: answer => (answer.statusCode === 200 ? resolve(answer) : reject(new Error('网络错误'))),
      fail: ({ errMsg }) => reject(new Error(errMsg || '网络错误')),
    })
    onStart?.(task)
  })

/** Downloads a file to the iPhone. By default, its name is that of its address. */
async function fetchOnIos(url: string, name = decodeUrlPart(url.replace(/\?.*$/, '').split('/').pop()!)) {
  const { code, data } = await callIosPlugin('yxuniAppDownloadFileData', {
    fileDirectory: getAppFolderPath('docDri'),
    // An iPhone recognises a document by its extension. It opens it by an address, in which the replaced characters have another meaning.
    filename: withExtension(name?.replace(/[/%#?]/g, ' '), url),
    fileUrlString: encodeAddress(url),
  })
  if (code != 200) throw new Error('网络错误')
  return data.filepath
}

/** Downloads a document, opens it in the phone's viewer unless the user has left the page, and calls `callback` with the result. */
export async function downFile(
  url: string,
  name = '',
  callback: (result: { code: 200 | 400; err?: unknown }) => void = () => {},
) {
  const isHere = rememberCurrentPage()
  try {
    const path = isIos() ? await fetchOnIos(url) : await storeFile((await fetchFile({ url })).tempFilePath)
    if (isHere()) await openDocument(path, name)
  } catch (err) {
    reportFault(err)
    return callback({ code: 400, err })
  }
  callback({ code: 200 })
}

/** Downloads a file and returns the path of the copy on the phone. */
export async function downloadFile({ path, name }: FileRef) {
  try {
    return isIos() ? await fetchOnIos(path, name) : (await fetchFile({ url: path, timeout: 216000 })).tempFilePath
  } catch (error) {
    reportFault(error)
    console.warn('download failed', error)
    throw new Error('下载失败，请重试')
  }
}

interface DownloadOptions {
  signal?: Signal
  onProgress?: (progress: { percentage: number }) => void
  newFilename?: string
}

/** Downloads a file and reports the progress. `newFilename` is the name of the copy, without an extension. */
export async function download(url: string, { signal, onProgress, newFilename }: DownloadOptions = {}) {
  const filePath = newFilename ? `/${newFilename}.${getFileExtension(url)}` : url.slice(url.lastIndexOf('/'))
  try {
    const answer = await fetchFile({ url, filePath } as UniApp.DownloadFileOption, task => {
      if (signal) signal.task = task
      if (onProgress) task.onProgressUpdate(({ progress: percentage }) => onProgress({ percentage }))
    })
    return { ...answer, filePath: answer.tempFilePath }
  } catch (error) {
    if ((error as Error).message.includes('maximum')) throw new Error('存储空间不足，正在自动清理存储空间, 请稍后重试')
    throw error
  }
}

async function askForSettings() {
  if (await confirm('当前应用未授权存储设置，是否前往设置授权？')) openAppSettings()
}

/** Saves a picture or a video into the phone's album. `path` is a web address, a file on the phone or, for a picture, a data URL. */
export async function saveImageToPhotosAlbum(path: string, isVideo = false) {
  let local = path
  if (path.startsWith('http')) {
    local = await (isIos() ? fetchOnIos(path) : fetchFile({ url: path }).then(answer => answer.tempFilePath)).catch(
      failWith('下载失败,请稍后再试'),
    )
  }
  try {
    if (path.startsWith('data:')) local = await writePictureFile(path)
    await saveToAlbum(local, isVideo)
  } catch (error) {
    reportFault(error)
    const { message } = error as Error
    if (/cancel|abort/.test(message)) throw new Error('已取消保存')
    if (!/permission|auth|no access/i.test(message)) throw new Error('保存失败，请重试')
    await askForSettings()
    throw new Error('保存失败，请到设置中授权存储权限')
  }
  toast('已保存到相册')
}

/** Sends the link of a file's download page to a WeChat chat. */
export async function shareFile(title: string, url: string, fields: SharedMessage = {}) {
  if (!url?.includes('/')) throw new Error('分享文件路径格式错误')
  if (!(await hasWechat())) throw new Error('该分享需要微信支持')
  const page = buildURL('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { url, fileName: url.split('/').pop() })
  await share({
    provider: 'weixin',
    scene: 'WXSceneSession',
    type: ShareType.link,
    title,
    href: `${env.API_URL}/#${page}`,
    imageUrl: `${env.ALI_CLOUD.OSS.yxUrl}yxvb_logoImage_three.jpg`,
    ...fields,
  })
}
