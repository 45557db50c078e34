import { addWt, deleteWt } from '@/api/essays/essay'
import { accepted } from '@/utils/calls/request'
import { addEntryOnce } from '@/utils/state/sendOnce'
import { sameId, type Id } from '@/utils/text/id'
import type { PracticeSet } from './usePracticeSet'
import type { ShownQuestion } from './useShownQuestion'

/** Lets the user add his own questions to a question set, for himself or for all users, and delete them. */
export function useOwnQuestions(
  set: PracticeSet,
  shown: ShownQuestion,
  { reload, today }: { reload: () => unknown; today: boolean },
) {
  function reloadAfterLoss(error: unknown): never {
    void reload() // the platform may have added or deleted the question although its answer was lost
    throw error
  }
  return {
    /**
     * Adds a question to the set. Then the page shows this question, except in the question set of the day, where the shown question
     * doesn't change.
     */
    async add(question: string, share: boolean) {
      const entry = { id: set.id.value, question, share: share ? 1 : 0 } as const
      const listed = set.questions.value.filter(({ content }) => content === question).length
      const id = await accepted(addEntryOnce('问题', entry, addWt, listed).catch(reloadAfterLoss))
      // Without an id, nothing was sent: an earlier request has already added the question, and the reloaded set contains it.
      if (id !== undefined) set.append({ id, question, self: true })
      if (!today) shown.choose(set.questions.value.length - 1)
    },
    async remove(qid: Id) {
      await accepted(deleteWt({ id: qid }).catch(reloadAfterLoss))
      set.questions.value = set.questions.value.filter(question => !sameId(question.qid, qid))
      shown.choose(Math.max(0, shown.questionIndex.value - 1))
    },
  }
}
