import { CallType } from '@/api/calls/call'
import { useTrtcStore } from '@/store/call'
import { parseJson } from '@/utils/text/text'
import { toast } from '@/utils/state/toast'
import { closeBill } from './callEnd'
import { sameId } from '@/utils/text/id'
import { peerOnScreen, ringFor, withdraw } from './incomingCall'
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

/** Only who rings can withdraw. */
function followWithdrawal({ sender }: CallSignal) {
  const trtc = useTrtcStore()
  if (!sameId(trtc.callInfo.sender, sender)) return
  withdraw()
  const peer = peerOnScreen()
  if (peer !== undefined && !sameId(peer, sender)) return
  if (peer !== undefined) toast('对方已挂断') // he hung up while this side was accepting
  trtc.setIsOver(true)
}

/** The answer to a call, and its end. */
function followCall({ action, sender }: CallSignal) {
  const trtc = useTrtcStore()
  const onScreen = peerOnScreen() !== undefined
  if (onScreen && trtc.isOver) return
  switch (action) {
    case CallSignalAction.accepted:
      if (!onScreen && !consulting.value) return // the caller has left
      toast('对方已接受')
      return trtc.setIsAnswer(true)
    case CallSignalAction.refused:
    case CallSignalAction.wasBusy:
      if (trtc.isAnswer) return // another phone of the person who has accepted sends it
      if (action === CallSignalAction.refused && !onScreen) return
      toast(action === CallSignalAction.refused ? '对方拒绝了通话请求' : '对方正在通话中,请稍后再拨')
      trtc.forgetBilling()
      return trtc.setIsOver(true)
    case CallSignalAction.hungUp:
      // the call was accepted and ended on another phone of this user, or while this one was still accepting
      if (trtc.isCall && sameId(trtc.callInfo.sender, sender)) withdraw()
      if (!onScreen) return
      // who has not answered this call has hung up the one before
      if (trtc.callInfo.sender === undefined && !trtc.isAnswer) return
      toast('对方已挂断')
      closeBill(1000)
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
  if (action === CallSignalAction.withdrew) return followWithdrawal(signal)
  // Only the other side of a call may change it, also before it is answered. Without a call, only a hang-up counts, which ends the ringing.
  const peer = peerOnScreen() ?? (consulting.value ? useTrtcStore().invited.targetId : undefined)
  if (peer === undefined ? action !== CallSignalAction.hungUp : !sameId(peer, sender)) return
  followCall(signal)
  followRecording(signal)
}
