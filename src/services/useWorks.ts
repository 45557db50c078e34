import type { Ref } from 'vue'
import { praise } from '@/api/works'
import { pageUrl } from '@/utils/page'
import { onSignal } from './signals'
import { storedUser } from '@/utils/token'
import { useToggle } from '@/utils/useToggle'

type Id = string | number
export interface ListedWork {
  id: Id
  /** What the work viewer calls it, where that is another id. */
  workId?: Id
  headImg?: string
  /** The author. */
  tyxTopicId?: Id
  isPraise?: boolean
  praiseNum?: number
}

/** The works of a list: hearts, which also follow what the user does in the viewer, and the way to an author's card. */
export function useWorks(works: Ref<ListedWork[]>) {
  const toggle = useToggle()

  onSignal('updateText', news => {
    const { id, praiseNum, isPraise } = news as Partial<ListedWork>
    if (id === undefined || isPraise === undefined) return
    for (const work of works.value)
      if (String(work.workId ?? work.id) === String(id)) Object.assign(work, { praiseNum, isPraise })
  })

  return {
    async like(work: ListedWork) {
      if (!(await toggle(work.id, () => praise({ status: work.isPraise ? 1 : 0, target: work.id, type: 19 })))) return
      work.isPraise = !work.isPraise
      work.praiseNum = Math.max(0, (work.praiseNum ?? 0) + (work.isPraise ? 1 : -1))
    },
    /** The user's own card opens without an id. */
    openAuthor({ tyxTopicId = '' }: ListedWork) {
      const userId = String(tyxTopicId) === String(storedUser().userId) ? '' : tyxTopicId
      uni.navigateTo({ url: pageUrl('/pages_card/myCard/cardDetail/index', { userId, tab: 'workList' }) })
    },
  }
}
