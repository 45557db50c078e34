import { ref, watch } from 'vue'
import { type AiAnswerOrderItem, aiAnswer, aiAnswerMulti } from '@/api/essays/essay'
import { useAiAnswerJob } from '@/areas/essays/services/useAiAnswerJob'
import { sameId, type Id } from '@/utils/text/id'
import type { PracticeQuestion, PracticeSet } from './usePracticeSet'

interface Options {
  areaCode: () => Id
  /** Whether this is the question set of the day. Its page shows only AI answers that were ordered there. */
  today: boolean
  /** Called when the user has ordered AI answers. */
  onOrder: () => void
}

/** Orders AI answers to the questions of a set, and adds them to the set when the platform has written them. */
export function useAiAnswerOrders(set: PracticeSet, { areaCode, today, onOrder }: Options) {
  const { job, outcomes, order, resume, stop } = useAiAnswerJob()
  const showsOrder = ref(!today)
  /**
   * Finds a question among those that the AI is answering now. Returns undefined when the AI isn't answering this question, or when this
   * page doesn't show the answers that the user has ordered.
   */
  const findRunning = (qid?: Id) =>
    showsOrder.value && qid !== undefined ? job.value?.items.find(item => sameId(item.qid, qid)) : undefined

  function takeOutcomes() {
    for (const { qid, result, unsure = false } of outcomes.value) {
      const question = set.find(qid)
      if (!question) continue
      question.isOrderUncertain = unsure
      question.hasFailed = !result && !unsure
      if (!result) continue
      question.isAnswered = true
      question.platform = { aid: result.id, content: result.answers!, share: false }
    }
  }
  watch(outcomes, takeOutcomes)

  /** Orders AI answers to questions. `onSent` is called when the platform has received the order. */
  const placeOrder = (qids: Id[], onSent: () => void, send: Parameters<typeof order>[2]) =>
    order({ id: set.id.value, areaCode: areaCode() }, qids, () => {
      onSent()
      showsOrder.value = true
      for (const qid of qids) Object.assign(set.find(qid) ?? {}, { hasFailed: false, isOrderUncertain: false })
      onOrder()
      return send()
    })
  return {
    job,
    findRunning,
    stop,
    /** Loads the question set with `load`, and adds the AI answers that arrive while it is loading. */
    async loadSet(load: () => Promise<boolean>) {
      resume()
      const outcomesBefore = outcomes.value
      const isThere = await load()
      if (isThere && outcomes.value !== outcomesBefore) takeOutcomes()
      return isThere
    },
    /** Orders AI answers to several questions. Each question costs one credit. */
    orderAnswers: (items: AiAnswerOrderItem[], onSent: () => void) =>
      placeOrder(
        items.map(({ qid }) => qid),
        onSent,
        () => aiAnswerMulti(items),
      ),
    /** Orders the AI answer to one question, based on the texts of the chosen materials. */
    orderAnswer: ({ qid, content }: PracticeQuestion, material: string[], onSent: () => void) =>
      placeOrder([qid], onSent, async () => {
        const answer = await aiAnswer({ material, question: content, qid, areaCode: areaCode() })
        return { ...answer, data: [answer.code === 200 ? { questionId: qid, answerId: answer.data } : { qid }] }
      }),
  }
}
