/** The global object `plus`, by which the app calls the functions of the phone. */
import manifest from '../../src/manifest.json'
import { Player, recorder } from './audio'
import { logFunctionCall } from './calls'
import { nativeUI } from './dialogs'
import { STATUS_BAR_HEIGHT } from './edges'
import { appEvents, keyEvents } from './events'
import { camera, downloadInBrowser, gallery, io, toBrowserUrl } from './files'
import { geolocation } from './location'
import { iosClasses } from './microphone'
import { addModule, requireModule } from './modules'
import { launch } from './otherApps'
import { reportRefusal } from './refusals'
import { closeStartPicture } from './startPicture'
import { isIphone as ios } from './system'
import { downloader, uploader, zip } from './transfers'
import { LivePusher, VideoPlayer } from './video'
import { readSafeAreaInsets, findViewOfWindow, webview } from './webviews'
import { oauth, payment, share } from './wechat'

type Done<Value = unknown> = (value: Value) => void

const os = {
  name: ios ? ('iOS' as const) : ('Android' as const),
  version: ios ? '17.4' : '13',
  language: navigator.language,
  vendor: ios ? 'Apple' : 'Google',
}
const { body } = document
const size = () => ({ resolutionWidth: body.clientWidth, resolutionHeight: body.clientHeight })

/** The browser's storage refuses values when it is full, as the phone's does. */
const storage = {
  getItem: (name: string) => localStorage.getItem(name),
  setItem: (name: string, value: string) => localStorage.setItem(name, value),
  removeItem: (name: string) => localStorage.removeItem(name),
  clear: () => localStorage.clear(),
  key: (index: number) => localStorage.key(index),
  getLength: () => localStorage.length,
  getItemAsync(name: string, done: Done, failed: Done) {
    const data = localStorage.getItem(name)
    if (data === null) failed({ code: -10, message: 'data not found' })
    else done({ data })
  },
  setItemAsync(name: string, value: string, done: Done, failed?: Done) {
    try {
      localStorage.setItem(name, value)
      done({})
    } catch {
      failed?.({ code: -1, message: 'storage is full' })
    }
  },
  removeItemAsync(name: string, done: Done) {
    localStorage.removeItem(name)
    done({})
  },
  clearAsync(done: Done) {
    localStorage.clear()
    done({})
  },
}

export const plus = {
  os,
  webview,
  nativeUI,
  io,
  gallery,
  camera,
  zip,
  uploader,
  downloader,
  storage,
  geolocation,
  oauth,
  payment,
  share,
  key: keyEvents,
  globalEvent: appEvents,
  screen: {
    scale: devicePixelRatio,
    getCurrentSize: size,
    getBrightness: () => 0.5,
    setBrightness() {},
    get resolutionWidth() {
      return body.clientWidth
    },
  },
  device: {
    model: ios ? 'iPhone' : 'Pixel',
    vendor: os.vendor,
    uuid: 'phone',
    vibrate() {},
    setWakelock() {},
    dial: (number: string) => logFunctionCall('dial', number),
  },
  runtime: {
    // The app can read `launcher` and `arguments`, but not change them.
    get launcher() {
      return launch.launcher
    },
    get arguments() {
      return launch.arguments
    },
    channel: '',
    innerVersion: '1.9.9.82000',
    version: '1.0.0',
    appid: 'app',
    quit: () => logFunctionCall('quit'),
    openURL: (url: string) => logFunctionCall('openURL', url),
    openDocument(path: string, _options: object, done: Done) {
      logFunctionCall('openDocument', path)
      if (ios && !/\.\w+$/.test(path))
        reportRefusal(`opening ${path}, because it recognises a document by its extension`)
      downloadInBrowser(path)
      done({})
    },
    isApplicationExist: () => false,
  },
  navigator: {
    closeSplashscreen: closeStartPicture,
    isImmersedStatusbar: () => true,
    getStatusbarHeight: () => STATUS_BAR_HEIGHT,
    getSafeAreaInsets: readSafeAreaInsets,
    getOrientation: () => 0,
    getUIStyle: () => 'light',
    getStatusBarStyle: () => 'dark',
    setStatusBarStyle: (style: string) => {
      document.getElementById('status')!.style.color = style === 'light' ? '#fff' : '#000'
    },
  },
  networkinfo: { getCurrentType: () => (navigator.onLine ? 3 : 1) },
  push: {
    getClientInfo: () => ({ clientid: 'phone' }),
    getClientInfoAsync: (done: Done) => done({ clientid: 'phone' }),
    addEventListener() {},
  },
  audio: { createPlayer: () => new Player(), getRecorder: () => recorder },
  video: {
    createVideoPlayer: (_id: string, style: object) => new VideoPlayer(style),
    createLivePusher: (_id: string, style: object) => new LivePusher(style),
  },
  ios: { importClass: (name: string) => iosClasses[name] },
  android: {
    importClass: () => ({ jump: (...sent: unknown[]) => logFunctionCall('jump', ...sent) }),
    invoke: () => 'app',
    runtimeMainActivity: () => ({}),
  },
}

/**
 * Returns the object `plus` for the scripts of a page. There, `currentWebview` is the view of this page, and paths of files become
 * addresses that the browser can show.
 */
export const createPlus = (frame: Window) => ({
  ...plus,
  webview: { ...webview, currentWebview: () => findViewOfWindow(frame) },
  io: { ...io, convertLocalFileSystemURL: toBrowserUrl },
})

const [path = '', query = ''] = location.hash.replace(/^#?\/?/, '').split('?')
const info = () => ({
  deviceBrand: os.vendor,
  deviceModel: plus.device.model,
  osName: os.name,
  osVersion: os.version,
  deviceOrientation: 'portrait',
  deviceType: 'phone',
  deviceId: 'phone',
  osLanguage: os.language,
  osTheme: 'light',
  appId: 'app',
  appName: 'app',
  appVersion: '1.0.0',
  appVersionCode: '100',
  uniPlatform: 'app',
  uniCompileVersion: '5.07',
  uniRuntimeVersion: '5.07',
})
addModule('plus', {
  /** The manifest can set a language for the app. Otherwise the app uses the language of the phone. */
  getLanguage: () => (manifest.locale as string | undefined) ?? os.language,
  setLanguage() {},
  getAppState: () => 1,
  getSystemInfoSync: info,
  /** Makes the app open the page that the browser's address names, as when another app opens a link to it. */
  getRedirectInfo: () => ({ path, query, userAction: false }),
  getSystemSetting: () => ({
    bluetoothEnabled: true,
    locationEnabled: true,
    wifiEnabled: true,
    deviceOrientation: 'portrait',
  }),
  getAppAuthorizeSetting: () => ({
    cameraAuthorized: 'authorized',
    locationAuthorized: 'authorized',
    notificationAuthorized: 'authorized',
  }),
  openAppAuthorizeSetting(done: Done) {
    logFunctionCall('openAppAuthorizeSetting')
    done({ type: 'success' })
  },
  sendNativeEvent() {},
})

export const weex = {
  config: {
    preload: true,
    env: {
      platform: ios ? 'iOS' : 'android',
      scale: devicePixelRatio,
      deviceWidth: body.clientWidth * devicePixelRatio,
    },
  },
  requireModule: (name: string) => requireModule(name, os.name),
}
