import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import { onLogin } from '@/services/session/signals'
import { storedUser } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { useOrders } from './useOrders'
import { useOwnQuestions } from './useOwnQuestions'
import { usePracticeSet, type LoadSet } from './usePracticeSet'
import { useRecords } from './useRecords'
import { useShown } from './useShown'

interface Options {
  /** Of the exam that the set belongs to. */
  areaCode: () => Id
  /** The set of the day begins with its questions and the platform's answers. */
  today?: boolean
}

/** A set of questions with its materials, and the answers to them. The host loads it with `reload`; `PracticeEditor` shows it. */
export function usePractice(load: LoadSet, { areaCode, today = false }: Options) {
  const set = usePracticeSet(load, today ? 'today' : 'set')
  const records = useRecords(set)
  const orders = useOrders(set, { areaCode, today, begun: () => shown.showOrder() })
  const { count } = useEssayCredits()
  const shown = useShown(set.questions, qid => !!orders.running(qid), today)

  async function reload() {
    if (!(await orders.during(set.reload))) return
    shown.begin()
    records.reload()
  }

  let writer = storedUser().userId
  onLogin(() => {
    const { userId } = storedUser()
    const isSameUser = (writer ?? userId) === userId
    writer = userId
    if (isSameUser && set.state.value === 'ready') {
      set.adoptAnswers()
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
    /** The uses that are left, right before an order. */
    countToSpend: count,
    ownQuestions: useOwnQuestions(set, shown, { reload, today }),
  }
}
export type Practice = ReturnType<typeof usePractice>
