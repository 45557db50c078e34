import { handover } from '@/store/handovers'
import { computed, ref, shallowRef } from 'vue'
import { useStore } from '@/store'
import { pollJob } from '@/utils/calls/pollJob'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { onLogin } from '@/services/session/signals'
import { draftKey, storedUser } from '@/utils/calls/token'
import { tell } from '@/utils/state/toast'
import { type AiAnswerResult, queryAiAnswerMulti, stopAiAnswer } from '@/api/essays/essay'
import { sameId, type Id } from '@/utils/text/id'
import { useEssayCredits } from './useEssayCredits'

/** Answers that the platform writes for one set of questions. */
export interface AiAnswerJob {
  userId?: Id
  /** The set, and the exam that it belongs to. */
  id: Id
  areaCode: Id
  /** When it was ordered, in ms. */
  start: number
  /** What is still being answered; without an answer id the order is on its way. */
  items: { qid: Id; answerId?: Id }[]
}
/** What has become of a question: no result, no answer. */
interface Outcome {
  qid: Id
  result?: AiAnswerResult
  /** Nobody knows whether its order was accepted. */
  unsure?: boolean
}

/** The job that a user has ordered and paid for. It stays on the phone when his login ends, so that he finds it running when he signs in again. */
const storedJob = (userId?: Id) => handover<AiAnswerJob>(draftKey('essayAnswers', userId))

/** The running job, unless another user has ordered it. */
const job = computed(() => {
  const { queryAiAnswer, userInfo } = useStore()
  return queryAiAnswer && sameId(queryAiAnswer.userId, userInfo.userId) ? queryAiAnswer : undefined
})
const runs = ({ start }: AiAnswerJob) => job.value?.start === start
const outcomes = shallowRef<Outcome[]>([])
const { refresh, spend } = useEssayCredits()

const now = ref(0)
let clock: ReturnType<typeof setInterval>
let poll: ReturnType<typeof pollJob> | undefined
function tick() {
  now.value = Date.now()
  if (!job.value) clearInterval(clock)
}

function put(next: AiAnswerJob | null) {
  useStore().setQueryAiAnswer(next)
  clearInterval(clock)
  if (next) {
    tick()
    clock = setInterval(tick, 1000)
  }
  if (next?.items.every(({ answerId }) => answerId)) storedJob().put(next)
  else storedJob().drop()
}
function end(what: Outcome[]) {
  put(null)
  outcomes.value = what
  refresh()
}

/** Orders answers, one credit each. One order at a time: the next one waits until all answers are there. */
async function order(
  set: Pick<AiAnswerJob, 'id' | 'areaCode'>,
  qids: Id[],
  send: () => Promise<ApiResponse<({ questionId: Id; answerId: Id } | { qid: Id })[] | null>>,
) {
  if (job.value || storedJob().read()) throw new Error('请等上一个AI专业作答完成')
  const mine: AiAnswerJob = {
    userId: storedUser().userId,
    ...set,
    start: Date.now(),
    items: qids.map(qid => ({ qid })),
  }
  const accepted = (answer: Awaited<ReturnType<typeof send>>) =>
    (answer.data ?? []).flatMap(entry =>
      'answerId' in entry && entry.answerId ? { qid: entry.questionId, answerId: entry.answerId } : [],
    )
  const answer = await spend(
    'AI专业作答',
    async () => {
      put(mine)
      const answer = await send()
      if (answer.code === 200 && !accepted(answer).length) throw answer // an answer without ids says no more than a lost one
      return answer
    },
    '答案记录',
    `${set.id}/${qids.join()}`,
  )
  const items = answer?.code === 200 ? accepted(answer) : []
  if (!runs(mine)) {
    // his login has ended meanwhile
    if (items.length) storedJob(mine.userId).put({ ...mine, items })
    return
  }
  if (!answer) return end(qids.map(qid => ({ qid, unsure: true })))
  if (answer.code !== 200) {
    tell(answer)
    return end((answer.data ?? []).flatMap(entry => ('qid' in entry ? { qid: entry.qid } : [])))
  }
  put({ ...mine, items })
  refresh()
  follow()
}

async function follow() {
  const mine = job.value!
  const asking = pollJob({
    every: 3000,
    patience: Infinity,
    ask: () => queryAiAnswerMulti({ ids: (job.value?.items ?? []).map(({ answerId }) => answerId).join() }, silent),
    judge({ code }) {
      if (code === 200) return 'done'
      return code === 2002 ? 'running' : 'failed'
    },
  })
  poll = asking
  const { endState: how, answer } = await asking.end
  if (poll === asking) poll = undefined
  if (how === 'stopped' || !runs(mine)) return resume() // the login has changed: its user may have signed in again
  const { id, items } = job.value!
  if (answer?.code === 2001) return end([])
  const results = (how === 'done' && answer?.data) || []
  end(
    items.map(({ qid }) => ({
      qid,
      result: results.find(
        ({ questionId, answers, status }) => sameId(questionId, qid) && answers && Number(status ?? 1),
      ),
    })),
  )
  if (results.some(({ answers }) => answers)) useStore().setUpdateText({ practice: { id } })
}

/** Follows a job again that was running when the app was closed, or when the login of its user ended. */
function resume() {
  if (poll) return
  const last = storedJob().read()
  if (!last) return
  put(last)
  if (job.value) follow()
}

/** Stops one answer, whose credit the platform gives back. The others go on. */
async function stop(qid: Id) {
  const item = job.value?.items.find(one => sameId(one.qid, qid))
  if (!item?.answerId) return
  const answer = await stopAiAnswer({ id: item.answerId })
  if (answer.code !== 200) throw answer
  refresh()
  const left = job.value?.items.filter(({ answerId }) => answerId !== item.answerId) ?? []
  if (left.length) return put({ ...job.value!, items: left })
  end([])
  poll?.stop()
}

export function useEssayJob() {
  onLogin(resume)
  return {
    /** The one that runs, for any set. */
    job,
    /** How long it has run, such as "4分10秒". */
    elapsed: computed(() => {
      const seconds = Math.max(0, Math.floor((now.value - (job.value?.start ?? now.value)) / 1000))
      return `${Math.floor(seconds / 60)}分${String(seconds % 60).padStart(2, '0')}秒`
    }),
    /** What the last job or order has ended with: watch it. */
    outcomes,
    order,
    resume,
    stop,
  }
}
