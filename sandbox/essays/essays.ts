// what candidates practise on: sets of questions, their own answers, and those that the platform writes for them
import {
  type AiAnswerResult,
  type EssayAnswerRecord,
  type PracticeMaterial,
  type SetQuestion,
  type TrainingQuestionRow,
  addWt,
  aiAnswer,
  aiAnswerMulti,
  answersList,
  cancelCollectBigQuestion,
  checkVipOrShunLunbuy,
  collectBigQuestion,
  collectionList,
  deleteAnswersjilu,
  deleteMyBigQuestion,
  deleteWt,
  downloadAnswer,
  getQuestionList,
  getQuestionsMaterial,
  myAnswersQuestionList,
  queryAiAnswerMulti,
  queryAnswerById,
  queryShenLunType,
  saveDa,
  shareAnswers,
  shareAnswersList,
  shareTiMu,
  stopAiAnswer,
  toDayQuestion,
} from '@/api/essays/essay'
import { saveTimu } from '@/api/essays/questions'
import { partition } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf, Refusal } from '../answers'
import { isMarked, setMark } from '../marks'
import { askJob, startJob, stopJob } from '../longWork'
import { addToPack, packOf, takeFromPack } from '../writing/uses'
import { world } from '../world'
import { ago } from '../clock'

const time = (hoursAgo: number) => ago(hoursAgo, 'hour')

/** `kind` as the lists ask for it: 1 real questions, 2 mock and secret papers, 4 the community's; 0 the set of the day. */
interface PracticeSet extends TrainingQuestionRow {
  kind: 0 | 1 | 2 | 4
  material: PracticeMaterial[]
  questions: (SetQuestion & { owner?: Id })[]
}
interface Saved extends EssayAnswerRecord {
  userId: Id
}

const topics = [
  {
    title: '社区养老服务调研',
    texts: [
      '<p>清河街道有老年人口六千余人。去年春天，街道把闲置的礼堂改成社区食堂，老人凭卡用餐，每餐八元。</p><p>“不用自己买菜做饭，还能和老邻居说说话。”七十六岁的罗阿姨说。</p>',
      '<p>食堂运营半年后出现缺口：租金减免到期，志愿者流动大。街道引入两家餐饮企业，对社会开放晚餐，以收入补贴午餐。</p>',
      '<p>专家认为，养老服务重在可持续。政府搭台、企业运营、邻里互助，三者缺一不可。</p>',
    ],
    questions: ['概括清河街道社区食堂的主要做法。（20分）', '分析社区食堂面临的困难，并提出建议。（30分）'],
  },
  {
    title: '乡村特色产业发展',
    texts: [
      '<p>云岭村的高山茶曾经卖不出好价钱。村里成立合作社，统一标准、统一品牌，三年后茶价翻了两番。</p>',
      '<p>产业做大以后，年轻人陆续返乡。有人做直播，有人开民宿，村小学重新有了读书声。</p>',
    ],
    questions: ['谈谈云岭村产业发展的启示。（20分）', '请以“土特产里的大文章”为题写一则短评。（30分）'],
  },
  {
    title: '基层减负与数字治理',
    texts: [
      '<p>某县曾有三十七个政务群，网格员每天要截图、打卡、填表。整合以后，一张表管到底，数据一次采集、多方共用。</p>',
      '<p>网格员小周说：“现在跑楼道的时间多了，盯手机的时间少了。”</p>',
    ],
    questions: ['概括该县为基层减负的举措。（15分）', '围绕“指尖上的负担”写一篇文章。（40分）'],
  },
]
const person = (index: number) => 1002 + (index % 4)
function practiceSet(id: number, kind: PracticeSet['kind'], index: number): PracticeSet {
  const { title, texts, questions } = topics[index % topics.length]!
  const year = 2026 - (index % 6)
  return {
    id,
    kind,
    question:
      kind === 1 ? `${year}年国考申论：${title}` : index < 3 ? title : `${title}（${Math.floor(index / 3) + 1}）`,
    hot: ((index * 53) % 900) + 12,
    questionDate: time(index * 30).slice(0, 10),
    type: kind === 2 && index % 5 === 1 ? 4 : kind,
    addLock: kind === 2 && index % 5 === 2,
    ...(kind === 2 && { sourceType: index % 2 ? 1 : 2, sourceDesc: index % 4 ? '青禾申论小组' : '' }),
    shareAnswersCount: (index * 7) % 40,
    ...(kind === 4 && { userId: person(index), share: 1 }),
    material: texts.map((material, place) => ({ id: id * 10 + place, material })),
    questions: questions.map((question, place) => ({
      id: id * 10 + 5 + place,
      question: `<p>${question}</p><p>要求：紧扣材料，条理清楚。</p>`,
      self: false,
      materialNos: place ? texts.map((_, no) => no + 1) : [1],
    })),
  }
}
const written = (title: string) =>
  JSON.stringify({
    title,
    text: '<1>把食堂办到家门口，把服务送到心坎上。<1>[1]社区养老要算民生账，也要算长远账。\n\n一是政府搭台，盘活闲置空间；二是企业运营，以晚餐补贴午餐；三是邻里互助，让老人既吃得好，也有人陪。[2]\n\n<2>小食堂连着大民生。<2>',
    sources: [{ title: '2026年政府工作报告' }, { title: '社区养老服务指南' }],
    materialTagsSearchResult: [{ label: '民生', textInfo: [{ text: '利民之事，丝发必兴。', title: '周官辨非' }] }],
    resultTagsSearchResult: [{ label: '治理', textInfo: [{ text: '民之所忧，我必念之。', title: '新年贺词' }] }],
  })
