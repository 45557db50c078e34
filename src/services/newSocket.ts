import { accept, billingHangup, busy, reject } from '@/api/call'
import { env } from '@/env'
import { dismissCallingDialog, showCallingDialog as ringDialog } from '@/platform/native'
import { useTrtcStore, type CallInfo } from '@/store/modules/trtc'
import { parseUrlParams } from '@/utils/buildURL'
import { goBack, pageUrl, topPage } from '@/utils/page'
import { getToken, storedUser } from '@/utils/token'
import { silent } from '@/utils/request'
import { longSocket } from '@/utils/socket'
import { parseJson } from '@/utils/text'
import { sleep } from '@/utils/timing'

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

/** The other party of the call screen, when that is the page one sees. */
function peerOnScreen() {
  const { route, fullPath } = topPage()
  return route === 'pages_video/video-call/video-call' ? (parseUrlParams(fullPath).callUserId ?? '') : undefined
}

// --- ringing ---

let ring: { sender: unknown; roomId: unknown; audio: UniApp.InnerAudioContext } | undefined

function stopRinging() {
  if (!ring) return
  const { audio } = ring
  ring = undefined
  audio.stop()
  audio.destroy()
  dismissCallingDialog()
}

/** Rings for an incoming call, `type` 1 by voice and 2 by video, and carries out the user's answer. One call rings at a time: the latest. */
export async function showCallingDialog(call: CallInfo, type: number) {
  const { name = '', icon = '', roomId } = call.userInfo
  if (ring && same(ring.sender, call.sender) && same(ring.roomId, roomId)) return
  stopRinging()
  const audio = uni.createInnerAudioContext()
  const mine = (ring = { sender: call.sender, roomId, audio })
  audio.loop = true
  audio.src = env.RINGTONE_URL
  audio.play()

  const accepted = await ringDialog(name, icon, type)
  if (ring !== mine) return // withdrawn, or answered elsewhere
  stopRinging()
  await answerCall(accepted)
}

/** Accepts or refuses the ringing call; true when the backend took the answer. */
export async function answerCall(accepted: boolean) {
  const trtc = useTrtcStore()
  const { userInfo, receiver, sender } = trtc.callInfo
  trtc.forgetBilling()
  const answer = await (accepted ? accept : reject)({ targetId: Number(sender) }).catch(() => undefined)
  if (answer?.code !== 200) return false
  stopRinging()
  trtc.setIsCall(false)
  if (accepted) {
    toast('接受通话')
    uni.navigateTo({
      url: pageUrl('/pages_video/video-call/video-call', {
        roomId: userInfo.roomId ?? '',
        userId: receiver ?? '',
        callUserId: sender ?? '',
      }),
    })
  }
  return true
}

function ringFor(call: CallInfo, type: number) {
  const trtc = useTrtcStore()
  trtc.setType(type)
  trtc.setCallInfo(call)
  trtc.setIsCall(true)
  showCallingDialog(call, type)
}

/** A bill that stays open costs money: the backend is told up to three times. */
export async function endBill(billingId: string | number) {
  for (let tries = 0; tries < 3; tries++) {
    if (tries) await sleep(1000)
    const answer = await billingHangup({ billingId }, silent).catch(() => undefined)
    if (answer?.code === 200 || answer?.code === 1005) return // 1005: it has ended already
  }
}

/** Ends the running bill, once; a call of at least 30 s may be rated. */
export function closeBill(rateAfter = 0) {
  const trtc = useTrtcStore()
  const { billingId, callTime } = trtc
  trtc.setBillingId('')
  trtc.setCreateBillingQuery(null)
  if (!billingId) return
  void endBill(billingId)
  if (callTime >= 30) setTimeout(() => trtc.setShowCommentPopup(true), rateAfter)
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
  if (type == 1 || type == 2)
    setTimeout(() => ringFor({ userInfo: { name, icon, roomId }, receiver, sender }, Number(type)), delay)
}

// --- signals of the other party ---

/** Leaves the call screen after the toast has been read, and no other page. */
function leaveCall() {
  useTrtcStore().setIsOver(true)
  setTimeout(() => {
    if (peerOnScreen() !== undefined) goBack()
  }, 1000)
}

function handle(signal: CallSignal) {
  const trtc = useTrtcStore()
  const { action, sender } = signal
  const peer = peerOnScreen()
  const onScreen = peer !== undefined

  if (action === 900 || action === 901) {
    if (onScreen) return void busy({ targetId: Number(sender) }).catch(() => {})
    return ringFor({ ...signal, userInfo: parseJson(signal.content, {}) }, action - 899)
  }
  if (action === 906) {
    if (!same(trtc.callInfo.sender, sender)) return // only who rings can withdraw
    trtc.setIsCall(false)
    stopRinging()
    if (!onScreen || !same(peer, sender)) return
    toast('对方已挂断') // just when this side accepted
    return leaveCall()
  }
  if (onScreen && !same(peer, sender)) return // somebody else has no say in the running call

  switch (action) {
    case 902:
      toast('对方已接受')
      return trtc.setIsAnswer(true)
    case 903:
      if (!onScreen) return
      toast('对方拒绝了通话请求')
      trtc.forgetBilling()
      return leaveCall()
    case 904:
      toast('对方正在通话中,请稍后再拨')
      trtc.forgetBilling()
      return leaveCall()
    case 905:
      if (!onScreen) return
      toast('对方已挂断')
      closeBill(1000)
      return leaveCall()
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
      return trtc.setIsRecord(true)
    case 930:
      return toast('对方拒绝了录音请求')
    case 931:
      toast('对方关闭了录音,录音文件保存在我的咨询 -> 通话记录中')
      return trtc.setIsRecord(false)
  }
}

// --- the socket ---

const PONG = JSON.stringify({ type: 0, content: 'PONG' })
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

function bind() {
  const data = {
    uid: String(uid),
    channel: 'ios',
    appVersion: '1.0.0',
    packageName: env.CALL_PACKAGE,
    deviceId: deviceId(),
    deviceName: 'Other',
  }
  socket.send(JSON.stringify({ type: 3, content: JSON.stringify({ key: 'client_bind', timestamp: Date.now(), data }) }))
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
  onOpen: bind,
  onMessage: receive,
})

/** Opens the one call socket and binds it to the signed-in user, closing a former one. */
export function connectWebSocket(userId: string | number) {
  uid = userId
  socket.open()
}
