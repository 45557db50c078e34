import type { Ref } from 'vue'
import { onChanged } from '@/store/changes'
import { sameId, type Id } from '@/utils/text/id'
import { openAuthor, useWorkActions } from './useWorkActions'

export interface ListedWork {
  /** Likes go to this one. */
  id: Id
  /** What the work viewer calls it, where that is another id. */
  workId?: Id
  headImg?: string
  /** The author. */
  tyxTopicId?: Id
  isPraise?: boolean
  praiseNum?: number
}

/** The works of a list, as the platform sends them: hearts, which also follow what the user does in the viewer, and the way to an author's card. */
export function useWorks(works: Ref<ListedWork[]>) {
  const { like } = useWorkActions('discover')

  onChanged('work', ({ kind, id, praiseNum, isPraise }) => {
    if (kind !== 'discover' || isPraise === undefined) return
    for (const work of works.value)
      if (sameId(work.id, id) || sameId(work.workId, id)) Object.assign(work, { praiseNum, isPraise })
  })

  return {
    like: ({ id, isPraise, praiseNum }: ListedWork) => like({ id, isPraise, praiseNum }),
    openAuthor: ({ tyxTopicId }: ListedWork) => openAuthor(tyxTopicId),
  }
}
