/** Replaces the functions of the phone in the browser. */
import type { CallType } from '@/api/calls/call'
import { env } from '@/env'
import type { Camera, SoundOptions } from './native'
import type { PickedFile, Plugins, SharedMessage, WechatOrder } from './plugins'
import { PLACES } from './samplePlaces'

/**
 * Returns what the simulated phone lacks: WeChat, or permissions that the user has denied. To try this out, store for example
 * `{"noWechat":true}` under "phone" in the session storage.
 */
const simulatedPhone = () =>
  JSON.parse(sessionStorage.getItem('phone') ?? '{}') as { noWechat?: boolean; denied?: string[] }
const allowed = (kind: string) => !simulatedPhone().denied?.includes(kind)

/**
 * Shows a small dialog. Returns the label of the button that was clicked. Escape and going back close the dialog, which returns an empty
 * text. They don't close the dialog of an incoming call, which has a `picture`.
 */
function showDialog<Label extends string>(title: string, text: string, labels: readonly Label[], picture?: string) {
  const dialog = document.createElement('dialog')
  const isClosable = picture === undefined
  dialog.toggleAttribute('closes', isClosable)
  dialog.style.cssText =
    'width:280px;margin:auto;padding:24px;border:0;outline:0;border-radius:16px;text-align:center;font:16px/1.5 system-ui'
  const add = (tag: string, content: string, style: string) => {
    const element = dialog.appendChild(document.createElement(tag))
    element.textContent = content
    element.style.cssText = style
    return element
  }
  if (picture) add('img', '', 'width:72px;height:72px;border-radius:50%;object-fit:cover').setAttribute('src', picture)
  add('div', title, 'font-weight:600;font-size:18px')
  add('div', text, 'margin:4px 0 16px;color:var(--c-text-3)')
  document.body.appendChild(dialog)
  dialog.showModal()
  const answer = new Promise<Label | ''>(resolve => {
    labels.forEach((label, index) =>
      add(
        'button',
        label,
        `width:100%;height:44px;margin-top:8px;border:0;border-radius:22px;font:inherit;${index ? 'background:var(--c-page)' : 'background:var(--c-brand);color:#fff'}`,
      ).addEventListener('click', () => {
        resolve(label)
        dialog.close()
      }),
    )
    dialog.addEventListener('cancel', event => event.preventDefault())
    dialog.setAttribute('closedby', 'none') // without this, newer browsers close the dialog at the second Escape
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && dialog.close()
    if (isClosable) document.addEventListener('keyup', closeOnEscape)
    dialog.addEventListener('close', () => {
      document.removeEventListener('keyup', closeOnEscape)
      resolve('')
      dialog.remove()
    })
  })
  return { answer, close: () => dialog.close() }
}

const VOICE: typeof CallType.voice = 1
let ringing: ReturnType<typeof showDialog> | undefined
async function callingDialog(name: string, icon: string, type: number, reply: (accepted: boolean) => void) {
  const callDialog = (ringing = showDialog(
    name,
    type === VOICE ? '邀请你语音通话' : '邀请你视频通话',
    ['接听', '拒绝'],
    icon,
  ))
  const answer = await callDialog.answer
  if (answer) reply(answer === '接听')
}
const dismiss = () => ringing?.close()

/**
 * Returns the call invitation that a push notification would deliver. To try out calls, store an invitation as JSON text under
 * "pushPayload" in the session storage.
 */
function pushPayload() {
  const payload = sessionStorage.getItem('pushPayload') ?? ''
  sessionStorage.removeItem('pushPayload')
  return payload
}

/** Converts coordinates from WGS-84 to GCJ-02, which the maps and the backend use. */
async function toGcj({ latitude, longitude }: { latitude: number | string; longitude: number | string }) {
  const { default: gcoord } = await import('gcoord')
  const [lng, lat] = gcoord.transform([Number(longitude), Number(latitude)], gcoord.WGS84, gcoord.GCJ02)
  return { latitude: lat, longitude: lng }
}

const doNothing = () => {}
/**
 * Whether a link can save the file at this address. With other addresses, which can come from another user, the browser would run a script
 * or leave the app.
 */
