// what the transcription service makes of a recording: result files on its own host
import type { AutoChapters, Summarization, TranscriptTask, Transcription, Translation } from '@/api/calls/transcript'
import { objects, type StoredFile } from '../files'
import { sample } from '../drawings/samples'

/** What people say in the sandbox's meetings, with the translation. */
export const sentences: [text: string, translation: string][] = [
  [
    '大家好，今天我们过一下第三季度的交付计划。',
    'Hello everyone, today we go through the delivery plan of the third quarter.',
  ],
  [
    '合同审查的部分由知衡负责，下周三之前给出意见。',
    'Zhiheng takes care of the contract review and answers by next Wednesday.',
  ],
  ['上次日志里一直有 ERROR，这次已经处理好了。', 'There were ERROR lines in the log last time, they are gone now.'],
  [
    '预算这边还有一个问题，差旅费用需要重新核对。',
    'One open question on the budget: the travel costs have to be checked again.',
  ],
  ['那就请财务在周五前把明细发到群里。', 'Then finance sends the details to the group by Friday.'],
  ['好的，我来跟进，有变化随时同步。', 'Fine, I will follow up and tell everyone when something changes.'],
]

export function results(said: string[]) {
  const Transcription: Transcription = {
    Paragraphs: said.map((text, index) => ({
      ParagraphId: index + 1,
      SpeakerId: (index % 3) + 1,
      Words: (text.match(/.{1,4}/gu) ?? []).map((Text, word) => ({ Text, Start: index * 21000 + word * 600 })),
    })),
  }
  const Translation: Translation = {
    Paragraphs: said.map((text, index) => ({
      ParagraphId: index + 1,
      Sentences: [{ Text: sentences.find(([known]) => known === text)?.[1] ?? '' }],
    })),
  }
  const Summarization: Summarization = {
    ParagraphSummary:
      '会议确认了第三季度的交付计划：合同审查由知衡负责，下周三前给出意见；差旅费用需要重新核对，财务周五前提供明细。',
    QuestionsAnsweringSummary: [
      { Question: '合同审查什么时候能完成？', Answer: '下周三之前给出意见。' },
      { Question: '预算还有什么问题？', Answer: '差旅费用需要重新核对，财务在周五前把明细发到群里。' },
    ],
    ConversationalSummary: [1, 2, 3].map(SpeakerId => ({
      SpeakerId,
      SpeakerName: `发言人${SpeakerId}`,
      Summary: [
        '主持会议，说明了交付计划和预算。',
        '负责合同审查，并请财务提供明细。',
        '处理了日志问题，跟进后续事项。',
      ][SpeakerId - 1]!,
    })),
  }
  const AutoChapters: AutoChapters = [
    { Start: 0, Headline: '交付计划与分工', Summary: '说明第三季度的交付计划，确认合同审查的负责人和时间。' },
    { Start: 63000, Headline: '预算核对', Summary: '差旅费用需要重新核对，财务在周五前提供明细。' },
  ]
  return { Transcription, Translation, Summarization, AutoChapters }
}

/** Puts the files of a transcript on the service's host; gives the finished task. */
export function transcribe(id: string, said: string[], sound?: Buffer): TranscriptTask {
  const folder = `transcripts/${id}`
  const made = results(said)
  objects.set(
    `${folder}/sound.mp3`,
    sound?.length ? { type: 'audio/mpeg', bytes: sound } : (sample('tone.mp3') as StoredFile),
  )
  for (const [kind, result] of Object.entries(made))
    objects.set(`${folder}/${kind}.json`, { type: 'application/json', bytes: JSON.stringify({ [kind]: result }) })
  return {
    Code: '0',
    Message: '',
    Data: {
      TaskId: id,
      TaskStatus: 'COMPLETED',
      OutputMp3Path: `/files/${folder}/sound.mp3`,
      Result: Object.fromEntries(Object.keys(made).map(kind => [kind, `/files/${folder}/${kind}.json`])),
    },
  }
}
/** Its addresses as a caller of the platform sees them. */
export const located = ({ Data, ...task }: TranscriptTask, origin: string): TranscriptTask => ({
  ...task,
  Data: {
    ...Data,
    OutputMp3Path: Data.OutputMp3Path && origin + Data.OutputMp3Path,
    Result: Data.Result && Object.fromEntries(Object.entries(Data.Result).map(([kind, path]) => [kind, origin + path])),
  },
})
