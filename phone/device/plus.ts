/** The phone as its app sees it. */
import { ask, nativeUI } from './dialogs'
import { app, Events, key } from './events'
import { camera, downloader, gallery, io, store, uploader, urlOf, zip } from './files'
import { addModule, calls, requireModule } from './modules'
import { VideoPlayer } from './video'
import { insets, viewOf, webview } from './webviews'

type Done<Value = unknown> = (value: Value) => void

const ios = navigator.userAgent.includes('iPhone')
const os = {
  name: ios ? ('iOS' as const) : ('Android' as const),
  version: ios ? '17.4' : '13',
  language: 'zh-CN',
  vendor: ios ? 'Apple' : 'Google',
}
const { body } = document
const size = () => ({ resolutionWidth: body.clientWidth, resolutionHeight: body.clientHeight })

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
  setItemAsync(name: string, value: string, done: Done) {
    localStorage.setItem(name, value)
    done({})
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

const place = { latitude: 30.2741, longitude: 120.1551 }
const geolocation = {
  getCurrentPosition: (done: Done, failed: Done) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) =>
        done({ coords: { latitude, longitude, accuracy: 20, altitude: 0, speed: 0 }, coordsType: 'gcj02' }),
      () => failed({ code: 1, message: '没有定位权限' }),
    ),
  watchPosition: () => 1,
  clearWatch() {},
}

/** WeChat's sheet; the sandbox's cashier takes the money. */
const payment = {
  getChannels: (done: Done) => done([{ id: 'wxpay', description: '微信', serviceReady: true }]),
  request(_channel: object, { prepayid }: { prepayid: string }, done: Done, failed: Done) {
    calls.push({ name: 'payment', sent: [prepayid] })
    ask(['微信支付'], ['确认支付', '取消支付', '支付失败'], async ({ index }) => {
      if (index) return failed({ code: -100, message: index === 1 ? 'cancel' : '' })
      await fetch('/sandbox/cashier', {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ prepayid }),
      })
      done({ rawdata: '' })
    })
  },
}
const share = {
  getServices: (done: Done) =>
    done([
      {
        id: 'weixin',
        authenticated: true,
        nativeClient: true,
        send(message: object, sent: Done) {
          calls.push({ name: 'share', sent: [message] })
          sent({})
        },
      },
    ]),
}

/** The phone's recorder, whose file the app gets once it has stopped. */
let recording: MediaRecorder | undefined
const recorder = {
  async record(_options: object, done: Done<string>, failed: Done) {
    try {
      const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
      const mine = (recording = new MediaRecorder(microphone))
      mine.ondataavailable = ({ data }) => {
        microphone.getTracks().forEach(track => track.stop())
        done(store(data, '_doc/uniapp_temp/recorder/'))
      }
      mine.start()
    } catch {
      failed({ code: 2, message: '没有录音权限' })
    }
  },
  stop: () => recording?.stop(),
}

