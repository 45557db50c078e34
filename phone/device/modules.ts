/** The native modules that the app requests by their names: network, sockets, clipboard, and the plugins of the app package. */
import { logFunctionCall } from './calls'
import { askUser } from './dialogs'
import { appEvents } from './events'
import { pickFiles, storeFile } from './files'
import { hasPermission, requestPermission } from './permissions'
import { isReadableAddress, reportRefusal } from './refusals'
import { isIphone } from './system'
import { wechat } from './wechat'

type Reply = (answer: unknown) => void

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), letter => letter.charCodeAt(0))
async function base64Of(blob: Blob) {
  const reader = new FileReader()
  await new Promise(resolve => {
    reader.onload = resolve
    reader.readAsDataURL(blob)
  })
  return String(reader.result).replace(/^[^,]*,/, '')
}

interface SentRequest {
  url: string
  method: string
  headers: Record<string, string>
  type: string
  body?: BodyInit
}
/** Returns the request, or undefined when a phone couldn't send it. */
function prepareRequest({ url, method, headers, body }: SentRequest) {
  if (!isReadableAddress(url)) return
  const wrongHeader = Object.entries(headers).find(([, value]) => typeof value !== 'string')
  if (wrongHeader) return reportRefusal(`the header ${wrongHeader.join(': ')}, which is no text`)
  try {
    return new Request(url, { method, headers, body })
  } catch (error) {
    reportRefusal(`${method} ${url}: ${String(error)}`)
  }
}
/** Whether the app is closing. A browser then reports each running request as failed; a phone reports nothing. */
let isClosing = false
addEventListener('pagehide', () => {
  isClosing = true
})
async function send(options: SentRequest, reply: Reply) {
  const request = prepareRequest(options)
  try {
    if (!request) throw new Error('a wrong request')
    const answer = await fetch(request)
    const data = options.type === 'base64' ? await base64Of(await answer.blob()) : await answer.text()
    reply({ ok: answer.ok, status: answer.status, data, headers: Object.fromEntries(answer.headers) })
  } catch {
    if (isClosing) return
    const errorMsg = isIphone ? '似乎已断开与互联网的连接。' : `Failed to connect to ${options.url}`
    reply({ ok: false, status: -1, errorMsg })
  }
}

const sockets = new Map<string, WebSocket>()
const socketListeners: Record<string, Reply> = {}
type SocketData = string | { base64: string }
/**
 * The names that two sockets have got, because the runtime names a socket after the current millisecond, and a test has stopped the clock. A
 * message for the first of these sockets then reaches the second one, which may still be connecting.
 */
const sharedNames = new Set<string>()
const socketModule = {
  onopen(reply: Reply) {
    socketListeners.open = reply
  },
  onmessage(reply: Reply) {
    socketListeners.message = reply
  },
  onerror(reply: Reply) {
    socketListeners.error = reply
  },
  onclose(reply: Reply) {
    socketListeners.close = reply
  },
  WebSocket({ id, url, protocol }: { id: string; url: string; protocol?: string }) {
    if (!isReadableAddress(url)) return void setTimeout(() => socketListeners.error!({ id }))
    const socket = protocol ? new WebSocket(url, protocol.split(',')) : new WebSocket(url)
    if (sockets.has(id)) sharedNames.add(id)
    sockets.set(id, socket)
    socket.binaryType = 'blob'
    socket.onopen = () => socketListeners.open!({ id })
    socket.onmessage = async ({ data }) =>
      socketListeners.message!({ id, data: typeof data === 'string' ? data : { base64: await base64Of(data) } })
    socket.onerror = () => socketListeners.error!({ id })
    socket.onclose = ({ code, reason }) => socketListeners.close!({ id, code, reason })
  },
  send({ id, data }: { id: string; data: SocketData }) {
    const socket = sockets.get(id)
    if (socket?.readyState === WebSocket.CONNECTING) {
      if (!sharedNames.has(id)) reportRefusal('a message through a socket that is still connecting')
    } else socket?.send(typeof data === 'string' ? data : bytesOf(data.base64))
  },
  close: ({ id }: { id: string }) => sockets.get(id)?.close(),
}

