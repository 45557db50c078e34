import { onLoad, onReady, onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref, watch, type Ref } from 'vue'
import { generateUserSig } from '@/api/calls/call'
import { enterRoom as enter, type CallReport, type CallView } from '@/platform/callView'
import { closeBill, dropEnds, noteCall, tellEnd } from '@/services/calls/callEnd'
import { takeBack } from '@/services/calls/takeBack'
import { mayBegin } from '@/services/pages/mayBegin'
import { useTrtcStore } from '@/store/call'
import { confirm } from '@/utils/pages/confirm'
import { useArrow, useLayer } from '@/utils/pages/layers'
import { goBack, leaveAfter, stillHere } from '@/utils/pages/page'
import { withToast } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { everySecond, sleep } from '@/utils/state/timing'
import { tell, toast } from '@/utils/state/toast'
import { useBill } from './useBill'
import { usePusher } from './usePusher'
import { useRecording } from './useRecording'
import { useSound } from './useSound'

/** What the parts of the call screen know of the call. */
export interface Call {
  view: Ref<CallView | undefined>
  peer: () => { targetId: string }
  /** The other side is in the room. */
  isListed: () => boolean
  isOver: () => boolean
  /** Resolves when the call has ended on this side. */
  ended: Promise<void>
  /** Ends the call and tells why it cannot go on. */
  fail: (reason: string) => void
  sound: ReturnType<typeof useSound>
}

/** The call view reports who else is in the room. */
const PLAYERS = '7'
interface Player {
  userID?: Id
}

/** How long a user waits in a room without the other side, in ms. */
const LONGEST_WAIT = 60000

/** Minutes without hours, and seconds. */
const formatTime = (seconds: number) => `${Math.floor(seconds / 60)} : ${String(seconds % 60).padStart(2, '0')}`

/** One call, from the entering of its room to its end. */
export function useCall(view: Ref<CallView | undefined>) {
  const trtc = useTrtcStore()
  const option = { roomId: '', userId: '', callUserId: '' }
  const playerList = ref<Player[]>([])
  let hangupIng = false
  let pays = false
  let met = false
  let isHere = () => true
  let countdown: ReturnType<typeof setTimeout> | undefined
  let endClock: (() => void) | undefined
  let resolveEnded = () => {}

  const call: Call = {
    view,
    peer: () => ({ targetId: option.callUserId }),
    isListed: () => playerList.value.length > 0,
    isOver: () => hangupIng,
    ended: new Promise(resolve => (resolveEnded = resolve)),
    fail: reason => void hangup(reason),
    sound: useSound(),
  }
  const { allOn, openMic, ...controls } = usePusher(view, call.isListed)
  const { createdOrder, through, stopBilling } = useBill(call)
  const { recordClick, consent, refuse, closeRecord } = useRecording(call, openMic)

  async function enterRoom() {
    const { data: userSig } = await generateUserSig({ userId: option.userId }, withToast)
    if (hangupIng || !view.value) return
    const { icon = '', name = '' } = trtc.callInfo.userInfo
    const { sdkAppID, type } = trtc
    const entering = enter(view.value, { ...option, icon, name, sdkAppID, userSig, type })
    allOn()
    const entered = await entering
    if (hangupIng) return
    if (entered) await createdOrder()
    else call.fail('请前往应用设置授权麦克风摄像头权限')
  }

  /** Somebody else may be there: a recorder, or who calls the same person. A player without an id is taken for the other side. */
  function takePlayers(players: Player[]) {
    const wasListed = call.isListed()
    playerList.value = players.filter(({ userID }) => userID === undefined || sameId(userID, option.callUserId))
    const isListed = call.isListed()
    trtc.setIsPeerInRoom(isListed)
    if (hangupIng || isListed === wasListed) return
    clearTimeout(countdown)
    if (!isListed) {
      // his app or his line has failed, or the line of this phone: nobody else would end the call and its bill
      countdown = setTimeout(() => call.fail('与对方的连接已中断，通话结束'), LONGEST_WAIT)
      return
    }
    met = true
    trtc.setIsAnswer(true) // whoever comes in has accepted, also when that signal was lost
    endClock ??= everySecond(passed => {
      trtc.setCallTime(passed)
      view.value?.setCallingTime(formatTime(passed))
    })
  }

  /** Ends all that runs on this side. */
  function stop() {
    hangupIng = true
    resolveEnded()
    trtc.setRunning([])
    clearTimeout(countdown)
    endClock?.()
    stopBilling()
    call.sound.silence()
    closeRecord()
    return view.value?.exitRoom()
  }

  /** The other side has refused, is busy or has hung up, which a toast says. */
  function ended() {
    stop()
    dropEnds(option.callUserId)
    leaveAfter(1000, () => isHere())
  }

  /** Ends the call for both, once, whoever asks first. `reason`: why it cannot go on. */
  async function hangup(reason = '') {
    if (hangupIng) return
    const left = stop()
    const answered = met || trtc.isAnswer
    const missed = pays && !answered
    const word = reason || (missed && '未接通，未扣费')
    if (word) toast(word, { duration: 3000 })
    const read = word && sleep(1000)
    // the other phone still rings, or shows the call
    const end = missed ? takeBack(option.callUserId) : tellEnd('call', option.callUserId)
    const told = [end, trtc.isRecord && tellEnd('recording', option.callUserId)]
    if (answered) closeBill()
    else trtc.forgetBilling()
    trtc.setIsOver(true)
    trtc.setIsCall(false)
    trtc.setIsRecord(false)
    await Promise.race([Promise.all([left, ...told]).catch(() => {}), sleep(2000)])
    await read
    if (isHere()) goBack()
  }

  /** One press of the phone's key ends no call. */
  async function askToHangUp() {
    if (await confirm('确定要结束通话吗？')) void hangup()
  }
  useArrow(() => (hangupIng ? undefined : askToHangUp))
  useLayer(() => trtc.showRecordDialog, refuse)

  /** By the numbers under which the call view reports its buttons. */
  const actions: Record<string, () => unknown> = {
    1: hangup,
    2: recordClick,
    3: controls.pusherAudioHandler,
    4: controls.pusherCameraHandler,
    5: controls.soundModeChange,
    6: controls.pusherSwitchCamera,
  }
  function onCallBack({ detail }: CallReport) {
    if (detail.action === PLAYERS) takePlayers(parseJson<Player[]>(detail.playerList, []))
    else if (!hangupIng) actions[detail.action]?.()
  }

  let isCalled = false
  // eslint-disable-next-line no-restricted-syntax -- nobody hands a native page its query
  onLoad((query = {}) => {
    Object.assign(option, query)
    isCalled = mayBegin(query) && option.roomId !== ''
  })
  onReady(() => {
    isHere = stillHere()
    if (!isCalled) {
      hangupIng = true
      toast('通话已结束')
      return leaveAfter(1000, () => isHere())
    }
    if (trtc.isOver) return ended() // before this page was there
    pays = !!(trtc.createdBillingParams || trtc.billingId)
    if (!pays) noteCall(option.callUserId, call.ended)
    countdown = setTimeout(hangup, LONGEST_WAIT)
    enterRoom().catch(tell)
    void through()
  })
  onShow(() => {
    if (hangupIng) goBack() // the call ended while another page lay above
  })
  watch(() => trtc.isAnswer, through)
  watch(
    () => trtc.isOver,
    over => over && !hangupIng && ended(),
  )
  onUnload(() => {
    isHere = () => false
    void hangup()
    trtc.endCall()
  })

  return { onCallBack, asked: computed(() => trtc.showRecordDialog), consent, refuse }
}
