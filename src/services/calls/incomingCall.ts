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
import { sameId } from '@/utils/text/id'
import { dropEnds } from './callEnd'
import { consulting } from './consulting'

/** The other party of the call screen, also while another page lies on it. */
export function peerOnScreen() {
  const page = getCurrentPages().find(({ route }) => route === 'pages_video/video-call/video-call')
  const { fullPath } = (page as { $page?: { fullPath: string } } | undefined)?.$page ?? {}
  return page && (parseUrlParams(fullPath ?? '').callUserId ?? '')
}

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
function tellBusy(sender: CallInfo['sender']) {
  const end = Date.now() + 60000
  const trtc = useTrtcStore()
  const { callInfo } = trtc
  const stands = () => Date.now() < end && (trtc.callInfo === callInfo || !sameId(trtc.callInfo.sender, sender))
  void untilAnswered(() => busy({ targetId: Number(sender) }, silent), stands)
}

/** Whether this is the call that rang last: each comes by the socket and in a push message. */
export function rangLast({ sender, userInfo }: CallInfo) {
  const { callInfo: last } = useTrtcStore()
  return sameId(last.sender, sender) && sameId(last.userInfo.roomId, userInfo.roomId)
}

/** Begins an incoming call. One at a time: whoever talks, or is calling somebody, is busy; and of those who ring, the latest is heard. */
export function ringFor(call: CallInfo, type: number) {
  const { sender, userInfo } = call
  const trtc = useTrtcStore()
  const { isCall, callInfo: last } = trtc
  const isBusy = consulting.value || peerOnScreen() !== undefined || (isCall && accepting)
  if ((isCall || isBusy) && rangLast(call)) return
  if (isBusy) return tellBusy(sender)
  dropEnds(sender!)
  trtc.setType(type)
  trtc.setCallInfo({ ...call, userInfo: { roomId: userInfo.roomId, name: `用户${sender}` }, since: Date.now() })
  trtc.setIsCall(true)
  if (isCall && !sameId(last.sender, sender)) tellBusy(last.sender)
  showCallingDialog(trtc.callInfo, type)
}
