import { env } from '@/env'
import { connectSocket } from '@/utils/calls/socket'
import { getToken } from '@/utils/calls/token'
import { readLive, type LiveFrame } from './readLive'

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
type RealtimeCommand = { messageType: 'START' | 'SUSPEND' | 'CONTINUE' } | { messageType: 'STOP'; sentence: string }

const creation = ({ key, translateValue, price, type }: RecordQuery) => ({
  sourceLanguages: key,
  outputLevel: 1,
  speakerCount: 0,
  targetLanguages: translateValue ? [translateValue] : [],
  messageType: 'CREATE',
  ...(Number(type) === 2 && price && { unitPrice: String(price) }),
})

/** The connection of one recording to the transcription service. Once closed or lost it says nothing more. */
export function openLiveSocket(query: RecordQuery, hear: (frame: LiveFrame) => void, lost: () => void) {
  let over = false
  const task = connectSocket(`${env.WS_URL}/shopapi/realtime/${getToken()}`)
  const send = (data: string | ArrayBuffer) => {
    if (!over) task.send({ data, fail() {} })
  }
  function end() {
    if (over) return
    over = true
    lost()
  }
  task.onOpen(() => send(JSON.stringify(creation(query))))
  task.onMessage(({ data }) => {
    if (!over) hear(readLive(String(data)))
  })
  task.onClose(end)
  task.onError(end)
  return {
    sendSound: (frame: ArrayBuffer) => send(frame),
    sendWebSocketMessage: (command: RealtimeCommand) => send(JSON.stringify(command)),
    close() {
      over = true
      task.close({ code: 1000, reason: '正常关闭' })
    },
  }
}
