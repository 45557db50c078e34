// The transcription service. It turns a recording into result files, which are stored on the service's own host.
import type { TranscriptResults, TranscriptTask } from '@/api/calls/transcript'
import { storedFiles } from '../files'
import { makeDocument } from '../drawings/documents'
import { getSampleFile } from '../drawings/samples'
import { parseTable } from '../sandboxData'

interface Talk {
  /** The spoken sentences with their translations. The speakers take turns. */
  lines: [text: string, translation: string][]
  summary: string
  questions: [question: string, answer: string][]
  /** For each speaker, a summary of what he has said. */
  speakers: string[]
  chapters: [headline: string, summary: string][]
}
/** The sample conversation that every recorded meeting gets as its transcript. */
export const meetingTalk: Talk = {
  lines: parseTable(`
大家好，今天我们过一下第三季度的交付计划。|Hello everyone, today we go through the delivery plan of the third quarter.
合同审查的部分由知衡负责，下周三之前给出意见。|Zhiheng takes care of the contract review and answers by next Wednesday.
上次日志里一直有 ERROR，这次已经处理好了。|There were ERROR lines in the log last time, they are gone now.
预算这边还有一个问题，差旅费用需要重新核对。|One open question on the budget: the travel costs have to be checked again.
那就请财务在周五前把明细发到群里。|Then finance sends the details to the group by Friday.
好的，我来跟进，有变化随时同步。|Fine, I will follow up and tell everyone when something changes.`),
  summary:
    '会议确认了第三季度的交付计划：合同审查由知衡负责，下周三前给出意见；差旅费用需要重新核对，财务周五前提供明细。',
  questions: [
    ['合同审查什么时候能完成？', '下周三之前给出意见。'],
    ['预算还有什么问题？', '差旅费用需要重新核对，财务在周五前把明细发到群里。'],
  ],
  speakers: ['主持会议，说明了交付计划和预算。', '负责合同审查，并请财务提供明细。', '处理了日志问题，跟进后续事项。'],
  chapters: [
    ['交付计划与分工', '说明第三季度的交付计划，确认合同审查的负责人和时间。'],
    ['预算核对', '差旅费用需要重新核对，财务在周五前提供明细。'],
  ],
}

/** Makes a sample conversation in which a customer's questions and a professional's answers alternate. Each answer becomes a chapter. */
function consultation(summary: string, headlines: string[], text: string): Talk {
  const lines: Talk['lines'] = parseTable(text)
  const answerAt = (place: number) => lines[place * 2 + 1]![0]
  return {
    lines,
    summary,
    questions: headlines.map((_, place) => [lines[place * 2]![0], answerAt(place)]),
    speakers: ['说明了自己的情况，提出了问题。', '逐一回答，给出了可以马上照做的办法。'],
    chapters: headlines.map((headline, place) => [headline, answerAt(place)]),
  }
}
/** The sample conversations for recorded consultations. */
export const sampleConsultations = {
  call: consultation(
    '供应商没有交货，预付款可以要回来：先书面催告，期满解除合同，退款时开红字发票。',
    ['解除合同', '冲减发票'],
    `
供应商一直没有交货，预付款能要回来吗？|The supplier has never delivered. Can we get the advance back?
可以。先书面催告，十五天后还不交货，就能解除合同。|Yes. Remind them in writing; after 15 days you can end the contract.
发票已经抵扣了，账上怎么处理？|The invoice is already deducted. What do we do in the books?
退款时请对方开红字发票，当月转出进项税。|Have them issue a negative invoice, and take the deduction back that month.`,
  ),
  design: consultation(
    '新店要统一画面风格：先定主色和一句卖点，周五前看三个方向，选定后三天出成稿。',
    ['从哪里开始', '时间安排'],
    `
新店下个月开业，画面想统一风格，从哪里开始？|Our shop opens next month. Where do we start with one style for everything?
先定主色和一句卖点，其他画面都从这两样展开。|With one colour and one promise; all the rest follows from these.
多久能看到初稿？|When can we see the first drafts?
周五前给您三个方向，选定后三天出成稿。|Three directions by Friday, and the final pictures three days after you choose.`,
  ),
  habits: consultation(
    '计划总是坚持不下来：从每天二十分钟开始，固定时间；断了就从当天接着做，周日回看一次。',
    ['怎样开始', '中断以后'],
    `
计划总是坚持不下来，该从哪里开始？|I never keep to my plans. Where should I begin?
从每天二十分钟开始，固定在同一个时间。|With twenty minutes a day, always at the same time.
中间断了怎么办？|And when I miss a day?
从当天接着做，不用补，周日回看一次就好。|Go on from there, make up for nothing, and look back on Sundays.`,
  ),
}
/** Returns the name of the sample conversation that fits the professional's field of work. */
export const sampleConsultationFor = (field: string): keyof typeof sampleConsultations =>
  /法律|财税|工程/.test(field) ? 'call' : /设计|影像|互联网/.test(field) ? 'design' : 'habits'