const isLocal = (address: string) =>
  /^data:image\//i.test(address) || new URL(address, location.href).origin === location.origin
const fileNameIn = (address: string) =>
  address
    .split('/')
    .pop()!
    .replace(/[?#].*$/, '')
export const tellToUsePhoneApp = () => uni.showModal({ title: '提示', content: '请在手机App中打开', showCancel: false })
/**
 * Opens a web page in a new window, which can't access this one. Never use it for a file, because a script in the file could read the
 * login.
 */
export const openWindow = (url: string) => void open(url, '_blank', 'noopener')
/** Opens the platform's customer service, which is a web page of WeChat. */
const customerService = () => (env.CUSTOMER_URL ? openWindow(env.CUSTOMER_URL) : tellToUsePhoneApp())
const check = (kind: string) => (reply: (yes: boolean) => void) => reply(allowed(kind))

/**
 * The operations of the native plugins that a browser can replace. Screens call the other operations only after asking whether the phone
 * supports them.
 */
export const plugins = {
  DCTestUniPlugin: {
    PVNotificationServiceData: (_, reply) => reply({ data: pushPayload() }),
    checkAppVersionIsNeedUpdate: doNothing,
    showCallingDialog: ({ name, icon, type }, reply) =>
      callingDialog(name, icon, Number(type), accepted => reply({ value: accepted ? '1' : '0' })),
    dismissCallingDialog: dismiss,
    yxCanOneKeyLogin: (_, reply) => reply({ value: '0' }),
    PVNotificationDeviceTokenData: doNothing,
    PVisWXAppInstalled: (_, reply) => reply({ data: { statu: simulatedPhone().noWechat ? 0 : 1 } }),
    yxOpWechatCustomerService: customerService,
    yxCanInstallMapApp: (_, reply) =>
      reply({ iosamap: undefined, applemap: undefined, baidumap: undefined, qqmap: undefined }),
    PVVideoAuthAction: (_, reply) => reply({ status: allowed('camera') ? 1 : 0 }),
    yxGetMicrophonePermission: (_, reply) => reply({ value: allowed('record') ? '1' : '0' }),
    yxGetLocationData: (_, reply) => reply({ value: allowed('location') ? '1' : '0' }),
    yxGetCoordinate: (place, reply) => void toGcj(place).then(data => reply({ data })),
    openPVZBZhuBoWith: (_, reply) => {
      tellToUsePhoneApp()
      reply({})
    },
    openPVZBDemanWith: (_, reply) => {
      tellToUsePhoneApp()
      reply({})
    },
    yxuniAppDownloadFileData: ({ fileUrlString: url }, reply) =>
      uni.downloadFile({
        url,
        success: ({ statusCode: code, tempFilePath: filepath }) => reply({ code, data: { filepath } }),
        fail: () => reply({ code: 500, data: { filepath: '' } }),
      }),
    PVUniMoveFileToDir: ({ originalFileDirectory: filepath }, reply) => reply({ code: 200, data: { filepath } }),
  } satisfies Partial<Plugins['DCTestUniPlugin']>,
  BaseModule: {
    getMessageBody: reply => reply(pushPayload()),
    showCallingDialog: callingDialog,
    dismissCallingDialog: dismiss,
    openWXKefu: customerService,
    setAgreedPolicy: doNothing,
    canOneKeyLogin: reply => reply(false),
    loginSuccess: doNothing,
  } satisfies Partial<Plugins['BaseModule']>,
  UpgradeModule: { checkUpgrade: doNothing },
  PermissionModule: {
    checkCamera: check('camera'),
    checkSaveAndRead: check('file'),
    checkLocation: check('location'),
    checkNotification: check('notification'),
    checkRecordeAudio: check('record'),
    notificationSettings: tellToUsePhoneApp,
    requestPermissions: (kind, reply) => reply(allowed(kind)),
    checkOrRequestStoragePermission: check('file'),
  } satisfies Plugins['PermissionModule'],
  FilePickerModule: {},
}

export async function openCamera(id: string): Promise<Camera> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  const video = document.createElement('video')
  Object.assign(video, { srcObject: stream, muted: true, playsInline: true })
  video.style.cssText = 'width:100%;height:100%;object-fit:cover'
  document.getElementById(id)?.append(video)
  await video.play()
  return {
    async takePhoto() {
      const canvas = document.createElement('canvas')
      Object.assign(canvas, { width: video.videoWidth, height: video.videoHeight })
      canvas.getContext('2d')!.drawImage(video, 0, 0)
      const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.9))
      if (!photo) throw new Error('拍照失败，请重试')
      return URL.createObjectURL(photo)
    },
    close() {
      stream.getTracks().forEach(track => track.stop())
      video.remove()
    },
  }
}

