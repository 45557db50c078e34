import { createHandover } from '@/store/handovers'
import { computed, ref, shallowRef } from 'vue'
import { useStore } from '@/store'
import { pollJob } from '@/utils/calls/pollJob'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { onLogin } from '@/services/session/signals'
import { getUserStorageKey, storedUser } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import { type AiAnswerResult, queryAiAnswerMulti, stopAiAnswer } from '@/api/essays/essay'
import { sameId, type Id } from '@/utils/text/id'
import { useEssayCredits } from './useEssayCredits'

/** An order of AI answers to questions of one set. */
export interface AiAnswerJob {
  userId?: Id
  /** The id of the question set. `areaCode` is the area of its exam. */
  id: Id
  areaCode: Id
  /** The time at which the user requested the AI answers, in ms. */
  start: number
  /** The questions that the platform is still answering. `answerId` is missing until the platform has accepted the order. */
  items: { qid: Id; answerId?: Id }[]
}
/**
 * What has become of one question for which the user has ordered an AI answer. `result` is missing when the AI hasn't answered the
 * question.
 */
interface Outcome {
  qid: Id
  result?: AiAnswerResult
  /** Whether the platform's reply was lost when the app requested the AI answer. The platform may have accepted the request or not. */
  unsure?: boolean
}

/**
 * The order that the platform is working on. The phone keeps it when the user's login ends, because he has paid for it: the app continues
 * with it when he signs in again.
 */
const storedJob = (userId?: Id) => createHandover<AiAnswerJob>(getUserStorageKey('essayAnswers', userId))

/** The user's order of AI answers that the platform is working on. Undefined without such an order, or when another user has sent it. */
const job = computed(() => {
  const { queryAiAnswer, userInfo } = useStore()
  return queryAiAnswer && sameId(queryAiAnswer.userId, userInfo.userId) ? queryAiAnswer : undefined
})
const isRunning = ({ start }: AiAnswerJob) => job.value?.start === start
const outcomes = shallowRef<Outcome[]>([])
const { refresh, spend } = useEssayCredits()

const now = ref(0)
let clock: ReturnType<typeof setInterval>
let polling: ReturnType<typeof pollJob> | undefined
function tick() {
  now.value = Date.now()
  if (!job.value) clearInterval(clock)
}

/**
 * Replaces the current order, on the screen and on the phone. An order that the platform hasn't accepted yet isn't stored on the phone.
 */
function setJob(next: AiAnswerJob | null) {
  useStore().setQueryAiAnswer(next)
  clearInterval(clock)
  if (next) {
    tick()
    clock = setInterval(tick, 1000)
  }
  if (next?.items.every(({ answerId }) => answerId)) storedJob().put(next)
  else storedJob().drop()
}
function endJob(newOutcomes: Outcome[]) {
  setJob(null)
  outcomes.value = newOutcomes
  refresh()
}

/**
 * Requests AI answers to these questions. Each answer costs one credit. Throws an error while the platform is still writing the answers of
 * the previous request.
 */
async function order(
  set: Pick<AiAnswerJob, 'id' | 'areaCode'>,
  qids: Id[],
  send: () => Promise<ApiResponse<({ questionId: Id; answerId: Id } | { qid: Id })[] | null>>,
) {
  if (job.value || storedJob().read()) throw new Error('请等上一个AI专业作答完成')
  const newJob: AiAnswerJob = {
    userId: storedUser().userId,
    ...set,
    start: Date.now(),
    items: qids.map(qid => ({ qid })),
  }
  const acceptedItems = (answer: Awaited<ReturnType<typeof send>>) =>
    (answer.data ?? []).flatMap(entry =>
      'answerId' in entry && entry.answerId ? { qid: entry.questionId, answerId: entry.answerId } : [],
    )
  const answer = await spend(
    'AI专业作答',
    async () => {
      setJob(newJob)
      const answer = await send()
      // A reply without ids doesn't say whether the platform has accepted the order. The app then treats the reply as lost.
      if (answer.code === 200 && !acceptedItems(answer).length) throw answer
      return answer
    },
    '答案记录',
    `${set.id}/${qids.join()}`,
  )
  const items = answer?.code === 200 ? acceptedItems(answer) : []
  if (!isRunning(newJob)) {
    // the user's login has ended while the order was being sent, so the phone keeps the order until he signs in again
    if (items.length) storedJob(newJob.userId).put({ ...newJob, items })
    return
  }
  if (!answer) return endJob(qids.map(qid => ({ qid, unsure: true })))
  if (answer.code !== 200) {
    tellUser(answer)
    return endJob((answer.data ?? []).flatMap(entry => ('qid' in entry ? { qid: entry.qid } : [])))
  }
  setJob({ ...newJob, items })
  refresh()
  pollAnswers()
}

/** Requests the state of the current order until all its answers have arrived. */
async function pollAnswers() {
  const followedJob = job.value!
  const newPolling = pollJob({
    every: 3000,
    patience: Infinity,
    ask: () =>
      queryAiAnswerMulti({ ids: (job.value?.items ?? []).map(({ answerId }) => answerId).join() }, inBackground),
    judge({ code }) {
      if (code === 200) return 'done'
      return code === 2002 ? 'running' : 'failed'
    },
  })
  polling = newPolling
  const { endState, answer } = await newPolling.end
  if (polling === newPolling) polling = undefined
  // The polling stops when the user's login ends. If he has signed in again since, the app continues with his order.
  if (endState === 'stopped' || !isRunning(followedJob)) return resume()
  const { id, items } = job.value!
  if (answer?.code === 2001) return endJob([])
  const results = (endState === 'done' && answer?.data) || []
  endJob(
    items.map(({ qid }) => ({
      qid,
      result: results.find(
        ({ questionId, answers, status }) => sameId(questionId, qid) && answers && Number(status ?? 1),
      ),
    })),
  )
  if (results.some(({ answers }) => answers)) useStore().setUpdateText({ practice: { id } })
}

/** Waits again for the AI answers that the user had ordered before the app was closed or his login ended. */
function resume() {
  if (polling) return
  const last = storedJob().read()
  if (!last) return
  setJob(last)
  if (job.value) pollAnswers()
}

/** Cancels one answer. The platform gives its credit back, and the other answers continue. */
async function stop(qid: Id) {
  const item = job.value?.items.find(other => sameId(other.qid, qid))
  if (!item?.answerId) return
  await accepted(stopAiAnswer({ id: item.answerId }))
  refresh()
  const remainingItems = job.value?.items.filter(({ answerId }) => answerId !== item.answerId) ?? []
  if (remainingItems.length) return setJob({ ...job.value!, items: remainingItems })
  endJob([])
  polling?.stop()
}

export function useAiAnswerJob() {
  onLogin(resume)
  return {
    /** The order of AI answers that the platform is working on. It can belong to another question set than the page shows. */
    job,
    /** The time since the user has ordered the AI answers, such as "4分10秒". */
    elapsed: computed(() => {
      const seconds = Math.max(0, Math.floor((now.value - (job.value?.start ?? now.value)) / 1000))
      return `${Math.floor(seconds / 60)}分${String(seconds % 60).padStart(2, '0')}秒`
    }),
    /** The results of the last order of AI answers. Watch them to show the answers. */
    outcomes,
    order,
    resume,
    stop,
  }
}
