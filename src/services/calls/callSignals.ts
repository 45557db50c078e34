import { CallType, cancel } from '@/api/calls/call'
import { useCallStore } from '@/store/call'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { reportChange } from '@/utils/calls/subjects'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { closeCallBill } from './callEnd'
import { sameId } from '@/utils/text/id'
import { isInCall } from './callScreen'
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
  const call = useCallStore()
  // Only a caller sends `withdrew`. So if this user has started the current call, the signal belongs to an earlier call of the other party.
  if (action === CallSignalAction.withdrew && call.callInfo.sender === undefined) return
  if (call.isCall) return endIncomingCall()
  // The signal can be `withdrew` even now, if the caller didn't know yet that this user has accepted the call.
  if (!call.report('otherHangsUp')) return
  toast('对方已挂断')
  reportChange('consultCards', 'calls')
  closeCallBill(1000)
}

/** Handles an answer of the person whom this user has called last. */
function handleAnswer({ action, sender }: CallSignal) {
  const call = useCallStore()
  switch (action) {
    case CallSignalAction.accepted:
      if (call.report('otherAccepts')) toast('对方已接受')
      return
    case CallSignalAction.refused:
      if (call.phase !== 'calling') return
      toast('对方拒绝了通话请求')
      // The refusal is probably for the call that the user has cancelled just before this one. So this one goes on.
      if (Date.now() < (call.invited.refusableFrom ?? 0)) return
      call.report('otherRefuses')
      reportChange('calls')
      cancel({ targetId: sender }, inBackground).catch(ignoreFailure) // stops the ringing on the other phones of this person
      return
    case CallSignalAction.wasBusy:
      if (call.report('otherRefuses') || !isInCall()) toast('对方正在通话中,请稍后再拨')
  }
}

function handleRecording({ action }: CallSignal) {
  const call = useCallStore()
  switch (action) {
    case CallSignalAction.recorded:
      if (!call.isAnswer) return
      if (call.isFirstRecord) {
        call.setShowRecordDialog(true)
      } else {
        toast('对方开启了录音')
        call.setIsRecord(true)
      }
      return call.setIsMeStart(false)
    case CallSignalAction.agreedToRecording:
      if (!call.isAnswer || !call.asksToRecord) return // only a user who has asked for permission may begin to record
      call.setAsksToRecord(false)
      toast('对方同意了录音请求,开始录音')
      call.setIsFirstRecord(false)
      // this user may stop the recording, even if the other party has asked for it too: otherwise, neither of them could stop it
      call.setIsMeStart(true)
      return call.setIsRecord(true)
    case CallSignalAction.refusedRecording:
      call.setAsksToRecord(false)
      return toast('对方拒绝了录音请求')
    case CallSignalAction.stoppedRecording:
      toast('对方关闭了录音,录音文件保存在我的咨询 -> 通话记录中')
      return call.setIsRecord(false)
  }
}

/** Handles a signal from the other party of a call. */
export function handleCallSignal(signal: CallSignal) {
  const { action, sender, content } = signal
  const call = useCallStore()
  if (action === CallSignalAction.invitedToVoice || action === CallSignalAction.invitedToVideo)
    return handleIncomingCall(
      { ...signal, userInfo: parseJson(content, {}) },
      action === CallSignalAction.invitedToVoice ? CallType.voice : CallType.video,
    )
  // a signal from any other person must not change the call
  if (sameId(call.invited.targetId, sender)) handleAnswer(signal)
  if (!sameId(call.peerId, sender)) return
  if (action === CallSignalAction.withdrew || action === CallSignalAction.hungUp) handleEnd(signal)
  handleRecording(signal)
}
