/**
 * The functions of the phone. The app calls them in the same way on Android, on the iPhone and in the browser. In the browser,
 * `native.web.ts` replaces what browsers can't do.
 */
import { last } from 'es-toolkit'
import { encodeAddress } from './encodeAddress'
import { callOtherApp } from './otherApp'
import { readStorage } from './phoneStorage'
import {
  ShareType,
  DOCUMENT_PICKERS,
  type DocumentKind,
  type IosPlugin,
  type PickedFile,
  type Plugins,
  type SharedMessage,
  type WechatOrder,
} from './plugins'
// #ifdef H5
import * as web from './native.web'
// #endif

/** Whether this is an iPhone. All other phones are treated as Android. */
export const isIos = () => uni.getDeviceInfo().platform === 'ios'

/** Returns a native plugin of the app package. */
export function getNativePlugin<Name extends keyof Plugins>(name: Name): Plugins[Name] {
  // #ifdef H5
  return web.plugins[name] as unknown as Plugins[Name]
  // #endif
  // #ifndef H5
  return uni.requireNativePlugin(name) as unknown as Plugins[Name]
  // #endif
}

type IosSent<Name extends keyof IosPlugin> = Parameters<IosPlugin[Name]>[0]
type IosAnswer<Name extends keyof IosPlugin> = Parameters<Parameters<IosPlugin[Name]>[1]>[0]

/** Calls an operation of the iOS plugin and returns its answer. */
export const callIosPlugin = <Name extends keyof IosPlugin>(operation: Name, sent: IosSent<Name>) =>
  new Promise<IosAnswer<Name>>(resolve => {
    // The operation is called as a method of the plugin, because the runtime needs the plugin as `this`.
    const ios = getNativePlugin('DCTestUniPlugin') as unknown as Record<
      Name,
      (sent: IosSent<Name>, reply: typeof resolve) => void
    >
    ios[operation](sent, resolve)
  })

/** Whether the app offers a login without an account. Only the iPhone's app does, because it can use the id of the phone instead. */
export function canUseAppWithoutAccount() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return isIos()
  // #endif
}

export const getTokenParameter = () => ({ token: `bearer ${readStorage('token')}` })

/**
 * Whether WeChat is installed. The app can only check this on an iPhone. On Android, the result is always true, and the call of WeChat
 * fails with the reason.
 */
export const hasWechat = async () =>
  !isIos() || (await callIosPlugin('PVisWXAppInstalled', getTokenParameter())).data.statu !== 0

const checks = {
  camera: 'checkCamera',
  file: 'checkSaveAndRead',
  location: 'checkLocation',
  notification: 'checkNotification',
  record: 'checkRecordeAudio',
} as const

/** Whether the user has already given the app a permission on Android. This never asks the user. */
export const hasPermission = (kind: keyof typeof checks) =>
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule')[checks[kind]](resolve))

/** Asks the user for a permission on Android, unless he has given it already. Returns whether the app has it. */
export const requestPermission = async (kind: Exclude<keyof typeof checks, 'notification'>) =>
  (await hasPermission(kind)) ||
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule').requestPermissions(kind, resolve))

/** Returns whether the app may use the microphone. If the user hasn't decided yet, he is asked. */
export const requestMicrophone = async () =>
  isIos() ? (await callIosPlugin('yxGetMicrophonePermission', {})).value === '1' : requestPermission('record')

/**
 * Returns whether the app may read the documents on the phone. On Android, the user is asked if necessary. An iPhone needs no permission
 * for this.
 */
export const requestDocumentAccess = async () =>
  isIos() ||
  new Promise<boolean>(resolve => getNativePlugin('PermissionModule').checkOrRequestStoragePermission(resolve))

export interface SoundOptions {
  /** The longest duration in seconds. After that, the recording stops by itself. */
  seconds: number
  sampleRate: number
  format: 'aac' | 'wav'
  onStart: () => void
}
/**
 * Whether `recordSound` can write wav. Android writes amr into a file whose name ends in .wav, and a browser has a format of its own. If
 * this is false, use `useWavRecorder`.
 */
