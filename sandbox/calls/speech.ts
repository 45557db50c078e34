// The speech recognition service, which receives no logins, and the platform's list of its results
import { sameId, type Id } from '@/utils/text/id'
import { randomUUID } from 'node:crypto'
import { type SpeechTextRecord, deleteSoundTransferRecord, getRecordList } from '@/api/calls/media'
import { answer, answerPage, allowVisitors, postEndpoint, RawAnswer, type Caller } from '../answers'
import { answerDelete } from '../owned'
import { storedFiles, type StoredFile } from '../files'
import { meetingTalk } from './transcripts'
import { world } from '../world'
import { ago } from '../clock'

/** Requests to this service don't contain the user. So the recording is given to the user who opens his list next. */
type Entry = SpeechTextRecord & { userId?: Id }
const { lines } = meetingTalk
const entry = (id: number, daysAgo = 0): Entry => {
  const [text, toText] = lines[id % lines.length]!
  const createTime = ago(daysAgo)
  return { id, text, toText, createTime, audioUrl: '/files/yx/speech.mp3' }
}
export const speech = world<{ next: number; records: Entry[] }>(() => ({
  next: 701,
  records: lines.map((_, place) => ({ ...entry(600 - place, place * 2 + 1), userId: 1002 })),
}))
const recordsOf = ({ user }: Caller) =>
  speech.records.filter(record => sameId((record.userId ??= user.userId), user.userId))
answerPage(getRecordList, (_, caller) => recordsOf(caller))
answerDelete(deleteSoundTransferRecord, () => speech.records)

export const recognise = postEndpoint<{ file: StoredFile }>('/speechapi/tts/speechfile2text')
const convert = postEndpoint<{ audio: StoredFile; from: string; to: string }>('/speechapi/tts/audio/trans')
/** The app must not send its login to this service: such a call is refused. */
const refuseLogin = ({ token }: Caller) => token && new RawAnswer({ err_no: 3302, err_msg: 'no logins here' }, 403)

answer(recognise, ({ file }, caller) => refuseLogin(caller) || new RawAnswer({ err_no: file.bytes.length ? 0 : 3301 }))
answer(convert, ({ audio, from, to }, caller) => {
  if (!from || !to) return new RawAnswer({ data: { error_code: 52003 } })
  const key = `uploads/${randomUUID()}`
  storedFiles.set(key, audio)
  speech.records.unshift({ ...entry(speech.next++), audioUrl: `/oss/${key}` })
  return refuseLogin(caller) || new RawAnswer({ data: {} })
})
allowVisitors(recognise, convert)
