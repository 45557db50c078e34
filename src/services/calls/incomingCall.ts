import { effectScope, watch } from 'vue'
import { accept, busy, reject } from '@/api/calls/call'
import { callUserDetailInfo } from '@/api/consult'
import { env } from '@/env'
import { dismissCallingDialog, showCallingDialog as ringDialog } from '@/platform/native'
import { useStore } from '@/store'
import { useTrtcStore, type CallInfo } from '@/store/call'
import { parseUrlParams } from '@/utils/pages/buildURL'
import { pageUrl } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { sleep, untilAnswered } from '@/utils/state/timing'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { letBegin } from '@/services/pages/mayBegin'
import { keep } from '@/utils/state/keep'
import { sameId } from '@/utils/text/id'
import { closeBill, dropEnds } from './callEnd'
import { consulting } from './consulting'

/** The other party of the call screen, also while another page lies on it. */
export function peerOnScreen() {
  const page = getCurrentPages().find(({ route }) => route === 'pages_video/video-call/video-call')
  const { fullPath } = (page as { $page?: { fullPath: string } } | undefined)?.$page ?? {}
  return page && (parseUrlParams(fullPath ?? '').callUserId ?? '')
}

/** The user talks to somebody, or is calling somebody. */
export const isCalling = () => consulting.value || peerOnScreen() !== undefined

let ring: UniApp.InnerAudioContext | undefined
let limit: ReturnType<typeof setTimeout> | undefined

function stopRinging() {
  if (!ring) return
  const audio = ring
  ring = undefined
  audio.stop()
  audio.destroy()
  dismissCallingDialog()
}

/** There is no call to answer any more. */
export function withdraw() {
  useTrtcStore().setIsCall(false)
  stopRinging()
}

/** Names a call to the other windows of this browser. */
const nameOf = ({ sender, userInfo }: CallInfo) => `${sender} ${userInfo.roomId}`
/** Stops the ringing in the other windows of this browser: storing the name sends them a `storage` event (see `main.ts`). */
function stopOtherWindows(call: CallInfo) {
  keep('answeredCall', nameOf(call))
  keep('answeredCall') // so that the next call of the same name is an event again
}
/** Another window of this browser has answered the call of this name. */
export function answeredElsewhere(name: string) {
  const { isCall, callInfo } = useTrtcStore()
  if (isCall && nameOf(callInfo) === name) withdraw()
}

// whoever signs out while it rings is no longer called
effectScope(true).run(() =>
  watch(
    () => useStore().userInfo.userId,
    userId => userId || withdraw(),
  ),
)

/** Shows the caller as the platform knows him: an invitation can carry any name and picture. */
async function introduce({ sender, userInfo }: CallInfo) {
  const answer = await callUserDetailInfo({ userId: sender! }, silent).catch(() => undefined)
  if (answer?.code !== 200 || !answer.data?.userName) return
  userInfo.name = answer.data.userName
  userInfo.icon = answer.data.headImg
}

/** Rings for an incoming call, by voice or by video, and carries out the user's answer. One call rings at a time: the latest. */
export async function showCallingDialog(call: CallInfo, type: number) {
  stopRinging()
  const audio = (ring = uni.createInnerAudioContext())
  // no caller waits for longer; it may have been accepted on another phone of this user
  clearTimeout(limit)
  limit = setTimeout(withdraw, 60000)
  audio.loop = true
  audio.src = env.RINGTONE_URL
  audio.play()

  await Promise.race([introduce(call), sleep(2000)])
  if (ring !== audio) return // withdrawn, or answered in the page
  const { name = '', icon = '' } = call.userInfo
  const accepted = await ringDialog(name, icon, type)
  if (ring !== audio) return // withdrawn, or answered elsewhere
  stopRinging()
  await answerCall(accepted)
}

let answering: CallInfo | undefined
let accepting = false

/** Accepts or refuses the ringing call; true when the backend took the answer. */
export async function answerCall(accepted: boolean) {
  const trtc = useTrtcStore()
  const call = trtc.callInfo
  if (answering === call) return false
  answering = call
  const stands = () => trtc.isCall && trtc.callInfo === call
  const { userInfo, receiver, sender } = call
  const send = () => (accepted ? accept : reject)({ targetId: Number(sender) })
  const insist = () => untilAnswered(send, stands)
  trtc.forgetBilling()
  accepting = accepted
  const answer = await (accepted ? covered(insist, '正在接通', false) : insist())
  if (answering === call) {
    answering = undefined
    accepting = false
  }
  if (!answer || !stands()) {
    if (accepted && trtc.callInfo === call) toast('通话已结束')
    return false
  }
  if (answer.code !== 200) {
    tell(answer)
    return false
  }
  stopRinging()
  stopOtherWindows(call)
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

/** Ends the call of somebody who would wait in vain; unless he rings again meanwhile. */
async function tellBusy(call: CallInfo) {
  const { sender } = call
  const end = Date.now() + 60000
  const trtc = useTrtcStore()
  const { callInfo } = trtc
  const stands = () => Date.now() < end && (trtc.callInfo === callInfo || !sameId(trtc.callInfo.sender, sender))
  if (await untilAnswered(() => busy({ targetId: Number(sender) }, silent), stands)) stopOtherWindows(call)
}

/** Whether this is the call that rang last: each comes by the socket and in a push message. */
export function rangLast({ sender, userInfo }: CallInfo) {
  const { callInfo: last } = useTrtcStore()
  return sameId(last.sender, sender) && sameId(last.userInfo.roomId, userInfo.roomId)
}

/**
 * Whether the call on the screen has lost this person, who now rings again: his app or his line has failed.
 * A call that he hasn't answered yet is not lost: then both are calling each other.
 */
function hasLost(sender: CallInfo['sender']) {
  const { isPeerInRoom, isAnswer, callInfo } = useTrtcStore()
  return !isPeerInRoom && (isAnswer || callInfo.sender !== undefined) && sameId(peerOnScreen(), sender)
}

/** Begins an incoming call. One at a time: whoever talks, or is calling somebody, is busy; and of those who ring, the latest is heard. */
export function ringFor(call: CallInfo, type: number) {
  const { sender, userInfo } = call
  const trtc = useTrtcStore()
  const { isCall, callInfo: last } = trtc
  const isBusy = isCalling() || (isCall && accepting)
  // nobody rings for longer than a minute: after that it is a new call, though it has the same room
  if ((isCall || isBusy) && rangLast(call) && Date.now() < last.since! + 60000) return
  if (hasLost(sender)) {
    closeBill(1000)
    trtc.setIsOver(true)
  } else if (isBusy) return void tellBusy(call)
  dropEnds(sender!)
  trtc.setType(type)
  trtc.setCallInfo({ ...call, userInfo: { roomId: userInfo.roomId, name: `用户${sender}` }, since: Date.now() })
  trtc.setIsCall(true)
  if (isCall && !sameId(last.sender, sender)) void tellBusy(last)
  showCallingDialog(trtc.callInfo, type)
}