const own =
  '社区食堂解决了老人的一日三餐，也让邻里重新坐到一起。要让它长久办下去，需要政府、企业和居民共同出力：政府减免租金，企业管好后厨，居民参与监督，形成良性循环，这样的食堂才能越办越红火。'

const sets = () => [
  practiceSet(4000, 0, 0),
  ...([1, 2, 4] as const).flatMap(kind =>
    Array.from({ length: 25 }, (_, index) => practiceSet(4000 + kind * 100 + index, kind, index)),
  ),
]
const saved = (): Saved[] =>
  Array.from({ length: 14 }, (_, index) => ({
    id: 9000 + index,
    userId: index < 3 ? 1002 : 1003 + (index % 3),
    questionId: 41005 + (index % 2),
    answers: index % 3 ? own : written('让社区食堂飘出长久的香'),
    answersType: index % 3 ? 0 : 1,
    share: index === 1 ? 0 : 1,
    createTime: time(index * 5 + 1),
  }))

/** `notice`: the next one who shares an answer is told what that means. */
export const essays = world({
  full: () => ({ sets: sets(), answers: saved(), notice: false }),
  empty: () => ({ sets: [] as PracticeSet[], answers: [] as Saved[], notice: false }),
})
const QUESTIONS = 'essay'
const setOf = (id: Id) => essays.sets.find(set => sameId(set.id, id))
const gone = () => new Refusal(4004, '该题已删除')
const isOf = ({ questions }: PracticeSet, { questionId }: Saved) => questions.some(({ id }) => sameId(id, questionId))
const byNewest = (rows: Saved[]) => rows.toSorted((a, b) => b.createTime.localeCompare(a.createTime))
const ownAnswers = (userId: Id) => essays.answers.filter(row => sameId(row.userId, userId))

