// Practice for essay exams: sets of questions, the users' own answers, and answers that AI writes for them
import * as calls from '@/api/essays/essay'
import { saveTimu } from '@/api/essays/questions'
import { partition, sortBy } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, requireFound, requireRow, pageOf, Refusal, matchesSearch } from '../answers'
import { storeWordFile } from '../library/wordFiles'
import { hasInteracted, setInteraction } from '../interactions'
import { pollJob, startJob, stopJob } from '../backgroundJobs'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { addPrepaidAiTexts, spendPrepaidAiTexts, toolUses } from '../writing/toolUses'
import { parseTable, createSandboxData } from '../sandboxData'
import { ago, newestFirst, now } from '../clock'

const time = (hoursAgo: number) => ago(hoursAgo, 'hour')

/**
 * A set of exam questions. `kind` is the list in which the set appears: 1 real exams, 2 mock exams and secret papers (密卷), 4 sets by users,
 * 0 the set of the day.
 */
interface PracticeSet extends calls.TrainingQuestionRow {
  kind: 0 | 1 | 2 | 4
  material: calls.PracticeMaterial[]
  /**
   * A question that a reader has added is visible only to him until he shares it. A deleted question stays visible to the others who have
   * answered it.
   */
  questions: (calls.QuestionInSet & { owner?: Id; share?: 0 | 1; gone?: boolean })[]
  /** Whether the set of questions is only for the national exam. Provincial and city exams have fewer sets. */
  national?: boolean
}
type Saved = OwnedRow<calls.EssayAnswerRecord>

/** Practice papers, as a Word file contains them: a title, materials, and questions that end with their points. */
const papers = `
社区养老服务调研
清河街道有老年人口六千余人。去年春天，街道把闲置的礼堂改成社区食堂，老人凭卡用餐，每餐八元。“不用自己买菜做饭，还能和老邻居说说话。”七十六岁的罗阿姨说。
食堂运营半年后出现缺口：租金减免到期，志愿者流动大。街道引入两家餐饮企业，对社会开放晚餐，以收入补贴午餐。
专家认为，养老服务重在可持续。政府搭台、企业运营、邻里互助，三者缺一不可。
概括清河街道社区食堂的主要做法。（20分）
分析社区食堂面临的困难，并提出建议。（30分）

乡村特色产业发展
云岭村的高山茶曾经卖不出好价钱。村里成立合作社，统一标准、统一品牌，三年后茶价翻了两番。
产业做大以后，年轻人陆续返乡。有人做直播，有人开民宿，村小学重新有了读书声。
谈谈云岭村产业发展的启示。（20分）
请以“土特产里的大文章”为题写一则短评。（30分）

基层减负与数字治理
某县曾有三十七个政务群，网格员每天要截图、打卡、填表。整合以后，一张表管到底，数据一次采集、多方共用。
网格员小周说：“现在跑楼道的时间多了，盯手机的时间少了。”
概括该县为基层减负的举措。（15分）
围绕“指尖上的负担”写一篇文章。（40分）

老街巷的更新与保护
石桥巷的老房子漏雨多年。改造没有推倒重来，而是修屋顶、通管线、留门脸，六十户居民一户没搬走。
修好的院子里开起了书店和裁缝铺。老师傅说：“街坊还在，这条街才算活着。”
概括石桥巷改造的特点。（20分）
就“留住街坊才留住老街”谈谈你的理解。（30分）

县城里的公共文化空间
县图书馆过去下午五点关门，上班的人去不了。如今开到晚上九点，夜间借阅量占了一半。
馆里把活动交给读者办：谁会讲故事谁来讲，谁会修琴谁来教。一年办了二百多场，没有多花一分钱。
分析该馆受欢迎的原因。（15分）
为该馆写一份向全县推广的短文。（35分）`
  .trim()
  .split('\n\n')
  .map(paper => paper.split('\n'))
