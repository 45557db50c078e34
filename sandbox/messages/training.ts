// The knowledge of the shops' AI assistants: answers that the owners have taught them, the owners' appointments, and files
import dayjs from 'dayjs'
import * as calls from '@/api/messages/assistant'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, declarePostEndpoint, Refusal } from '../answers'
import { catalogue, personOf, shopOf } from '../shopping/catalogue'
import { businessCardOf } from '../shopping/products'
import { storedFiles, type StoredFile } from '../files'
import { answerDeleteRequest, ownRows, type OwnedRow } from '../ownRows'
import { createCourtJudgement, textSources } from '../library/texts'
import { linesOfFile } from '../library/wordFiles'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

type Lesson = OwnedRow<{ question: string; answer: string }>
const CASES = ['逾期付款违约金案', '解除合同损失赔偿案', '货款利息争议案', '质量异议期案']
const ARTICLE = '民法典第五百八十五条'
const LAW = '约定的违约金过分高于造成的损失的，可以请求适当减少。'
const texts = [
  ...CASES.map((name, index) => createCourtJudgement(`case${index}`, name)),
  createCourtJudgement('law585', ARTICLE, { nodeText: LAW }),
]
textSources.push(() => texts)
const caseList = JSON.stringify(CASES.map((footNotes, index) => ({ footNotes, textMd5: `case${index}` })))

let count = 100
const day = (away: number) => dayjs().add(away, 'day').format('YYYY-MM-DD')
const file = (id: number, name: string, fileType: number, dataToQaStatus: number) => ({
  id,
  name,
  fileType,
  dataToQaStatus,
  url: `/files/word/${name}`,
  createTime: ago(14 - id),
})
const forSampleOwners = <Row>(rows: Row[]) =>
  [1002, 1003].flatMap((userId: Id) => rows.map(row => ({ userId, ...row })))

const exchange = (messageQ: string, messageA: string, more: Partial<calls.TrainingDialogueEntry>) => [
  { id: ++count, sendType: false, messageQ },
  { id: ++count, sendType: true, messageA, ...more },
]

const knowledge = createSandboxData(() => ({
  lessons: [] as Lesson[],
  schedule: forSampleOwners<calls.RobotScheduleEntry>([
    { id: 1, title: '客户合同评审会', content: '带上修改后的付款条款，下午两点开始。', scheduleTime: day(0) },
    { id: 2, title: '行业沙龙', content: '主题是数据合规，地点在钱江新城。', scheduleTime: day(1) },
  ]),
  files: forSampleOwners([
    file(1, '执业经历与代表案例.docx', 1, 2),
    file(2, '服务流程说明.pdf', 1, 2),
    file(3, '合同审查要点.docx', 0, 2),
    file(4, '劳动争议办案指引.pdf', 0, 3),
    file(5, '常见问题与回答.xlsx', 2, 2),
  ]),
  dialogue: forSampleOwners<calls.TrainingDialogueEntry>([
    ...exchange('合同审查一般要多久？', '一般需要三个工作日，具体时间以合同篇幅为准。', {
      messageType: 3,
      trainText: '普通合同一个工作日，超过三十页的两个工作日。',
      trainType: 1,
    }),
    ...exchange('逾期付款怎么处理？', '可以先发催款函，仍不支付时按合同约定主张违约金。', {
      messageType: 12,
      caseList,
    }),
  ]),
}))

/** Stores an answer that the owner has taught his assistant. From now on, the assistant gives this answer to the question. */
export function teachAssistant(owner: Id, question: string, text = '') {
  knowledge.lessons.unshift({ userId: owner, question, answer: text })
}

export interface AssistantAnswer {
  text: string | object
  contentType?: number
  /**
   * A code for the source on which the answer is based, such as 11 for an answer that the owner has taught, 12 for a file and 13 for the
   * owner's appointments.
   */
  source: number
  extra?: string
  references?: string
}
const manners: [RegExp, string][] = [
  [/^(谢谢|感谢|多谢|辛苦|好的)[^？?]{0,8}$/, '不客气，有需要随时找我。'],
  [/^(你好|您好|在吗)[^？?]{0,4}[？?]?$/, '您好，请问有什么可以帮您？'],
]
/**
 * Returns the assistant's answer to a question. It first looks for an answer that the owner has taught, then in his appointments and in his
 * files.
 */
