import { onLoad, onReady, onShow, onUnload } from '@dcloudio/uni-app'
import { computed, effectScope, ref, watch, type Ref } from 'vue'
import { generateUserSig } from '@/api/calls/call'
import { enterRoom as enter, type CallViewEvent, type CallView } from '@/platform/callView'
import { announceRunningCall } from '@/platform/calls'
import { ANY_CALL } from '@/services/calls/callScreen'
import { closeCallBill, forgetRunningCall, rememberRunningCall, reportCallEnd } from '@/services/calls/callEnd'
import { cancelUnansweredCall } from '@/services/calls/cancelUnansweredCall'
import { canStartWithoutTap } from '@/services/pages/pageAutoStart'
import { onOtherUserSignIn } from '@/services/session/signals'
import { useCallStore } from '@/store/call'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { useBackArrow, closeOnBack } from '@/utils/pages/layers'
import { goBack, goBackAfter, rememberCurrentPage } from '@/utils/pages/page'
import { sameId, type Id } from '@/utils/text/id'
import { getFailureReason } from '@/utils/text/refusals'
import { parseJson } from '@/utils/text/text'
import { everySecond, repeatUntilAnswered, sleep } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'
import { useCallBill } from './useBill'
import { useMicAndCamera } from './useMicAndCamera'
import { useRecording } from './useRecording'
import { useCallSounds } from './useSound'

/** The state of a phone call, for the other files of the call screen. */
export interface PhoneCall {
  view: Ref<CallView | undefined>
  peer: () => { targetId: string }
  /** Whether the other side of the phone call is in the room. */
  isListed: () => boolean
  isOver: () => boolean
  /** Resolves when the phone call has ended on this phone. */
  ended: Promise<void>
  /** Ends the phone call and shows the reason to the user. */
  fail: (reason: string) => void
  sound: ReturnType<typeof useCallSounds>
}

/** The call view reports its events by number. This number means that the list of the other people in the room has changed. */
const PLAYERS = '7'
interface Player {
  userID?: Id
}

/** The longest time that a user waits in the call's room for the other side, in ms. */
const LONGEST_WAIT = 60000

/** Formats a time as minutes and seconds, even if it is longer than an hour. */
const formatTime = (seconds: number) => `${Math.floor(seconds / 60)} : ${String(seconds % 60).padStart(2, '0')}`