/** Splits the lines of a paper into its title, its materials and its questions. */
export function parseExamPaper([question = '', ...lines]: string[]) {
  const [questionList, materialList] = partition(
    lines.map(line => `<p>${line.replace(/</g, '&lt;')}</p>`),
    line => /\d分[）)]/.test(line),
  )
  return { question, materialList, questionList }
}
function practiceSet(
  id: number,
  kind: PracticeSet['kind'],
  index: number,
  more: Partial<PracticeSet> = {},
): PracticeSet {
  const { question: title, materialList, questionList } = parseExamPaper(papers[index]!)
  const date = time(index * 30)
  return {
    id,
    kind,
    question: kind === 1 ? `${Number(date.slice(0, 4)) - index}年国考申论：${title}` : title,
    hot: 912 - index * 137,
    questionDate: date.slice(0, 10),
    national: index > 2,
    material: materialList.map((material, place) => ({ id: id * 10 + place, material })),
    questions: questionList.map((question, place) => ({
      id: id * 10 + 5 + place,
      question: `${question}<p>要求：紧扣材料，条理清楚。</p>`,
      materialNos: place ? materialList.map((_, no) => no + 1) : [1],
    })),
    ...more,
  }
}
const sampleQuestions = papers.flatMap(paper => parseExamPaper(paper).questionList)
/** The AI's answer to each of the sample questions. The last answer is for all other questions. */
const replies = parseTable(`
让社区食堂飘出长久的香|把食堂办到家门口，把服务送到心坎上。|一是政府搭台，盘活闲置空间；二是企业运营，以晚餐补贴午餐；三是邻里互助，让老人既吃得好，也有人陪。|小食堂连着大民生。
把八元钱的午餐办下去|热饭好做，长久难做。|一是租金减免到期，把场地优惠写进三年的协议；二是志愿者流动大，用服务积分把人留住；三是午餐亏本，用晚餐和配送补上。|账算得平，灶火才旺。
一片茶叶，唤回一村人|产业有了根，乡村才有魂。|一是统一标准，保住品质；二是统一品牌，卖出好价；三是留住年轻人，让直播和民宿接着茶园生长。|土特产里有大文章。
土特产里的大文章|一片茶叶很轻，一个村子的指望很重。|“土”是根，守住高山的品质；“特”是路，讲好别处没有的故事；“产”是本，把直播、民宿和学校连成一片。|做好一片叶子，留住一方人。
让脚步多过指尖|少一次打卡，就多一次敲门。|一是整合政务群，一张表管到底；二是数据一次采集、多方共用；三是把省下的时间用在走访上。|减下去的是表格，加上来的是信任。
别让指尖困住脚步|截图交得快，不等于事情办得好。|一要少要表格，一次填报、多方共用；二要少看痕迹，到楼道里去看结果；三要少建新群，谁建的群谁来关。|手机放下了，心就近了。
留住街坊，才留住老街|修的是屋顶，守的是人情。|一是不推倒重来，修旧如旧；二是先通管线，再谈门面；三是六十户居民一户不搬，让老手艺有处落脚。|有人烟处，才有老街。
老街的灵魂是街坊|房子可以重修，邻里情买不来。|一是更新先问住户，修什么由街坊说了算；二是留下书店和裁缝铺，让日子接着过；三是稳住租金，不让老住户被挤走。|守住了人，也就守住了街。
给县城的夜晚留一盏灯|书架前的灯光，是最暖的夜景。|一是把开放时间交给上班的人；二是把活动交给读者来办；三是不多花钱，把现有的空间用足。|好的服务，总在人们有空的时候开门。
把图书馆的灯多开四小时|有一家县图书馆，把关门时间从下午五点改到了晚上九点。|一是换个时间开门，夜间借阅占了一半；二是换个主人办活动，一年办了二百多场；三是没有多花一分钱，各个乡镇都学得会。|下班以后，书架前见。
把小事办成暖心事|谈“*”，先要听群众怎么说。|一是走到现场，把问题听全；二是分清轻重，先解决最急的；三是定期回访，看看办得好不好。|答案写在群众的脸上。`)
function aiAnswerTo(question: string) {
  const [title, begin, points, end] = replies.at(
    sampleQuestions.findIndex(sampleQuestion => question.includes(sampleQuestion)),
  )!
  const topic = question.replace(/<.*?>|[（(]\d+分[）)]|。$/g, '')
  return JSON.stringify({
    title,
    text: `<1>${begin!.replace('*', () => topic)}<1>[1]既要算眼前账，也要算长远账。\n\n${points}[2]\n\n<2>${end}<2>`,
    sources: [{ title: '2026年政府工作报告' }, { title: '基层治理案例选编' }],
    materialTagsSearchResult: [{ label: '民生', textInfo: [{ text: '利民之事，丝发必兴。', title: '周官辨非' }] }],
    resultTagsSearchResult: [{ label: '治理', textInfo: [{ text: '民之所忧，我必念之。', title: '新年贺词' }] }],
  })
}
const GROUP = '青禾申论小组'
const sets = () => [
  practiceSet(4000, 0, 0),
  ...papers.map((_, index) => practiceSet(4100 + index, 1, index)),
  practiceSet(4200, 2, 0, { sourceType: 2, sourceDesc: GROUP }),
  practiceSet(4201, 2, 1, { sourceType: 1, type: 4 }),
  practiceSet(4202, 2, 2, { sourceType: 2, sourceDesc: GROUP, addLock: true }),
  practiceSet(4203, 2, 3, { sourceType: 1, addLock: true }),
  practiceSet(4400, 4, 4, { userId: 1003, share: 1 }),
  practiceSet(4401, 4, 1, { userId: 1004, share: 1 }),
]
/**
 * Sample answers of users: the user, the question and the text. The first answer has no text, because AI writes it. The last one isn't
 * shared.
 */