export function canRecordWav() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return isIos()
  // #endif
}
/** Records sound until `stop` is called. `file` resolves with the path of the recording. A browser ignores `format`. */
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
    recorder.onError(() => reject(new Error('录音失败，请重试'))) // the runtime gives no reason
  })
  recorder.start({ duration: seconds * 1000, sampleRate, format })
  return { file, stop: () => recorder.stop() }
  // #endif
}

/** Whether the microphone delivers silence while the app is in the background, as it does since Android 9. */
export function isMicrophoneOffInBackground() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return !isIos()
  // #endif
}

/**
 * Lets the app use the microphone again after it has begun to play a sound. On an iPhone, the runtime's player switches the whole app to
 * playing only, so that nobody would hear the user of a phone call. A failure is only written to the console, because the call must go on.
 */
export function allowRecordingBesideSound(isOnSpeaker: boolean) {
  // #ifndef H5
  if (!isIos()) return
  const [allowBluetooth, defaultToSpeaker] = [4, 8]
  const options = allowBluetooth + (isOnSpeaker ? defaultToSpeaker : 0)
  try {
    plus.ios
      .importClass('AVAudioSession')
      .sharedInstance()
      .setCategorywithOptionserror('AVAudioSessionCategoryPlayAndRecord', options, null)
  } catch (failure) {
    console.error('The microphone may be off:', failure)
  }
  // #endif
}

/** How long a photo may take, in ms. When the camera has no picture, Android never answers. */
const LONGEST_PHOTO = 5000
export interface Camera {
  /** Takes a photo and returns its path. */
  takePhoto: () => Promise<string>
  close: () => void
}
type Box = Pick<UniApp.NodeInfo, 'top' | 'left' | 'width' | 'height'>
/**
 * Shows the picture of the back camera in the element with this id. `box` is the position and size of the element in px. On the phone, the
 * picture covers everything else in this place.
 */
export function openCamera(id: string, box: Box): Promise<Camera> {
  // #ifdef H5
  return web.openCamera(id)
  // #endif
  // #ifndef H5
  const px = Object.fromEntries(Object.entries(box).map(([name, length]) => [name, `${length}px`]))
  const camera = plus.video.createLivePusher(id, { ...px, position: 'static', mode: 'FHD', muted: true })
  const page = last(getCurrentPages()) as unknown as { $getAppWebview: () => { append: (control: object) => void } }
  page.$getAppWebview().append(camera)
  const start = setTimeout(() => camera.preview(), 500) // the camera takes its size from the element, which must be drawn first
  const takePhoto = () =>
    new Promise<string>((resolve, reject) => {
      const fail = () => reject(new Error('拍照失败，请重试'))
      setTimeout(fail, LONGEST_PHOTO)
      camera.snapshot(((photo: { tempImagePath: string }) => resolve(photo.tempImagePath)) as () => void, fail)
    })
  const close = () => {
    clearTimeout(start)
    camera.close()
  }
  return Promise.resolve({ takePhoto, close })
  // #endif
}

/** With `true`, the screen stays on although the user doesn't touch it, for example during a recording. */
export function keepScreenOn(keepScreenOn: boolean) {
  // #ifdef H5
  web.keepScreenOn(keepScreenOn)
  // #endif
  // #ifndef H5
  uni.setKeepScreenOn({ keepScreenOn })
  // #endif
}

/**
 * Tells the other windows of this browser that a phone call is running or a bill is open in this window. `name` says which one, such as
 * "call 12" or "bill 34". This is valid until `ended` resolves or the window is closed. A phone has only one window.
 */
export function announceRunningCall(name: string, ended: Promise<void>) {
  // #ifdef H5
  web.announceRunningCall(name, ended)
  // #endif
}
/** Returns whether the phone call with this `name`, or the bill of a phone call, is running in any window of this browser. */
export async function isCallRunningInAnyWindow(name: string) {
  // #ifdef H5
  return web.isCallRunningInAnyWindow(name)
  // #endif
  // #ifndef H5
  return false
  // #endif
}

