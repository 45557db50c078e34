/** The phone's storage of files, its album and camera, uploads and downloads. */
import { EventEmitter } from './events'

type Done<Value = unknown> = (value: Value) => void

const ROOT = '/storage/emulated/0/Android/data/app/'
const files = new Map<string, Blob>()
/**
 * Returns the key under which a file is stored. The app can write the path of the same file in several ways: _doc/a.png,
 * /storage/…/_doc/a.png, and both with file:// before them.
 */
const keyOf = (path: string) =>
  decodeURI(path)
    .replace(/^(file:\/\/)?/, '')
    .replace(ROOT, '')
    .replace(/\/+/g, '/')
    .replace(/\/$/, '')
const notFound = (path: string) => ({ code: -4, message: `文件不存在: ${path}` })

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

function toEntry(path: string): object {
  const key = keyOf(path)
  const file = files.get(key)
  return {
    name: key.split('/').pop(),
    fullPath: ROOT + key,
    isFile: !!file,
    isDirectory: !file,
    toLocalURL: () => key,
    toURL: () => `file://${ROOT}${key}`,
    // passes a copy of the file, because the file gets another name, and a script can't rename the file that the user has picked
    file: (done: Done) =>
      done(
        Object.assign(new Blob([file!], { type: file!.type }), { name: key.split('/').pop(), fullPath: ROOT + key }),
      ),
    getMetadata: (done: Done) => done({ size: file?.size ?? 0, modificationTime: new Date() }),
    getDirectory: (name: string, _options: object, done: Done) => done(toEntry(`${key}/${name}`)),
    getFile: (name: string, _options: object, done: Done) => done(toEntry(`${key}/${name}`)),
    createReader: () => ({
      readEntries: (done: Done) => done([...files.keys()].filter(name => name.startsWith(`${key}/`)).map(toEntry)),
    }),
    copyTo(folder: { fullPath: string }, name: string, done: Done) {
      done(toEntry(storeFile(file!, `${keyOf(folder.fullPath)}/${name}`)))
    },
    remove(done: Done) {
      files.delete(key)
      done(undefined)
    },
    removeRecursively: () =>
      [...files.keys()].forEach(name => {
        if (name.startsWith(`${key}/`)) files.delete(name)
      }),
    createWriter: (done: Done) =>
      done({
        seek() {},
        async writeAsBinary(this: { onwrite: () => void }, base64: string) {
          const type = { jpg: 'image/jpeg', png: 'image/png' }[key.split('.').pop()!] ?? 'application/octet-stream'
          storeFile(await (await fetch(`data:${type};base64,${base64}`)).blob(), key)
          this.onwrite()
        },
      }),
  }
}

async function measure(src: string) {
  const image = new Image()
  image.src = toBrowserUrl(src)
  await image.decode()
  return {
    width: image.naturalWidth,
    height: image.naturalHeight,
    path: src,
    orientation: 'up',
    type: files.get(keyOf(src))?.type.split('/')[1] ?? 'png',
  }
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
  FileReader,
  convertLocalFileSystemURL: (path: string) => ROOT + keyOf(path),
  convertAbsoluteFileSystem: keyOf,
  resolveLocalFileSystemURL(path: string, done: Done, failed?: Done) {
    const key = keyOf(path)
    if (files.has(key) || !/\.\w+$/.test(key)) done(toEntry(key))
    else failed?.(notFound(path))
  },
  requestFileSystem: (_type: number, done: Done) => done({ root: toEntry('_doc') }),
  getFileInfo({ filePath, success, fail }: { filePath: string; success: Done; fail: Done }) {
    const file = files.get(keyOf(filePath))
    if (file) success({ size: file.size, digest: '' })
    else fail(notFound(filePath))
  },
  getImageInfo: ({ src, success, fail }: { src: string; success: Done; fail: Done }) =>
    void measure(src).then(success, () => fail(notFound(src))),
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
    input.onchange = () => resolve([...input.files!].slice(0, maximum))
    input.oncancel = () => reject({ code: -2, message: 'cancel' })
    input.click()
  })
const storeAll = (folder: string) => (files: File[]) =>
  files.map(file => storeFile(file, folder, `${++count}-${file.name}`))

export const gallery = {
  pick: (
    done: Done,
    failed: Done,
    { filter, maximum, filename }: { filter?: string; maximum?: number; filename: string },
  ) =>
    void pickFiles(filter, maximum)
      .then(storeAll(filename))
      .then(files => done({ files }), failed),
  save(path: string, done: Done, failed: Done) {
    if (!files.has(keyOf(path))) return failed(notFound(path))
    pathsSavedToAlbum.push(path)
    downloadInBrowser(path)
    done({ path })
  },
}
/** The paths of the pictures and videos that the app has saved to the album. Tests read them. */
export const pathsSavedToAlbum: string[] = []

export const camera = {
  getCamera: () => ({
    captureImage: (done: Done, failed: Done, { filename }: { filename: string }) =>
      void pickFiles()
        .then(storeAll(filename))
        .then(([path]) => done(path), failed),
    startVideoCapture: (done: Done, failed: Done, { filename }: { filename: string }) =>
      void pickFiles('video')
        .then(storeAll(filename))
        .then(([path]) => done(path), failed),
  }),
}

const copyFile = (
  { src, dst, filename }: { src: string; dst?: string; filename?: string },
  done: Done,
  failed: Done,
) => {
  const file = files.get(keyOf(src))
  if (!file) return failed(notFound(src))
  storeFile(file, dst ?? filename!)
  done({ size: file.size / 1024 })
}
export const zip = { compressImage: copyFile, compressVideo: copyFile }

/** An upload or a download, which begins when the app calls `start`. `done` gets the HTTP status, or null when the transfer has failed. */
class Transfer extends EventEmitter {
  headers: Record<string, string> = {}
  stop = new AbortController()
  responseText = ''
  constructor(
    readonly run: (task: Transfer) => Promise<number>,
    readonly done: (task: Transfer, status: number | null) => void,
  ) {
    super()
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value
  }
  abort() {
    this.stop.abort()
  }
  start() {
    this.run(this).then(
      status => this.done(this, status),
      () => this.done(this, null),
    )
  }
}

export const uploader = {
  createUpload(url: string, _options: object, done: Transfer['done']) {
    const body = new FormData()
    const task = new Transfer(async ({ headers, stop }) => {
      const answer = await fetch(url, { method: 'POST', body, headers, signal: stop.signal })
      task.responseText = await answer.text()
      return answer.status
    }, done)
    return Object.assign(task, {
      addData: (name: string, value: string) => body.append(name, value),
      addFile(path: string, { key }: { key: string }) {
        const file = files.get(keyOf(path))
        if (!file) return console.error(`upload of a file that the phone does not have: ${path}`)
        body.append(key, file, keyOf(path).split('/').pop())
      },
    })
  },
}

export const downloader = {
  createDownload(url: string, { filename = '_downloads/' }: { filename?: string }, done: Transfer['done']) {
    const task = Object.assign(
      new Transfer(async ({ headers, stop }) => {
        const answer = await fetch(url, { headers, signal: stop.signal })
        task.filename = storeFile(await answer.blob(), filename, decodeURI(new URL(url).pathname.split('/').pop()!))
        return answer.status
      }, done),
      { filename: '' },
    )
    return task
  },
}
