import { effectScope, watch } from 'vue'
import { accept, busy, reject } from '@/api/call'
import { env } from '@/env'
import { dismissCallingDialog, showCallingDialog as ringDialog } from '@/platform/native'
import { useStore } from '@/store'
import { useTrtcStore, type CallInfo } from '@/store/call'
import { parseUrlParams } from '@/utils/pages/buildURL'
import { pageUrl } from '@/utils/pages/page'
import { getToken, storedUser } from '@/utils/calls/token'
import { quiet } from '@/utils/calls/request'
import { longSocket } from '@/utils/calls/socket'
import { parseJson } from '@/utils/text/text'
import { sleep } from '@/utils/state/timing'
import { covered, tell } from '@/utils/state/useBusy'
import { letBegin } from '@/services/pages/mayBegin'
import { closeBill, endLeftBill } from './callBill'
import { consulting } from './startConsultation'

interface CallSignal {
  action: number
  sender: string | number
  receiver: string | number
  content?: string
}

/** A call invitation that a push notification delivered while the app was away. */
export interface CallPushPayload {
  type?: number | string
  timestamp?: number | string
  name?: string
  icon?: string
  roomId?: string | number
  sender?: string | number
  receiver?: string | number
}

const toast = (title: string) => uni.showToast({ title, icon: 'none' })
const same = (a: unknown, b: unknown) => String(a) === String(b)

/** The other party of the call screen, also while another page lies on it. */
function peerOnScreen() {
  const page = getCurrentPages().find(({ route }) => route === 'pages_video/video-call/video-call')
  const { fullPath } = (page as { $page?: { fullPath: string } } | undefined)?.$page ?? {}
  return page && (parseUrlParams(fullPath ?? '').callUserId ?? '')
}

// --- ringing ---

let ring: { sender: unknown; roomId: unknown; audio: UniApp.InnerAudioContext } | undefined
let limit: ReturnType<typeof setTimeout> | undefined

function stopRinging() {
  if (!ring) return
  const { audio } = ring
  ring = undefined
  audio.stop()
  audio.destroy()
  dismissCallingDialog()
}

/** There is no call to answer any more. */
function withdraw() {
  useTrtcStore().setIsCall(false)
  stopRinging()
}

// who signs out while it rings is called no more
effectScope(true).run(() =>
  watch(
    () => useStore().userInfo.userId,
    userId => userId || withdraw(),
  ),
)

/** Rings for an incoming call, `type` 1 by voice and 2 by video, and carries out the user's answer. One call rings at a time: the latest. */
export async function showCallingDialog(call: CallInfo, type: number) {
  const { name = '', icon = '', roomId } = call.userInfo
  if (ring && same(ring.sender, call.sender) && same(ring.roomId, roomId)) return
  stopRinging()
  const audio = uni.createInnerAudioContext()
  const mine = (ring = { sender: call.sender, roomId, audio })
  // no caller waits for longer; it may have been accepted on another phone of this user
  clearTimeout(limit)
  limit = setTimeout(withdraw, 60000)
  audio.loop = true
  audio.src = env.RINGTONE_URL
  audio.play()

  const accepted = await ringDialog(name, icon, type)
  if (ring !== mine) return // withdrawn, or answered elsewhere
  stopRinging()
  await answerCall(accepted)
}

let answering: CallInfo | undefined

/** Accepts or refuses the ringing call; true when the backend took the answer. */
export async function answerCall(accepted: boolean) {
  const trtc = useTrtcStore()
  const call = trtc.callInfo
  if (answering === call) return false
  answering = call
  const stands = () => trtc.isCall && trtc.callInfo === call
  const { userInfo, receiver, sender } = call
  const send = () => (accepted ? accept : reject)({ targetId: Number(sender) }, quiet)
  /** The other side may have heard it although no answer comes: so it is said again for as long as that side calls. */
  async function insist() {
    while (stands()) {
      const answer = await Promise.race([send(), sleep(8000)]).catch(failure => (failure.code === 401 ? failure : null))
      if (answer) return answer
      await sleep(1000)
    }
  }
  trtc.forgetBilling()
  const answer = await (accepted ? covered(insist, '正在接通', false) : insist())
  if (answering === call) answering = undefined
  if (!stands()) {
    if (accepted && trtc.callInfo === call) toast('通话已结束')
    return false
  }
  if (answer.code !== 200) {
    tell(answer)
    return false
  }
  stopRinging()
  trtc.setIsCall(false)
  if (accepted) {
    toast('接受通话')
    trtc.setRoomId(userInfo.roomId ?? '')
    const url = pageUrl('/pages_video/video-call/video-call', {
      roomId: userInfo.roomId ?? '',
      userId: receiver ?? '',
      callUserId: sender ?? '',
    })
    letBegin(url)
    uni.navigateTo({ url })
  }
  return true
}