// #ifndef H5
interface WechatFailure {
  errMsg: string
  code?: number
}
const isWechatMissing = ({ code }: WechatFailure) => code === -8
/**
 * Returns the error of a login or a share that has failed: "cancel" when the user has cancelled. The words of the phone's message depend on
 * the system, but the number for a cancelled call is always -2.
 */
function toWechatError(failure: WechatFailure) {
  if (isWechatMissing(failure)) return new Error('该功能需要微信支持')
  return new Error(failure.code === -2 || failure.errMsg.includes(':-2]') ? 'cancel' : failure.errMsg)
}
// #endif

/**
 * Opens WeChat's payment. Rejects with the runtime's message when the user hasn't paid. The message is "requestPayment:fail no answer" when
 * he has come back and WeChat hasn't answered: then only the backend can know whether he has paid.
 */
export async function requestPayment(order: WechatOrder) {
  // #ifdef H5
  return web.requestPayment(order)
  // #endif
  // #ifndef H5
  // With an empty field, an iPhone neither opens WeChat nor answers. Android reports a failure.
  if (!Object.values(order).every(Boolean)) throw new Error('requestPayment:fail')
  const isPaid = await callOtherApp<true>((resolve, reject) =>
    uni.requestPayment({
      provider: 'wxpay',
      orderInfo: order as unknown as string,
      success: () => resolve(true),
      fail: (failure: WechatFailure) =>
        reject(new Error(isWechatMissing(failure) ? '该支付需要微信支持才能购买' : failure.errMsg)),
    }),
  )
  if (!isPaid) throw new Error('requestPayment:fail no answer')
  // #endif
}

/** Opens WeChat and returns a new login code. With it, the backend finds out who the user is at WeChat. */
export async function requestWechatLoginCode() {
  // #ifdef H5
  return web.requestWechatLoginCode()
  // #endif
  // #ifndef H5
  const code = await callOtherApp<string>((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      onlyAuthorize: true,
      success: answer => resolve(answer.code),
      fail: failure => reject(toWechatError(failure)),
    }),
  )
  return code ?? Promise.reject(new Error('cancel'))
  // #endif
}

/**
 * Shares a link into a WeChat chat. Returns the message for the user. WeChat never reports whether he has sent the link, so his return to
 * the app counts as a success. Rejects with "cancel" when he has cancelled, or when the phone's answer is empty.
 */