const sampleAnswers = parseTable(`
1002|41005
1003|41005|一是盘活闲置礼堂，二是凭卡低价用餐，三是让老人在吃饭之外有人说话。
1004|41005|街道出场地，居民出人手，老人出八元钱：三方各出一点，食堂就办起来了。
1005|41006|食堂的账要公开，菜要合口味，帮手要稳定。先解决账，才谈得上长久。
1003|41015|统一标准是底气，统一品牌是名气，年轻人回来才有后劲。
1004|40005|把闲置礼堂改成食堂，每餐八元，凭卡用餐，顺便让邻里重新坐到一起。
1002|41006|困难有二：租金减免到期，志愿者流动大。建议把志愿服务与居民积分挂钩，并请企业以晚餐收入补贴午餐。`)
const saved = () =>
  sampleAnswers.map(([userId, questionId, answers], place): Saved => ({
    id: 9000 + place,
    userId: Number(userId),
    questionId: Number(questionId),
    answers: answers ?? aiAnswerTo(sampleQuestions[0]!),
    answersType: answers ? 0 : 1,
    share: place < 6 ? 1 : 0,
    createTime: time(place * 5 + 1),
  }))

/**
 * The sets of exam questions and the users' answers. If `notice` is true, the app explains what sharing means the next time that a user
 * shares an answer.
 */
export const essays = createSandboxData(() => ({ sets: sets(), answers: saved(), notice: false, next: 9100 }))
const QUESTIONS = 'essay'
/** Returns the sets of questions that this user can read. A set that somebody has uploaded is visible only to him until he shares it. */
const setsFor = ({ userId }: Account) =>
  essays.sets.filter(set => set.kind !== 4 || !!set.share || sameId(set.userId, userId))
const GONE = new Refusal(4004, '该题已删除')
const questionsFor = (user: Account) => setsFor(user).flatMap(({ questions }) => questions.filter(({ gone }) => !gone))
const isOf = ({ questions }: PracticeSet, { questionId }: Saved) => questions.some(({ id }) => sameId(id, questionId))
const answersTo = (set: PracticeSet, user: Account) =>
  newestFirst(ownRows(essays.answers, user).filter(row => isOf(set, row)))

