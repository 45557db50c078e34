/**
 * The phone behind one interface; the only file that knows what it is built for.
 * In the browser the functions that no browser has come from native.web.ts.
 */
import {
  ShareType,
  DOCUMENTS,
  type DocumentKind,
  type IosPlugin,
  type PickedFile,
  type Plugins,
  type ShareRecord,
  type WechatOrder,
} from './plugins'
// #ifdef H5
import * as web from './native.web'
// #endif

/** All but iOS is treated as Android. */
export const isIos = () => uni.getDeviceInfo().platform === 'ios'

/** A native plugin of the app package, by its name. */
export function plugin<Name extends keyof Plugins>(name: Name): Plugins[Name] {
  // #ifdef H5
  return web.plugins[name] as unknown as Plugins[Name]
  // #endif
  // #ifndef H5
  return uni.requireNativePlugin(name) as unknown as Plugins[Name]
  // #endif
}

type IosSent<Name extends keyof IosPlugin> = Parameters<IosPlugin[Name]>[0]
type IosAnswer<Name extends keyof IosPlugin> = Parameters<Parameters<IosPlugin[Name]>[1]>[0]

/** One operation of the iOS plugin; each takes a record and answers once. */
export const askIos = <Name extends keyof IosPlugin>(operation: Name, sent: IosSent<Name>) =>
  new Promise<IosAnswer<Name>>(resolve => {
    // called on the plugin itself: the bridge looks at what it is called on
    const ios = plugin('DCTestUniPlugin') as unknown as Record<
      Name,
      (sent: IosSent<Name>, reply: typeof resolve) => void
    >
    ios[operation](sent, resolve)
  })

/** An iPhone's app knows its phone, so it can let somebody in without an account. */
export function canVisit() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return isIos()
  // #endif
}

export const bearer = () => ({ token: `bearer ${uni.getStorageSync('token') || ''}` })

/** WeChat can be opened. Only iOS can tell; Android says so itself when it is missing. */
export const hasWechat = async () => !isIos() || (await askIos('PVisWXAppInstalled', bearer())).data.statu !== 0

const checks = {
  camera: 'checkCamera',
  file: 'checkSaveAndRead',
  location: 'checkLocation',
  notification: 'checkNotification',
  record: 'checkRecordeAudio',
} as const

/** What Android's user has allowed so far; asks nothing. */
export const isAllowed = (kind: keyof typeof checks) =>
  new Promise<boolean>(resolve => plugin('PermissionModule')[checks[kind]](resolve))

/** Asks Android for a permission that the user has not given yet. */
export const permit = async (kind: Exclude<keyof typeof checks, 'notification'>) =>
  (await isAllowed(kind)) ||
  new Promise<boolean>(resolve => plugin('PermissionModule').requestPermissions(kind, resolve))

/** The app may use the microphone; Android asks its user. */
export const permitMicrophone = async () =>
  isIos() ? (await askIos('yxGetMicrophonePermission', {})).value === '1' : permit('record')

/** The app may read the documents of the phone; Android asks its user. */
export const permitDocuments = async () =>
  isIos() || new Promise<boolean>(resolve => plugin('PermissionModule').checkOrRequestStoragePermission(resolve))

export interface SoundOptions {
  /** It stops by itself then. */
  seconds: number
  sampleRate: number
  format: 'aac' | 'wav' | 'mp3'
  onStart: () => void
}
/** Records sound until `stop`; `file` is then its path. A browser records in its own format. */
export function recordSound(options: SoundOptions): { stop: () => void; file: Promise<string> } {
  // #ifdef H5
  return web.recordSound(options)
  // #endif
  // #ifndef H5
  const { seconds, sampleRate, format, onStart } = options
  const recorder = uni.getRecorderManager()
  const file = new Promise<string>((resolve, reject) => {
    recorder.onStart(onStart)
    recorder.onStop(({ tempFilePath }: { tempFilePath: string }) => resolve(tempFilePath))
    recorder.onError(({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)))
  })
  recorder.start({ duration: seconds * 1000, sampleRate, format })
  return { file, stop: () => recorder.stop() }
  // #endif
}

export interface Camera {
  /** Gives the photo's path. */
  takePhoto: () => Promise<string>
  close: () => void
}
type Box = Pick<UniApp.NodeInfo, 'top' | 'left' | 'width' | 'height'>
/** Shows what the back camera sees over an element of the page, `box` in px. On the phone nothing can be drawn above it. */
export function openCamera(id: string, box: Box): Promise<Camera> {
  // #ifdef H5
  return web.openCamera(id)
  // #endif
  // #ifndef H5
  const px = Object.fromEntries(Object.entries(box).map(([name, length]) => [name, `${length}px`]))
  const camera = plus.video.createLivePusher(id, { ...px, position: 'static', mode: 'FHD', muted: true })
  const page = getCurrentPages().at(-1) as unknown as { $getAppWebview: () => { append: (control: object) => void } }
  page.$getAppWebview().append(camera)
  setTimeout(() => camera.preview(), 500) // it takes its size from the box, which has to be there
  const takePhoto = () =>
    new Promise<string>((resolve, reject) =>
      camera.snapshot(((photo: { tempImagePath: string }) => resolve(photo.tempImagePath)) as () => void, () =>
        reject(new Error('拍照失败，请重试')),
      ),
    )
  return Promise.resolve({ takePhoto, close: () => camera.close() })
  // #endif
}

