import { getTencentId } from '@/api/basics'
import { RecordingType } from '@/api/calls/recording'
import { env } from '@/env'
import { inBackground } from '@/utils/calls/request'
import { connectSocket } from '@/utils/calls/socket'
import { getToken } from '@/utils/calls/token'
import { sleep } from '@/utils/state/timing'
import { readLiveMessage, type LiveMessage } from './readLive'

export interface RecordingQuery {
  /** The language that people speak in the recording. */
  key: string
  /** The language into which the recording is translated; empty for no translation. */
  translateValue?: string
  /** The price of the consultation per minute, in yuan. */
  price?: string | number
  /** Whether a meeting or a consultation is recorded: one of `RecordingType`. */
  type: string | number
}
type RealtimeCommand = { messageType: 'START' | 'SUSPEND' | 'CONTINUE' } | { messageType: 'STOP'; sentence: string }

const creationMessage = ({ key, translateValue, price, type }: RecordingQuery) => ({
  sourceLanguages: key,
  outputLevel: 1,
  speakerCount: 0,
  targetLanguages: translateValue ? [translateValue] : [],
  messageType: 'CREATE',
  ...(Number(type) === RecordingType.consultation && price && { unitPrice: String(price) }),
})

/** Whether the platform answers within 15 s. A refusal counts as an answer. */
const isReachable = () =>
  Promise.race([
    getTencentId(undefined, inBackground).then(
      () => true,
      failure => !(failure instanceof Error),
    ),
    sleep(15000).then(() => false),
  ])

/** Connects one recording with the transcription service. `onLost` is called at most once, and never after `close`. */
export function openLiveSocket(query: RecordingQuery, onFrame: (frame: LiveMessage) => void, onLost: () => void) {
  let isOver = false
  const task = connectSocket(`${env.WS_URL}/shopapi/realtime/${getToken()}`)
  const send = (data: string | ArrayBuffer) => {
    if (!isOver) task.send({ data, fail() {} })
  }
  function stop() {
    isOver = true
    clearInterval(watch)
  }
  function endConnection() {
    if (isOver) return
    stop()
    onLost()
  }
  // If the network fails, the socket stays open. A lack of messages doesn't prove a failure, because people may not be speaking. So after
  // 20 s without a message, the app checks whether it can reach the platform.
  let lastFrameAt = Date.now()
  const watch = setInterval(async () => {
    if (Date.now() - lastFrameAt < 20000) return
    const checkedAt = (lastFrameAt = Date.now())
    if ((await isReachable()) || lastFrameAt !== checkedAt) return
    endConnection()
    task.close({})
  }, 5000)
  task.onOpen(() => send(JSON.stringify(creationMessage(query))))
  task.onMessage(({ data }) => {
    lastFrameAt = Date.now()
    if (!isOver) onFrame(readLiveMessage(String(data)))
  })
  task.onClose(endConnection)
  task.onError(endConnection)
  return {
    sendSound: (frame: ArrayBuffer) => send(frame),
    sendWebSocketMessage: (command: RealtimeCommand) => send(JSON.stringify(command)),
    close() {
      stop()
      task.close({ code: 1000, reason: '正常关闭' })
    },
  }
}
