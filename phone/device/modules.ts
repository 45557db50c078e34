/** The native modules that the engine asks for by name: network, sockets, clipboard, the app package's own plugins. */
import { called } from './calls'
import { ask } from './dialogs'
import { app } from './events'
import { pick, store } from './files'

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

interface Request {
  url: string
  method: string
  headers: Record<string, string>
  type: string
  body?: BodyInit
}
async function send({ url, method, headers, type, body }: Request, reply: Reply) {
  try {
    const answer = await fetch(url, { method, headers, body })
    const data = type === 'base64' ? await base64Of(await answer.blob()) : await answer.text()
    reply({ ok: answer.ok, status: answer.status, data, headers: Object.fromEntries(answer.headers) })
  } catch {
    reply({ ok: false, status: -1, errorMsg: 'request:fail' })
  }
}

const sockets = new Map<string, WebSocket>()
const heard: Record<string, Reply> = {}
type Sent = string | { base64: string }
const socketModule = {
  onopen(reply: Reply) {
    heard.open = reply
  },
  onmessage(reply: Reply) {
    heard.message = reply
  },
  onerror(reply: Reply) {
    heard.error = reply
  },
  onclose(reply: Reply) {
    heard.close = reply
  },
  WebSocket({ id, url, protocol }: { id: string; url: string; protocol?: string }) {
    const socket = protocol ? new WebSocket(url, protocol.split(',')) : new WebSocket(url)
    sockets.set(id, socket)
    socket.binaryType = 'blob'
    socket.onopen = () => heard.open!({ id })
    socket.onmessage = async ({ data }) =>
      heard.message!({ id, data: typeof data === 'string' ? data : { base64: await base64Of(data) } })
    socket.onerror = () => heard.error!({ id })
    socket.onclose = ({ code, reason }) => heard.close!({ id, code, reason })
  },
  send: ({ id, data }: { id: string; data: Sent }) =>
    sockets.get(id)!.send(typeof data === 'string' ? data : bytesOf(data.base64)),
  close: ({ id }: { id: string }) => sockets.get(id)?.close(),
}

let clipboard = ''
const modules: Record<string, object> = {
  stream: {
    fetch: send,
    fetchWithArrayBuffer: ({ base64 }: { base64: string }, request: Request, reply: Reply) =>
      send({ ...request, body: bytesOf(base64) }, reply),
  },
  'uni-webSocket': socketModule,
  clipboard: {
    getString: (reply: Reply) => reply({ result: 'success', data: clipboard }),
    setString(text: string) {
      clipboard = text
    },
  },
  globalEvent: app,
}
export const addModule = (name: string, module: object) => {
  modules[name] = module
}

/** The invitation that a push notification brought; whoever tries calls puts it into session storage. */
function pushed() {
  const payload = sessionStorage.getItem('pushPayload') ?? ''
  sessionStorage.removeItem('pushPayload')
  return payload
}
let stopRinging = () => {}
const ring = (name: string, type: unknown) =>
  new Promise<boolean>(resolve => {
    stopRinging()
    stopRinging = ask([name, Number(type) === 1 ? '邀请你语音通话' : '邀请你视频通话'], ['接听', '拒绝'], ({ index }) =>
      resolve(!index),
    )
  })
async function downloaded({ fileUrlString, fileDirectory, filename }: Record<string, string>) {
  const answer = await fetch(fileUrlString!)
  if (!answer.ok) return { code: answer.status, data: { filepath: '' } }
  return { code: 200, data: { filepath: store(await answer.blob(), `${fileDirectory}/`, filename) } }
}
/** A document that the user picks; nothing when he picks none. */
async function picked() {
  const [file] = await pick('').catch(() => [])
  return file ? store(file, '_doc/picked/', file.name) : ''
}

/** What the plugins of the app package answer, or how they find out; a test may set others. */
export const answers: Record<string, unknown> = {
  'BaseModule.getMessageBody': pushed,
  'BaseModule.canOneKeyLogin': false,
  'BaseModule.showCallingDialog': (name: string, _icon: string, type: number) => ring(name, type),
  'BaseModule.dismissCallingDialog': () => stopRinging(),
  ...Object.fromEntries(
    [
      'checkCamera',
      'checkSaveAndRead',
      'checkLocation',
      'checkNotification',
      'checkRecordeAudio',
      'requestPermissions',
      'checkOrRequestStoragePermission',
    ].map(name => [`PermissionModule.${name}`, true]),
  ),
  ...Object.fromEntries(
    ['pickWord', 'pickPdf', 'pickAutocad', 'pickExcel', 'pickPPT', 'pickFile'].map(name => [
      `FilePickerModule.${name}`,
      picked,
    ]),
  ),
  'DCTestUniPlugin.PVNotificationServiceData': () => ({ data: pushed() }),
  'DCTestUniPlugin.yxGetMicrophonePermission': { value: '1' },
  'DCTestUniPlugin.PVNotificationDeviceTokenData': { data: 'token' },
  'DCTestUniPlugin.showCallingDialog': async ({ name, type }: { name: string; type: string }) => ({
    value: (await ring(name, type)) ? '1' : '0',
  }),
  'DCTestUniPlugin.dismissCallingDialog': () => stopRinging(),
  'DCTestUniPlugin.PVDeviceIdentification': { data: { uuid: 'phone' } },
  'DCTestUniPlugin.yxCanOneKeyLogin': { value: '0' },
  'DCTestUniPlugin.PVisWXAppInstalled': { data: { statu: 1 } },
  'DCTestUniPlugin.PVVideoAuthAction': { status: 1 },
  'DCTestUniPlugin.yxGetLocationData': { value: '1' },
  'DCTestUniPlugin.yxGetCoordinate': (place: object) => ({ data: place }), // the tests name places as maps do
  'DCTestUniPlugin.yxCanInstallMapApp': {},
  'DCTestUniPlugin.showSelectDefferentFileData': async () => {
    const filepath = await picked()
    return { code: filepath ? 200 : 205, data: { filepath } }
  },
  'DCTestUniPlugin.yxuniAppDownloadFileData': downloaded,
  'DCTestUniPlugin.PVUniMoveFileToDir': ({ originalFileDirectory: filepath }: Record<string, string>) => ({
    code: 200,
    data: { filepath },
  }),
  'DCTestUniPlugin.PVShowFileContentWithData': { data: { code: 200, message: '' } },
}

/** A plugin answers once and later: it works in another thread. */
const plugin = (name: string) =>
  new Proxy(
    {},
    {
      get: (_, method) =>
        typeof method === 'string' &&
        ((...sent: unknown[]) => {
          const call = `${name}.${method}`
          const values = sent.filter(value => typeof value !== 'function')
          called(call, ...values)
          if (!(call in answers)) return
          setTimeout(async () => {
            const answer = answers[call]
            const given = typeof answer === 'function' ? ((await answer(...values)) as unknown) : answer
            sent.forEach(reply => {
              if (typeof reply === 'function') reply(given)
            })
          })
        }),
    },
  )
const installed = {
  iOS: ['DCTestUniPlugin'],
  Android: ['BaseModule', 'UpgradeModule', 'PermissionModule', 'FilePickerModule'],
}

/** A plugin that the phone's system does not have is nothing, as on a phone. */
export const requireModule = (name: string, system: keyof typeof installed) =>
  modules[name] ?? (installed[system].includes(name) ? plugin(name) : undefined)