/** The screen stays lit while one only watches. */
export function keepScreenOn(keepScreenOn: boolean) {
  // #ifdef H5
  web.keepScreenOn(keepScreenOn)
  // #endif
  // #ifndef H5
  uni.setKeepScreenOn({ keepScreenOn })
  // #endif
}

/** Tells the other windows of this browser that something runs in this one, until it has `ended` or the window is gone. A phone has one window. */
export function announce(name: string, ended: Promise<void>) {
  // #ifdef H5
  web.announce(name, ended)
  // #endif
}
/** Whether any window has announced it. */
export async function isAnnounced(name: string) {
  // #ifdef H5
  return web.isAnnounced(name)
  // #endif
  // #ifndef H5
  return false
  // #endif
}

/** WeChat's payment sheet. Rejects with the phone's words, "requestPayment:fail cancel" when the user leaves it. */
export function requestPayment(order: WechatOrder) {
  // #ifdef H5
  return web.requestPayment(order)
  // #endif
  // #ifndef H5
  return new Promise<void>((resolve, reject) =>
    uni.requestPayment({
      provider: 'wxpay',
      orderInfo: order as unknown as string,
      success: () => resolve(),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** A fresh login code of WeChat, by which the backend knows the user there. */
export function wechatCode() {
  // #ifdef H5
  return web.wechatCode()
  // #endif
  // #ifndef H5
  return new Promise<string>((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      onlyAuthorize: true,
      success: ({ code }) => resolve(code),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Hands a link to a WeChat chat. Rejects with "cancel" when the phone does not confirm it. */
export function share(record: ShareRecord) {
  // #ifdef H5
  return web.share(record)
  // #endif
  // #ifndef H5
  return new Promise<string>((resolve, reject) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: ShareType.link,
      ...(record as UniApp.ShareOptions),
      success: answer => (answer ? resolve('分享成功') : reject(new Error('cancel'))),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Puts a local picture or video into the phone's album. */
export function saveToAlbum(filePath: string, isVideo = false) {
  // #ifdef H5
  return web.asPhoto(filePath).then(photo => web.saveToAlbum(photo))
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

/** One document of the user's choice; `extensions` narrows the choice in the browser. Rejects with "cancel" when there is none. */
export async function pickDocument(kind: DocumentKind, extensions: string[] = []): Promise<PickedFile> {
  // #ifdef H5
  return web.pickDocument(extensions)
  // #endif
  // #ifndef H5
  const path = isIos()
    ? await pickOnIos(kind)
    : await new Promise<string>(resolve => plugin('FilePickerModule')[DOCUMENTS[kind].pick](resolve))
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
  const { code, data } = await askIos('showSelectDefferentFileData', {
    suffix: [...DOCUMENTS[kind].types],
    fileDirectory: appFolder('docDri'),
  })
  if (code == 205) throw new Error('cancel')
  if (code != 200) throw new Error('操作失败，请重试')
  return data.filepath ?? ''
}

/** How many pictures to ask the runtime for. A browser's picker keeps to no number, and the runtime would drop the rest without a word. */
export function picturesToAsk(count: number) {
  // #ifdef H5
  return count > 1 ? Infinity : count
  // #endif
  // #ifndef H5
  return count
  // #endif
}

/** One says first whether to take a picture or to pick one. A computer has the same window for both. */
export function asksForCamera() {
  // #ifdef H5
  return !matchMedia('(pointer: fine)').matches
  // #endif
  // #ifndef H5
  return true
  // #endif
}

/** A folder of the app's own on the phone. */
export function appFolder(name: string) {
  // #ifdef H5
  return name
  // #endif
  // #ifndef H5
  return plus.io.convertLocalFileSystemURL(`_doc/${name}`)
  // #endif
}

/** Shows a local document in the phone's viewer, from where the user can send it on. */
export function openDocument(filePath: string, name = '') {
  // #ifdef H5
  return web.saveToAlbum(filePath, name) // a browser blocks a viewer that opens without a tap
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

/** Opens a web page outside the app. */
export function openBrowser(url: string) {
  // #ifdef H5
  web.openWindow(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(url)
  // #endif
}

/** What a page of the web may do inside the app, as the `sandbox` of its frame; the phone shows it in a web view of its own. */
export function frameRights(trusted: boolean) {
  // #ifdef H5
  return web.frameRights(trusted)
  // #endif
  // #ifndef H5
  return undefined
  // #endif
}

/** Leaves for a web page outside the app, at any time: browsers open a new window only right after a tap. */
export function openOutside(url: string) {
  // #ifdef H5
  // other sites refuse to be shown in the column of a wide screen
  ;(window.frameElement ? parent : window).location.assign(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(url)
  // #endif
}

/** Keeps a downloaded file beyond this session; gives its new place. */
export function keepFile(tempFilePath: string) {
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
const read = (path: string, start: (reader: PlusIoFileReader, file: PlusIoFile) => void) =>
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

/** A local picture as a data URL. */
export function readBase64(path: string) {
  // #ifdef H5
  return web.readBase64(path)
  // #endif
  // #ifndef H5
  return read(path, (reader, file) => reader.readAsDataURL(file))
  // #endif
}

/** The beginning of a local file, as text. */
export function readStart(path: string) {
  // #ifdef H5
  return web.readStart(path)
  // #endif
  // #ifndef H5
  return read(path, (reader, file) => reader.readAsText(file.slice(0, 10000)))
  // #endif
}

/** A smaller copy of a local picture, 1600 px wide, on which one can still read a page of text. */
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

/** A picture held as a data URL, as a file that the phone can keep or send. */
export function writePicture(data: string) {
  // #ifdef H5
  return Promise.resolve(data)
  // #endif
  // #ifndef H5
  return new Promise<string>((resolve, reject) => {
    const failed = () => reject(new Error('写入文件失败'))
    const write = (entry: PlusIoFileEntry) =>
      entry.createWriter(found => {
        const writer = found as PlusIoFileWriter & { writeAsBinary: (base64: string) => void }
        writer.onwrite = () => resolve(entry.toLocalURL!())
        writer.onerror = failed
        writer.seek(0)
        writer.writeAsBinary(data.slice(data.indexOf(',') + 1))
      }, failed)
    plus.io.requestFileSystem(
      plus.io.PRIVATE_DOC,
      ({ root }) => root!.getFile!(`picture-${Date.now()}.jpg`, { create: true }, write, failed),
      failed,
    )
  })
  // #endif
}

/** The position service: WGS-84 on iOS, GCJ-02 on Android. */
export function position() {
  // #ifdef H5
  return web.position(isIos())
  // #endif
  // #ifndef H5
  return new Promise<UniApp.GetLocationSuccess>((resolve, reject) =>
    uni.getLocation({
      ...(isIos() ? { type: 'wgs84', isHighAccuracy: true } : { type: 'gcj02' }),
      geocode: true,
      success: resolve,
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** The phone's place picker. */
export function choosePlace(around: { latitude?: number; longitude?: number }) {
  // #ifdef H5
  return web.choosePlace()
  // #endif
  // #ifndef H5
  return new Promise<UniApp.ChooseLocationSuccess>((resolve, reject) =>
    uni.chooseLocation({
      ...around,
      success: resolve,
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Shows a place in a map app. */
export function openPlace(place: { latitude: number; longitude: number; name?: string; address?: string }) {
  // #ifdef H5
  return web.openPlace(place)
  // #endif
  // #ifndef H5
  return new Promise<void>((resolve, reject) =>
    uni.openLocation({
      ...place,
      success: () => resolve(),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** The phone's page with this app's permissions. */
export function openAppSettings() {
  // #ifndef H5
  uni.openAppAuthorizeSetting({})
  // #endif
}

/** The route that a mini-program handed over when it opened the app, once; else nothing. */
export function launchPath() {
  let path = ''
  // #ifndef H5
  const { launcher, arguments: route } = plus.runtime as unknown as { launcher: string; arguments: string }
  if (launcher === 'miniProgram' && route?.includes('/')) {
    path = route
    Object.assign(plus.runtime, { arguments: '' })
  }
  // #endif
  return path
}

/** Leaves the app. */
export function quit() {
  // #ifdef H5
  web.quit()
  // #endif
  // #ifndef H5
  if (isIos()) askIos('exitApplication', bearer())
  else plus.runtime.quit()
  // #endif
}

/** The app package's own screen for the anchor of a live room on Android. */
export function openAnchorRoom(room: object) {
  // #ifdef H5
  web.phoneOnly()
  // #endif
  // #ifndef H5
  const activity = plus.android.runtimeMainActivity()
  const helper = plus.android.importClass(`${plus.android.invoke(activity, 'getPackageName')}.Helper`) as unknown as {
    jump: (...values: unknown[]) => void
  }
  helper.jump(activity, JSON.stringify(room), uni.getStorageSync('token'), uni.getStorageSync('userinfo'))
  // #endif
}

/** The ringing dialog of an incoming call; resolves with the user's answer. */
export const showCallingDialog = (name: string, icon: string, type: number) =>
  isIos()
    ? askIos('showCallingDialog', { name, icon, type: String(type) }).then(({ value }) => value === '1')
    : new Promise<boolean>(resolve => plugin('BaseModule').showCallingDialog(name, icon, type, resolve))

export function dismissCallingDialog() {
  if (isIos()) askIos('dismissCallingDialog', {})
  else plugin('BaseModule').dismissCallingDialog()
}
