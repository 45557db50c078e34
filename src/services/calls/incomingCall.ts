import { effectScope, watch } from 'vue'
import { accept, busy, reject } from '@/api/calls/call'
import { callUserDetailInfo } from '@/api/consult'
import { env } from '@/env'
import { dismissCallingDialog, showCallingDialog as ringDialog } from '@/platform/calls'
import { useStore } from '@/store'
import { MAX_RINGING_TIME, useCallStore, type CallInfo } from '@/store/call'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { reportChange } from '@/utils/calls/subjects'
import { sleep, repeatUntilAnswered } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { sendToOtherWindows } from '@/platform/phoneStorage'
import { sameId } from '@/utils/text/id'
import { closeCallBill, forgetRunningCall } from './callEnd'
import { isInCall, openCallScreen } from './callScreen'

let ringtone: UniApp.InnerAudioContext | undefined
let ringLimit: ReturnType<typeof setTimeout> | undefined

function stopRinging() {
  if (!ringtone) return
  const audio = ringtone
  ringtone = undefined
  audio.stop()
  audio.destroy()
  dismissCallingDialog()
}

/** Ends an incoming call that can't be answered any more. */
export function endIncomingCall() {
  useCallStore().report('stopRinging')
  stopRinging()
}

/** Returns the name of a call, by which the other windows of this browser recognise it. */
const callName = ({ sender, userInfo }: CallInfo) => `${sender} ${userInfo.roomId}`
/** Stops the ringing in the other windows of this browser. */
const stopOtherWindows = (incoming: CallInfo) => sendToOtherWindows('answeredCall', callName(incoming))
/** Stops the ringing when another window of this browser has answered the call. `name` is the call's name from `callName`. */
export function handleCallAnsweredElsewhere(name: string) {
  const { isCall, callInfo } = useCallStore()
  if (isCall && callName(callInfo) === name) endIncomingCall()
}

let lastUserId: unknown
effectScope(true).run(() =>
  watch(
    () => useStore().userInfo.userId,
    userId => {
      if (!userId) return endIncomingCall() // the call is for the account that the user has left
      if (userId !== lastUserId) useCallStore().setShowCommentPopup(false) // another user must not review the call of the former one
      lastUserId = userId
    },
  ),
)

/** Loads the caller's name and picture from the platform, because an invitation can contain any name and picture. */
async function loadCaller({ sender, userInfo }: CallInfo) {
  const answer = await callUserDetailInfo({ userId: sender! }, inBackground).catch(ignoreFailure)
  if (answer?.code !== 200 || !answer.data?.userName) return
  userInfo.name = answer.data.userName
  userInfo.icon = answer.data.headImg
}

/** Rings for an incoming call, shows a dialog, and sends the user's answer. `type` is one of `CallType`. Only the latest call rings. */
export async function showCallingDialog(incoming: CallInfo, type: number) {
  stopRinging()
  const audio = (ringtone = uni.createInnerAudioContext())
  audio.loop = true
  audio.src = env.RINGTONE_URL
  audio.play()

  await Promise.race([loadCaller(incoming), sleep(2000)])
  if (ringtone !== audio) return // the call has ended, or the user has answered it with the buttons on the page
  const { name = '', icon = '' } = incoming.userInfo
  const accepted = await ringDialog(name, icon, type)
  if (ringtone !== audio) return // the call has ended, or the user has answered it elsewhere
  stopRinging()
  await acceptOrRefuseCall(accepted)
}

