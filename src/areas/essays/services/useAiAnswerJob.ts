import { computed, shallowRef } from 'vue'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { onLogin } from '@/services/session/signals'
import { tellUser } from '@/utils/state/toast'
import { type AiAnswerResult, queryAiAnswerMulti, stopAiAnswer } from '@/api/essays/essay'
import { sameId, type Id } from '@/utils/text/id'
import { useEssayCredits } from './useEssayCredits'

/** An order of AI answers to questions of one set. */
export interface AiAnswerJob {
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

const outcomes = shallowRef<Outcome[]>([])
const { spend } = useEssayCredits()

const { run, isRunning, begin, resume } = createLongJob<AiAnswerJob>({
  name: 'essayAnswers',
  title: 'AI专业作答',
  changes: ['questionSets', 'aiUses'],
  async follow(order) {
    const { code, data } = await order.poll({
      ask: () => queryAiAnswerMulti({ ids: order.job.items.map(({ answerId }) => answerId).join() }, inBackground),
      every: 3000,
      isRunning: answer => answer.code === 2002,
    })
    const { items } = order.job
    if (code === 2001) return void (outcomes.value = [])
    const results = (code === 200 && data) || []
    outcomes.value = items.map(({ qid }) => ({
      qid,
      result: results.find(
        ({ questionId, answers, status }) => sameId(questionId, qid) && answers && Number(status ?? 1),
      ),
    }))
  },
})
const job = computed(() => (isRunning.value ? run.value!.job : undefined))

/**
 * Requests AI answers to these questions. Each answer costs one credit. Throws an error while the platform is still writing the answers of
 * the previous request.
 */
function order(
  set: Pick<AiAnswerJob, 'id' | 'areaCode'>,
  qids: Id[],
  send: () => Promise<ApiResponse<({ questionId: Id; answerId: Id } | { qid: Id })[] | null>>,
) {
  const newJob: AiAnswerJob = { ...set, start: Date.now(), items: qids.map(qid => ({ qid })) }
  const acceptedItems = (answer: Awaited<ReturnType<typeof send>>) =>
    (answer.data ?? []).flatMap(entry =>
      'answerId' in entry && entry.answerId ? { qid: entry.questionId, answerId: entry.answerId } : [],
    )
  let isSent = false
  async function sendOrder() {
    isSent = true
    const answer = await send()
    // A reply without ids doesn't say whether the platform has accepted the order. The app then treats the reply as lost.
    if (answer.code === 200 && !acceptedItems(answer).length) throw answer
    return answer
  }
  return begin(async () => {
    const answer = await spend('AI专业作答', sendOrder, '答案记录', `${set.id}/${qids.join()}`)
    if (answer?.code === 200) return { ...newJob, items: acceptedItems(answer) }
    if (answer) {
      tellUser(answer)
      outcomes.value = (answer.data ?? []).flatMap(entry => ('qid' in entry ? { qid: entry.qid } : []))
    } else if (isSent) outcomes.value = qids.map(qid => ({ qid, unsure: true }))
  }, newJob)
}

/** Cancels one answer. The platform gives its credit back, and the other answers continue. */
async function stop(qid: Id) {
  const item = job.value?.items.find(other => sameId(other.qid, qid))
  if (!item?.answerId) return
  await accepted(stopAiAnswer({ id: item.answerId }))
  if (!job.value) return
  const items = job.value.items.filter(({ answerId }) => answerId !== item.answerId)
  if (items.length) return run.value!.save({ ...job.value, items })
  run.value!.forget()
  outcomes.value = []
}

export function useAiAnswerJob() {
  onLogin(resume)
  return {
    /** The order of AI answers that the platform is working on. It can belong to another question set than the page shows. */
    job,
    /** The results of the last order of AI answers. Watch them to show the answers. */
    outcomes,
    order,
    resume,
    stop,
  }
}
