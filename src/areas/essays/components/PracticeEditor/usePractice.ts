import { computed, reactive, ref, watch } from 'vue'
import { onLogin } from '@/services/session/signals'
import { useStore } from '@/store'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { sendOnce } from '@/utils/state/sendOnce'
import { draftKey, getToken, storedUser } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'
import {
  addWt,
  aiAnswer,
  aiAnswerMulti,
  answersList,
  deleteWt,
  saveDa,
  shareAnswers,
  type AiAnswerOrderItem,
  type PracticeMaterial,
  type PracticeQuestionSet,
  type SetQuestion,
} from '@/areas/essays/api/essay'
import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import { useEssayJob } from '@/areas/essays/services/useEssayJob'
import { sameId, type Id } from '@/utils/text/id'
import { isAi } from './savedAnswer'

/** The user's own, or the platform's. */
export type AnswerKind = 'zxDa' | 'AIDa'
export interface EssayAnswer {
  /** Once it is saved. */
  aid: Id
  /** What the platform writes is a `MarkedDocument` as JSON text. */
  content: string
  share: boolean
}
export interface PracticeQuestion extends Record<AnswerKind, EssayAnswer> {
  qid: Id
  /** Markup. */
  content: string
  /** The user has added it. */
  self: boolean
  /** The places of its materials, from 1. */
  materialNos: number[]
  /** An answer has been saved. */
  answer: boolean
  /** The last order has brought no answer. */
  isAiEnd: boolean
  /** Nobody knows whether the last order was accepted. */
  isUnsure: boolean
}
const none = (): EssayAnswer => ({ aid: '', content: '', share: false })
type Place = 'today' | 'set'
const draftOf = (place: Place, qid: Id, writer?: '') => draftKey(`essay/${place}/${qid}`, writer)
/** What the user writes himself: to look at something else costs him nothing, nor does an app that closes before he has saved it. */
const written = new Map<string, EssayAnswer>()
function ownAnswer(place: Place, qid: Id) {
  const answer = answerAt(draftOf(place, qid))
  const visitors = answerAt(draftOf(place, qid, ''))
  if (answer === visitors || !visitors.content) return answer
  // what he wrote before he logged in
  answer.content = [answer.content, visitors.content].filter(Boolean).join('\n')
  visitors.content = ''
  return answer
}
function answerAt(key: string) {
  const known = written.get(key)
  if (known) return known
  const answer = reactive({ ...none(), content: uni.getStorageSync(key) || '' })
  written.set(key, answer)
  watch(
    () => answer.content,
    content => (content ? uni.setStorageSync(key, content) : uni.removeStorageSync(key)),
  )
  return answer
}
const fromSet = ({ id, question, self, materialNos, answer }: SetQuestion, place: Place): PracticeQuestion => ({
  qid: id,
  content: question ?? '',
  self: !!self,
  materialNos: materialNos ?? [],
  answer: !!answer,
  isAiEnd: false,
  isUnsure: false,
  zxDa: ownAnswer(place, id),
  AIDa: none(),
})

interface Options {
  /** Of the exam that the set belongs to. */
  areaCode: () => Id
  /** The set of the day begins with its questions and the platform's answers, and does not show what was ordered elsewhere. */
  today?: boolean
}

