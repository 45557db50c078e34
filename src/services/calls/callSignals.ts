import { CallType } from '@/api/calls/call'
import { useTrtcStore } from '@/store/call'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { closeBill } from './callEnd'
import { sameId } from '@/utils/text/id'
import { isCalling, peerOnScreen, ringFor, withdraw } from './incomingCall'
import { consulting } from './consulting'

/** What the other party of a call has done. */
export const CallSignalAction = {
  invitedToVoice: 900,
  invitedToVideo: 901,
  accepted: 902,
  refused: 903,
  wasBusy: 904,
  hungUp: 905,
  /** Before the call was answered. */
  withdrew: 906,
  /** Records the call, or asks whether he may: the first time in a call. */
  recorded: 928,
  agreedToRecording: 929,
  refusedRecording: 930,
  stoppedRecording: 931,
} as const

export interface CallSignal {
  /** One of `CallSignalAction`; any other is left alone. */
  action: number
  sender: string | number
  receiver: string | number
  /** With an invitation: the caller's name, picture and room as JSON text. */
  content?: string
}

/** The other side of the call on the screen, or of the one that this user is starting; else the person whom he has called last. */
const otherSide = () => peerOnScreen() ?? useTrtcStore().invited.targetId

/** The other side ends the call. A caller sends `withdrew` as long as he hasn't heard that his call was accepted. */
function followEnd({ action, sender }: CallSignal) {
  const trtc = useTrtcStore()
  const isCaller = sameId(trtc.callInfo.sender, sender)
  if (isCaller) withdraw()
  if (consulting.value || !isCaller) {
    // this user is the caller: a hang-up before the answer belongs to an earlier call
    if (action === CallSignalAction.withdrew || !trtc.isAnswer || !sameId(otherSide(), sender)) return
  }
  if (trtc.isOver) return
  if (isCalling()) toast('对方已挂断')
  closeBill(1000)
  trtc.setIsOver(true)
}

/** The answer to a call of this user. */
function followAnswer({ action }: CallSignal) {
  const trtc = useTrtcStore()
  const hasLeft = !isCalling()
  if (trtc.isOver || (hasLeft && action !== CallSignalAction.wasBusy)) return
  switch (action) {
    case CallSignalAction.accepted:
      toast('对方已接受')
      return trtc.setIsAnswer(true)
    case CallSignalAction.refused:
    case CallSignalAction.wasBusy:
      if (trtc.isAnswer) return // another phone of the person who has accepted sends it
      toast(action === CallSignalAction.refused ? '对方拒绝了通话请求' : '对方正在通话中,请稍后再拨')
      if (hasLeft) return
      trtc.forgetBilling()
      return trtc.setIsOver(true)
  }
}

function followRecording({ action }: CallSignal) {
  const trtc = useTrtcStore()
  switch (action) {
    case CallSignalAction.recorded:
      if (peerOnScreen() === undefined) return
      if (trtc.isFirstRecord) {
        trtc.setShowRecordDialog(true)
      } else {
        toast('对方开启了录音')
        trtc.setIsRecord(true)
      }
      return trtc.setIsMeStart(false)
    case CallSignalAction.agreedToRecording:
      if (!trtc.asksToRecord) return // only who has asked may begin to record
      trtc.setAsksToRecord(false)
      toast('对方同意了录音请求,开始录音')
      trtc.setIsFirstRecord(false)
      trtc.setIsMeStart(true) // also when both have asked: somebody must be able to switch it off
      return trtc.setIsRecord(true)
    case CallSignalAction.refusedRecording:
      trtc.setAsksToRecord(false)
      return toast('对方拒绝了录音请求')
    case CallSignalAction.stoppedRecording:
      toast('对方关闭了录音,录音文件保存在我的咨询 -> 通话记录中')
      return trtc.setIsRecord(false)
  }
}

/** Carries out what the other party has done. */
export function followSignal(signal: CallSignal) {
  const { action, sender, content } = signal
  if (action === CallSignalAction.invitedToVoice || action === CallSignalAction.invitedToVideo)
    return ringFor(
      { ...signal, userInfo: parseJson(content, {}) },
      action === CallSignalAction.invitedToVoice ? CallType.voice : CallType.video,
    )
  if (action === CallSignalAction.withdrew || action === CallSignalAction.hungUp) return followEnd(signal)
  if (!sameId(otherSide(), sender)) return // nobody else may change a call, also before it is answered
  followAnswer(signal)
  followRecording(signal)
}
