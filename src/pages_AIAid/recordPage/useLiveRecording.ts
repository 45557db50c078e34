import { onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { env } from '@/env'
import { keepScreenOn, openAppSettings, permitMicrophone } from '@/platform/native'
import { onLogin } from '@/services/signals'
import { showLoginModalSync } from '@/utils/loginGate'
import { goBack, pageUrl } from '@/utils/page'
import { connectSocket } from '@/utils/socket'
import { clockText } from '@/utils/time'
import { getToken } from '@/utils/token'
import { readLive } from './readLive'

export interface RecordQuery {
  /** The language that is spoken. */
  key: string
  /** Empty for no translation. */
  translateValue?: string
  /** Yuan per minute. */
  price?: string | number
  /** 1 a meeting, 2 a consultation that is paid. */
  type: string | number
}
interface LiveSentence {
  time: string
  text: string
  message_id?: string
  translateText?: string
}
interface RealtimeCommand {
  messageType: 'CREATE' | 'START' | 'SUSPEND' | 'CONTINUE' | 'STOP'
  [field: string]: unknown
}

/** Seconds: ten hours. */
const maxTime = 36000

/** One live recording: microphone, socket and clock. A lost connection ends it; what follows is a new one. */
export function useLiveRecording() {
  const phase = ref<'connecting' | 'refused' | 'recording' | 'paused' | 'finishing' | 'lost'>('connecting')
  const order = ref<'' | 'on' | 'pause' | 'off'>('')
  const recordTime = ref(0)
  const textList = ref<LiveSentence[]>([])
  const formatTime = computed(() => clockText(recordTime.value, 'spaced'))
  let query: RecordQuery
  let socket: UniApp.SocketTask | undefined
  /** Sentences of recordings before this one. */
  let before = 0
  let started = false
  let seconds: ReturnType<typeof setInterval> | undefined
  let inSettings = false
  let left = false

  const toast = (title: string) => uni.showToast({ title, icon: 'none' })
  const send = (data: string | ArrayBuffer) => socket?.send({ data, fail() {} })
  const sendWebSocketMessage = (command: RealtimeCommand) => send(JSON.stringify(command))
  const sendStop = () =>
    sendWebSocketMessage({ messageType: 'STOP', sentence: textList.value[before]?.text || '暂无文本记录' })

  // --- the socket ---
  function initWebSocket() {
    phase.value = 'connecting'
    started = false
    before = textList.value.length
    recordTime.value = 0
    const mine = (socket = connectSocket(`${env.WS_URL}/shopapi/realtime/${getToken()}`))
    const whileMine =
      <Args extends unknown[]>(run: (...args: Args) => void) =>
      (...args: Args) => {
        if (mine === socket) run(...args)
      }
    mine.onOpen(whileMine(create))
    mine.onMessage(whileMine(({ data }: { data: unknown }) => hear(String(data))))
    mine.onClose(whileMine(lost))
    mine.onError(whileMine(lost))
  }
  function create() {
    const { key, translateValue, price, type } = query
    sendWebSocketMessage({
      sourceLanguages: key,
      outputLevel: 1,
      speakerCount: 0,
      targetLanguages: translateValue ? [translateValue] : [],
      messageType: 'CREATE',
      ...(Number(type) === 2 && price && { unitPrice: String(price) }),
    })
  }
  function hear(text: string) {
    const frame = readLive(text)
    if (frame.kind === 'refused') askForLogin()
    if (frame.kind === 'created' && phase.value === 'connecting') startRecorder()
    if (frame.kind === 'stored') leave(frame.id)
    if (frame.kind !== 'event' || phase.value === 'finishing') return
    const { name, header, transSentenceText, payload } = frame.event
    if (name === 'SentenceEnd')
      textList.value.push({
        time: formatTime.value,
        text: transSentenceText ?? '',
        message_id: header?.message_id,
      })
    const translated =
      name === 'ResultTranslated' && textList.value.find(({ message_id }) => message_id === header?.source_message_id)
    if (translated) translated.translateText = payload?.translate_result?.[0]?.text
  }
  function askForLogin() {
    if (!started) hangUp() // it waits for the login, without a word about the connection
    showLoginModalSync().catch(() => {})
  }
  function hangUp() {
    const old = socket
    socket = undefined
    phase.value = 'lost'
    old?.close({ code: 1000, reason: '正常关闭' })
  }
  function leave(id: string) {
    const type = Number(query.type) === 2 ? 2 : 1
    uni.redirectTo({
      url:
        type === 2 && recordTime.value > 30
          ? pageUrl('/pages_AIAid/collectionPage/collectionPage', { oid: id })
          : pageUrl('/pages_AIAid/recordHistory/recordHistory', { type }),
    })
  }

  /** Nothing that is said from now on would be kept, so the user has to know. */
  function lost() {
    const told = phase.value === 'finishing'
    socket = undefined
    phase.value = 'lost'
    order.value = 'off'
    clearInterval(seconds)
    if (told) return openHistory() // the platform has stored what it heard
    uni.showModal({
      title: '提示',
      content: started ? '连接已断开，之后的内容没有录到' : '连接失败，录音还没有开始',
      confirmText: '继续录音',
      cancelText: '录音记录',
      success({ confirm, cancel }) {
        if (left || phase.value !== 'lost') return
        if (confirm) initWebSocket()
        else if (cancel) openHistory()
      },
    })
  }
  const openHistory = () =>
    uni.redirectTo({ url: pageUrl('/pages_AIAid/recordHistory/recordHistory', { type: Number(query.type) }) })

  // --- the microphone ---
  async function startRecorder() {
    phase.value = 'connecting'
    const mine = socket
    const allowed = await permitMicrophone()
    if (mine !== socket || phase.value !== 'connecting') return
    if (allowed) order.value = 'on'
    else refused()
  }
  function refused() {
    order.value = ''
    phase.value = 'refused'
    clearInterval(seconds)
    uni.showModal({
      title: '提示',
      content: '由于您还没有允许授权麦克风，无法进行路由，请点击确定允许授权',
      success({ confirm }) {
        if (!confirm) return
        inSettings = true
        openAppSettings()
      },
    })
  }
  function startDate() {
    clearInterval(seconds)
    seconds = setInterval(() => {
      if (++recordTime.value < maxTime) return
      toast('已经达到最大录音时长')
      stopRecord()
    }, 1000)
  }
  const recorder = {
    started() {
      if (phase.value !== 'connecting') return // the phone had taken the microphone for a while
      if (!started) sendWebSocketMessage({ messageType: 'START' })
      started = true
      phase.value = 'recording'
      startDate()
    },
    frame: send,
    failed: refused,
    stopped() {
      if (phase.value === 'finishing') sendStop()
    },
  }

  // --- what the user does ---
  function startRecord() {
    if (phase.value === 'refused') return startRecorder()
    if (phase.value === 'lost') return initWebSocket()
    const pause = phase.value === 'recording'
    if (!pause && phase.value !== 'paused') return
    toast(pause ? '暂停录音' : '开始录音')
    phase.value = pause ? 'paused' : 'recording'
    order.value = pause ? 'pause' : 'on'
    sendWebSocketMessage({ messageType: pause ? 'SUSPEND' : 'CONTINUE' })
    if (pause) clearInterval(seconds)
    else startDate()
  }
  /** The recorder hands over its last frame before the service hears of the end. */
  function stopRecord() {
    if (phase.value === 'finishing') return
    if (!started || phase.value === 'lost') return goBack() // there is nothing to store
    phase.value = 'finishing'
    clearInterval(seconds)
    order.value = 'off'
  }

  onLoad(options => {
    query = options as unknown as RecordQuery
    initWebSocket()
    keepScreenOn(true)
  })
  onLogin(() => {
    if (!started && phase.value === 'lost') initWebSocket()
  })
  onShow(() => {
    if (inSettings && phase.value === 'refused') startRecorder()
    inSettings = false
  })
  onUnload(() => {
    left = true
    clearInterval(seconds)
    keepScreenOn(false)
    sendStop()
    hangUp()
  })
  return { phase, order, textList, formatTime, recorder, startRecord, stopRecord }
}
