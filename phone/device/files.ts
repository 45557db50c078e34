/** The phone's storage of files, its album and camera. */
import { readState, requestPermission } from './permissions'
import { reportRefusal } from './refusals'
import { isIphone } from './system'

type Done<Value = unknown> = (value: Value) => void

/** The folder that contains the app's folders: "doc" is the one that the app calls "_doc". */
const ROOT = isIphone
  ? '/var/mobile/Containers/Data/Application/7A0C/Library/Pandora/apps/app/'
  : '/storage/emulated/0/Android/data/app/apps/app/'
const files = new Map<string, Blob>()
/**
 * Returns the key under which a file is stored. The app can write the path of the same file in several ways: _doc/a.png,
 * /storage/…/doc/a.png, and both with file:// before them.
 */
const keyOf = (path: string) =>
  decodeURI(path)
    .replace(/^(file:\/\/)?/, '')
    .replace(ROOT, '_')
    .replace(/^_+/, '_')
    .replace(/\/+/g, '/')
    .replace(/\/$/, '')
/** Returns a file, or undefined when the phone has none with this path. */
export const findFile = (path: string) => files.get(keyOf(path))
const toAbsolutePath = (path: string) => ROOT + keyOf(path).replace(/^_/, '')
export const notFound = (path: string) => ({ code: -4, message: `文件不存在: ${path}` })

const urls = new Map<Blob, string>()
/** Returns an address under which the browser can show a file of the phone. Addresses on the web are returned unchanged. */
export function toBrowserUrl(path: string) {
  const key = keyOf(path)
  const file = files.get(key)
  if (!file) return /^_www/.test(key) ? key.slice(4) : /^_doc/.test(key) ? 'data:,' : path
  if (!urls.has(file)) urls.set(file, URL.createObjectURL(file))
  return urls.get(file)!
}

/** Downloads a file of the phone to the computer, so that the developer can look at it. */
export function downloadInBrowser(path: string) {
  const link = document.createElement('a')
  link.href = toBrowserUrl(path)
  link.download = keyOf(path).split('/').pop()!
  link.click()
}

let count = 0
/** Stores a file and returns its path. When `path` ends with "/", it is a folder, and the file gets the name `name` there. */
export function storeFile(
  file: Blob,
  path: string,
  name = `${++count}.${/\w+$/.exec(file.type)?.[0].replace('jpeg', 'jpg') ?? 'bin'}`,
) {
  const storedPath = path.endsWith('/') || !path ? path + name : path
  files.set(keyOf(storedPath), file)
  return storedPath
}

/** The content of a file, or with `slice` a part of it. */
class FileContent {
  constructor(
    readonly name: string,
    readonly fullPath: string,
    readonly data: Blob,
    readonly start = 0,
    readonly end = data.size,
  ) {}
  get size() {
    return this.end - this.start
  }
  slice(start: number, end: number) {
    return new FileContent(this.name, this.fullPath, this.data, start, Math.min(end, this.data.size))
  }
}
/** Reads files in the background. Android reads the whole file, even if the app only asks for a part. */
class PhoneFileReader {
  result?: string
  onload?: (event: object) => void
  onerror?: (event: object) => void
  onloadend?: (event: object) => void
  /** An iPhone can't read a text whose last letter is cut off, or that isn't written in UTF-8. */
  readAsText({ data, start, end }: FileContent) {
    this.#read(async () =>
      isIphone
        ? new TextDecoder('utf-8', { fatal: true }).decode(await data.slice(start, end + 1).arrayBuffer())
        : data.text(),
    )
  }
  readAsDataURL({ data }: FileContent) {
    this.#read(
      () =>
        new Promise<string>(resolve => {
          const reader = new FileReader()
          reader.onload = () => resolve(String(reader.result))
          reader.readAsDataURL(data)
        }),
    )
  }
  #read(read: () => Promise<string>) {
    read()
      .then(
        result => {
          this.result = result
          this.onload?.({ target: this })
        },
        () => this.onerror?.({ target: this }),
      )
      .finally(() => this.onloadend?.({ target: this }))
  }
}

const folders = new Set(['_doc', '_www', '_documents', '_downloads'])
const isFolder = (key: string) => folders.has(key) || [...files.keys()].some(name => name.startsWith(`${key}/`))