// --- lists of question sets ---
answer(calls.queryShenLunType, () => [
  { areaCode: 10, eceAreas: [] },
  { areaCode: 45, eceAreas: [{ id: 2, areaCode: 45, name: '广西壮族自治区' }] },
  { areaCode: 4401, eceAreas: [{ id: 3, areaCode: 4401, name: '广州市' }] },
])
/** Whether the user can read the locked papers: he is a member, or has bought credits for essays that AI writes. */
const canReadLocked = ({ userId, memberlevel }: Account) => Number(memberlevel) > 1 || toolUses.buyers.includes(userId)
answer(calls.checkVipOrShunLunbuy, (_, { user }) => canReadLocked(user))
const sharedFor = (set: PracticeSet) => essays.answers.filter(row => row.share && isOf(set, row))
function rowFor(set: PracticeSet, user: Account): calls.TrainingQuestionRow {
  const { material, questions: _, ...row } = set
  const ownAnswers = answersTo(set, user)
  return {
    ...row,
    materials: material.map(({ material }) => material).join(''),
    answer: ownAnswers.length > 0,
    answerDate: ownAnswers[0]?.createTime.slice(0, 10),
    collection: hasInteracted('keep', user.userId, QUESTIONS, row.id),
    addLock: row.addLock && !canReadLocked(user),
    shareAnswersCount: new Set(sharedFor(set).map(({ userId }) => userId)).size,
  }
}
answer(calls.getQuestionList, ({ page, type, examType, question }, { user }) => {
  const rows = setsFor(user)
    .filter(
      set =>
        set.kind === Number(type) &&
        (Number(examType) === 1 || !set.national) &&
        matchesSearch(question, set.question, set.sourceDesc, ...set.material.map(({ material }) => material)),
    )
    .sort((one, other) => other.questionDate!.localeCompare(one.questionDate!))
  const { data, total } = pageOf(rows, { page })
  return { records: data.map(set => rowFor(set, user)), total }
})
answerPage(calls.myAnswersQuestionList, (_, { user }) =>
  essays.sets
    .map(set => rowFor(set, user))
    .filter(row => row.answer)
    .sort((one, other) => other.answerDate!.localeCompare(one.answerDate!)),
)
answerPage(calls.collectionList, (_, { user }) =>
  setsFor(user)
    .map(set => rowFor(set, user))
    .filter(row => row.collection),
)
for (const endpoint of [calls.collectBigQuestion, calls.cancelCollectBigQuestion])
  answer(endpoint, ({ id }, { user }) => {
    setInteraction('keep', user.userId, QUESTIONS, id, endpoint === calls.collectBigQuestion)
  })
/** Deletes a set of questions for its owner. It stays visible to those who have answered it. */
answer(calls.deleteMyBigQuestion, ({ id }, { user }) => {
  Object.assign(requireFound(findOwnRow(essays.sets, id, user), GONE), { userId: undefined, share: 0 })
})

// --- one set of questions ---
const setForReader = ({ id, userId, question, material, questions }: PracticeSet, user: Account) => ({
  id,
  question,
  material,
  questions: questions.flatMap(({ owner, share = !owner, gone, ...one }) => {
    const self = sameId(owner ?? userId, user.userId)
    const answer = ownRows(essays.answers, user).some(({ questionId }) => sameId(questionId, one.id))
    return (gone ? answer && !self : share || self) ? { ...one, self, answer } : []
  }),
})
answer(calls.getQuestionsMaterial, ({ id }, { user }) => {
  const answered = essays.sets.filter(set => answersTo(set, user).length)
  return setForReader(requireRow([...setsFor(user), ...answered], id, GONE), user)
})
/** Returns the question set of the day. City exams have none. */
answer(calls.toDayQuestion, ({ examType }, { user }) => {
  const set = essays.sets.find(({ kind }) => kind === 0)
  return set && Number(examType) !== 3 ? setForReader(set, user) : null
})
answer(calls.shareTiMu, ({ id }, { user }) => {
  requireFound(findOwnRow(essays.sets, id, user), GONE).share = 1
})
answer(calls.addWt, ({ id, question, share }, { user }) => {
  const set = requireRow(setsFor(user), id, GONE)
  const added = { id: essays.next++, question, share, owner: user.userId }
  set.questions.push(added)
  return added.id
})
answer(calls.deleteWt, ({ id }, { user }) => {
  for (const { questions, userId } of essays.sets)
    for (const one of questions) one.gone ||= sameId(one.id, id) && sameId(one.owner ?? userId, user.userId)
})
/**
 * Creates or changes a user's own set of questions. Questions without an id are new. Questions that the request doesn't contain are
 * deleted, except those that readers have added.
 */
answer(saveTimu, ({ id, questionMain, share, material, question }, { user }) => {
  const existing = findOwnRow(essays.sets, id, user)
  const set: PracticeSet = {
    id: existing?.id ?? essays.next++,
    kind: 4,
    question: questionMain,
    share,
    material: material.map(({ mid, content }) => ({ id: mid || essays.next++, material: content })),
    questions: question.map(({ qid, content }) => ({ id: qid || essays.next++, question: content })),
    userId: user.userId,
    questionDate: now().slice(0, 10),
  }
  const others = existing?.questions.filter(({ id }) => !question.some(({ qid }) => sameId(qid, id))) ?? []
  for (const one of others) one.gone ||= sameId(one.owner ?? user.userId, user.userId)
  set.questions = sortBy([...set.questions, ...others], ['id']) // new questions have the highest ids, so sorting by id puts them last
  if (existing) Object.assign(existing, set)
  else essays.sets.unshift(set)
  return set.id
})

