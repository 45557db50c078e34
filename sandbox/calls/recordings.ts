// Live recordings with a transcript: the socket that receives the sound, the stored recordings, and the fee when a consultation is recorded
import { sameId } from '@/utils/text/id'
import { mapValues } from 'es-toolkit'
import dayjs from 'dayjs'
import type { WebSocket } from 'ws'
import * as calls from '@/api/calls/recording'
import { type TranscriptTask, queryTransformTaskRealtimeStatus } from '@/api/calls/transcript'
import type { RealtimeEvent } from '@/areas/calls/liveRecording/readLive'
import { userByToken } from '../accounts'
import { answer, answerPage, Refusal, type RequestSender } from '../answers'
import { canReadTranscript } from '../consult/consultHistory'
import { ownRows, findOwnRow } from '../ownRows'
import { toFen } from '../shopping/products'
import { onPaymentReceived, paymentChecks } from '../orders/cashier'
import { socketRoutes } from '../sockets'
import { sampleConsultations, meetingTalk, createTranscriptTask } from './transcripts'
import { createSandboxData } from '../sandboxData'
import { ago, now, formatTime } from '../clock'

interface Recording extends calls.MeetingRecord {
  userId: string | number
  type: number
  task: TranscriptTask
}

const sentenceOf = (place: number) => meetingTalk.lines[place]![0]
const recording = (id: string, type: number, daysAgo: number, more?: Partial<Recording>): Recording => ({
  id,
  userId: 1002,
  type,
  startTime: ago(daysAgo * 24 + 1, 'hour'),
  sentence: sentenceOf(daysAgo),
  duration: 126000,
  status: 1,
  task: createTranscriptTask(id, meetingTalk),
  ...(type === 2 && { payStatus: 1, unitPrice: 12, orderNo: `ZX2026${id}` }),
  ...more,
})

export const liveRecordings = createSandboxData<{ recordings: Recording[]; tasks: Record<string, TranscriptTask> }>(
  () => ({
    recordings: [
      recording('9102', 2, 0),
      recording('9104', 1, 0, { status: 0, sentence: '' }),
      recording('9101', 1, 1),
      recording('9103', 2, 2, { payStatus: 2, payPrice: 2 * 12, payedTime: ago(2) }),
      recording('9105', 1, 5, { status: 2 }),
    ],
    tasks: mapValues({ meeting: meetingTalk, ...sampleConsultations }, (talk, id) => createTranscriptTask(id, talk)),
  }),
)

/** Completes all transcripts that are still being written. */
export const finishTranscripts = () => {
  for (const record of liveRecordings.recordings)
    if (!record.status) Object.assign(record, { status: 1, sentence: record.sentence || sentenceOf(0) })
}

// --- the history of recordings, and their transcripts ---
answerPage(calls.meeting, ({ recordType }, { user }) =>
  ownRows(liveRecordings.recordings, user)
    .filter(({ type }) => type === Number(recordType))
    .map(({ task, ...record }) => ({ ...record, ...(record.status === 1 && { meetingInfo: task }) })),
)
const taskOf = (id: unknown, { user }: RequestSender) =>
  canReadTranscript(user.userId, String(id))
    ? liveRecordings.tasks[String(id)]
    : ownRows(liveRecordings.recordings, user).find(({ task }) => sameId(task.Data.TaskId, id))?.task
answer(
  queryTransformTaskRealtimeStatus,
  ({ taskId }, caller) => taskOf(taskId, caller) ?? { Code: '404', Message: '任务不存在', Data: {} },
)
answer(calls.downloadDocx, ({ saveType, taskId }, caller) =>
  taskOf(taskId, caller) ? `/files/transcripts/${taskId}/${saveType}.docx` : new Refusal(4004, ''),
)

// --- the fee for recording a consultation ---
/** Returns how many minutes of a recording are charged. The length is rounded, but at least one minute is charged. */
const minutesOf = ({ duration }: Recording) => Math.max(Math.floor(Number(duration) / 60000 + 0.5), 1)
const priceOf = (record: Recording) => (minutesOf(record) * toFen(record.unitPrice as number)) / 100

