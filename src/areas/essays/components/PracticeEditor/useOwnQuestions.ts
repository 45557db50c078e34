import { addWt, deleteWt } from '@/api/essays/essay'
import { addOnce } from '@/utils/state/sendOnce'
import { sameId, type Id } from '@/utils/text/id'
import type { PracticeSet } from './usePracticeSet'
import type { Shown } from './useShown'

/** The questions that the user adds to a set, for himself or for all, and removes. */
export function useOwnQuestions(
  set: PracticeSet,
  shown: Shown,
  { reload, today }: { reload: () => unknown; today: boolean },
) {
  function lookAgain(lost: unknown): never {
    void reload() // it may be done all the same
    throw lost
  }
  return {
    /** In the set of the day the question before stays on show. */
    async add(question: string, share: boolean) {
      const entry = { id: set.id.value, question, share: share ? 1 : 0 } as const
      const listed = set.questions.value.filter(({ content }) => content === question).length
      const answer = await addOnce('问题', entry, addWt, listed).catch(lookAgain)
      if (answer.code !== 200) throw answer
      set.append({ id: answer.data, question, self: true })
      if (!today) shown.choose(set.questions.value.length - 1)
    },
    async remove(qid: Id) {
      const answer = await deleteWt({ id: qid }).catch(lookAgain)
      if (answer.code !== 200) throw answer
      set.questions.value = set.questions.value.filter(one => !sameId(one.qid, qid))
      shown.choose(Math.max(0, shown.questionAt.value - 1))
    },
  }
}