/** Returns the result files of a conversation. `pause` is the time from one sentence to the next, in milliseconds. */
const resultsOf = ({ lines, summary, questions, speakers, chapters }: Talk, pause: number): TranscriptResults => ({
  Transcription: {
    Paragraphs: lines.map(([text], index) => ({
      ParagraphId: index + 1,
      SpeakerId: (index % speakers.length) + 1,
      Words: (text.match(/.{1,4}/gu) ?? []).map((Text, word) => ({ Text, Start: index * pause + word * (pause / 35) })),
    })),
  },
  Translation: {
    Paragraphs: lines.map(([, Text], index) => ({ ParagraphId: index + 1, Sentences: [{ Text }] })),
  },
  Summarization: {
    ParagraphSummary: summary,
    QuestionsAnsweringSummary: questions.map(([Question, Answer]) => ({ Question, Answer })),
    ConversationalSummary: speakers.map((Summary, index) => {
      return { SpeakerId: index + 1, SpeakerName: `发言人${index + 1}`, Summary }
    }),
  },
  AutoChapters: chapters.map(([Headline, Summary], index) => {
    return { Start: (index * lines.length * pause) / chapters.length, Headline, Summary }
  }),
})

const shortTone = getSampleFile('tone.mp3')!.bytes as Buffer
/**
 * A conversation takes about two minutes, so the sample tone is repeated. The header of a WAV file contains its length in two places, which
 * are corrected here.
 */
const bytes = Buffer.concat([shortTone.subarray(0, 44), ...Array<Buffer>(42).fill(shortTone.subarray(44))])
bytes.writeUInt32LE(bytes.length - 8, 4)
bytes.writeUInt32LE(bytes.length - 44, 40)
const usual = { type: 'audio/wav', bytes }

/** Stores the result files of a transcript and returns the finished task. */
export function createTranscriptTask(id: string, talk: Talk, sound = usual, pause = 21000): TranscriptTask {
  const folder = `transcripts/${id}`
  const [original, translation] = [0, 1].map(place => talk.lines.map(line => line[place]!)) as [string[], string[]]
  for (const [kind, lines] of Object.entries({ original, translation, compare: talk.lines.flat() }))
    storedFiles.set(`${folder}/${kind}.docx`, makeDocument('docx', ['录音文档', ...lines])!)
  const results = Object.entries(resultsOf(talk, pause))
  storedFiles.set(`${folder}/sound.mp3`, sound)
  for (const [kind, result] of results)
    storedFiles.set(`${folder}/${kind}.json`, { type: 'application/json', bytes: JSON.stringify({ [kind]: result }) })
  return {
    Code: '0',
    Message: '',
    Data: {
      TaskId: id,
      TaskStatus: 'COMPLETED',
      OutputMp3Path: `/files/${folder}/sound.mp3`,
      Result: Object.fromEntries(results.map(([kind]) => [kind, `/files/${folder}/${kind}.json`])),
    },
  }
}
