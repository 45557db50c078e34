// the speech service, which knows no logins, and the list that the platform keeps of its work
import { sameId } from '@/utils/text/id'
import { randomUUID } from 'node:crypto'
import { type SpeechTextRecord, deleteSoundTransferRecord, getRecordList } from '@/api/calls/media'
import type { Endpoint } from '@/api/endpoint'
import { answer, answerPage, open, Whole, type Caller } from '../answers'
import { objects, type StoredFile } from '../files'
import { sentences } from './transcripts'
import { world } from '../world'
import { ago } from '../clock'

const entry = (id: number, daysAgo = 0): SpeechTextRecord => {
  const [text, toText] = sentences[id % sentences.length]!
  const createTime = ago(daysAgo)
  return { id, text, toText, createTime, audioUrl: '/files/yx/speech.mp3' }
}
export const speech = world<{ records: SpeechTextRecord[] }>({
  full: () => ({ records: sentences.map((_, place) => entry(600 - place, place * 2 + 1)) }),
  empty: () => ({ records: [] }),
})
answerPage(getRecordList, (_, { origin }) =>
  speech.records.map(record => ({ ...record, audioUrl: origin + record.audioUrl })),
)
answer(deleteSoundTransferRecord, ({ id }) => {
  speech.records = speech.records.filter(record => !sameId(record.id, id))
  return null
})

const form = <Body>(path: string) => ({ method: 'POST', path }) as unknown as Endpoint<Body, null>
export const recognise = form<{ file: StoredFile }>('/speechapi/tts/speechfile2text')
const convert = form<{ audio: StoredFile; from: string; to: string }>('/speechapi/tts/audio/trans')
const stranger = ({ token }: Caller) => token && new Whole({ err_no: 3302, err_msg: 'no logins here' }, 403)

answer(recognise, ({ file }, caller) => stranger(caller) || new Whole({ err_no: file.bytes.length ? 0 : 3301 }))
answer(convert, ({ audio, from, to }, caller) => {
  if (!from || !to) return new Whole({ data: { error_code: 52003 } })
  const key = `uploads/${randomUUID()}`
  objects.set(key, audio)
  speech.records.unshift({ ...entry(700 + speech.records.length), audioUrl: `/oss/${key}` })
  return stranger(caller) || new Whole({ data: {} })
})
open(recognise, convert)