/** Returns a file or folder with its functions. They report to `failed` what can't be done, such as copying over another file. */
function toEntry(path: string): object {
  const key = keyOf(path)
  const name = key.split('/').pop()!
  const ifFound = (failed: Done | undefined, run: (file: Blob) => void) => {
    const file = files.get(key)
    if (file) run(file)
    else failed?.(notFound(path))
  }
  return {
    name,
    fullPath: toAbsolutePath(key),
    isFile: files.has(key),
    isDirectory: !files.has(key),
    toLocalURL: () => `file://${toAbsolutePath(key)}`,
    file: (done: Done, failed?: Done) =>
      ifFound(failed, file => done(new FileContent(name, toAbsolutePath(key), file))),
    getMetadata(done: Done, failed?: Done) {
      const modificationTime = new Date()
      if (isFolder(key)) done({ size: 0, modificationTime })
      else ifFound(failed, ({ size }) => done({ size, modificationTime }))
    },
    getDirectory(name: string, { create }: { create?: boolean }, done: Done, failed?: Done) {
      const folder = `${key}/${name}`
      if (create) folders.add(folder)
      if (isFolder(folder)) done(toEntry(folder))
      else failed?.(notFound(folder))
    },
    getFile(name: string, { create }: { create?: boolean }, done: Done, failed?: Done) {
      const file = `${key}/${name}`
      if (create && !files.has(file)) files.set(file, new Blob())
      if (files.has(file)) done(toEntry(file))
      else failed?.(notFound(file))
    },
    createReader: () => ({
      readEntries: (done: Done) => done([...files.keys()].filter(name => name.startsWith(`${key}/`)).map(toEntry)),
    }),
    copyTo(folder: { fullPath: string }, name: string, done: Done, failed?: Done) {
      const copy = `${keyOf(folder.fullPath)}/${name}`
      if (files.has(copy)) return failed?.({ code: 12, message: `路径已存在: ${copy}` })
      ifFound(failed, file => done(toEntry(storeFile(file, copy))))
    },
    remove: (done: Done, failed?: Done) =>
      ifFound(failed, () => {
        files.delete(key)
        done(undefined)
      }),
    removeRecursively: () =>
      [...files.keys()].forEach(name => {
        if (name.startsWith(`${key}/`)) files.delete(name)
      }),
    createWriter: (done: Done) =>
      done({
        seek() {},
        async writeAsBinary(this: { onwrite: () => void; onerror?: () => void }, base64: string) {
          const type = { jpg: 'image/jpeg', png: 'image/png' }[key.split('.').pop()!] ?? 'application/octet-stream'
          try {
            storeFile(await (await fetch(`data:${type};base64,${base64}`)).blob(), key)
          } catch {
            return this.onerror?.()
          }
          this.onwrite()
        },
      }),
  }
}

/** The directions of a photo, by their numbers in its EXIF data. An upright photo is usually stored lying on its side, as "right". */
const directions = ['up', 'up-mirrored', 'down', 'down-mirrored', 'left-mirrored', 'right', 'right-mirrored', 'left']
async function readDirection(file: Blob) {
  const start = new Uint8Array(await file.slice(0, 65536).arrayBuffer())
  const exif = String.fromCharCode(...start.subarray(0, 4096)).indexOf('Exif\0\0') + 6
  if (exif < 6) return 'up'
  const data = new DataView(start.buffer, exif)
  const isLittleEndian = data.getUint8(0) === 0x49
  const list = data.getUint32(4, isLittleEndian)
  for (let entry = list + 2; entry < list + 2 + 12 * data.getUint16(list, isLittleEndian); entry += 12)
    if (data.getUint16(entry, isLittleEndian) === 0x112)
      return directions[data.getUint16(entry + 8, isLittleEndian) - 1] ?? 'up'
  return 'up'
}
async function measure(src: string, folder: string) {
  const image = new Image()
  image.src = toBrowserUrl(src)
  await image.decode()
  const file = await (await fetch(image.src)).blob()
  const orientation = await readDirection(file)
  const size = [image.naturalWidth, image.naturalHeight]
  if (!isIphone && /^(left|right)/.test(orientation)) size.reverse() // Android returns the size of the photo before it is turned
  return {
    width: size[0],
    height: size[1],
    path: /^https?:/.test(src) ? storeFile(file, folder) : src,
    orientation,
    type: file.type.split('/')[1],
  }
}
/** Android's camera app turns an upright photo before the app gets it. */
async function turnUpright(photo: File) {
  if (isIphone || (await readDirection(photo)) === 'up') return photo
  const picture = await createImageBitmap(photo)
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')!.drawImage(picture, 0, 0)
  return new File([await canvas.convertToBlob({ type: 'image/jpeg' })], photo.name)
}

async function measureVideo(path: string) {
  const video = document.createElement('video')
  video.src = toBrowserUrl(path)
  await new Promise((resolve, reject) => {
    video.onloadedmetadata = resolve
    video.onerror = () => reject(notFound(path))
  })
  return {
    width: video.videoWidth,
    height: video.videoHeight,
    duration: video.duration,
    size: files.get(keyOf(path))?.size ?? 0,
    orientation: 'up',
    type: 'mp4',
  }
}