let clipboard = ''
const modules: Record<string, object> = {
  stream: {
    fetch: send,
    fetchWithArrayBuffer: ({ base64 }: { base64: string }, request: SentRequest, reply: Reply) =>
      send({ ...request, body: bytesOf(base64) }, reply),
  },
  'uni-webSocket': socketModule,
  clipboard: {
    getString: (reply: Reply) => reply({ result: clipboard ? 'success' : 'fail', data: clipboard }),
    setString(text: unknown) {
      if (typeof text !== 'string') return reportRefusal(`copying ${String(text)}, which is no text`)
      clipboard = text
      navigator.clipboard?.writeText(text).catch(() => {}) // in tests, the browser doesn't allow access to the clipboard
    },
  },
  globalEvent: appEvents,
}
export const addModule = (name: string, module: object) => {
  modules[name] = module
}

/**
 * Returns the content of the push notification that has started the app: an invitation to a call. Tests and developers put it into the
 * session storage to try such a call.
 */
function takePushPayload() {
  const payload = sessionStorage.getItem('pushPayload') ?? ''
  sessionStorage.removeItem('pushPayload')
  return payload
}
let stopRinging = () => {}
/** Shows an incoming call. Returns whether the user accepts it. */
const ring = (name: string, type: unknown) =>
  new Promise<boolean>(resolve => {
    stopRinging()
    stopRinging = askUser(
      [name, Number(type) === 1 ? '邀请你语音通话' : '邀请你视频通话'],
      ['接听', '拒绝'],
      ({ index }) => resolve(!index),
    )
  })
