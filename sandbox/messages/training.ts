// what the assistants know that answer in their owners' place: lessons, appointments, files
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import {
  AssistantAdd,
  Assistantdel,
  Assistantlist,
  ROBOT_UPLOAD,
  type RobotDataFile,
  type RobotScheduleEntry,
  type TrainingDialogueEntry,
  deleteFile,
  filePageList,
  fileQaPageList,
  pageListHistory,
  trainAiRobot,
  trainSend,
} from '@/api/messages/assistant'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, pageOf, Refusal } from '../answers'
import { personOf } from '../shopping/catalogue'
import { cardOf } from '../shopping/products'
import { objects, type StoredFile } from '../files'
import { judgement, shelves } from '../library/texts'
import { world } from '../world'
import { ago, now } from '../clock'

interface Lesson {
  owner: Id
  question: string
  answer: string
}
type Owned<Row> = Row & { owner: Id }

const CASES = ['逾期付款违约金案', '解除合同损失赔偿案', '货款利息争议案', '质量异议期案']
const LAW = '约定的违约金过分高于造成的损失的，可以请求适当减少。'
const texts = [
  ...CASES.map((name, index) => judgement(`case${index}`, name)),
  judgement('law585', '民法典第五百八十五条', { nodeText: LAW }),
]
shelves.push(() => texts)

const day = (away: number) => dayjs().add(away, 'day').format('YYYY-MM-DD')
const file = (id: number, name: string, fileType: number, dataToQaStatus: number) => ({
  id,
  name,
  fileType,
  dataToQaStatus,
  url: `/files/word/sample.${name.split('.').pop()}`,
  createTime: ago(14 - id),
})
const owners = [1002, 1003]
const each = <Row>(rows: Row[]) => owners.flatMap(owner => rows.map(row => ({ owner, ...structuredClone(row) })))

const full = () => ({
  lessons: [] as Lesson[],
  schedule: each<RobotScheduleEntry>([
    { id: 1, title: '客户合同评审会', content: '带上修改后的付款条款，下午两点开始。', scheduleTime: day(0) },
    { id: 2, title: '行业沙龙', content: '主题是数据合规，地点在钱江新城。', scheduleTime: day(1) },
  ]),
  files: each([
    file(1, '执业经历与代表案例.docx', 1, 2),
    file(2, '服务流程说明.pdf', 1, 2),
    file(3, '合同审查要点.docx', 0, 2),
    file(4, '劳动争议办案指引.pdf', 0, 3),
    file(5, '常见问题与回答.xlsx', 2, 2),
  ] as (RobotDataFile & { fileType: number })[]),
  dialogue: each<TrainingDialogueEntry>([
    { id: 1, sendType: false, messageQ: '合同审查一般要多久？' },
    {
      id: 2,
      sendType: true,
      messageA: '一般需要三个工作日，具体时间以合同篇幅为准。',
      messageType: 3,
      trainText: '普通合同一个工作日，超过三十页的两个工作日。',
      trainType: 1,
    },
    { id: 3, sendType: false, messageQ: '逾期付款怎么处理？' },
    {
      id: 4,
      sendType: true,
      messageA: '可以先发催款函，仍不支付时按合同约定主张违约金。',
      messageType: 12,
      caseList: JSON.stringify([
        { footNotes: CASES[0], textMd5: 'case0' },
        { footNotes: CASES[2], textMd5: 'case2' },
      ]),
    },
  ]),
  count: 100,
})
export const minds = world(full)
const own = <Row extends { owner: Id }>(rows: Row[], owner: Id) => rows.filter(row => sameId(row.owner, owner))
const bare = <Row extends object>({ owner: _, ...row }: Owned<Row>) => row

export function teach(owner: Id, question: string, text = '') {
  minds.lessons = minds.lessons.filter(lesson => !sameId(lesson.owner, owner) || lesson.question !== question)
  minds.lessons.push({ owner, question, answer: text })
}

interface Thought {
  text: string | object
  contentType?: number
  /** Where it comes from. */
  source: number
  extra?: string
  references?: string
}
/** An answer in the owner's place: what he has taught comes first, then his appointments and files. */
export function think(owner: Id, question: string): Thought {
  const lesson = own(minds.lessons, owner).find(lesson => lesson.question === question)
  if (lesson) return { text: lesson.answer, source: 11 }
  if (question === '个人名片' && personOf(owner)) return { contentType: 4, source: 4, text: cardOf(owner) }
  if (question === '专业服务产品')
    return {
      contentType: 3,
      source: 4,
      text: {
        product_type: 2,
        product: {
          id: 501,
          labelId: 'WK501',
          name: '合同审查，四小时出意见',
          url: '/files/goods/contract-blue.png',
          price: 198,
          selectPrice: '',
          bizType: 2,
        },
      },
    }
  if (/行程|日程|有空/.test(question)) {
    const plans = own(minds.schedule, owner).map(({ scheduleTime, title }) => `${scheduleTime} ${title}`)
    return { text: plans.length ? plans.join('\n') : '近期没有安排。', source: 13 }
  }
  if (question.includes('违约金'))
    return {
      text: LAW,
      source: 5,
      references: JSON.stringify({ textName: '民法典第五百八十五条', textMd5: 'law585' }),
    }
  const known = own(minds.files, owner).find(
    ({ name, dataToQaStatus }) => dataToQaStatus === 2 && questionsOf(name).some(({ question: q }) => q === question),
  )
  if (known) return { text: questionsOf(known.name).find(({ question: q }) => q === question)!.answer, source: 12 }
  return {
    text: `关于“${question.slice(0, 12)}”，我先把资料发给您，律师稍后会补充。`,
    source: 3,
    extra: JSON.stringify(CASES.map((footNotes, index) => ({ footNotes, textMd5: `case${index}` }))),
    references: JSON.stringify([
      "当事人一方不履行合同义务的，应当承担<em class='titleColor' style='color: #f60'>违约责任</em>。",
      '当事人应当按照约定全面履行自己的义务。',
    ]),
  }
}

