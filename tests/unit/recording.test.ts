import { expect, test } from 'vitest'
import { toParagraphs } from '@/areas/calls/components/TranscriptRoom/originText'
import { readLiveMessage, type LiveMessage } from '@/areas/calls/liveRecording/readLive'
import { formatClock } from '@/utils/text/time'
import './uni'

test.each<[string, LiveMessage]>([
  ['1870000000000010001', { kind: 'stored', id: '1870000000000010001' }],
  ['任务创建成功', { kind: 'created' }],
  ['{"status":"SUCCESS"}', { kind: 'other' }],
  ['{"message":"ERROR"}', { kind: 'refused' }],
  ['', { kind: 'other' }],
  ...['ERROR', 'SUCCESS', '任务创建成功', ''].map((word): [string, LiveMessage] => {
    const event = { name: 'SentenceEnd', transSentenceText: word }
    return [JSON.stringify(event), { kind: 'event', event }]
  }),
])('the message "%s" of the recording service is read correctly', (text, frame) =>
  expect(readLiveMessage(text)).toEqual(frame),
)

test('a duration is shown in minutes and seconds, also above an hour', () => {
  expect([0, 65.9, 3725].map(seconds => formatClock(seconds))).toEqual(['00:00', '01:05', '62:05'])
  expect([formatClock(3725, 'spaced'), formatClock(3723, 'hourless'), formatClock(59.999, 'hourless')]).toEqual([
    '62 : 05',
    '02:03',
    '00:59',
  ])
})

test('each paragraph is shown with its translation; a paragraph without words or translation stays in the list', () => {
  const Paragraphs = [
    { ParagraphId: 1, SpeakerId: 2, Words: [{ Text: '你', Start: 61000 }, { Text: '好' }] },
    { ParagraphId: 2, SpeakerId: 1 },
  ]
  const Translation = { Paragraphs: [{ ParagraphId: '1', Sentences: [{ Text: 'Hello' }, { Text: '.' }] }] }
  const rows = toParagraphs([
    { key: 'Translation', data: Translation },
    { key: 'Transcription', data: { Paragraphs } },
  ])
  expect(rows).toMatchObject([
    { originText: '你好', transferText: 'Hello.', useTime: '01:01' },
    { originText: '', transferText: '', useTime: '00:00' },
  ])
  expect(toParagraphs([{ key: 'Transcription', data: [] }])).toEqual([])
})
