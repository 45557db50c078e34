/** Uploads, downloads, and smaller copies of pictures. */
import { EventEmitter } from './events'
import { findFile, notFound, storeFile, toBrowserUrl } from './files'
import { isReadableAddress, reportRefusal } from './refusals'
import { isIphone } from './system'

type Done<Value = unknown> = (value: Value) => void
/** `status` is the HTTP status code, or 0 when there is no answer. */
type Completed = (task: Transfer, status: number) => void

/** An upload or a download, which begins when the app calls `start`. */
class Transfer extends EventEmitter {
  protected request = new XMLHttpRequest()
  protected isStarted = false
  constructor(
    method: string,
    url: string,
    readonly completed: Completed,
  ) {
    super()
    if (isReadableAddress(url)) this.request.open(method, url)
    this.request.onloadend = () => this.end()
  }
  setRequestHeader(name: string, value: string) {
    if (this.request.readyState) this.request.setRequestHeader(name, value)
  }
  start() {
    this.isStarted = true
    if (this.request.readyState) this.send()
    else setTimeout(this.completed, 0, this, 0)
  }
  protected send() {
    this.request.send()
  }
  protected end() {
    this.completed(this, this.request.status)
  }
  /**
   * It isn't documented whether a phone reports the end of a transfer that the app has stopped. The simulated iPhone doesn't, and Android
   * reports a failure, so that the tests run the app both ways.
   */
  abort() {
    if (isIphone) this.request.onloadend = null
    this.request.abort()
  }
}

class Upload extends Transfer {
  #body = new FormData()
  responseText = ''
  uploadedSize = 0
  totalSize = 0

  #add(name: string, value: string | Blob, fileName?: string) {
    const isAdded = !this.isStarted && !this.#body.has(name)
    if (!isAdded) reportRefusal(`a second field "${name}" in an upload, or a field after its start`)
    else if (typeof value === 'string') this.#body.append(name, value)
    else this.#body.append(name, value, fileName)
    return isAdded
  }
  addData(name: string, value: string) {
    return this.#add(name, value)
  }
  addFile(path: string, { key }: { key: string }) {
    const file = findFile(path)
    if (file) return this.#add(key, file, decodeURI(path).split('/').pop())
    reportRefusal(`the upload of a file that it doesn't have: ${path}`)
    return false
  }

  protected override send() {
    const report = (loaded: number, total: number) => {
      Object.assign(this, { uploadedSize: loaded, totalSize: total })
      this.fire('statechanged', this, 200)
    }
    // Android counts what it has read from the file, not what it has sent. So it reports 100 % at once.
    if (isIphone) this.request.upload.onprogress = ({ loaded, total }) => report(loaded, total)
    else setTimeout(report, 0, 1, 1)
    this.request.send(this.#body)
  }
  protected override end() {
    const { status, responseText, responseURL } = this.request
    this.responseText = isIphone || status < 400 ? responseText : responseURL // Android doesn't read the text of a refusal
    super.end()
  }
}

class Download extends Transfer {
  filename = ''
  downloadedSize = 0
  totalSize = 0
  constructor(
    readonly url: string,
    readonly folder: string,
    completed: Completed,
  ) {
    super('GET', url, completed)
    this.request.responseType = 'blob'
    this.request.onprogress = ({ loaded, total }) => {
      Object.assign(this, { downloadedSize: loaded, totalSize: total })
      this.fire('statechanged', this, 200)
    }
  }
  protected override end() {
    const { status, response } = this.request
    if (status) {
      const name = decodeURI(new URL(this.url, location.href).pathname.split('/').pop()!)
      // A second file with the same name gets a number, such as "report(1).pdf".
      let path = this.folder + name
      for (let copy = 1; findFile(path); copy++) path = this.folder + name.replace(/(?=\.\w+$)|$/, `(${copy})`)
      this.filename = storeFile(response as Blob, path)
    }
    super.end()
  }
}

export const uploader = {
  createUpload: (url: string, _options: object, completed: Completed) => new Upload('POST', url, completed),
}
export const downloader = {
  createDownload: (url: string, { filename = '_downloads/' }: { filename?: string }, completed: Completed) =>
    new Download(url, filename, completed),
}

interface Compression {
  src: string
  dst: string
  overwrite?: boolean
  format?: 'jpg' | 'png'
  /** From 1 to 100. */
  quality?: number
  /** Such as "800px" or "50%". "auto" keeps the proportions of the picture. */
  width?: string
  height?: string
}
export const zip = {
  /** Stores a copy of a picture with another size. Without a `format`, the copy is a JPEG, even if its file name ends with .png. */
  async compressImage(options: Compression, done: Done, failed: Done) {
    const { src, dst, overwrite, format = 'jpg', quality = 50, width = 'auto', height = 'auto' } = options
    if (!findFile(src)) return failed(notFound(src))
    if (findFile(dst) && !overwrite) return failed({ code: 12, message: `路径已存在: ${dst}` })
    for (const length of [width, height])
      if (!/^(auto|\d+(px|%))$/.test(length)) reportRefusal(`${length} as the size of a picture`)
    try {
      const picture = Object.assign(new Image(), { src: toBrowserUrl(src) })
      await picture.decode()
      const scaleTo = (length: string, full: number) =>
        length === 'auto' ? undefined : length.endsWith('%') ? parseFloat(length) / 100 : parseFloat(length) / full
      const horizontal = scaleTo(width, picture.width)
      const vertical = scaleTo(height, picture.height)
      const canvas = new OffscreenCanvas(
        Math.round(picture.width * (horizontal ?? vertical ?? 1)),
        Math.round(picture.height * (vertical ?? horizontal ?? 1)),
      )
      canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
      const type = format === 'jpg' ? 'image/jpeg' : 'image/png'
      const copy = await canvas.convertToBlob({ type, quality: quality / 100 })
      storeFile(copy, dst)
      done({ target: dst, size: copy.size, width: canvas.width, height: canvas.height })
    } catch {
      failed({ code: -1, message: `不能读取图片: ${src}` })
    }
  },
}
