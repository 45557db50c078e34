import { toRaw, watch, type Ref } from 'vue'
import type { Id } from '@/utils/text/id'
import { openAuthorCard, useWorkActions } from './useWorkActions'
import { showUserChanges, type WorkIds } from './userChanges'

export interface ListedWork extends Omit<WorkIds, 'author'> {
  headImg?: string
  /** The id of the work's author. */
  tyxTopicId?: Id
  isPraise?: boolean
  praiseNum?: number
}
const idsOf = ({ id, workId, tyxTopicId }: ListedWork) => ({ id, workId, author: { id: tyxTopicId } })

/**
 * Returns the actions for a list of works: liking a work and opening the card of its author. The works also show what the user changes in
 * other places, such as his like in the viewer.
 */
export function useListedWorkActions(works: Ref<ListedWork[]>) {
  const { like } = useWorkActions('discover')
  watch(works, rows => rows.forEach(row => showUserChanges(toRaw(row), idsOf(row))), { immediate: true, flush: 'sync' })

  return {
    like: (work: ListedWork) => like({ ...work, ...idsOf(work) }),
    openAuthor: ({ tyxTopicId }: ListedWork) => openAuthorCard(tyxTopicId),
  }
}