/** One call at a time: whoever talks, or is calling somebody, is busy. */
function ringFor(call: CallInfo, type: number) {
  if (consulting.value || peerOnScreen() !== undefined)
    return void busy({ targetId: Number(call.sender) }).catch(() => {})
  const trtc = useTrtcStore()
  trtc.setType(type)
  trtc.setCallInfo(call)
  trtc.setIsCall(true)
  showCallingDialog(call, type)
}

let handled = ''

/** Rings for an invitation out of a push notification, unless it is old, somebody else's, or has been dealt with. */
export function takeInvitation({ type, timestamp, name, icon, roomId, sender, receiver }: CallPushPayload, delay = 0) {
  const key = [sender, roomId, timestamp].join()
  const { userId } = storedUser()
  // the phone hands out the last push message again and again
  if (key === handled || !userId || (receiver && !same(receiver, userId))) return
  handled = key
  if (Date.now() - Number(timestamp || NaN) > 60000) return void toast('对方已经挂断')
  if (type != 1 && type != 2) return
  setTimeout(() => {
    if (same(peerOnScreen(), sender)) return // it has been accepted already
    ringFor({ userInfo: { name, icon, roomId }, receiver, sender }, Number(type))
  }, delay)
}

// --- signals of the other party ---

function handle(signal: CallSignal) {
  const trtc = useTrtcStore()
  const { action, sender } = signal
  const peer = peerOnScreen()
  const onScreen = peer !== undefined

  if (action === 900 || action === 901)
    return ringFor({ ...signal, userInfo: parseJson(signal.content, {}) }, action - 899)
  if (action === 906) {
    if (!same(trtc.callInfo.sender, sender)) return // only who rings can withdraw
    withdraw()
    if (onScreen && !same(peer, sender)) return
    if (onScreen) toast('对方已挂断') // just when this side accepted
    return trtc.setIsOver(true)
  }
  if (onScreen && !same(peer, sender)) return // somebody else has no say in the running call
  if (trtc.isAnswer && (action === 903 || action === 904)) return // from another phone of who has accepted

  switch (action) {
    case 902:
      toast('对方已接受')
      return trtc.setIsAnswer(true)
    case 903:
      if (!onScreen) return
      toast('对方拒绝了通话请求')
      trtc.forgetBilling()
      return trtc.setIsOver(true)
    case 904:
      toast('对方正在通话中,请稍后再拨')
      trtc.forgetBilling()
      return trtc.setIsOver(true)
    case 905:
      // accepted, and over, on another phone of this user, or while this one was still saying so
      if (trtc.isCall && same(trtc.callInfo.sender, sender)) withdraw()
      if (!onScreen) return
      toast('对方已挂断')
      closeBill(1000)
      return trtc.setIsOver(true)
    case 928:
      if (!onScreen) return
      if (trtc.isFirstRecord) {
        trtc.setShowRecordDialog(true)
      } else {
        toast('对方开启了录音')
        trtc.setIsRecord(true)
      }
      return trtc.setIsMeStart(false)
    case 929:
      toast('对方同意了录音请求,开始录音')
      trtc.setIsFirstRecord(false)
      trtc.setIsMeStart(true) // also when both have asked: somebody must be able to switch it off
      return trtc.setIsRecord(true)
    case 930:
      return toast('对方拒绝了录音请求')
    case 931:
      toast('对方关闭了录音,录音文件保存在我的咨询 -> 通话记录中')
      return trtc.setIsRecord(false)
  }
}

// --- the socket ---

export const PONG = JSON.stringify({ type: 0, content: 'PONG' })
let uid: string | number = ''

/** This device among all devices of its user; made once. */
export function deviceId() {
  let id: string = uni.getStorageSync('deviceId')
  if (!id) {
    id = Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join('')
    uni.setStorageSync('deviceId', id)
  }
  return id
}

/** Says on a socket of the signalling service who listens there. */
export function bindFrame(uid: string, channel: string) {
  const data = {
    uid,
    channel,
    appVersion: '1.0.0',
    packageName: env.CALL_PACKAGE,
    deviceId: deviceId(),
    deviceName: 'Other',
  }
  return JSON.stringify({ type: 3, content: JSON.stringify({ key: 'client_bind', timestamp: Date.now(), data }) })
}

function receive(text: string) {
  const { type, content } = parseJson<{ type?: number; content?: string }>(text, {})
  if (type === 1) return void socket.send(PONG)
  const record = parseJson<(Partial<CallSignal> & { code?: number }) | undefined>(content, undefined)
  if (!record) return
  if (type === 2) handle(record as CallSignal)
  if (type === 4 && record.code !== 200) socket.refused()
}

const socket = longSocket({
  url: () => `${env.WS_URL}/cim/wss/?token=${getToken()}`,
  alive: () => getToken() !== '',
  heartbeat: PONG,
  onOpen() {
    socket.send(bindFrame(String(uid), 'ios'))
    endLeftBill()
  },
  onMessage: receive,
})

/** Opens the one call socket and binds it to the signed-in user, closing a former one. */
export function connectWebSocket(userId: string | number) {
  uid = userId
  socket.open()
}
