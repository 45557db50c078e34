import { getOssPolicy, isOssFileExist, type OssPolicy } from '@/api/basics'
import { globalData } from '@/env'
import {
  mustOfferCamera,
  pickDocument,
  getPicturePickerLimit,
  shrinkPicture,
  type DocumentKind,
} from '@/platform/files'
import { requestPermission, requestDocumentAccess } from '@/platform/permissions'
import { callIosPlugin, getTokenParameter } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { getToken, loginExpiry, TOKEN_REFUSED } from '@/utils/calls/token'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'

export const UploadStatus = { fail: -1, wait: 0, uploading: 1, cancel: 2, success: 3 } as const
export type UploadStatus = (typeof UploadStatus)[keyof typeof UploadStatus]

/** A file that the user has selected, while it is being uploaded. */
export interface UploadFileItem {
  /** The path of the file on this phone. After the upload, the address of the stored file. */
  path: string
  name: string
  size: number
  _id: string
  status: UploadStatus
  /** How much of the file was uploaded, in per cent. It is 100 only when the file has arrived. */
  progress: number
  /** The address that the file gets in the storage. */
  _ossId?: string
  abort: () => void
  [picked: string]: unknown
}

interface UploadOptions {
  type?: 'image' | 'video' | 'all'
  count?: number
  /** The largest size of a file in bytes. */
  fileLimit?: number
  /** Whether the files are only selected, not uploaded. */
  isTemp?: boolean
  /** Whether the picture is for word art, which needs a certain shape. */
  isFont?: boolean
  maxDuration?: number
  sizeType?: ('original' | 'compressed')[]
  extension?: string[]
  camera?: 'back' | 'front'
  compressed?: boolean
}
type OnChange = (item: UploadFileItem) => void
type Source = 'album' | 'camera'

/** The longest time of an upload in ms. By default, the runtime would give up after a minute. */
const UPLOAD_TIMEOUT = 216000
const CAMERA_OFF = '使用相机时请到:设置=>Yondrel=>相机,打开允许访问相机'
const newId = () => Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join('')
/** Returns the name of a file. A picture that was drawn in the browser is a data URL, which has none. */
const nameOf = (path: string) =>
  path.startsWith('data:') ? `picture.${/^data:\w+\/(\w+)/.exec(path)?.[1]}` : path.split('/').pop()!

/**
 * Returns the sources for pictures and videos: the album, the camera or both. On Android, the user selects one of them here. On an iPhone,
 * the picker itself offers both.
 */
async function mediaSource(): Promise<Source[]> {
  if (isIos()) {
    if ((await callIosPlugin('PVVideoAuthAction', getTokenParameter())).status !== 1) throw new Error(CAMERA_OFF)
    return ['album', 'camera']
  }
  if (!mustOfferCamera()) return ['album']
  const entry = await new Promise<number>((resolve, reject) =>
    uni.showActionSheet({
      itemList: ['拍摄', '从相册选择'],
      success: ({ tapIndex }) => resolve(tapIndex),
      fail: () => reject(new Error('cancel')),
    }),
  )
  if (!(await requestPermission(entry ? 'file' : 'camera'))) throw new Error('获取文件读写权限失败，请重试')
  return [entry ? 'album' : 'camera']
}

/** Rejects a picture with a shape that word art can't use: it may have at most 2048 px, and be at most twice as long as wide. */
async function checkShape(src: string) {
  const { width, height } = await new Promise<UniApp.GetImageInfoSuccessData>((resolve, reject) =>
    uni.getImageInfo({ src, success: resolve, fail: reject }),
  )
  const [short, long] = [Math.min(width, height), Math.max(width, height)]
  if (long > 2048) throw new Error('长最大边长需小于等2048！')
  if (long / short > 2) throw new Error('长宽比大于2，无法生成艺术字，请重新上传！')
}

/** A file as the picker returns it. In the browser, only `name` contains the name of the file: `path` is a temporary address. */
type Picked = { path: string; name?: string; size: number }

/** Returns the error of a picker without a result. Only an iPhone's picker asks for the permission itself, so that the user can refuse it here. */
const toPickError = ({ errMsg = '' }: { errMsg?: string }) =>
  new Error(errMsg.includes('不允许') ? '未允许使用相册，请在设置中允许后重试' : 'cancel')

const pickImages = (options: { count: number; sizeType?: string[]; sourceType: Source[] }) =>
  new Promise<Picked[]>((resolve, reject) =>
    uni.chooseImage({
      ...options,
      count: getPicturePickerLimit(options.count),
      success({ tempFiles }) {
        const files = (tempFiles as Picked[]).map(({ path, name, size }) => ({ path, name, size }))
        if (files.length > options.count) toast(`最多再选${options.count}张图片，其余没有添加`, { duration: 3000 })
        resolve(files.slice(0, options.count))
      },
      fail: failure => reject(toPickError(failure)),
    }),
  )