// --- the owner talks to his own assistant ---
answerPage(pageListHistory, (_, { user }) =>
  own(minds.dialogue, user.userId)
    .toReversed()
    .map(bare<TrainingDialogueEntry>),
)
answer(trainSend, ({ messageQ }, { user }) => {
  if (messageQ.includes('违禁')) return new Refusal(415, '内容包含敏感词')
  const owner = Number(user.userId)
  const { text, source, extra } = think(owner, messageQ)
  const said: TrainingDialogueEntry = {
    id: ++minds.count,
    sendType: true,
    messageA: typeof text === 'string' ? text : '我会把资料发给客户。',
    messageType: source,
    caseList: extra,
  }
  minds.dialogue.push({ owner, id: ++minds.count, sendType: false, messageQ }, { owner, ...said })
  return said
})
answer(trainAiRobot, ({ messageId, trainType, trainText }, { user }) => {
  const rows = own(minds.dialogue, user.userId)
  const place = rows.findIndex(({ id }) => sameId(id, messageId))
  if (place < 0) return new Refusal(4001, '消息不存在')
  Object.assign(rows[place]!, trainType === 2 ? { trainText } : { trainType })
  const question = rows.slice(0, place).findLast(({ sendType }) => !sendType)?.messageQ
  if (trainType === 2 && question) teach(user.userId, question, trainText)
})

// --- appointments ---
answer(Assistantlist, ({ scheduleTime }, { user }) =>
  own(minds.schedule, user.userId)
    .filter(entry => entry.scheduleTime.slice(0, 7) === scheduleTime.slice(0, 7))
    .sort((a, b) => a.scheduleTime.localeCompare(b.scheduleTime))
    .map(bare<RobotScheduleEntry>),
)
answer(AssistantAdd, ({ title, content, scheduleTime }, { user }) => {
  minds.schedule.push({ owner: Number(user.userId), id: ++minds.count, title, content, scheduleTime })
})
answer(Assistantdel, ({ id }, { user }) => {
  minds.schedule = minds.schedule.filter(entry => !sameId(entry.owner, user.userId) || !sameId(entry.id, id))
})

// --- files; each look at the list finds those that wait one step further ---
answer(filePageList, (query, { user, origin }) => {
  const rows = own(minds.files, user.userId).filter(({ fileType }) => fileType === Number(query.fileType))
  const page = pageOf(
    rows.toReversed().map(row => ({ ...bare(row), url: new URL(row.url, origin).href })),
    query,
  )
  rows.forEach(row => {
    if (row.dataToQaStatus < 2) row.dataToQaStatus++
  })
  return page
})
answer(deleteFile, ({ id }, { user }) => {
  minds.files = minds.files.filter(row => !sameId(row.owner, user.userId) || !sameId(row.id, id))
})
const upload = { method: 'POST', path: ROBOT_UPLOAD } as unknown as Endpoint<
  { file: StoredFile; name: string; fileType: string },
  null
>
const TYPES = [/\.(docx|pdf)$/, /\.(docx|pdf)$/, /\.xlsx?$/]
answer(upload, ({ file, name, fileType }, { user }) => {
  if (!TYPES[Number(fileType)]?.test(name)) return new Refusal(4001, '文件格式不正确')
  const id = ++minds.count
  const key = `uploads/robot-${id}.${name.split('.').pop()}`
  objects.set(key, file)
  minds.files.push({
    owner: Number(user.userId),
    id,
    name,
    fileType: Number(fileType),
    dataToQaStatus: 0,
    url: `/oss/${key}`,
    createTime: now(),
  })
})
const questionsOf = (name: string) =>
  ['适用于哪些客户？', '费用怎么计算？', '需要准备哪些材料？'].map((ending, index) => ({
    id: index + 1,
    question: `${name.replace(/\.\w+$/, '')}${ending}`,
    answer: ['个人和小微企业都适用。', '按次收费，复杂事项另行报价。', '身份证明和相关合同的复印件。'][index]!,
  }))
answerPage(fileQaPageList, ({ id }, { user }) => {
  const file = own(minds.files, user.userId).find(row => sameId(row.id, id))
  return file?.dataToQaStatus === 2 ? questionsOf(file.name) : []
})
