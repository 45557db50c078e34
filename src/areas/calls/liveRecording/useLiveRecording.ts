import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { RecordingType } from '@/api/calls/recording'
import { openAppSettings, requestMicrophone } from '@/platform/permissions'
import { isMicrophoneOffInBackground } from '@/platform/sound'
import { keepScreenOn } from '@/platform/system'
import { canStartWithoutTap } from '@/services/pages/pageAutoStart'
import { onLogin } from '@/services/session/signals'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { goBack, pageUrl, currentPage } from '@/utils/pages/page'
import { getMicrophoneProblem } from '@/utils/phone/microphone'
import { formatClock } from '@/utils/text/time'
import { everySecond } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'
import { openLiveSocket, type RecordingQuery } from './liveSocket'
import type { LiveMessage } from './readLive'
import { useSpokenSentences } from './useSpokenSentences'

/** The longest recording in seconds: ten hours. */
const maxTime = 36000

/**
 * A live recording: its microphone, its connection and its clock. If the connection is lost, the recording ends, and the user can start a
 * new one.
 */
export function useLiveRecording(query: RecordingQuery) {
  const type = Number(query.type) === RecordingType.consultation ? RecordingType.consultation : RecordingType.meeting
  const phase = ref<'idle' | 'connecting' | 'refused' | 'recording' | 'paused' | 'finishing' | 'lost'>('idle')
  /** In the phase "refused": why the page can't record. */
  const problem = ref('')
  /** The command for the component `LiveRecorder`, which records the microphone. */
  const order = ref<'' | 'on' | 'pause' | 'off'>('')
  const recordTime = ref(0)
  const formatTime = computed(() => formatClock(recordTime.value, 'spaced'))
  const { textList, addEvent, addHint, beginRecording, firstSentence } = useSpokenSentences(() => formatTime.value)
  let socket: ReturnType<typeof openLiveSocket> | undefined
  /** Whether the transcription service has been told that the recording begins. */
  let hasStarted = false
  let stopClock = () => {}
  let saveTimer: ReturnType<typeof setTimeout> | undefined
  let isInSettings = false
  let hasLeft = false

  const sendStop = () => socket?.sendWebSocketMessage({ messageType: 'STOP', sentence: firstSentence() })

  // --- the connection with the transcription service ---
  function initWebSocket() {
    phase.value = 'connecting'
    hasStarted = false
    recordTime.value = 0
    beginRecording()
    socket = openLiveSocket(query, onFrame, onLost)
  }
  function onFrame(frame: LiveMessage) {
    if (frame.kind === 'refused') askForLogin()
    if (frame.kind === 'created' && phase.value === 'connecting') startRecorder()
    if (frame.kind === 'stored') openRecord(frame.id)
    if (frame.kind === 'event' && phase.value !== 'finishing') addEvent(frame.event)
  }
  function disconnect() {
    socket?.close()
    socket = undefined
    phase.value = 'lost'
  }
  function askForLogin() {
    if (!hasStarted) disconnect() // closes the connection, so that the user can start the recording again after the login
    showLoginModalSync().catch(ignoreFailure)
  }
  const openHistory = (message = '') =>
    uni.redirectTo({
      url: pageUrl('/pages_AIAid/recordHistory/recordHistory', { type }),
      complete: () => void (message && toast(message)), // the toast comes last, because it would disappear with this page
    })
  function openRecord(oid: string) {
    if (type !== RecordingType.consultation || recordTime.value <= 30) return openHistory()
    uni.redirectTo({ url: pageUrl('/pages_AIAid/collectionPage/collectionPage', { oid }) })
  }

  /**
   * Leaves the page before the platform has confirmed that the recording is stored. The platform still stores all the sound that it has
   * received.
   */
  function leaveWhileSaving() {
    if (hasLeft) return
    disconnect()
    openHistory('录音仍在保存，稍后可在记录中查看')
  }

  /**
   * Ends the recording after the connection is lost. The user must be told, because nothing that is said from now on would be recorded.
   */
  async function onLost() {
    const isFinishing = phase.value === 'finishing'
    socket = undefined
    phase.value = 'lost'
    order.value = 'off'
    stopClock()
    if (isFinishing) return leaveWhileSaving()
    const isContinued = await confirm({
      title: '提示',
      message: hasStarted ? '连接已断开，之后的内容没有录到' : '连接失败，录音还没有开始',
      confirmTxt: '继续录音',
      cancelTxt: '录音记录',
    })
    if (hasLeft || phase.value !== 'lost') return
    if (isContinued) initWebSocket()
    else openHistory()
  }

  // --- the microphone ---
  async function startRecorder() {
    phase.value = 'connecting'
    const ownSocket = socket
    const isAllowed = await requestMicrophone()
    if (ownSocket !== socket || phase.value !== 'connecting') return
    if (isAllowed) order.value = 'on'
    else explainRefusal()
  }
  /** @param error The name of the browser's error. */
  async function explainRefusal(error = 'NotAllowedError') {
    order.value = ''
    phase.value = 'refused'
    problem.value = getMicrophoneProblem(error)
    stopClock()
    if (error !== 'NotAllowedError') return tellUser(problem.value)
    if (!(await confirm('由于您还没有允许授权麦克风，无法进行路由，请点击确定允许授权'))) return
    isInSettings = true
    openAppSettings()
  }
  function startClock() {
    stopClock()
    const secondsBefore = recordTime.value
    stopClock = everySecond(passed => {
      // `startRecord` also pauses a running recording. A phone call must pause it, because the caller has not agreed to being recorded, and
      // the client doesn't pay for the time of the call.
      if (currentPage().route === 'pages_video/video-call/video-call') return startRecord()
      recordTime.value = secondsBefore + passed
      if (recordTime.value < maxTime) return
      toast('已经达到最大录音时长')
      stopRecord()
    })
  }
  const recorder = {
    started() {
      if (phase.value !== 'connecting') return // another app had taken the microphone for a while, and this recording simply continues
      if (!hasStarted) socket?.sendWebSocketMessage({ messageType: 'START' })
      hasStarted = true
      phase.value = 'recording'
      startClock()
    },
    frame: (bytes: ArrayBuffer) => socket?.sendSound(bytes),
    failed: explainRefusal,
    /** Called when the recorder has emitted its last frame of sound. */
    stopped() {
      if (phase.value === 'finishing') sendStop()
    },
  }

  // --- the buttons for starting, pausing and ending the recording ---
  function startRecord() {
    if (phase.value === 'refused') return startRecorder()
    if (phase.value === 'idle' || phase.value === 'lost') return initWebSocket()
    const isPause = phase.value === 'recording'
    if (!isPause && phase.value !== 'paused') return
    toast(isPause ? '暂停录音' : '开始录音')
    phase.value = isPause ? 'paused' : 'recording'
    order.value = isPause ? 'pause' : 'on'
    socket?.sendWebSocketMessage({ messageType: isPause ? 'SUSPEND' : 'CONTINUE' })
    if (isPause) stopClock()
    else startClock()
  }
  function stopRecord() {
    if (phase.value === 'finishing') return
    if (!hasStarted || phase.value === 'lost') return goBack() // nothing has been recorded, so there is nothing to store
    phase.value = 'finishing'
    stopClock()
    order.value = 'off'
    saveTimer = setTimeout(leaveWhileSaving, 30000)
  }

  async function askToEnd() {
    const isEnded = await confirm({
      title: '提示',
      message: '离开后录音将结束，已录的内容可以在录音记录中查看',
      confirmTxt: '结束录音',
      cancelTxt: '继续录音',
    })
    if (isEnded && !hasLeft) goBack()
  }
  /** While something is being recorded or stored, the back arrow calls this function instead of leaving the page at once. */
  const back = computed(() => {
    if (phase.value === 'finishing') return leaveWhileSaving
    const isRunning = phase.value === 'recording' || (recordTime.value > 0 && phase.value !== 'lost')
    return isRunning ? askToEnd : undefined
  })

  // --- the app in the background ---
  let leftApp: { at: number; seconds: number } | undefined
  function onAppHide() {
    leftApp = phase.value === 'recording' ? { at: Date.now(), seconds: recordTime.value } : undefined
  }
  /** Tells the user which part of the recording may be silent. */
  function onAppShow() {
    if (!leftApp || phase.value !== 'recording') return
    const { at, seconds } = leftApp
    const end = seconds + Math.round((Date.now() - at) / 1000)
    if (end === seconds) return
    const [from, to] = [seconds, end].map(time => formatClock(time, 'spaced'))
    addHint(`${from} - ${to}`, '应用在后台时，手机可能没有录到声音')
  }
  if (isMicrophoneOffInBackground()) {
    uni.onAppHide(onAppHide)
    uni.onAppShow(onAppShow)
  }

  keepScreenOn(true)
  if (canStartWithoutTap(query)) initWebSocket()
  onLogin(() => {
    if (!hasStarted && phase.value === 'lost') initWebSocket()
  })
  onShow(() => {
    if (isInSettings && phase.value === 'refused') startRecorder()
    isInSettings = false
  })
  onUnload(() => {
    hasLeft = true
    uni.offAppHide(onAppHide)
    uni.offAppShow(onAppShow)
    stopClock()
    clearTimeout(saveTimer)
    keepScreenOn(false)
    sendStop()
    disconnect()
  })
  return { phase, problem, order, textList, formatTime, recorder, startRecord, stopRecord, back }
}