export async function share(record: SharedMessage) {
  // #ifdef H5
  return web.share(record)
  // #endif
  // #ifndef H5
  await callOtherApp((resolve, reject) =>
    uni.share({
      provider: 'weixin',
      scene: 'WXSceneSession',
      type: ShareType.link,
      ...(record as UniApp.ShareOptions),
      success: answer => (answer ? resolve(answer) : reject(new Error('cancel'))),
      fail: (failure: { errMsg: string }) => reject(toWechatError(failure)),
    }),
  )
  return '分享成功'
  // #endif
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

/** Opens a web page outside the app. To be called right after a tap, because browsers block new windows at other times. */
export function openBrowser(url: string) {
  // #ifdef H5
  web.openWindow(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(encodeAddress(url))
  // #endif
}

/**
 * Returns what an embedded web page may do, for the `sandbox` attribute of its frame. On the phone, a web page has its own web view
 * instead.
 */
export function getIframePermissions(trusted: boolean) {
  // #ifdef H5
  return web.getIframePermissions(trusted)
  // #endif
  // #ifndef H5
  return undefined
  // #endif
}

/** Leaves the app for a web page. Unlike `openBrowser`, it also works without a tap, because it opens no new window. */
export function leaveForWebPage(url: string) {
  // #ifdef H5
  // On a wide screen, the app is shown in a frame. Other websites refuse to be shown there, so they replace the page around it.
  ;(window.frameElement ? parent : window).location.assign(url)
  // #endif
  // #ifndef H5
  plus.runtime.openURL(encodeAddress(url))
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
/** Stores a file that is needed only for a short time. Returns its path. */
const writeBase64 = (data: string, name: string) =>
  new Promise<string>((resolve, reject) => {
    const failed = () => reject(new Error('写入文件失败'))
    const write = (entry: PlusIoFileEntry) =>
      entry.createWriter(found => {
        const writer = found as PlusIoFileWriter & { writeAsBinary: (base64: string) => void }
        writer.onwrite = () => resolve(entry.toLocalURL!())
        writer.onerror = failed
        writer.seek(0)
        writer.writeAsBinary(data)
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
  return writeBase64(data.slice(data.indexOf(',') + 1), `picture-${Date.now()}.jpg`)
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

/** Returns the phone's position. The coordinates are WGS-84 on iOS and GCJ-02 on Android. */
export function getPhonePosition() {
  // #ifdef H5
  return web.getPhonePosition(isIos())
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

/** Opens a map where the user selects a place. */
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

/** Opens the phone's settings for this app, where the user can change its permissions. */
export function openAppSettings() {
  // #ifndef H5
  uni.openAppAuthorizeSetting({})
  // #endif
}

/** Resolves when the phone shows the page that was opened last, with its content. */
export function waitUntilPageIsDrawn() {
  // #ifdef H5
  return Promise.resolve()
  // #endif
  // #ifndef H5
  const page = last(getCurrentPages()) as unknown as { $getAppWebview: () => PlusWebviewWebviewObject }
  const view = page.$getAppWebview()
  return new Promise<void>(resolve => {
    const handleAnswer = () => {
      if (view.isVisible()) resolve()
      else view.addEventListener('show', () => resolve())
    }
    // The web view answers this question after it has drawn the page.
    uni.createSelectorQuery().selectViewport().boundingClientRect(handleAnswer).exec()
  })
  // #endif
}

/** Closes the picture that the phone shows while the app starts. */
export function closeStartPicture() {
  // #ifndef H5
  plus.navigator.closeSplashscreen()
  // #endif
}

/** Returns the address of the page for which a mini program of WeChat has opened the app last, or an empty text. */
export function getRequestedPage() {
  // #ifdef H5
  return ''
  // #endif
  // #ifndef H5
  const { launcher, arguments: address } = plus.runtime as unknown as { launcher: string; arguments?: string }
  return launcher === 'miniProgram' && address?.includes('/') ? address : ''
  // #endif
}

/** Calls `run` each time another app, such as WeChat, opens this app while it is running in the background. */
export function onOpenedByOtherApp(run: () => void) {
  // #ifndef H5
  const { globalEvent } = plus as unknown as {
    globalEvent: { addEventListener: (name: string, run: () => void) => void }
  }
  globalEvent.addEventListener('newintent', run)
  // #endif
}

/** Closes the app. In a browser, a message tells the user to close the page himself. */
export function closeApp() {
  // #ifdef H5
  web.closeApp()
  // #endif
  // #ifndef H5
  if (isIos()) callIosPlugin('exitApplication', getTokenParameter())
  else plus.runtime.quit()
  // #endif
}

/** Opens the app package's own screen for a live broadcast. For Android. */
export function openBroadcastScreen(room: object) {
  // #ifdef H5
  web.tellToUsePhoneApp()
  // #endif
  // #ifndef H5
  const activity = plus.android.runtimeMainActivity()
  const helper = plus.android.importClass(`${plus.android.invoke(activity, 'getPackageName')}.Helper`) as unknown as {
    jump: (...values: unknown[]) => void
  }
  helper.jump(activity, JSON.stringify(room), readStorage('token'), readStorage('userinfo'))
  // #endif
}

/** Shows the dialog of an incoming call while the phone rings. Returns whether the user accepts. */
export const showCallingDialog = (name: string, icon: string, type: number) =>
  isIos()
    ? callIosPlugin('showCallingDialog', { name, icon, type: String(type) }).then(({ value }) => value === '1')
    : new Promise<boolean>(resolve => getNativePlugin('BaseModule').showCallingDialog(name, icon, type, resolve))

export function dismissCallingDialog() {
  if (isIos()) callIosPlugin('dismissCallingDialog', {})
  else getNativePlugin('BaseModule').dismissCallingDialog()
}
