import { ref, watch } from 'vue'
import { type AiAnswerOrderItem, aiAnswer, aiAnswerMulti } from '@/api/essays/essay'
import { useEssayJob } from '@/areas/essays/services/useEssayJob'
import { sameId, type Id } from '@/utils/text/id'
import type { PracticeQuestion, PracticeSet } from './usePracticeSet'

interface Options {
  areaCode: () => Id
  /** The set of the day does not show what was ordered elsewhere. */
  today: boolean
  begun: () => void
}

/** The answers that the platform writes for a set on order. */
export function useOrders(set: PracticeSet, { areaCode, today, begun }: Options) {
  const { job, elapsed, outcomes, order, resume, stop } = useEssayJob()
  const showsJob = ref(!today)
  /** What is being answered, as far as this page shows it. */
  const running = (qid?: Id) =>
    showsJob.value && qid !== undefined ? job.value?.items.find(item => sameId(item.qid, qid)) : undefined

  function takeOutcomes() {
    for (const { qid, result, unsure = false } of outcomes.value) {
      const question = set.find(qid)
      if (!question) continue
      question.isUnsure = unsure
      question.hasFailed = !result && !unsure
      if (!result) continue
      question.isAnswered = true
      question.platform = { aid: result.id, content: result.answers!, share: false }
    }
  }
  watch(outcomes, takeOutcomes)

  /** `sent`: the order is on its way. */
  const begin = (qids: Id[], sent: () => void, send: Parameters<typeof order>[2]) =>
    order({ id: set.id.value, areaCode: areaCode() }, qids, () => {
      sent()
      showsJob.value = true
      for (const qid of qids) Object.assign(set.find(qid) ?? {}, { hasFailed: false, isUnsure: false })
      begun()
      return send()
    })
  return {
    job,
    elapsed,
    running,
    stop,
    /** Loads the set by `load`, with the answers that come meanwhile. */
    async during(load: () => Promise<boolean>) {
      resume()
      const heard = outcomes.value
      const isThere = await load()
      if (isThere && outcomes.value !== heard) takeOutcomes()
      return isThere
    },
    /** One credit a question. */
    forQuestions: (items: AiAnswerOrderItem[], sent: () => void) =>
      begin(
        items.map(({ qid }) => qid),
        sent,
        () => aiAnswerMulti(items),
      ),
    /** For one question, out of the texts of some materials. */
    forQuestion: ({ qid, content }: PracticeQuestion, material: string[], sent: () => void) =>
      begin([qid], sent, async () => {
        const answer = await aiAnswer({ material, question: content, qid, areaCode: areaCode() })
        return { ...answer, data: [answer.code === 200 ? { questionId: qid, answerId: answer.data } : { qid }] }
      }),
  }
}