/** Sound: the browser's player under the phone's names. */
class Player extends Events {
  audio = new Audio()
  constructor() {
    super()
    for (const [event, name] of [
      ['play', 'play'],
      ['pause', 'pause'],
      ['ended', 'ended'],
      ['canplay', 'canplay'],
      ['error', 'error'],
    ] as const)
      this.audio.addEventListener(event, () => this.fire(name, { code: 0 }))
  }
  setStyles({ src, loop, volume, autoplay }: { src?: string; loop?: boolean; volume?: number; autoplay?: boolean }) {
    if (src) this.audio.src = urlOf(src)
    Object.assign(this.audio, { loop: !!loop, autoplay: !!autoplay, volume: volume ?? 1 })
  }
  setSessionCategory() {}
  play() {
    this.audio.play().catch(() => {})
  }
  resume() {
    this.play()
  }
  pause() {
    this.audio.pause()
  }
  stop() {
    this.audio.pause()
    this.audio.currentTime = 0
    this.fire('stop')
  }
  close() {
    this.audio.pause()
    this.audio.src = ''
  }
  seekTo(seconds: number) {
    this.audio.currentTime = seconds
  }
  isPaused() {
    return this.audio.paused
  }
  getDuration() {
    return this.audio.duration
  }
  getPosition() {
    return this.audio.currentTime
  }
  getBuffered() {
    return 0
  }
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
  payment,
  share,
  key,
  globalEvent: app,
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
    dial: (number: string) => calls.push({ name: 'dial', sent: [number] }),
  },
  runtime: {
    launcher: 'default',
    arguments: '',
    channel: '',
    innerVersion: '1.9.9.82000',
    version: '1.0.0',
    appid: 'app',
    quit: () => calls.push({ name: 'quit', sent: [] }),
    openURL: (url: string) => calls.push({ name: 'openURL', sent: [url] }),
    openDocument(path: string, _options: object, done: Done) {
      calls.push({ name: 'openDocument', sent: [path] })
      done({})
    },
    isApplicationExist: () => false,
  },
  navigator: {
    closeSplashscreen() {},
    isImmersedStatusbar: () => true,
    getStatusbarHeight: () => 24,
    getSafeAreaInsets: insets,
    getOrientation: () => 0,
    getUIStyle: () => 'light',
    getStatusBarStyle: () => 'dark',
    setStatusBarStyle: (style: string) => {
      document.getElementById('status')!.style.color = style === 'light' ? '#fff' : '#000'
    },
  },
  networkinfo: { getCurrentType: () => 3 },
  push: {
    getClientInfo: () => ({ clientid: 'phone' }),
    getClientInfoAsync: (done: Done) => done({ clientid: 'phone' }),
    addEventListener() {},
  },
  audio: { createPlayer: () => new Player(), getRecorder: () => recorder },
  video: { createVideoPlayer: (_id: string, style: object) => new VideoPlayer(style) },
  android: {
    importClass: () => ({ jump: (...sent: unknown[]) => calls.push({ name: 'jump', sent }) }),
    invoke: () => 'app',
    runtimeMainActivity: () => ({}),
  },
}

/** In the view layer the phone knows which page asks, and shows its files under addresses of the browser. */
export const plusOf = (frame: Window) => ({
  ...plus,
  webview: { ...webview, currentWebview: () => viewOf(frame) },
  io: { ...io, convertLocalFileSystemURL: urlOf },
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
  osLanguage: 'zh-CN',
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
  getLanguage: () => 'zh-Hans',
  setLanguage() {},
  getAppState: () => 1,
  getSystemInfoSync: info,
  /** The page that the address names, as when another app opens this one. */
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
    calls.push({ name: 'openAppAuthorizeSetting', sent: [] })
    done({ type: 'success' })
  },
  sendNativeEvent() {},
})

interface NativePage {
  id: string
  path: string
  extras: { extras: { from: string; runtime: string; data: { range?: string[] } } }
}
/** Pages that the SDK draws without a web view: a list to choose from, the place picker, a map. Here they answer with what the user has done. */
app.addEventListener(
  'nativePage',
  ({
    id,
    path: page,
    extras: {
      extras: {
        from,
        runtime,
        data: { range },
      },
    },
  }: NativePage) => {
    calls.push({ name: 'nativePage', sent: [page] })
    const answer = (data: object) => {
      const message = { data: { __message: { __page: id, data } } }
      if (runtime === 'webview')
        (webview.getWebviewById(from)!.frame.contentWindow as unknown as { __plusMessage: Done }).__plusMessage(message)
      else app.fire('plusMessage', message)
    }
    if (range) ask([], range, ({ index }) => answer({ event: 'change', value: index }))
    else
      setTimeout(
        answer,
        100,
        page.includes('chooselocation')
          ? { event: 'selected', detail: { ...place, name: '西湖文化广场', address: '中山北路581号' } }
          : {},
      )
  },
)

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
