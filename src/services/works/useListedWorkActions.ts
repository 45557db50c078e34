import type { Ref } from 'vue'
import { useMarks } from '@/utils/state/marks'
import type { Id } from '@/utils/text/id'
import { openAuthorCard, useWorkActions } from './useWorkActions'
import { marksOfWork, type WorkIds } from './workMarks'

export interface ListedWork extends Omit<WorkIds, 'author'> {
  headImg?: string
  /** The id of the work's author. */
  tyxTopicId?: Id
  isPraise?: boolean
  praiseNum?: number
}

/**
 * Returns the actions for a list of works: liking a work and opening the card of its author. The works also show what the user changes in
 * other places, such as his like in the viewer.
 */
export function useListedWorkActions(works: Ref<ListedWork[]>) {
  useMarks(works, work => marksOfWork({ ...work, author: { id: work.tyxTopicId } }, true))

  return {
    like: useWorkActions('discover').like,
    openAuthor: ({ tyxTopicId }: ListedWork) => openAuthorCard(tyxTopicId),
  }
}
