import { join } from '@/api/calls/call'
import { env } from '@/env'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'
import { createLastingSocket } from '@/utils/calls/socket'
import { parseJson } from '@/utils/text/text'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { reportUnconfirmedCallEnds } from './callEnd'
import { handleCallSignal, type CallSignal } from './callSignals'

/** The types of the messages of the signalling service, which tells the phone about calls. The service answers `bind` with `bound`. */
export const FrameType = { pong: 0, ping: 1, signal: 2, bind: 3, bound: 4 }
export const PONG_MESSAGE = JSON.stringify({ type: FrameType.pong, content: 'PONG' })
let uid: string | number = ''

/** Returns the id of this device. It distinguishes the device from the user's other ones, and is created only once. */
export function deviceId() {
  let id: string = readStorage('deviceId')
  if (!id) {
    const digit = (from = 0, count = 16) => (from + Math.floor(Math.random() * count)).toString(16)
    // the pattern of a UUID of version 4, without its dashes
    id = 'xxxxxxxxxxxx4xxxyxxxxxxxxxxxxxxx'.replace(/x/g, () => digit()).replace('y', digit(8, 4))
    writeStorage('deviceId', id)
  }
  return id
}

/** Returns the message that registers a user on a socket of the signalling service. */
export function createBindMessage(uid: string, channel: string) {
  const data = {
    uid,
    channel,
    appVersion: '1.0.0',
    packageName: env.CALL_PACKAGE,
    deviceId: deviceId(),
    deviceName: 'Other',
  }
  return JSON.stringify({
    type: FrameType.bind,
    content: JSON.stringify({ key: 'client_bind', timestamp: Date.now(), data }),
  })
}

/** Loads the access token that all requests of a call contain. */
export async function loadCallToken() {
  const token = getToken()
  const answer = await join({ uid }, inBackground).catch(ignoreFailure)
  if (answer?.code === 200 && token === getToken()) writeStorage('accessToken', answer.token)
}

function receive(text: string) {
  const { type, content } = parseJson<{ type?: number; content?: string }>(text, {})
  if (type === FrameType.ping) return void socket.send(PONG_MESSAGE)
  const record = parseJson<(Partial<CallSignal> & { code?: number }) | undefined>(content, undefined)
  if (!record) return
  if (type === FrameType.signal) handleCallSignal(record as CallSignal)
  if (type === FrameType.bound && record.code !== 200) socket.refused()
}

const socket = createLastingSocket({
  url: () => `${env.WS_URL}/cim/wss/?token=${getToken()}`,
  isWanted: () => getToken() !== '',
  heartbeat: PONG_MESSAGE,
  onOpen(isReconnected) {
    // loads the token for phone calls again, because the first attempt may have failed while the connection was lost
    if (isReconnected) void loadCallToken()
    socket.send(createBindMessage(String(uid), 'ios'))
    void reportUnconfirmedCallEnds()
  },
  onMessage: receive,
})

/** Opens the socket for calls and registers the signed-in user. An earlier socket is closed. */
export function connectWebSocket(userId: string | number) {
  uid = userId
  socket.open()
}
