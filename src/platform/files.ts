import { callIosPlugin, getNativePlugin } from './plugins'
import { isIos } from './system'
// #ifdef H5
import * as web from './files.web'
// #endif

/** For each kind of documents: the function that opens Android's picker, and the file types that the iPhone's picker offers. */
export const DOCUMENT_PICKERS = {
  word: { pick: 'pickWord', types: ['com.microsoft.word.doc', 'org.openxmlformats.wordprocessingml.document'] },
  pdf: { pick: 'pickPdf', types: ['com.adobe.pdf'] },
  cad: { pick: 'pickAutocad', types: [] },
  excel: { pick: 'pickExcel', types: ['com.microsoft.excel.xls', 'org.openxmlformats.spreadsheetml.sheet'] },
  ppt: { pick: 'pickPPT', types: ['com.microsoft.powerpoint.ppt', 'org.openxmlformats.presentationml.presentation'] },
  any: { pick: 'pickFile', types: [] },
} as const
export type DocumentKind = keyof typeof DOCUMENT_PICKERS

export interface PickedFile {
  path: string
  name: string
  size: number
}

/** Saves a picture or video into the phone's album. */
export function saveToAlbum(filePath: string, isVideo = false) {
  // #ifdef H5
  return web.convertSvgToPng(filePath).then(photo => web.saveToAlbum(photo))
  // #endif
  // #ifndef H5
  return new Promise<void>((resolve, reject) => {
    const options = {
      filePath,
      success: () => resolve(),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }
    if (isVideo) uni.saveVideoToPhotosAlbum(options)
    else uni.saveImageToPhotosAlbum(options)
  })
  // #endif
}

/** Lets the user select a document. `extensions` limits the choice in the browser. Rejects with "cancel" when he selects none. */
export async function pickDocument(kind: DocumentKind, extensions: string[] = []): Promise<PickedFile> {
  // #ifdef H5
  return web.pickDocument(extensions)
  // #endif
  // #ifndef H5
  const path = isIos()
    ? await pickOnIos(kind)
    : await new Promise<string>(resolve => getNativePlugin('FilePickerModule')[DOCUMENT_PICKERS[kind].pick](resolve))
  if (!path) throw new Error('cancel')
  const size = await new Promise<number>((resolve, reject) =>
    uni.getFileInfo({
      filePath: path,
      success: info => resolve(info.size),
      fail: ({ errMsg }: { errMsg: string }) =>
        reject(new Error(/abort|cancel/.test(errMsg) ? 'cancel' : '读取文件信息失败，请重试')),
    }),
  )
  return { path, name: path.split('/').pop()!, size }
  // #endif
}

async function pickOnIos(kind: DocumentKind) {
  const { code, data } = await callIosPlugin('showSelectDefferentFileData', {
    suffix: [...DOCUMENT_PICKERS[kind].types],
    fileDirectory: getAppFolderPath('docDri'),
  })
  if (code == 205) throw new Error('cancel')
  if (code != 200) throw new Error('操作失败，请重试')
  return data.filepath ?? ''
}

/**
 * Returns the limit for the runtime's picker of pictures. In a browser, there is no limit for several pictures, because the runtime would
 * drop further ones without a message. `upload.ts` drops them instead and tells the user.
 */
export function getPicturePickerLimit(count: number) {
  // #ifdef H5
  return count > 1 ? Infinity : count
  // #endif
  // #ifndef H5
  return count
  // #endif
}

/** Whether the app must ask if the user wants to take a picture or select one. On a computer, he can only select one. */
export function mustOfferCamera() {
  // #ifdef H5
  return !matchMedia('(pointer: fine)').matches
  // #endif
  // #ifndef H5
  return true
  // #endif
}

/** Returns the path of one of the app's own folders on the phone. */
export function getAppFolderPath(name: string) {
  // #ifdef H5
  return name
  // #endif
  // #ifndef H5
  return plus.io.convertLocalFileSystemURL(`_doc/${name}`)
  // #endif
}