/** One phone call, from entering its room until it ends. */
export function useCall(view: Ref<CallView | undefined>) {
  const call = useCallStore()
  const option = { roomId: '', userId: '', callUserId: '' }
  const playerList = ref<Player[]>([])
  let hangupIng = false
  /** Whether the user is asked to confirm the end of the call, so that one press of the phone's back key doesn't end it. */
  const isLeaving = ref(false)
  let isStillHere = () => true
  let countdown: ReturnType<typeof setTimeout> | undefined
  let stopClock: (() => void) | undefined
  let resolveEnded = () => {}

  const phoneCall: PhoneCall = {
    view,
    peer: () => ({ targetId: option.callUserId }),
    isListed: () => playerList.value.length > 0,
    isOver: () => hangupIng,
    ended: new Promise(resolve => (resolveEnded = resolve)),
    fail: reason => void hangup(reason),
    sound: useCallSounds(() => controls.isOnSpeaker()),
  }
  const { resetPusher, openMic, ...controls } = useMicAndCamera(view, phoneCall.isListed)
  /** Contains the watchers of the bill and the recording. After the end of the call, its screen can stay open below other pages. */
  const watchers = effectScope()
  const { createdOrder, billWhenAnswered, stopBilling } = useCallBill(phoneCall)
  const { recordClick, consent, refuse, closeRecord } = watchers.run(() => useRecording(phoneCall, openMic))!

  async function enterRoom() {
    const answer = await repeatUntilAnswered(
      () => generateUserSig({ userId: option.userId }),
      () => !hangupIng,
    )
    if (!answer || hangupIng || !view.value) return
    if (answer.code !== 200) return phoneCall.fail(getFailureReason(answer))
    const { icon = '', name = '' } = call.callInfo.userInfo
    const { sdkAppID, type } = call
    const entering = enter(view.value, { ...option, icon, name, sdkAppID, userSig: answer.data, type })
    resetPusher()
    const entered = await entering
    if (hangupIng) return
    if (entered) await createdOrder()
    else phoneCall.fail('请前往应用设置授权麦克风摄像头权限')
  }

  /**
   * Updates the list of the other people in the room. Only the person whom the user is talking to counts, because a recorder or another
   * caller can be in the room, too. An entry without an id counts as this person.
   */
  function updatePlayers(players: Player[]) {
    const wasListed = phoneCall.isListed()
    playerList.value = players.filter(({ userID }) => userID === undefined || sameId(userID, option.callUserId))
    const isListed = phoneCall.isListed()
    if (hangupIng || isListed === wasListed) return
    call.report(isListed ? 'otherEntersRoom' : 'otherLeavesRoom')
    clearTimeout(countdown)
    if (!isListed) {
      // The connection of either phone has failed. Without this time limit, the phone call and its bill would go on.
      countdown = setTimeout(() => phoneCall.fail('与对方的连接已中断，通话结束'), LONGEST_WAIT)
      return
    }
    stopClock ??= everySecond(passed => {
      call.setCallTime(passed)
      view.value?.setCallingTime(formatTime(passed))
    })
  }

  /** Ends everything that runs on this phone for the phone call, such as sounds and timers. */
  function stop() {
    hangupIng = true
    isLeaving.value = false
    resolveEnded()
    call.report('hangUp')
    clearTimeout(countdown)
    stopClock?.()
    stopBilling()
    phoneCall.sound.silence()
    closeRecord()
    watchers.stop()
    return view.value?.exitRoom()
  }

  /**
   * Closes the call screen because the other person has refused the call, is busy or has hung up. Wait a second, so that the user can read
   * the message about it.
   */
  function leaveEndedCall() {
    stop()
    forgetRunningCall(option.callUserId)
    goBackAfter(1000, () => isStillHere())
  }

  /**
   * Ends the phone call for both sides. If the call has already been ended, this function does nothing.
   * @param reason Why the call can't go on, if the user hasn't ended it himself.
   */
  async function hangup(reason = '') {
    if (hangupIng) return
    const isUnanswered = call.phase === 'calling'
    const exited = stop()
    const message = reason || (isUnanswered && '未接通，未扣费')
    if (message) toast(message, { duration: 3000 })
    const readingTime = message && sleep(1000)
    // stops the ringing on the other phone, or ends the call there
    const endSignal = isUnanswered ? cancelUnansweredCall(option.callUserId) : reportCallEnd('call', option.callUserId)
    const signals = [endSignal, call.isRecord && reportCallEnd('recording', option.callUserId)]
    if (!isUnanswered) closeCallBill()
    call.setIsRecord(false)
    await Promise.race([Promise.all([exited, ...signals]).catch(ignoreFailure), sleep(2000)])
    await readingTime
    if (isStillHere()) goBack()
  }

  useBackArrow(() => (hangupIng ? undefined : () => (isLeaving.value = true)))
  closeOnBack(isLeaving)
  closeOnBack(() => call.showRecordDialog, refuse)

  /** The buttons of the call view, by the numbers under which it reports them. */
  const actions: Record<string, () => unknown> = {
    1: hangup,
    2: recordClick,
    3: controls.pusherAudioHandler,
    4: controls.pusherCameraHandler,
    5: controls.soundModeChange,
    6: controls.pusherSwitchCamera,
  }
  function onCallBack({ detail }: CallViewEvent) {
    if (detail.action === PLAYERS) updatePlayers(parseJson<Player[]>(detail.playerList, []))
    else if (!hangupIng) actions[detail.action]?.()
  }

  let isCalled = false
  // eslint-disable-next-line no-restricted-syntax -- a native page doesn't get its query as a prop
  onLoad((query = {}) => {
    Object.assign(option, query)
    isCalled = canStartWithoutTap(query) && option.roomId !== ''
  })
  onReady(() => {
    isStillHere = rememberCurrentPage()
    if (!isCalled) {
      hangupIng = true
      toast('通话已结束')
      return goBackAfter(1000, () => isStillHere())
    }
    if (!call.isRunning) return leaveEndedCall() // the phone call has ended before this page was open
    announceRunningCall(ANY_CALL, phoneCall.ended)
    if (call.callInfo.sender !== undefined) rememberRunningCall(option.callUserId, phoneCall.ended)
    // Without a text, `hangup` shows its own message, which says that nobody has answered the call.
    countdown = setTimeout(() => hangup(call.isAnswer ? '未能与对方接通，通话结束' : ''), LONGEST_WAIT)
    enterRoom().catch(tellUser)
    watchers.run(billWhenAnswered)
  })
  onShow(() => {
    if (hangupIng) goBack() // the phone call ended while another page was open above the call screen
  })
  // The other person has refused the call or hung up, or he calls again because his connection was lost.
  watch(
    () => call.isRunning,
    isRunning => isRunning || hangupIng || leaveEndedCall(),
  )
  // Another user has signed in, in another window of this browser. Nothing is reported in his name: the phone keeps the end of this call
  // until its own user is back.
  onOtherUserSignIn(() => {
    if (!hangupIng) void stop()
    if (isStillHere()) goBack()
  })
  onUnload(() => {
    isStillHere = () => false
    void hangup()
  })

  return { onCallBack, isAsked: computed(() => call.showRecordDialog), consent, refuse, isLeaving, hangup }
}