/** In the sandbox, a dialog replaces WeChat's payment. Other web editions can't take payments. */
export async function requestPayment(order: WechatOrder) {
  if (!env.SANDBOX) throw new Error('请在手机App中完成支付')
  const answer = await showDialog('微信支付', '沙盒收银台，不会产生费用', ['确认支付', '取消支付', '支付失败']).answer
  if (answer !== '确认支付')
    throw new Error(answer === '支付失败' ? 'requestPayment:fail' : 'requestPayment:fail cancel')
  await new Promise((success, fail) =>
    uni.request({
      url: `${env.API_URL}/sandbox/cashier`,
      method: 'POST',
      data: { prepayid: order.prepayid },
      success,
      fail: () => fail(new Error('requestPayment:fail')),
    }),
  )
}

/** A browser can't ask WeChat who the user is. Only the sandbox accepts a made-up code. */
export async function requestWechatLoginCode() {
  if (!env.SANDBOX) throw new Error('请在手机App中使用微信')
  return 'sandbox'
}

/**
 * Returns the rights of an embedded web page. No such page may replace the app's window. Only a page that the app trusts keeps its own
 * origin. Any other page could open a file that somebody has uploaded to the platform's hosts. With the origin of that host, a script in
 * the file could read the login.
 */
export function getIframePermissions(trusted: boolean) {
  const rights = 'allow-scripts allow-forms allow-modals allow-popups allow-downloads allow-pointer-lock'
  return trusted ? `${rights} allow-same-origin allow-popups-to-escape-sandbox` : rights
}