export function assistantAnswerTo(owner: Id, question: string): AssistantAnswer {
  const isLawyer = personOf(owner)?.field === '法律'
  const lesson = ownRows(knowledge.lessons, { userId: owner }).find(lesson => lesson.question === question)
  if (lesson) return { text: lesson.answer, source: 11 }
  const polite = manners.find(([words]) => words.test(question.trim()))
  if (polite) return { text: polite[1], source: 3 }
  if (question === '个人名片' && personOf(owner)) return { contentType: 4, source: 4, text: businessCardOf(owner) }
  const service = catalogue.services.find(({ storeId }) => sameId(shopOf(storeId)?.userId, owner))
  if (question === '专业服务产品' && service) {
    const { productId: id, name, image: url, price } = service
    const product = { id, labelId: `WK${id}`, name, url, price, bizType: 2 }
    return { contentType: 3, source: 4, text: { product_type: 2, product } }
  }
  if (/行程|日程|有空/.test(question)) {
    const plans = ownRows(knowledge.schedule, { userId: owner }).map(
      ({ scheduleTime, title }) => `${scheduleTime} ${title}`,
    )
    return { text: plans.length ? plans.join('\n') : '近期没有安排。', source: 13 }
  }
  if (isLawyer && question.includes('违约金'))
    return { text: LAW, source: 5, references: JSON.stringify({ textName: ARTICLE, textMd5: 'law585' }) }
  const knownAnswer = ownRows(knowledge.files, { userId: owner })
    .flatMap(questionsOf)
    .find(entry => entry.question === question)
  if (knownAnswer) return { text: knownAnswer.answer, source: 12 }
  const about = `关于“${question.slice(0, 12)}”，我先`
  if (!isLawyer) return { text: `${about}记下来，稍后由本人答复您。`, source: 3 }
  return {
    text: `${about}把资料发给您，律师稍后会补充。`,
    source: 3,
    extra: caseList,
    references: JSON.stringify([
      "当事人一方不履行合同义务的，应当承担<em class='titleColor' style='color: #f60'>违约责任</em>。",
      '当事人应当按照约定全面履行自己的义务。',
    ]),
  }
}

// --- the owner trains his own assistant ---
answerPage(calls.pageListHistory, (_, { user }) => ownRows(knowledge.dialogue, user).toReversed())
answer(calls.trainSend, ({ messageQ }, { user }) => {
  if (messageQ.includes('违禁')) return new Refusal(415, '内容包含敏感词')
  const { text, source: messageType, extra } = assistantAnswerTo(user.userId, messageQ)
  const messageA = typeof text === 'string' ? text : '我会把资料发给客户。'
  const newEntries = exchange(messageQ, messageA, { messageType, caseList: extra })
  knowledge.dialogue.push(...newEntries.map(entry => ({ userId: user.userId, ...entry })))
  return newEntries[1]!
})
answer(calls.trainAiRobot, ({ messageId, trainType, trainText }, { user }) => {
  const rows = ownRows(knowledge.dialogue, user)
  const place = rows.findIndex(({ id }) => sameId(id, messageId))
  if (place < 0) return new Refusal(4001, '消息不存在')
  Object.assign(rows[place]!, trainType === 2 ? { trainText } : { trainType })
  const question = rows.slice(0, place).findLast(({ sendType }) => !sendType)?.messageQ
  if (trainType === 2 && question) teachAssistant(user.userId, question, trainText)
})

// --- appointments of the assistant's owner ---
answer(calls.Assistantlist, ({ scheduleTime }, { user }) =>
  ownRows(knowledge.schedule, user)
    .filter(entry => entry.scheduleTime.slice(0, 7) === scheduleTime.slice(0, 7))
    .sort((a, b) => a.scheduleTime.localeCompare(b.scheduleTime)),
)
answer(calls.AssistantAdd, ({ title, content, scheduleTime }, { user }) => {
  knowledge.schedule.push({ userId: user.userId, id: ++count, title, content, scheduleTime })
})
answerDeleteRequest(calls.Assistantdel, () => knowledge.schedule)

// --- files from which the assistant learns ---
answerPage(calls.filePageList, ({ fileType }, { user, origin }) => {
  const rows = ownRows(knowledge.files, user).filter(row => row.fileType === Number(fileType))
  const rowsBefore = rows.toReversed().map(row => ({ ...row, url: new URL(row.url, origin).href }))
  // the assistant needs some time to read a new file: the state of the file advances each time the app loads this list
  for (const row of rows) if (row.dataToQaStatus < 2) row.dataToQaStatus++
  return rowsBefore
})
answerDeleteRequest(calls.deleteFile, () => knowledge.files)
const TYPES = [/\.(docx|pdf)$/, /\.(docx|pdf)$/, /\.xlsx?$/]
answer(
  declarePostEndpoint<{ file: StoredFile; name: string; fileType: string }>(calls.ROBOT_FILE_UPLOAD_PATH),
  (sent, { user }) => {
    const [name, fileType] = [sent.name, Number(sent.fileType)]
    if (!TYPES[fileType]?.test(name)) return new Refusal(4001, '文件格式不正确')
    const id = ++count
    const key = `uploads/robot-${id}.${name.split('.').pop()}`
    storedFiles.set(key, sent.file)
    knowledge.files.push({ ...file(id, name, fileType, 0), userId: user.userId, url: `/oss/${key}`, createTime: now() })
  },
)
/**
 * Returns the questions that the assistant can answer with a file. They are made from the rows of a table, or from the longer paragraphs of
 * a text. The list is empty until the assistant has read the file.
 */
const questionsOf = ({ url, dataToQaStatus }: calls.RobotDataFile) =>
  (dataToQaStatus === 2 ? linesOfFile(url) : []).flatMap((line, id) => {
    const [question = '', answer] = line.split('｜')
    if (answer) return question === '问题' ? [] : { id, question, answer }
    return line.length > 12 ? { id, question: `${line.split(/[，。：；]/)[0]}，有什么说明？`, answer: line } : []
  })
answerPage(calls.fileQaPageList, ({ id }, { user }) =>
  ownRows(knowledge.files, user)
    .filter(row => sameId(row.id, id))
    .flatMap(questionsOf),
)
