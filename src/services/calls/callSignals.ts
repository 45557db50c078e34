import { CallType } from '@/api/calls/call'
import { isCallRunningInAnyWindow } from '@/platform/calls'
import { useCallStore } from '@/store/call'
import { reportChange } from '@/utils/calls/subjects'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { closeCallBill } from './callEnd'
import { sameId } from '@/utils/text/id'
import { ANY_CALL, isInCall } from './callScreen'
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

/** Ends the call on this phone, because the other party has hung up. */
function handleEnd({ action }: CallSignal) {
  const trtc = useCallStore()
  // Only a caller sends `withdrew`. So if this user has started the current call, the signal belongs to an earlier call of the other party.
  if (action === CallSignalAction.withdrew && trtc.callInfo.sender === undefined) return
  if (trtc.isCall) return endIncomingCall()
  // The signal can be `withdrew` even now, if the caller didn't know yet that this user has accepted the call.
  if (!trtc.report('otherHangsUp')) return
  toast('对方已挂断')
  reportChange('calls')
  closeCallBill(1000)
}

/**
 * Ends a call that the other party has accepted after this user had given up. His phone went on ringing, because it had missed the signal
 * for that or rang for a push message.
 */
async function endAbandonedCall(sender: CallSignal['sender']) {
  const { cancelledUntil = 0 } = useCallStore().invited
  if (Date.now() < cancelledUntil && !(await isCallRunningInAnyWindow(ANY_CALL))) void cancelUnansweredCall(sender)
}

/** Handles an answer of the person whom this user has called last. */
function handleAnswer({ action, sender }: CallSignal) {
  const trtc = useCallStore()
  switch (action) {
    case CallSignalAction.accepted:
      if (trtc.report('otherAccepts')) toast('对方已接受')
      else if (!isInCall()) void endAbandonedCall(sender)
      return
    case CallSignalAction.refused:
      if (trtc.report('otherRefuses')) toast('对方拒绝了通话请求')
      return
    case CallSignalAction.wasBusy:
      if (trtc.report('otherRefuses') || !isInCall()) toast('对方正在通话中,请稍后再拨')
  }
}

function handleRecording({ action }: CallSignal) {
  const trtc = useCallStore()
  switch (action) {
    case CallSignalAction.recorded:
      if (!trtc.isAnswer) return
      if (trtc.isFirstRecord) {
        trtc.setShowRecordDialog(true)
      } else {
        toast('对方开启了录音')
        trtc.setIsRecord(true)
      }
      return trtc.setIsMeStart(false)
    case CallSignalAction.agreedToRecording:
      if (!trtc.isAnswer || !trtc.asksToRecord) return // only a user who has asked for permission may begin to record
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
  const trtc = useCallStore()
  if (action === CallSignalAction.invitedToVoice || action === CallSignalAction.invitedToVideo)
    return handleIncomingCall(
      { ...signal, userInfo: parseJson(content, {}) },
      action === CallSignalAction.invitedToVoice ? CallType.voice : CallType.video,
    )
  // a signal from any other person must not change the call
  if (sameId(trtc.invited.targetId, sender)) handleAnswer(signal)
  if (!sameId(trtc.peerId, sender)) return
  if (action === CallSignalAction.withdrew || action === CallSignalAction.hungUp) handleEnd(signal)
  handleRecording(signal)
}
