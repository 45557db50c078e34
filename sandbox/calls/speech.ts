// The speech recognition service, which must not receive logins, and the user's list of recognised texts
import { sameId, type Id } from '@/utils/text/id'
import { randomUUID } from 'node:crypto'
import { type SpeechTextRecord, deleteSoundTransferRecord, getRecordList } from '@/api/calls/media'
import { answer, answerPage, allowVisitors, declarePostEndpoint, RawAnswer, type RequestSender } from '../answers'
import { answerDeleteRequest } from '../ownRows'
import { storedFiles, type StoredFile } from '../files'
import { meetingTalk } from './transcripts'
import { createSandboxData } from '../sandboxData'
import { ago } from '../clock'

/** A recognised text. Requests to the service don't name the user, so the text is given to the user who opens his list of texts next. */
type Entry = SpeechTextRecord & { userId?: Id }
const { lines } = meetingTalk
const entry = (id: number, daysAgo = 0): Entry => {
  const [text, toText] = lines[id % lines.length]!
  const createTime = ago(daysAgo)
  return { id, text, toText, createTime, audioUrl: '/files/yx/speech.mp3' }
}
export const recognisedTexts = createSandboxData<{ next: number; records: Entry[] }>(() => ({
  next: 701,
  records: lines.map((_, place) => ({ ...entry(600 - place, place * 2 + 1), userId: 1002 })),
}))
const recordsOf = ({ user }: RequestSender) =>
  recognisedTexts.records.filter(record => sameId((record.userId ??= user.userId), user.userId))
answerPage(getRecordList, (_, caller) => recordsOf(caller))
answerDeleteRequest(deleteSoundTransferRecord, () => recognisedTexts.records)

export const speechToTextEndpoint = declarePostEndpoint<{ file: StoredFile; format: string; rate: string }>(
  '/speechapi/tts/speechfile2text',
)
const convert = declarePostEndpoint<{ audio: StoredFile; from: string; to: string }>('/speechapi/tts/audio/trans')
/** Refuses requests that contain the user's login, because the app must not send it to the speech recognition service. */
const refuseLogin = ({ token }: RequestSender) =>
  token && new RawAnswer({ err_no: 3302, err_msg: 'no logins here' }, 403)

/** Whether a file is wav with the sample rate that the request names, such as "R_16000". */
function isWav({ bytes }: StoredFile, rate: string) {
  const file = Buffer.from(bytes as Buffer)
  return file.length > 44 && file.toString('latin1', 0, 4) === 'RIFF' && rate === `R_${file.readUInt32LE(24)}`
}
answer(
  speechToTextEndpoint,
  ({ file, format, rate }, caller) =>
    refuseLogin(caller) || new RawAnswer({ err_no: format === 'wav' && isWav(file, rate) ? 0 : 3301 }),
)
answer(convert, ({ audio, from, to }, caller) => {
  if (!from || !to) return new RawAnswer({ data: { error_code: 52003 } })
  const key = `uploads/${randomUUID()}`
  storedFiles.set(key, audio)
  recognisedTexts.records.unshift({ ...entry(recognisedTexts.next++), audioUrl: `/oss/${key}` })
  return refuseLogin(caller) || new RawAnswer({ data: {} })
})
allowVisitors(speechToTextEndpoint, convert)