/** A set of questions with its materials, and the answers to them. The host loads it with `reload`; `PracticeEditor` shows it. */
export function usePractice(
  load: () => Promise<ApiResponse<PracticeQuestionSet | null>>,
  { areaCode, today = false }: Options,
) {
  const place = today ? 'today' : 'set'
  const set = useRecord(async () => {
    const answer = await load()
    return { ...answer, data: answer.data ?? { question: '', material: [], questions: [] } }
  })
  const id = ref<Id>('')
  const title = ref('')
  const materials = ref<PracticeMaterial[]>([])
  const questions = ref<PracticeQuestion[]>([])
  const find = (qid: Id) => questions.value.find(question => sameId(question.qid, qid))

  // what is on show
  const pane = ref<'cailiao' | 'wenti'>(today ? 'wenti' : 'cailiao')
  const materialAt = ref(0)
  const questionAt = ref(0)
  const kind = ref<AnswerKind>(today ? 'AIDa' : 'zxDa')
  const question = computed(() => questions.value[questionAt.value])
  const answer = computed(() => question.value?.[kind.value])

  const { job, elapsed, outcomes, order, resume, stop } = useEssayJob()
  const { countToSpend } = useEssayCredits()
  const follows = ref(!today)
  /** What is being answered, as far as this page shows it. */
  const running = (qid?: Id) =>
    follows.value && qid !== undefined ? job.value?.items.find(item => sameId(item.qid, qid)) : undefined

  function choose(index: number) {
    questionAt.value = index
    const { qid, AIDa } = question.value ?? {}
    kind.value = running(qid) && !AIDa?.content ? 'AIDa' : 'zxDa'
  }

  async function reload() {
    resume()
    const heard = outcomes.value
    const loaded = await set.reload()
    if (loaded?.code !== 200) return
    id.value = loaded.data.id ?? id.value
    title.value = loaded.data.question ?? ''
    materials.value = loaded.data.material ?? []
    questions.value = (loaded.data.questions ?? []).map(question => fromSet(question, place))
    materialAt.value = questionAt.value = 0
    if (outcomes.value !== heard) take() // answers that came meanwhile
    const asked = questions.value.findIndex(({ qid }) => running(qid))
    if (asked >= 0) {
      pane.value = 'wenti'
      choose(asked)
    }
    findAnswers()
  }
  const found = ref<'loading' | 'ready' | 'failed'>('ready')
  let turn = 0
  /** What the platform has answered while nobody looked stands in the records: until they are known, none is offered for sale. */
  async function findAnswers() {
    const mine = ++turn
    if (!getToken() || (today && !questions.value.some(({ isUnsure }) => isUnsure))) {
      found.value = 'ready'
      return
    }
    const login = getToken()
    found.value = 'loading'
    const answer = await answersList({ page: 1, limit: 50, qid: id.value }, silent).catch(() => undefined)
    if (mine !== turn) return
    const isKnown = answer?.code === 200 && login === getToken()
    found.value = isKnown ? 'ready' : 'failed'
    for (const row of (isKnown && answer.data?.data) || []) {
      const question = isAi(row) && row.answers ? find(row.questionId) : undefined
      if (question && (!today || question.isUnsure) && !question.AIDa.content && !running(question.qid))
        question.AIDa = { aid: row.id, content: row.answers!, share: !!Number(row.share) }
    }
  }
  /** What he has written waits for him; another user begins anew. */
  let writer = storedUser().userId
  onLogin(() => {
    const { userId } = storedUser()
    const stays = set.state.value === 'ready' && (writer ?? userId) === userId
    writer = userId
    if (stays) {
      // what he has written as a visitor
      for (const question of questions.value) question.zxDa = ownAnswer(place, question.qid)
      return void findAnswers()
    }
    set.record.value = undefined
    questions.value = []
    reload()
  })

  function take() {
    for (const { qid, result, unsure = false } of outcomes.value) {
      const question = find(qid)
      if (!question) continue
      question.isUnsure = unsure
      question.isAiEnd = !result && !unsure
      if (!result) continue
      question.answer = true
      question.AIDa = { aid: result.id, content: result.answers!, share: false }
    }
  }
  watch(outcomes, take)
  function begin(qids: Id[], send: Parameters<typeof order>[2]) {
    follows.value = true
    for (const question of questions.value)
      if (qids.some(qid => sameId(qid, question.qid))) question.isAiEnd = question.isUnsure = false
    const end = order({ id: id.value, areaCode: areaCode() }, qids, send)
    pane.value = 'wenti'
    if (running(question.value?.qid)) kind.value = 'AIDa'
    return end
  }

  const sendAnswer = sendOnce(
    (answer: Parameters<typeof saveDa>[0]) => saveDa(answer),
    () => answersList({ page: 1, limit: 50, qid: id.value }),
    (row, { aid, qid, answers }) => !aid && sameId(row.questionId, qid) && row.answers === answers,
    row => row.id,
  )
  const sendQuestion = sendOnce(
    (added: Parameters<typeof addWt>[0]) => addWt(added),
    async () => {
      const { data, ...answer } = await load()
      return { ...answer, data: { data: data?.questions } }
    },
    (row, { question }) => !!row.self && row.question === question && !find(row.id),
    row => row.id,
  )
  const savedAs = (aid: Id) =>
    questions.value.flatMap(({ zxDa, AIDa }) => [zxDa, AIDa]).filter(answer => answer.aid && sameId(answer.aid, aid))

  return {
    today,
    loaded: { state: set.state, reload },
    reload,
    id,
    areaCode,
    title,
    materials,
    questions,
    pane,
    materialAt,
    questionAt,
    kind,
    question,
    answer,
    choose,

    job,
    elapsed,
    running,
    stop,
    /** Those that the platform has written. */
    answers: { state: found, reload: findAnswers },
    /** The uses that are left, right before an order. */
    countToSpend: () =>
      countToSpend().catch((reason: unknown) => {
        findAnswers()
        throw reason
      }),
    /** One credit a question. */
    orderAnswers: (items: AiAnswerOrderItem[]) =>
      begin(
        items.map(({ qid }) => qid),
        () => aiAnswerMulti(items),
      ),
    /** For the question on show alone, out of the texts of some materials. */
    orderAnswer(material: string[]) {
      const { qid, content } = question.value!
      return begin([qid], async () => {
        const answer = await aiAnswer({ material, question: content, qid, areaCode: areaCode() })
        return { ...answer, data: [answer.code === 200 ? { questionId: qid, answerId: answer.data } : { qid }] }
      })
    },

    /** Saves the answer on show and gives its id. */
    async save() {
      const [target, type] = [question.value!, kind.value]
      const saved = target[type]
      const answers = saved.content
      if (!answers.trim()) throw new Error('答案不能为空')
      const sent = await sendAnswer({
        aid: saved.aid,
        answers,
        answersType: type === 'AIDa' ? 1 : 0,
        qid: target.qid,
      })
      if (sent.code !== 200) throw sent
      saved.aid = sent.data
      if (type === 'zxDa' && saved.content === answers) uni.removeStorageSync(draftOf(place, target.qid))
      target.answer = true
      useStore().setPracticeNews({ id: id.value })
      return sent.data
    },
    /** Gives true when the user has to be told what sharing means. */
    async share(aid: Id) {
      const answer = await shareAnswers({ id: aid })
      if (answer.code !== 200 && answer.code !== 415) throw answer
      if (!today) for (const saved of savedAs(aid)) saved.share = true // those of the day one may share again
      return answer.code === 415
    },
    /** Its record is deleted: saved again, it is a new one. */
    forget(aid: Id) {
      for (const saved of savedAs(aid)) Object.assign(saved, { aid: '', share: false })
    },
    async add(text: string, share: boolean) {
      const answer = await sendQuestion({ id: id.value, question: text, share: share ? 1 : 0 })
      if (answer.code !== 200) throw answer
      questions.value.push(fromSet({ id: answer.data, question: text, self: true }, place))
      if (!today) choose(questions.value.length - 1)
    },
    async remove(qid: Id) {
      const answer = await deleteWt({ id: qid }).catch(lost => {
        void reload() // it may be gone all the same
        throw lost
      })
      if (answer.code !== 200) throw answer
      questions.value = questions.value.filter(one => !sameId(one.qid, qid))
      choose(Math.max(0, questionAt.value - 1))
    },
  }
}
export type Practice = ReturnType<typeof usePractice>
