import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import { onLogin } from '@/services/session/signals'
import { storedUser } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { useAiAnswerOrders } from './useOrders'
import { useOwnQuestions } from './useOwnQuestions'
import { usePracticeSet, type QuestionSetLoader } from './usePracticeSet'
import { useStoredAnswers } from './useRecords'
import { useShownQuestion } from './useShownQuestion'

interface Options {
  /** Returns the area of the exam that the question set belongs to. */
  areaCode: () => Id
  /** Whether this is the question set of the day. Its page begins with the questions and the AI's answers instead of the materials. */
  today?: boolean
}

/**
 * A question set with its materials and the answers to its questions. The page loads the set with `reload` and passes this object to
 * `PracticeEditor`, which shows it.
 */
export function usePractice(load: QuestionSetLoader, { areaCode, today = false }: Options) {
  const set = usePracticeSet(load, today ? 'today' : 'set')
  const records = useStoredAnswers(set)
  const orders = useAiAnswerOrders(set, { areaCode, today, onOrder: () => shown.showOrder() })
  const { count } = useEssayCredits()
  const shown = useShownQuestion(set.questions, qid => !!orders.findRunning(qid), today)

  async function reload() {
    if (!(await orders.loadSet(set.reload))) return
    shown.begin()
    records.reload()
  }

  let answersUser = storedUser().userId
  onLogin(() => {
    const { userId } = storedUser()
    const isSameUser = (answersUser ?? userId) === userId
    answersUser = userId
    if (isSameUser && set.state.value === 'ready') {
      set.adoptVisitorAnswers()
      records.reload()
    } else {
      set.clear()
      reload()
    }
  })

  return {
    today,
    areaCode,
    reload,
    set,
    shown,
    orders,
    records,
    /** Loads how many credits the user has left. Call it right before an order. */
    loadCredits: count,
    ownQuestions: useOwnQuestions(set, shown, { reload, today }),
  }
}
export type Practice = ReturnType<typeof usePractice>