answer(calls.timePaidConsult, ({ consultId }, { user }) => {
  const record = findOwnRow(liveRecordings.recordings, consultId, user)
  if (record?.type !== 2) return new Refusal(4004, '咨询记录不存在')
  const { orderNo, unitPrice } = record
  const consultTimeTxt = `${minutesOf(record)}分钟`
  return { orderId: orderNo!, orderPrice: priceOf(record), consultTimeTxt, price: unitPrice! }
})
answer(calls.timePaidConsultPayResult, ({ consultId }, { user }) => ({
  payStatus: findOwnRow(liveRecordings.recordings, consultId, user)?.payStatus === 2,
}))
paymentChecks.push(id =>
  liveRecordings.recordings.some(({ orderNo, payStatus }) => orderNo === id && payStatus === 2) ? '已支付' : undefined,
)
onPaymentReceived((orderId, isRefused) => {
  const record = liveRecordings.recordings.find(({ orderNo }) => orderNo === orderId)
  if (record && !isRefused) Object.assign(record, { payStatus: 2, payPrice: priceOf(record), payedTime: now() })
})

// --- the socket that receives the sound of a recording ---
interface Command {
  messageType: string
  targetLanguages?: string[]
  unitPrice?: string
  sentence?: string
}
let count = 0
const live = new Set<WebSocket>()
/** Breaks the connections of all running recordings. */
export const breakRecordingConnections = () => live.forEach(socket => socket.terminate())
/** Simulates a network that hangs during a recording: the connections stay open, but the server receives nothing any more. */
export const freezeRecordingConnections = () => live.forEach(socket => socket.pause())
socketRoutes.push({
  path: /^\/shopapi\/realtime\/(.*)$/,
  connect(socket, _, [, token = '']) {
    const user = userByToken(token)
    if (!user) return socket.send('{"status":"ERROR","message":"未登录"}')
    live.add(socket)
    const start = dayjs()
    const sound: Buffer[] = []
    const spokenLines: typeof meetingTalk.lines = []
    let order: Command | undefined
    let stored = ''

    function sendNextLine() {
      const id = spokenLines.length
      const line = meetingTalk.lines[id % meetingTalk.lines.length]!
      spokenLines.push(line)
      const send = (event: RealtimeEvent) => socket.send(JSON.stringify(event))
      const [transSentenceText, text] = line
      send({ name: 'SentenceEnd', header: { message_id: `s${id}` }, transSentenceText })
      const header = { message_id: `t${id}`, source_message_id: `s${id}` }
      if (order?.targetLanguages?.length)
        send({ name: 'ResultTranslated', header, payload: { translate_result: [{ text }] } })
    }
    function store(sentence = spokenLines[0]?.[0]) {
      if (stored || !order || !sound.length) return
      stored = `18700000000000${String(10000 + ++count)}`
      const talk = { ...meetingTalk, lines: spokenLines }
      const bytes = Buffer.concat(sound)
      const duration = bytes.length / 12 // the length in milliseconds: the sound has 96 kbit/s, which is 12 bytes for each millisecond
      const price = order.unitPrice && { payStatus: 1, unitPrice: order.unitPrice, orderNo: `ZX${stored}` }
      liveRecordings.recordings.unshift({
        id: stored,
        userId: user!.userId,
        type: price ? 2 : 1,
        startTime: formatTime(start),
        sentence,
        duration,
        status: 1,
        task: createTranscriptTask(stored, talk, { type: 'audio/mpeg', bytes }, duration / spokenLines.length),
        ...price,
      })
    }
    socket.on('message', (data, isBinary) => {
      if (isBinary) {
        sound.push(data as Buffer)
        return sendNextLine()
      }
      const command = JSON.parse(String(data)) as Command
      if (command.messageType === 'CREATE') {
        order = command
        return socket.send('任务创建成功')
      }
      if (command.messageType !== 'STOP') return socket.send('{"status":"SUCCESS"}')
      store(command.sentence)
      if (stored) socket.send(stored)
    })
    socket.on('close', () => {
      live.delete(socket)
      store()
    })
  },
})
