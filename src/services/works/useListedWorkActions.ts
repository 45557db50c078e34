import type { Ref } from 'vue'
import { onChanged } from '@/store/changes'
import { sameId, type Id } from '@/utils/text/id'
import { openAuthorCard, useWorkActions } from './useWorkActions'

export interface ListedWork {
  /** The id of the work for the request that sends the user's like. */
  id: Id
  /** The id of the work for the work viewer, if it differs from `id`. */
  workId?: Id
  headImg?: string
  /** The id of the work's author. */
  tyxTopicId?: Id
  isPraise?: boolean
  praiseNum?: number
}

/**
 * Returns the actions for a list of works: liking a work and opening the card of its author. The number of likes also changes when the user
 * likes a work in the viewer.
 */
export function useListedWorkActions(works: Ref<ListedWork[]>) {
  const { like } = useWorkActions('discover')

  onChanged('work', ({ kind, id, praiseNum, isPraise }) => {
    if (kind !== 'discover' || isPraise === undefined) return
    for (const work of works.value)
      if (sameId(work.id, id) || sameId(work.workId, id)) Object.assign(work, { praiseNum, isPraise })
  })

  return {
    like: ({ id, isPraise, praiseNum }: ListedWork) => like({ id, isPraise, praiseNum }),
    openAuthor: ({ tyxTopicId }: ListedWork) => openAuthorCard(tyxTopicId),
  }
}