export const io = {
  PRIVATE_WWW: 1,
  PRIVATE_DOC: 2,
  PUBLIC_DOCUMENTS: 3,
  PUBLIC_DOWNLOADS: 4,
  FileReader: PhoneFileReader,
  convertLocalFileSystemURL: toAbsolutePath,
  convertAbsoluteFileSystem: keyOf,
  resolveLocalFileSystemURL(path: string, done: Done, failed?: Done) {
    const key = keyOf(path)
    if (files.has(key) || isFolder(key)) done(toEntry(key))
    else failed?.(notFound(path))
  },
  requestFileSystem: (_type: number, done: Done) => done({ root: toEntry('_doc') }),
  getFileInfo({ filePath, success, fail }: { filePath: string; success: Done; fail: Done }) {
    // Android never answers when the path is empty or a web address.
    if (!filePath || /^https?:/.test(filePath)) return reportRefusal(`getFileInfo of "${filePath}"`)
    const file = files.get(keyOf(filePath))
    if (file) success({ size: file.size, digest: '' })
    else fail(notFound(filePath))
  },
  getImageInfo: ({ src, savePath, success, fail }: { src: string; savePath: string; success: Done; fail: Done }) =>
    void measure(src, savePath).then(success, () => fail(notFound(src))),
  getVideoInfo: ({ filePath, success, fail }: { filePath: string; success: Done; fail: Done }) =>
    void measureVideo(filePath).then(success, fail),
}

/** Lets the user pick files in the browser's file chooser, which replaces the phone's album, camera and folders. */
export const pickFiles = (filter = 'image', maximum = 1) =>
  new Promise<File[]>((resolve, reject) => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: filter && `${filter}/*`,
      multiple: maximum > 1,
    })
    input.oncancel = () => reject(new Error('cancel'))
    input.onchange = () =>
      input.files!.length ? resolve([...input.files!].slice(0, maximum)) : input.oncancel!(new Event('cancel'))
    input.click()
  })
const storeAll = (folder: string) => (files: File[]) =>
  files.map(file => storeFile(file, folder, `${++count}-${file.name}`))

const galleryErrors = isIphone
  ? { refused: { code: 8, message: '用户不允许操作' }, closed: { code: -2, message: '用户取消' } }
  : { refused: { code: 12, message: 'No Permission' }, closed: { code: 12, message: 'User cancelled' } }
export const gallery = {
  async pick(
    done: Done,
    failed: Done,
    { filter, maximum, filename }: { filter?: string; maximum?: number; filename: string },
  ) {
    if (!(await requestPermission('file'))) return failed(galleryErrors.refused)
    await pickFiles(filter, maximum)
      .then(storeAll(filename))
      .then(
        files => done({ multiple: true, files }),
        () => failed(galleryErrors.closed),
      )
  },
  save(path: string, done: Done, failed: Done) {
    if (!files.has(keyOf(path))) return failed(notFound(path))
    pathsSavedToAlbum.push(path)
    downloadInBrowser(path)
    done({ path })
  },
}
/** The paths of the pictures and videos that the app has saved to the album. Tests read them. */
export const pathsSavedToAlbum: string[] = []

/** The camera views that are open in the app. While there is one, the phone's own camera app can't use the camera. */
export const openCameras = new Set<object>()
/** The phone's own camera app. `closed` is the error when the user leaves it without a photo or video. */
async function openCameraApp(kind: 'image' | 'video', closed: unknown, done: Done, failed: Done, filename: string) {
  if (!(await requestPermission('camera')))
    return failed(isIphone ? galleryErrors.refused : { code: 11, message: 'No Permission' })
  if (openCameras.size || readState().cameraInUse) return failed(isIphone ? 'device busy' : closed)
  const [file] = await pickFiles(kind).catch(() => [])
  if (file) done(storeAll(filename)([kind === 'image' ? await turnUpright(file) : file])[0])
  else failed(closed)
}
export const camera = {
  getCamera: () => ({
    captureImage: (done: Done, failed: Done, { filename }: { filename: string }) =>
      void openCameraApp(
        'image',
        isIphone ? 'cancel' : { code: 11, message: 'resultCode is wrong' },
        done,
        failed,
        filename,
      ),
    startVideoCapture: (done: Done, failed: Done, { filename }: { filename: string }) =>
      void openCameraApp('video', isIphone ? 'cancel' : null, done, failed, filename),
  }),
}