async function downloadFile({ fileUrlString: url = '', fileDirectory, filename }: Record<string, string>) {
  const answer = isReadableAddress(url) ? await fetch(url).catch(() => undefined) : undefined
  if (!answer?.ok) return { code: answer?.status ?? 400, data: { filepath: '' } }
  const name = filename || decodeURI(new URL(url, location.href).pathname.split('/').pop()!)
  if (!/^[^/%#?]+\.\w+$/.test(name)) reportRefusal(`a file with the name ${name}, which can't be opened later`)
  return { code: 200, data: { filepath: storeFile(await answer.blob(), `${fileDirectory}/`, name) } }
}
/** The simulated iPhone has only Apple's map app. */
function findMapApps({ latitudeEnd, longitudeEnd }: Record<string, number>) {
  const missing = { isInstallApp: '0', url: '' }
  const url = `http://maps.apple.com/?daddr=${latitudeEnd},${longitudeEnd}`
  return { iosamap: missing, applemap: { isInstallApp: '1', url }, baidumap: missing, qqmap: missing }
}
/** Lets the user pick a document and returns its path, or "" when he picks none. */
async function pickDocument() {
  const [file] = await pickFiles('').catch(() => [])
  return file ? storeFile(file, '_doc/picked/', file.name) : ''
}

/**
 * All functions of the plugins, with their results: each is a value, or a function that returns the value. Without a value, the plugin
 * never answers. Tests can replace them.
 */
export const pluginAnswers: Record<string, unknown> = {
  'BaseModule.setAgreedPolicy': undefined,
  'BaseModule.getLoginToken': '',
  'BaseModule.quitLoginPage': undefined,
  'BaseModule.loginSuccess': undefined,
  'BaseModule.openWXKefu': undefined,
  'UpgradeModule.checkUpgrade': undefined,
  'PermissionModule.notificationSettings': undefined,
  'BaseModule.getMessageBody': takePushPayload,
  'BaseModule.canOneKeyLogin': false,
  'BaseModule.showCallingDialog': (name: string, _icon: string, type: number) => ring(name, type),
  'BaseModule.dismissCallingDialog': () => stopRinging(),
  'PermissionModule.checkCamera': () => hasPermission('camera'),
  'PermissionModule.checkSaveAndRead': () => hasPermission('file'),
  'PermissionModule.checkLocation': () => hasPermission('location'),
  'PermissionModule.checkNotification': () => hasPermission('notification'),
  'PermissionModule.checkRecordeAudio': () => hasPermission('record'),
  'PermissionModule.requestPermissions': requestPermission,
  'PermissionModule.checkOrRequestStoragePermission': () => requestPermission('file'),
  ...Object.fromEntries(
    ['pickWord', 'pickPdf', 'pickAutocad', 'pickExcel', 'pickPPT', 'pickFile'].map(name => [
      `FilePickerModule.${name}`,
      pickDocument,
    ]),
  ),
  'DCTestUniPlugin.PVNotificationServiceData': () => ({ data: takePushPayload() }),
  'DCTestUniPlugin.yxGetMicrophonePermission': async () => ({ value: (await requestPermission('record')) ? '1' : '0' }),
  'DCTestUniPlugin.PVNotificationDeviceTokenData': { data: 'token' },
  'DCTestUniPlugin.showCallingDialog': async ({ name, type }: { name: string; type: string }) => ({
    value: (await ring(name, type)) ? '1' : '0',
  }),
  'DCTestUniPlugin.dismissCallingDialog': () => stopRinging(),
  'DCTestUniPlugin.PVDeviceIdentification': { data: { uuid: 'phone' } },
  'DCTestUniPlugin.yxCanOneKeyLogin': { value: '0' },
  'DCTestUniPlugin.PVisWXAppInstalled': () => ({ data: { statu: wechat.isInstalled ? 1 : 0 } }),
  'DCTestUniPlugin.PVVideoAuthAction': async () => ({ status: (await requestPermission('camera')) ? 1 : 0 }),
  'DCTestUniPlugin.yxGetLocationData': async () => ({ value: (await requestPermission('location')) ? '1' : '0' }),
  'DCTestUniPlugin.yxGetCoordinate': (place: object) => ({ data: place }), // The coordinates need no conversion: the places of the simulated phone already have the coordinates of Chinese maps.
  'DCTestUniPlugin.yxCanInstallMapApp': findMapApps,
  'DCTestUniPlugin.showSelectDefferentFileData': async () => {
    const filepath = await pickDocument()
    return { code: filepath ? 200 : 205, data: { filepath } }
  },
  'DCTestUniPlugin.yxuniAppDownloadFileData': downloadFile,
  'DCTestUniPlugin.PVUniMoveFileToDir': ({ originalFileDirectory: filepath }: Record<string, string>) => ({
    code: 200,
    data: { filepath },
  }),
  'DCTestUniPlugin.yxJumpIosMapApp': { value: '1' },
  'DCTestUniPlugin.yxOpWechatCustomerService': undefined,
  'DCTestUniPlugin.yxGetOneKeyLoginToken': { code: '2' },
  'DCTestUniPlugin.quitLoginPage': {},
  'DCTestUniPlugin.checkAppVersionIsNeedUpdate': {},
  'DCTestUniPlugin.exitApplication': {},
  'DCTestUniPlugin.openPVZBZhuBoWith': {},
  'DCTestUniPlugin.openPVZBDemanWith': {},
}

/** Each function of the iPhone's plugin takes a record without empty fields, and a callback. */
function checkIphoneArguments(call: string, [record, reply, ...more]: unknown[]) {
  const isRecord = typeof record === 'object' && record && !Object.values(record).includes(null)
  if (!isRecord || typeof reply !== 'function' || more.length)
    reportRefusal(`${call} with ${JSON.stringify([record, ...more])}`)
}
/**
 * Creates a plugin whose functions return nothing. They pass their result to the app's callbacks a moment later, as real plugins do,
 * because real plugins run in another thread.
 */
const createPlugin = (name: string) =>
  new Proxy(
    {},
    {
      get(_, method) {
        const call = `${name}.${String(method)}`
        if (!(call in pluginAnswers)) return
        return (...sent: unknown[]) => {
          const values = sent.filter(value => typeof value !== 'function')
          logFunctionCall(call, ...values)
          if (isIphone) checkIphoneArguments(call, sent)
          const answer = pluginAnswers[call]
          if (answer === undefined) return
          setTimeout(async () => {
            const value = typeof answer === 'function' ? ((await answer(...values)) as unknown) : answer
            sent.forEach(reply => {
              if (typeof reply === 'function') reply(value)
            })
          })
        }
      },
    },
  )
const installed = {
  iOS: ['DCTestUniPlugin'],
  Android: ['BaseModule', 'UpgradeModule', 'PermissionModule', 'FilePickerModule'],
}

/**
 * Returns a module or a plugin. Returns undefined, as a real phone does, for a plugin that doesn't exist on this system, such as a plugin
 * for Android only.
 */
export const requireModule = (name: string, system: keyof typeof installed) =>
  modules[name] ?? (installed[system].includes(name) ? createPlugin(name) : undefined)