// --- lists of sets ---
answer(queryShenLunType, () => [
  { areaCode: 10, eceAreas: [] },
  { areaCode: 45, eceAreas: [{ id: 2, areaCode: 45, name: '广西壮族自治区' }] },
  { areaCode: 4401, eceAreas: [{ id: 3, areaCode: 4401, name: '广州市' }] },
])
/** A pack has been bought, on top of what everybody begins with. */
const opened = (userId: Id) => packOf(0, userId) > 3
answer(checkVipOrShunLunbuy, (_, { user }) => opened(user.userId))
function shown({ kind: _, material, questions, ...row }: PracticeSet, userId: Id): TrainingQuestionRow {
  const mine = ownAnswers(userId).filter(({ questionId }) => questions.some(({ id }) => sameId(id, questionId)))
  return {
    ...row,
    materials: material.map(({ material }) => material.replace(/<\/?p>/g, '')).join('<br>'),
    answer: mine.length > 0,
    answerDate: byNewest(mine)[0]?.createTime.slice(0, 10),
    collection: isMarked('keep', userId, QUESTIONS, row.id),
    addLock: row.addLock && !opened(userId),
  }
}
const UPLOADED = 5000
const isUploaded = ({ id }: PracticeSet) => Number(id) > UPLOADED
/** Exams of provinces and cities have fewer questions; what users have uploaded comes first, the newest on top. */
answer(getQuestionList, ({ page, type, examType, question }, { user }) => {
  const rows = essays.sets.filter(
    (set, index) =>
      set.kind === Number(type) &&
      (type !== 4 || !!set.share || sameId(set.userId, user.userId)) &&
      (Number(examType) === 1 || isUploaded(set) || index % 2 === 0) &&
      set.question.includes(question ?? ''),
  )
  const [uploaded, others] = partition(rows, isUploaded)
  const { data, total } = pageOf([...uploaded.reverse(), ...others], { page })
  return { records: data.map(set => shown(set, user.userId)), total }
})
answer(myAnswersQuestionList, (query, { user }) =>
  pageOf(
    essays.sets.map(set => shown(set, user.userId)).filter(row => row.answer),
    query,
  ),
)
answer(collectionList, (query, { user }) =>
  pageOf(
    essays.sets.map(set => shown(set, user.userId)).filter(row => row.collection),
    query,
  ),
)
answer(collectBigQuestion, ({ id }, { user }) => {
  setMark('keep', user.userId, QUESTIONS, id, true)
  return null
})
answer(cancelCollectBigQuestion, ({ id }, { user }) => {
  setMark('keep', user.userId, QUESTIONS, id, false)
  return null
})
answer(deleteMyBigQuestion, ({ id }, { user }) => {
  if (!sameId(setOf(id)?.userId, user.userId)) return new Refusal(4003, '只能删除自己上传的题目')
  essays.sets = essays.sets.filter(set => !sameId(set.id, id))
  return null
})

// --- one set ---
const asRead = ({ id, question, material, questions }: PracticeSet, userId: Id) => ({
  id,
  question,
  material,
  questions: questions
    .filter(({ owner }) => !owner || sameId(owner, userId))
    .map(({ owner: _, ...one }) => ({
      ...one,
      answer: ownAnswers(userId).some(({ questionId }) => sameId(questionId, one.id)),
    })),
})
answer(getQuestionsMaterial, ({ id }, { user }) => {
  const set = setOf(id)
  return set ? asRead(set, user.userId) : gone()
})
/** The city has none today. */
answer(toDayQuestion, ({ examType }, { user }) => {
  const set = essays.sets.find(({ kind }) => kind === 0)
  return set && Number(examType) !== 3 ? asRead(set, user.userId) : null
})
answer(shareTiMu, ({ id }) => {
  const set = setOf(id)
  if (!set) return gone()
  set.share = 1
  return null
})
const nextId = (set: PracticeSet) => Math.max(Number(set.id) * 10 + 4, ...set.questions.map(({ id }) => Number(id))) + 1
answer(addWt, ({ id, question }, { user }) => {
  const set = setOf(id)
  if (!set) return gone()
  const added = { id: nextId(set), question, self: true, owner: user.userId }
  set.questions.push(added)
  return added.id
})
answer(deleteWt, ({ id }) => {
  for (const set of essays.sets) set.questions = set.questions.filter(one => !sameId(one.id, id))
  return null
})
/** Users' own sets: entries without an id are new. */
answer(saveTimu, (body, { user }) => {
  let set = setOf(body.id)
  if (!set) {
    set = {
      id: Math.max(UPLOADED, ...essays.sets.map(({ id }) => Number(id))) + 1,
      kind: 4,
      question: '',
      material: [],
      questions: [],
      userId: user.userId,
      questionDate: time(0).slice(0, 10),
      hot: 0,
      shareAnswersCount: 0,
    }
    essays.sets.push(set)
  }
  Object.assign(set, { question: body.questionMain, share: body.share })
  for (const { mid, content } of body.material) {
    const known = set.material.find(({ id }) => sameId(id, mid))
    if (known) known.material = content
    else set.material.push({ id: Number(set.id) * 100 + set.material.length, material: content })
  }
  for (const { qid, content } of body.question) {
    const known = set.questions.find(({ id }) => sameId(id, qid))
    if (known) known.question = content
    else set.questions.push({ id: nextId(set), question: content, self: true })
  }
  return set.id
})

