import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { RecordType } from '@/api/calls/recording'
import { keepScreenOn, openAppSettings, permitMicrophone } from '@/platform/native'
import { mayBegin } from '@/services/pages/mayBegin'
import { onLogin } from '@/services/session/signals'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { goBack, pageUrl, topPage } from '@/utils/pages/page'
import { clockText } from '@/utils/text/time'
import { everySecond } from '@/utils/state/timing'
import { toast } from '@/utils/state/toast'
import { openLiveSocket, type RecordQuery } from './liveSocket'
import type { LiveFrame } from './readLive'
import { useSentences } from './useSentences'

/** Seconds: ten hours. */
const maxTime = 36000

/** A live recording: microphone, connection and clock. A lost connection ends it; what follows is a new one. */
export function useLiveRecording(query: RecordQuery) {
  const type = Number(query.type) === RecordType.consultation ? RecordType.consultation : RecordType.meeting
  const phase = ref<'idle' | 'connecting' | 'refused' | 'recording' | 'paused' | 'finishing' | 'lost'>('idle')
  /** To the recorder. */
  const order = ref<'' | 'on' | 'pause' | 'off'>('')
  const recordTime = ref(0)
  const formatTime = computed(() => clockText(recordTime.value, 'spaced'))
  const { textList, take, begin, first } = useSentences(() => formatTime.value)
  let socket: ReturnType<typeof openLiveSocket> | undefined
  /** The service has been told that sound comes. */
  let started = false
  let endClock = () => {}
  let saving: ReturnType<typeof setTimeout> | undefined
  let inSettings = false
  let left = false

  const sendStop = () => socket?.sendWebSocketMessage({ messageType: 'STOP', sentence: first() })

  // --- the connection ---
  function initWebSocket() {
    phase.value = 'connecting'
    started = false
    recordTime.value = 0
    begin()
    socket = openLiveSocket(query, hear, lost)
  }
  function hear(frame: LiveFrame) {
    if (frame.kind === 'refused') askForLogin()
    if (frame.kind === 'created' && phase.value === 'connecting') startRecorder()
    if (frame.kind === 'stored') openRecord(frame.id)
    if (frame.kind === 'event' && phase.value !== 'finishing') take(frame.event)
  }
  function hangUp() {
    socket?.close()
    socket = undefined
    phase.value = 'lost'
  }
  function askForLogin() {
    if (!started) hangUp() // the login starts it again
    showLoginModalSync().catch(() => {})
  }
  const openHistory = (news = '') =>
    uni.redirectTo({
      url: pageUrl('/pages_AIAid/recordHistory/recordHistory', { type }),
      complete: () => void (news && toast(news)), // a toast shown before would vanish with this page
    })
  function openRecord(oid: string) {
    if (type !== RecordType.consultation || recordTime.value <= 30) return openHistory()
    uni.redirectTo({ url: pageUrl('/pages_AIAid/collectionPage/collectionPage', { oid }) })
  }

  /** The platform keeps what it has heard, also when it no longer says so. */
  function leaveSaving() {
    if (left) return
    hangUp()
    openHistory('录音仍在保存，稍后可在记录中查看')
  }

  /** Nothing that is said from now on would be kept, so the user has to know. */
  async function lost() {
    const finished = phase.value === 'finishing'
    socket = undefined
    phase.value = 'lost'
    order.value = 'off'
    endClock()
    if (finished) return leaveSaving()
    const goesOn = await confirm({
      title: '提示',
      message: started ? '连接已断开，之后的内容没有录到' : '连接失败，录音还没有开始',
      confirmTxt: '继续录音',
      cancelTxt: '录音记录',
    })
    if (left || phase.value !== 'lost') return
    if (goesOn) initWebSocket()
    else openHistory()
  }

  // --- the microphone ---
  async function startRecorder() {
    phase.value = 'connecting'
    const mine = socket
    const allowed = await permitMicrophone()
    if (mine !== socket || phase.value !== 'connecting') return
    if (allowed) order.value = 'on'
    else refused()
  }
  async function refused() {
    order.value = ''
    phase.value = 'refused'
    endClock()
    if (!(await confirm('由于您还没有允许授权麦克风，无法进行路由，请点击确定允许授权'))) return
    inSettings = true
    openAppSettings()
  }
  function startDate() {
    endClock()
    const before = recordTime.value
    endClock = everySecond(passed => {
      // a call pauses the recording: the caller has not agreed to it, and the client doesn't pay for the time
      if (topPage().route === 'pages_video/video-call/video-call') return startRecord()
      recordTime.value = before + passed
      if (recordTime.value < maxTime) return
      toast('已经达到最大录音时长')
      stopRecord()
    })
  }
  const recorder = {
    started() {
      if (phase.value !== 'connecting') return // another app had taken the microphone for a while
      if (!started) socket?.sendWebSocketMessage({ messageType: 'START' })
      started = true
      phase.value = 'recording'
      startDate()
    },
    frame: (bytes: ArrayBuffer) => socket?.sendSound(bytes),
    failed: refused,
    /** It has handed over its last frame. */
    stopped() {
      if (phase.value === 'finishing') sendStop()
    },
  }

  // --- what the user does ---
  function startRecord() {
    if (phase.value === 'refused') return startRecorder()
    if (phase.value === 'idle' || phase.value === 'lost') return initWebSocket()
    const pause = phase.value === 'recording'
    if (!pause && phase.value !== 'paused') return
    toast(pause ? '暂停录音' : '开始录音')
    phase.value = pause ? 'paused' : 'recording'
    order.value = pause ? 'pause' : 'on'
    socket?.sendWebSocketMessage({ messageType: pause ? 'SUSPEND' : 'CONTINUE' })
    if (pause) endClock()
    else startDate()
  }
  function stopRecord() {
    if (phase.value === 'finishing') return
    if (!started || phase.value === 'lost') return goBack() // there is nothing to store
    phase.value = 'finishing'
    endClock()
    order.value = 'off'
    saving = setTimeout(leaveSaving, 30000)
  }

  async function askToEnd() {
    const ends = await confirm({
      title: '提示',
      message: '离开后录音将结束，已录的内容可以在录音记录中查看',
      confirmTxt: '结束录音',
      cancelTxt: '继续录音',
    })
    if (ends && !left) goBack()
  }
  /** What going back does while there is a recording. */
  const back = computed(() => {
    if (phase.value === 'finishing') return leaveSaving
    const runs = phase.value === 'recording' || (recordTime.value > 0 && phase.value !== 'lost')
    return runs ? askToEnd : undefined
  })

  keepScreenOn(true)
  if (mayBegin(query)) initWebSocket()
  onLogin(() => {
    if (!started && phase.value === 'lost') initWebSocket()
  })
  onShow(() => {
    if (inSettings && phase.value === 'refused') startRecorder()
    inSettings = false
  })
  onUnload(() => {
    left = true
    endClock()
    clearTimeout(saving)
    keepScreenOn(false)
    sendStop()
    hangUp()
  })
  return { phase, order, textList, formatTime, recorder, startRecord, stopRecord, back }
}