const pickVideo = (options: UploadOptions & { sourceType: Source[] }) =>
  new Promise<Picked[]>((resolve, reject) =>
    uni.chooseVideo({
      ...(options as UniApp.ChooseVideoOptions),
      success: ({ errMsg: _message, ...video }: UniApp.ChooseVideoSuccess & { errMsg?: string }) =>
        resolve([{ ...video, path: video.tempFilePath }]),
      fail: failure => reject(toPickError(failure)),
    }),
  )

const KINDS: Record<string, DocumentKind> = {
  doc: 'word',
  docx: 'word',
  pdf: 'pdf',
  dwg: 'cad',
  xls: 'excel',
  xlsx: 'excel',
  ppt: 'ppt',
  pptx: 'ppt',
}

async function pick(options: UploadOptions & { count: number; fileLimit: number }): Promise<Picked[]> {
  const { type, count, fileLimit, extension = [] } = options
  const checkSize = (files: Picked[], what: string) => {
    if (files.some(({ size }) => size > fileLimit)) throw new Error(`${what}过大，请重新选择${what}`)
    return files
  }
  if (type === 'image') {
    const files = await pickImages({
      count,
      sizeType: options.sizeType ?? ['original'],
      sourceType: await mediaSource(),
    })
    if (options.isFont && files[0]) await checkShape(files[0].path)
    return checkSize(files, '图片')
  }
  if (type === 'video')
    return checkSize(
      await pickVideo({ maxDuration: 60, compressed: false, ...options, sourceType: await mediaSource() }),
      '视频',
    )
  if (!(await requestDocumentAccess())) throw new Error('获取文件读写权限失败，请重试')
  // If the first extension begins with a dot, such as ".pdf", the phone's picker shows only documents of this kind.
  return checkSize(
    [await pickDocument(extension[0]?.startsWith('.') ? (KINDS[extension[0].slice(1)] ?? 'any') : 'any', extension)],
    '文件',
  )
}

const itemOf = (file: Picked): UploadFileItem => ({
  ...file,
  name: file.name || nameOf(file.path),
  _id: newId(),
  status: UploadStatus.wait,
  progress: 0,
  abort() {
    throw new Error('cancel')
  },
})

async function loadPolicy() {
  const { code, data } = await getOssPolicy()
  if (code !== 200) throw new Error('获取签名失败')
  return data
}

/** Uploads a file straight to the storage. The signed policy proves that the user may do so. */
function send(
  item: UploadFileItem,
  { host, dir, accessid, policy, signature, callback }: OssPolicy,
  onChange: OnChange = () => {},
) {
  if (item.status === UploadStatus.cancel) return Promise.reject(new Error('cancel'))
  const [, extension] = /\.(\w+)$/.exec(item.name || item.path) ?? []
  const key = `${dir}${item._id}-${Date.now()}${extension ? `.${extension}` : ''}`
  Object.assign(item, { status: UploadStatus.uploading, _ossId: `${host}/${key}` })
  return new Promise<UploadFileItem>((resolve, reject) => {
    function finish(status: UploadStatus, reason?: string) {
      clearInterval(arrivalChecks)
      if (item.status !== UploadStatus.uploading) return
      Object.assign(item, { status, ...(status === UploadStatus.success && { path: item._ossId, progress: 100 }) })
      onChange(item)
      if (reason) reject(new Error(reason))
      else resolve(item)
    }
    // The file may have arrived although the answer to the upload was lost. So the app also asks the backend every second.
    const arrivalChecks = setInterval(async () => {
      const answer = await isOssFileExist({ url: item._ossId! }, inBackground).catch(ignoreFailure)
      if (answer?.code === 200 && answer.data === true) finish(UploadStatus.success)
    }, 1000)
    const task = uni.uploadFile({
      url: host,
      filePath: item.path,
      name: 'file',
      timeout: UPLOAD_TIMEOUT,
      formData: { key, policy, OSSAccessKeyId: accessid, signature, callback },
      success: ({ statusCode }) =>
        statusCode < 400 ? finish(UploadStatus.success) : finish(UploadStatus.fail, '服务异常'),
      fail: ({ errMsg }) =>
        /cancel|abort/.test(errMsg) ? finish(UploadStatus.cancel, 'cancel') : finish(UploadStatus.fail, '文件上传失败'),
    })
    // Phones don't report the end of an upload that was stopped, or report it as failed.
    item.abort = () => {
      finish(UploadStatus.cancel, 'cancel')
      task.abort()
    }
    task.onProgressUpdate(({ progress }) => {
      if (item.status !== UploadStatus.uploading) return
      item.progress = Math.min(progress, 90) // phones report 100 % as soon as they have read the file
      onChange(item)
    })
    onChange(item)
  })
}