// --- saved answers ---
const bare = ({ userId: _, ...row }: Saved): EssayAnswerRecord => row
function save(userId: Id, questionId: Id, answers: string | null, answersType: 0 | 1, id = 0) {
  const row: Saved = {
    id: id || Math.max(9000, ...essays.answers.map(({ id }) => Number(id))) + 1,
    userId,
    questionId,
    answers,
    answersType,
    share: 0,
    createTime: time(0),
  }
  essays.answers.unshift(row)
  return row.id
}
answer(saveDa, ({ aid, answers, answersType, qid }, { user }) => {
  const known = ownAnswers(user.userId).find(({ id }) => sameId(id, aid))
  if (!known) return save(user.userId, qid, answers, answersType)
  Object.assign(known, { answers, createTime: time(0) })
  return known.id
})
answer(shareAnswers, ({ id }, { user }) => {
  const row = ownAnswers(user.userId).find(one => sameId(one.id, id))
  if (!row) return new Refusal(4004, '答案不存在')
  row.share = 1
  if (!essays.notice) return null
  essays.notice = false
  return new Refusal(415, '答案已分享')
})
answer(answersList, ({ qid, ...query }, { user }) => {
  const set = setOf(qid)
  return pageOf(byNewest(ownAnswers(user.userId).filter(row => set && isOf(set, row))).map(bare), query)
})
answer(shareAnswersList, ({ answersType, questionId, orderBy, page }) => {
  const rows = byNewest(
    essays.answers.filter(
      row =>
        row.share &&
        sameId(row.questionId, questionId) &&
        (answersType === '' || row.answersType === Number(answersType)),
    ),
  )
  return pageOf((orderBy === 'ASC' ? rows.toReversed() : rows).map(bare), { page })
})
answer(deleteAnswersjilu, ({ id }, { user }) => {
  essays.answers = essays.answers.filter(row => !sameId(row.id, id) || !sameId(row.userId, user.userId))
  return null
})
answer(queryAnswerById, ({ id }) => {
  const row = essays.answers.find(one => sameId(one.id, id))
  return row ? { answers: row.answers ?? '' } : new Refusal(4004, '答案不存在')
})
answer(downloadAnswer, () => '/files/word/sample.docx')

// --- answers that the platform writes: a credit each, which comes back with a stop ---
interface Work {
  userId: Id
  qid: Id
  stopped?: boolean
  result?: AiAnswerResult
}
/** By answer id. `fail`: the question whose next answer will not come. */
export const writing = world<{ works: Map<string, Work>; fail: Id }>({
  full: () => ({ works: new Map(), fail: '' }),
  empty: () => ({ works: new Map(), fail: '' }),
})
function begin(userId: Id, qid: Id) {
  const failed = sameId(writing.fail, qid)
  if (failed) writing.fail = ''
  const id: number = startJob(userId, 'essay', (): AiAnswerResult => {
    const answers = failed ? null : written('让社区食堂飘出长久的香')
    if (answers) save(userId, qid, answers, 1, id)
    return { id, questionId: qid, answers, status: failed ? 0 : 1 }
  })
  writing.works.set(String(id), { userId, qid })
  return id
}
const poor = (qids: Id[]) =>
  new Refusal(
    4001,
    'AI申论90分提级包次数不足',
    qids.map(qid => ({ qid })),
  )
answer(aiAnswerMulti, (order, { user }) => {
  const qids = order.map(({ qid }) => qid)
  if (!takeFromPack(0, user.userId, qids.length)) return poor(qids)
  return qids.map(qid => ({ questionId: qid, answerId: begin(user.userId, qid) }))
})
answer(aiAnswer, ({ qid }, { user }) =>
  takeFromPack(0, user.userId) ? begin(user.userId, qid) : new Refusal(4001, 'AI申论90分提级包次数不足'),
)
answer(queryAiAnswerMulti, ({ ids }, { user }) => {
  const asked = ids.split(',').map(id => ({ id, work: writing.works.get(id) }))
  if (asked.some(({ work }) => !sameId(work?.userId, user.userId))) return new Refusal(4004, '答案不存在')
  const open = asked.filter(({ work }) => !work!.stopped)
  if (!open.length) return new Refusal(2001, '已停止')
  const states = open.map(({ id, work }) => {
    if (work!.result) return 'done'
    const job = askJob<AiAnswerResult>(id, user.userId)
    if (job.state === 'done') work!.result = job.result
    return job.state
  })
  if (states.includes('running')) return new Refusal(2002, '正在作答')
  if (states.includes('failed')) return new Refusal(500, '作答失败')
  return open.map(({ work }) => work!.result!)
})
answer(stopAiAnswer, ({ id }, { user }) => {
  const work = writing.works.get(String(id))
  if (!work || !stopJob(id, user.userId)) return new Refusal(4004, '该作答已完成')
  work.stopped = true
  addToPack(0, user.userId, 1)
  return null
})
