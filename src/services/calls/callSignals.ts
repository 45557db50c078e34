import { CallType } from '@/api/calls/call'
import { isCallRunningInAnyWindow } from '@/platform/native'
import { useCallStore } from '@/store/call'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { closeCallBill } from './callEnd'
import { sameId } from '@/utils/text/id'
import { ANY_CALL, getCallScreenPeerId, isInCall, isStartingCall } from './callScreen'
import { cancelUnansweredCall } from './cancelUnansweredCall'
import { handleIncomingCall, endIncomingCall } from './incomingCall'

/** The actions of the other party of a call that the platform reports. */
export const CallSignalAction = {
  invitedToVoice: 900,
  invitedToVideo: 901,
  accepted: 902,
  refused: 903,
  wasBusy: 904,
  hungUp: 905,
  /** The caller has hung up before the call was answered. */
  withdrew: 906,
  /** The other party has started a recording. Before the first recording of a call, this signal only asks the user for his permission. */
  recorded: 928,
  agreedToRecording: 929,
  refusedRecording: 930,
  stoppedRecording: 931,
} as const

export interface CallSignal {
  /** One of `CallSignalAction`. All other values are ignored. */
  action: number
  sender: string | number
  receiver: string | number
  /** The caller's name, picture and room as JSON text. Only an invitation contains it. */
  content?: string
}

/**
 * Returns the user id of the other party: of the call on the screen, else of the call that is starting, else of the last call that the user
 * has made.
 */
const otherPartyId = () => getCallScreenPeerId() ?? useCallStore().invited.targetId

/**
 * Ends the call on this phone, because the other party has hung up. The signal can be `withdrew` even after this user has accepted the
 * call, if the caller didn't know that yet.
 */
function handleEnd({ action, sender }: CallSignal) {
  const trtc = useCallStore()
  const isCaller = sameId(trtc.callInfo.sender, sender)
  if (isCaller) endIncomingCall()
  if (isStartingCall.value || !isCaller) {
    // this user has started the current call. Only a caller sends `withdrew`, so this signal belongs to an earlier call of the other party
    if (action === CallSignalAction.withdrew || !trtc.isAnswer || !sameId(otherPartyId(), sender)) return
  }
  if (trtc.isOver) return
  if (isInCall()) toast('对方已挂断')
  closeCallBill(1000)
  trtc.setIsOver(true)
}

/**
 * Ends a call that the other party has accepted after this user had given up. His phone went on ringing, because it had missed the signal
 * for that or rang for a push message.
 */
async function endAbandonedCall(sender: CallSignal['sender']) {
  const { cancelledUntil = 0 } = useCallStore().invited
  if (Date.now() < cancelledUntil && !(await isCallRunningInAnyWindow(ANY_CALL))) void cancelUnansweredCall(sender)
}

/** Handles the other party's answer to a call that this user has started. */
function handleAnswer({ action, sender }: CallSignal) {
  const trtc = useCallStore()
  const hasHungUp = !isInCall()
  if (hasHungUp && action === CallSignalAction.accepted) return void endAbandonedCall(sender)
  if (trtc.isOver || (hasHungUp && action !== CallSignalAction.wasBusy)) return
  switch (action) {
    case CallSignalAction.accepted:
      toast('对方已接受')
      return trtc.setIsAnswer(true)
    case CallSignalAction.refused:
    case CallSignalAction.wasBusy:
      if (trtc.isAnswer) return // the phone call was accepted already, so this refusal comes from another phone of the same person
      toast(action === CallSignalAction.refused ? '对方拒绝了通话请求' : '对方正在通话中,请稍后再拨')
      if (hasHungUp) return
      trtc.forgetBilling()
      return trtc.setIsOver(true)
  }
}

function handleRecording({ action }: CallSignal) {
  const trtc = useCallStore()
  switch (action) {
    case CallSignalAction.recorded:
      if (getCallScreenPeerId() === undefined) return
      if (trtc.isFirstRecord) {
        trtc.setShowRecordDialog(true)
      } else {
        toast('对方开启了录音')
        trtc.setIsRecord(true)
      }
      return trtc.setIsMeStart(false)
    case CallSignalAction.agreedToRecording:
      if (!trtc.asksToRecord) return // only a user who has asked for permission may begin to record
      trtc.setAsksToRecord(false)
      toast('对方同意了录音请求,开始录音')
      trtc.setIsFirstRecord(false)
      // this user may stop the recording, even if the other party has asked for it too: otherwise, neither of them could stop it
      trtc.setIsMeStart(true)
      return trtc.setIsRecord(true)
    case CallSignalAction.refusedRecording:
      trtc.setAsksToRecord(false)
      return toast('对方拒绝了录音请求')
    case CallSignalAction.stoppedRecording:
      toast('对方关闭了录音,录音文件保存在我的咨询 -> 通话记录中')
      return trtc.setIsRecord(false)
  }
}

/** Handles a signal from the other party of a call. */
export function handleCallSignal(signal: CallSignal) {
  const { action, sender, content } = signal
  if (action === CallSignalAction.invitedToVoice || action === CallSignalAction.invitedToVideo)
    return handleIncomingCall(
      { ...signal, userInfo: parseJson(content, {}) },
      action === CallSignalAction.invitedToVoice ? CallType.voice : CallType.video,
    )
  if (action === CallSignalAction.withdrew || action === CallSignalAction.hungUp) return handleEnd(signal)
  if (!sameId(otherPartyId(), sender)) return // a signal from any other person must not change this call
  handleAnswer(signal)
  handleRecording(signal)
}