/** Marks a selected file as uploading before the policy is loaded, so that forms wait for it and the user can remove it. */
function begin(item: UploadFileItem, onChange?: OnChange) {
  item.status = UploadStatus.uploading
  item.abort = () => {
    item.status = UploadStatus.cancel
  }
  onChange?.(item)
}

/**
 * Lets the user select files and uploads them all at once. Returns the items; their `path` is then the address of the stored file. Rejects
 * with a message for the user, or with "cancel".
 */
export async function uploadFiles(options: UploadOptions = {}, onChange?: OnChange) {
  const merged = { type: 'all' as const, count: 1, fileLimit: 10485760, ...options }
  const items = (await pick(merged)).map(itemOf)
  if (merged.isTemp) return items
  items.forEach(item => begin(item, onChange))
  const policy = await loadPolicy().catch(reason => {
    items.forEach(item => onChange?.(Object.assign(item, { status: UploadStatus.fail })))
    throw reason
  })
  // when the page shows each file, the user can cancel one of them and keep the others
  const isEachShown = merged.count > 1 && onChange
  return Promise.all(
    items.map(item =>
      send(item, policy, onChange).catch((reason: Error) => {
        if (isEachShown && reason.message === 'cancel') return item
        throw reason
      }),
    ),
  )
}

/** Uploads a file from the phone and returns its address. */
export async function uploadFile(file: Partial<UploadFileItem> & { path: string }, onChange?: OnChange) {
  const item = Object.assign(file, { ...itemOf({ size: 0, ...file }), ...(file.abort && { abort: file.abort }) })
  return (await send(item, await loadPolicy(), onChange)).path
}

/** Uploads files from the phone, all at once, and returns their addresses in the same order. */
export async function uploadPaths(paths: string[]) {
  const policy = await loadPolicy()
  const stored = await Promise.all(paths.map(path => send(itemOf({ path, size: 0 }), policy)))
  return stored.map(({ path }) => path)
}

const STORE_URL = `${globalData.publiInkvaleapi}common/ossUpload`

/**
 * Sends a file from the phone to the backend and returns the text of the answer. It sets no content type, because the runtime's own one
 * contains the boundary between the fields.
 */
export function postFile(filePath: string, url: string, formData?: Record<string, string>) {
  const token = getToken()
  const sentAt = Date.now()
  return new Promise<string>((resolve, reject) =>
    uni.uploadFile({
      url,
      filePath,
      formData,
      name: 'file',
      timeout: UPLOAD_TIMEOUT,
      header: { Authorization: token && `bearer ${token}` },
      async success({ statusCode, data }) {
        if (statusCode < 400) return resolve(data)
        if (statusCode !== 401) return reject(new Error('上传失败'))
        await loginExpiry.expired(token, sentAt)
        reject(TOKEN_REFUSED)
      },
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    }),
  )
}

/**
 * Sends a file from the phone to the backend and returns the answer. By default, the backend stores the file and answers with its address.
 */
export async function sendFileToBackend<Data = string>(
  filePath: string,
  url = STORE_URL,
  formData?: Record<string, string>,
) {
  const answer = parseJson<ApiResponse<Data> | undefined>(await postFile(filePath, url, formData), undefined)
  if (!answer) throw new Error('上传失败')
  return answer
}

/** Sends a file from the phone to the backend, which stores it. Returns its address. `failed` is the message when that fails. */
export async function storeFileByBackend(path: string, failed = '图片上传失败', name?: string) {
  const fields = name === undefined ? undefined : { code: '', fileName: name }
  const { code, data } = await sendFileToBackend(path, STORE_URL, fields).catch(failWith(failed))
  if (code !== 200 || !data) throw new Error(failed)
  return data
}

const sizeOf = (filePath: string) =>
  new Promise<number>((resolve, reject) =>
    uni.getFileInfo({ filePath, success: ({ size }) => resolve(size), fail: reject }),
  )

/**
 * Lets the user take or select a photo, without uploading it. A photo that is larger than `megabytes` is made smaller. Rejects with a
 * message for the user, or with "cancel".
 */
export async function pickPhoto(megabytes = Infinity) {
  const maxSize = megabytes * 1048576
  const [photo] = await uploadFiles({ type: 'image', isTemp: true, fileLimit: Infinity })
  if (photo!.size <= maxSize) return photo!
  const path = await shrinkPicture(photo!.path).catch(ignoreFailure)
  const size = path && (await sizeOf(path).catch(ignoreFailure))
  if (!path || !size || size > maxSize) throw new Error(`图片大小不能超过${megabytes}M`)
  return { ...photo!, path, size }
}