/** Accepts or refuses the ringing call. */
export async function acceptOrRefuseCall(accepted: boolean) {
  const call = useCallStore()
  const incoming = call.callInfo
  if (!call.report(accepted ? 'accept' : 'refuse')) return
  const isStillRinging = () => call.isCall && call.callInfo === incoming
  const { userInfo, receiver, sender } = incoming
  const send = () => (accepted ? accept : reject)({ targetId: Number(sender) })
  const sendUntilAnswered = () => repeatUntilAnswered(send, isStillRinging)
  const answer = await (accepted ? withLoadingCover(sendUntilAnswered, '正在接通', false) : sendUntilAnswered())
  if (!answer || !isStillRinging()) {
    if (accepted && call.callInfo === incoming) toast('通话已结束')
    return
  }
  if (accepted && answer.code !== 200) {
    tellUser(answer)
    if (call.report('acceptRejected')) void showCallingDialog(incoming, call.type) // the caller still waits
    return
  }
  stopRinging()
  stopOtherWindows(incoming)
  call.report('answerConfirmed')
  reportChange('calls')
  if (accepted) {
    toast('接受通话')
    call.setRoomId(userInfo.roomId ?? '')
    void openCallScreen({ roomId: userInfo.roomId ?? '', userId: receiver ?? '', callUserId: sender ?? '' })
  }
}

/** Tells the platform that the user is busy, so that the caller doesn't wait for an answer. Stops when the same person calls again. */
async function tellBusy(incoming: CallInfo) {
  const { sender } = incoming
  const deadline = Date.now() + MAX_RINGING_TIME
  const call = useCallStore()
  const { callInfo } = call
  const isWanted = () => Date.now() < deadline && (call.callInfo === callInfo || !sameId(call.callInfo.sender, sender))
  if (await repeatUntilAnswered(() => busy({ targetId: Number(sender) }, inBackground), isWanted))
    stopOtherWindows(incoming)
}

/**
 * The last incoming call, also after it has ended. `callInfo` in the store can't be used for this, because it is replaced when the user calls
 * somebody himself.
 */
let lastRungCall: CallInfo = { userInfo: {} }

/**
 * Whether the last call that has rung has the same caller and room, and began to ring after `time` (ms). Each call is announced twice: by
 * the socket and by a push message. A new call can have the same room as the one before, so only the time distinguishes them.
 */
export const hasRungSince = (time: number, { sender, userInfo }: CallInfo) =>
  sameId(lastRungCall.sender, sender) &&
  sameId(lastRungCall.userInfo.roomId, userInfo.roomId) &&
  lastRungCall.since! > time

/**
 * Whether this person calls again because the connection was lost during the current call. If he hasn't answered that call yet, the
 * connection isn't lost: both are calling each other at the same time.
 */
function isCallingAgain(sender: CallInfo['sender']) {
  const { phase, peerId } = useCallStore()
  return (phase === 'answered' || phase === 'away') && sameId(peerId, sender)
}

/**
 * Handles an incoming call. It rings unless the user is in another call. When several people call, only the latest call rings, and the
 * others are told that the user is busy.
 */
export function handleIncomingCall(incoming: CallInfo, type: number) {
  const { sender, userInfo } = incoming
  const call = useCallStore()
  const { isCall, callInfo: last } = call
  const isBusy = isInCall() || call.phase === 'accepting'
  const isRepeated = last === lastRungCall && hasRungSince(Date.now() - MAX_RINGING_TIME, incoming)
  if ((isCall || isBusy) && call.phase !== 'away' && isRepeated) return
  if (isCallingAgain(sender)) closeCallBill(1000)
  else if (isBusy) return void tellBusy(incoming)
  forgetRunningCall(sender!)
  call.beginCall('ringing', type, {
    ...incoming,
    userInfo: { roomId: userInfo.roomId, name: `用户${sender}` },
    since: Date.now(),
  })
  lastRungCall = call.callInfo
  if (isCall && !sameId(last.sender, sender)) void tellBusy(last)
  // The ringing stops after a minute at the latest. By then, the caller has given up, or the user has accepted the call on another phone.
  clearTimeout(ringLimit)
  ringLimit = setTimeout(endIncomingCall, MAX_RINGING_TIME)
  showCallingDialog(call.callInfo, type)
}