// --- answers that users have saved ---
function save(userId: Id, questionId: Id, answers: string, answersType: 0 | 1, id: Id = essays.next++) {
  essays.answers.unshift({ id, userId, questionId, answers, answersType, share: 0, createTime: now() })
  return id
}
answer(calls.saveDa, ({ aid, answers, answersType, qid }, { user }) => {
  requireRow(questionsFor(user), qid, GONE)
  const existing = findOwnRow(essays.answers, aid, user)
  if (!existing) return save(user.userId, qid, answers, answersType)
  Object.assign(existing, { answers, createTime: now() })
  return existing.id
})
answer(calls.shareAnswers, ({ id }, { user }) => {
  const row = requireFound(findOwnRow(essays.answers, id, user), '答案不存在', 4004)
  row.share = 1
  if (!essays.notice) return null
  essays.notice = false
  return new Refusal(415, '答案已分享')
})
answerPage(calls.answersList, ({ qid }, { user }) => answersTo(requireRow(essays.sets, qid, GONE), user))
answerPage(calls.shareAnswersList, ({ answersType, questionId, orderBy }) => {
  const rows = newestFirst(
    essays.answers.filter(
      row =>
        row.share &&
        sameId(row.questionId, questionId) &&
        (answersType === '' || row.answersType === Number(answersType)),
    ),
  ).map(({ userId: _, ...row }) => row)
  return orderBy === 'ASC' ? rows.reverse() : rows
})
answerDeleteRequest(calls.deleteAnswersjilu, () => essays.answers)
answer(calls.queryAnswerById, ({ id }, { user }) => {
  const row = essays.answers.find(one => sameId(one.id, id) && (one.share || sameId(one.userId, user.userId)))
  return row ? { answers: row.answers ?? '' } : new Refusal(4004, '答案不存在')
})
answer(
  calls.downloadAnswer,
  ({ text, title }, { origin }) => origin + storeWordFile([title, ...String(JSON.parse(text)).split('<br>')]),
)

// --- answers that AI writes: each costs a credit, which the user gets back if he cancels the answer ---
/** `fail` is for tests: the id of a question whose next AI answer fails. */
export const aiAnswerTestSettings = createSandboxData(() => ({ fail: '' as Id }))
function startAnswers(order: { qid: Id }[], user: Account) {
  const questions = order.map(({ qid }) => requireRow(questionsFor(user), qid, GONE))
  requireFound(spendPrepaidAiTexts(0, user.userId, order.length), new Refusal(4001, 'AI申论90分提级包次数不足', order))
  return questions.map(({ id: questionId, question }) => {
    const failed = sameId(aiAnswerTestSettings.fail, questionId)
    if (failed) aiAnswerTestSettings.fail = ''
    const answerId: number = startJob(user.userId, 'essay', (): calls.AiAnswerResult => {
      const answers = failed ? null : aiAnswerTo(question)
      if (answers) save(user.userId, questionId, answers, 1, answerId)
      return { id: answerId, questionId, answers, status: failed ? 0 : 1 }
    })
    return { questionId, answerId }
  })
}
answer(calls.aiAnswerMulti, (order, { user }) => startAnswers(order, user))
answer(calls.aiAnswer, (order, { user }) => startAnswers([order], user)[0]!.answerId)
answer(calls.queryAiAnswerMulti, ({ ids }, { user }) => {
  const jobs = ids.split(',').map(id => pollJob<calls.AiAnswerResult>(id, user.userId))
  if (jobs.some(({ state }) => state === 'running')) return new Refusal(2002, '正在作答')
  const written = jobs.flatMap(job => (job.state === 'done' ? job.result : []))
  return written.length ? written : new Refusal(2001, '已停止') // there are no answers if the user has cancelled them all
})
answer(calls.stopAiAnswer, ({ id }, { user }) => {
  if (!stopJob(id, user.userId)) return new Refusal(4004, '该作答已完成')
  addPrepaidAiTexts(0, user.userId, 1)
})