/** Copies the link, because a browser can't open a WeChat chat. The user pastes it there himself. */
export const share = ({ href }: SharedMessage) =>
  new Promise<string>((resolve, reject) =>
    uni.setClipboardData({
      data: href ?? '',
      showToast: false,
      success: () => resolve('链接已复制，粘贴给好友即可'),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )

/** Converts an SVG drawing to a PNG picture, because a phone's album can't store SVG files. Other pictures are returned unchanged. */
export async function convertSvgToPng(address: string) {
  const { type } = await (await fetch(address)).blob()
  if (!type.includes('svg')) return address
  const image = new Image()
  image.src = address
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  return canvas.toDataURL()
}
/** Downloads the file, because a browser has no album. */
export async function saveToAlbum(filePath: string, name = '') {
  if (!isLocal(filePath)) throw new Error('无法打开此文件')
  const link = document.createElement('a')
  link.href = filePath
  link.download = name || (filePath.startsWith('data:') ? 'picture.png' : fileNameIn(filePath))
  link.click()
}

export const pickDocument = (extensions: string[]) =>
  new Promise<PickedFile>((resolve, reject) =>
    uni.chooseFile({
      count: 1,
      extension: extensions.length ? extensions.map(name => `.${name.replace(/^\./, '')}`) : undefined,
      success: ({ tempFiles }) => {
        const { name, size, path } = (tempFiles as (File & { path: string })[])[0]!
        resolve({ name, size, path })
      },
      fail: () => reject(new Error('cancel')),
    }),
  )

/**
 * Returns the position of the computer or phone, in WGS-84 if `ios` is true, otherwise in GCJ-02. The browser itself only provides WGS-84.
 */
export const getPhonePosition = (ios: boolean) =>
  new Promise<{ latitude: number; longitude: number }>((resolve, reject) =>
    uni.getLocation({
      type: 'wgs84',
      highAccuracyExpireTime: env.SANDBOX ? 2000 : 15000, // Otherwise a computer that can't find its position would search for 100 seconds.
      success({ latitude, longitude }) {
        if (ios) return resolve({ latitude, longitude })
        toGcj({ latitude, longitude }).then(resolve, reject)
      },
      fail({ errMsg }: { errMsg: string }) {
        // Many computers can't find their location. In the sandbox, the first sample place is returned instead.
        if (env.SANDBOX && !/denied/i.test(errMsg)) resolve(PLACES[0])
        else reject(new Error(errMsg))
      },
    }),
  )

export async function choosePlace() {
  const name = await showDialog('选择位置', '', [...PLACES.map(place => place.name), '取消']).answer
  const place = PLACES.find(place => place.name === name)
  if (!place) throw new Error('chooseLocation:fail cancel')
  return place
}

export async function openPlace({
  name,
  address,
  latitude,
  longitude,
}: {
  latitude: number
  longitude: number
  name?: string
  address?: string
}) {
  await showDialog(name || '位置', address || `${latitude}, ${longitude}`, ['关闭']).answer
}

/**
 * Records sound in the browser, which asks the user for the microphone first. If he stops the recording before he has answered, nothing is
 * recorded.
 */
export function recordSound({ seconds, onStart }: SoundOptions) {
  let isStopped = false
  let recorder: MediaRecorder | undefined
  const stop = () => {
    isStopped = true
    if (recorder?.state === 'recording') recorder.stop()
  }
  async function record() {
    const microphone = await navigator.mediaDevices.getUserMedia({ audio: true }).catch(() => {
      throw new Error('未允许使用麦克风，请在设置中允许后重试')
    })
    const parts: Blob[] = []
    try {
      if (isStopped) throw new Error('cancel')
      const newRecorder = (recorder = new MediaRecorder(microphone))
      const recording = new Promise((resolve, reject) => {
        newRecorder.onstop = resolve
        newRecorder.onerror = () => reject(new Error('录音失败，请重试'))
      })
      newRecorder.ondataavailable = ({ data }) => parts.push(data)
      newRecorder.start()
      onStart()
      const limit = setTimeout(stop, seconds * 1000)
      await recording.finally(() => clearTimeout(limit))
    } finally {
      microphone.getTracks().forEach(track => track.stop())
    }
    const [type = ''] = recorder.mimeType.split(';')
    return URL.createObjectURL(new File(parts, `sound.${type.split('/')[1]}`, { type }))
  }
  return { file: record(), stop }
}

let screenLock: Promise<WakeLockSentinel | undefined> | undefined
export function keepScreenOn(on: boolean) {
  screenLock?.then(lock => lock?.release())
  screenLock = on ? navigator.wakeLock?.request('screen').catch(() => undefined) : undefined
}

// Tells the other windows of this browser that a call is running, until `ended` resolves. For this, it holds a lock, which the browser also
// releases when the window is closed or crashes.
export const announceRunningCall = (name: string, ended: Promise<void>) =>
  void navigator.locks?.request(name, () => ended)
export async function isCallRunningInAnyWindow(name: string) {
  const locks = await navigator.locks?.query()
  return !!locks?.held?.some(lock => lock.name === name)
}

export async function readFileStart(path: string) {
  const file = await (await fetch(path)).blob()
  return file.slice(0, 10000).text()
}
export async function readBase64(path: string) {
  const file = await (await fetch(path)).blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = reject
    reader.readAsDataURL(file)
  })
}

export async function shrinkPicture(path: string, width: number) {
  const picture = await createImageBitmap(await (await fetch(path)).blob())
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, width / picture.width)
  Object.assign(canvas, { width: picture.width * scale, height: picture.height * scale })
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const smaller = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
  if (!smaller) throw new Error('图片处理失败')
  return URL.createObjectURL(smaller)
}

export const closeApp = () => uni.showModal({ title: '提示', content: '您可以关闭此页面离开', showCancel: false })
