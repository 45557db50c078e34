import { getTencentId } from '@/api/basics'
import { RecordType } from '@/api/calls/recording'
import { env } from '@/env'
import { silent } from '@/utils/calls/request'
import { connectSocket } from '@/utils/calls/socket'
import { getToken } from '@/utils/calls/token'
import { sleep } from '@/utils/state/timing'
import { readLive, type LiveFrame } from './readLive'

export interface RecordQuery {
  /** The language that is spoken. */
  key: string
  /** Empty for no translation. */
  translateValue?: string
  /** Yuan per minute. */
  price?: string | number
  /** One of `RecordType`. */
  type: string | number
}
type RealtimeCommand = { messageType: 'START' | 'SUSPEND' | 'CONTINUE' } | { messageType: 'STOP'; sentence: string }

const creation = ({ key, translateValue, price, type }: RecordQuery) => ({
  sourceLanguages: key,
  outputLevel: 1,
  speakerCount: 0,
  targetLanguages: translateValue ? [translateValue] : [],
  messageType: 'CREATE',
  ...(Number(type) === RecordType.consultation && price && { unitPrice: String(price) }),
})

/** Whether the platform answers anything within 15 s, be it a refusal. */
const reachable = () =>
  Promise.race([
    getTencentId(undefined, silent).then(
      () => true,
      failure => !(failure instanceof Error),
    ),
    sleep(15000).then(() => false),
  ])

/** The connection of one recording to the transcription service. Once closed or lost it says nothing more. */
export function openLiveSocket(query: RecordQuery, hear: (frame: LiveFrame) => void, lost: () => void) {
  let over = false
  const task = connectSocket(`${env.WS_URL}/shopapi/realtime/${getToken()}`)
  const send = (data: string | ArrayBuffer) => {
    if (!over) task.send({ data, fail() {} })
  }
  function stop() {
    over = true
    clearInterval(watch)
  }
  function end() {
    if (over) return
    stop()
    lost()
  }
  // A network that dies closes no socket. Silence alone proves nothing, for nobody may be speaking: so the platform is asked.
  let heard = Date.now()
  const watch = setInterval(async () => {
    if (Date.now() - heard < 20000) return
    const asked = (heard = Date.now())
    if ((await reachable()) || heard !== asked) return
    end()
    task.close({})
  }, 5000)
  task.onOpen(() => send(JSON.stringify(creation(query))))
  task.onMessage(({ data }) => {
    heard = Date.now()
    if (!over) hear(readLive(String(data)))
  })
  task.onClose(end)
  task.onError(end)
  return {
    sendSound: (frame: ArrayBuffer) => send(frame),
    sendWebSocketMessage: (command: RealtimeCommand) => send(JSON.stringify(command)),
    close() {
      stop()
      task.close({ code: 1000, reason: '正常关闭' })
    },
  }
}