/** Shows a document in the phone's viewer, from where the user can share it. */
export function openDocument(filePath: string, name = '') {
  // #ifdef H5
  return web.saveToAlbum(filePath, name) // the browser downloads the document, because browsers block new windows that the app opens without a tap
  // #endif
  // #ifndef H5
  return new Promise<void>((resolve, reject) =>
    uni.openDocument({
      filePath,
      showMenu: true,
      success: () => resolve(),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Stores a downloaded file for good. Returns its new path. */
export function storeFile(tempFilePath: string) {
  // #ifdef H5
  return Promise.resolve(tempFilePath)
  // #endif
  // #ifndef H5
  return new Promise<string>((resolve, reject) =>
    uni.saveFile({
      tempFilePath,
      success: ({ savedFilePath }) => resolve(savedFilePath),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

// #ifndef H5
const readFile = (path: string, start: (reader: PlusIoFileReader, file: PlusIoFile) => void) =>
  new Promise<string>((resolve, reject) => {
    const failed = () => reject(new Error('读取文件失败'))
    plus.io.resolveLocalFileSystemURL(
      path,
      entry =>
        (entry as unknown as PlusIoFileEntry).file(file => {
          const reader = new plus.io.FileReader()
          reader.onloadend = () => resolve(String(reader.result))
          reader.onerror = failed
          start(reader, file)
        }, failed),
      () => reject(new Error('获取文件失败')),
    )
  })
// #endif

/** Reads a picture on the phone as a data URL. */
export function readBase64(path: string) {
  // #ifdef H5
  return web.readBase64(path)
  // #endif
  // #ifndef H5
  return readFile(path, (reader, file) => reader.readAsDataURL(file))
  // #endif
}

/** Reads the beginning of a file on the phone as text. */
export function readFileStart(path: string) {
  // #ifdef H5
  return web.readFileStart(path)
  // #endif
  // #ifndef H5
  return readFile(path, (reader, file) => reader.readAsText(file.slice(0, 10000)))
  // #endif
}

/** Makes a smaller copy of a picture on the phone and returns its path. It is 1600 px wide, so that a page of text stays readable. */
export function shrinkPicture(path: string) {
  // #ifdef H5
  return web.shrinkPicture(path, 1600)
  // #endif
  // #ifndef H5
  return new Promise<string>((resolve, reject) =>
    uni.compressImage({
      src: path,
      quality: 80,
      width: '1600px',
      success: ({ tempFilePath }) => resolve(tempFilePath),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

// #ifndef H5
/** Stores a file that is needed only for a short time. `data` is its content in base64, or a data URL. Returns its path. */
const writeBase64 = (data: string, name: string) =>
  new Promise<string>((resolve, reject) => {
    const failed = () => reject(new Error('写入文件失败'))
    const write = (entry: PlusIoFileEntry) =>
      entry.createWriter(found => {
        const writer = found as PlusIoFileWriter & { writeAsBinary: (base64: string) => void }
        writer.onwrite = () => resolve(entry.toLocalURL!())
        writer.onerror = failed
        writer.seek(0)
        writer.writeAsBinary(data.slice(data.indexOf(',') + 1))
      }, failed)
    // Whenever the app starts, the runtime deletes the folders whose names begin with "uniapp_temp".
    plus.io.requestFileSystem(
      plus.io.PRIVATE_DOC,
      ({ root }) =>
        root!.getDirectory!(
          'uniapp_temp_written',
          { create: true },
          folder => folder.getFile!(name, { create: true }, write, failed),
          failed,
        ),
      failed,
    )
  })
// #endif

/** Stores a data URL as a file on the phone. Returns its path. */
export function writePictureFile(data: string) {
  // #ifdef H5
  return Promise.resolve(data)
  // #endif
  // #ifndef H5
  return writeBase64(data, `picture-${Date.now()}.jpg`)
  // #endif
}

/** Stores a wav file on the phone. Returns its path. */
export function writeWavFile(content: ArrayBuffer) {
  // #ifdef H5
  return Promise.resolve(URL.createObjectURL(new File([content], 'sound.wav', { type: 'audio/wav' })))
  // #endif
  // #ifndef H5
  return writeBase64(uni.arrayBufferToBase64(content), `sound-${Date.now()}.wav`)
  // #endif
}

/**
 * Copies a downloaded Word file to a name that ends with .docx, because the phone's viewer recognises a document by its extension. Returns
 * the new path.
 */
export async function copyAsWord(path: string) {
  // #ifdef H5
  return path
  // #endif
  // #ifndef H5
  return writeBase64(await readBase64(path), `document-${Date.now()}.docx`)
  // #endif
}
