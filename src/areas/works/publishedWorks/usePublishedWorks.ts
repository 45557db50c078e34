import {
  discoveryPageWorksList,
  myOriginalWorksPageList,
  originalWorksDetail,
  originalWorksList,
} from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import { toFeedWork, type FeedWork } from '@/services/works/feedWork'
import { convertPageRows } from '@/utils/text/records'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { ignoreChanges } from '@/utils/calls/subjects'
import { sameId, type Id } from '@/utils/text/id'

export interface PublishedWorksQuery {
  /** `id` is the first work to show, `page` the page of the list that contains this work. A page has five works. */
  id?: Id
  page?: number | string
  /** If this is set, the viewer shows only the work `id`. */
  isManageWorks?: boolean | string
  /** If this is set, the viewer shows this author's works. */
  userId?: Id
  /** When `isUser` is set, the viewer shows the user's own works. */
  isUser?: boolean | string
  /**
   * For works from the discover page. `firstLevelTab` selects the list, such as the recommended works; `secondLevelTab` selects all works,
   * only videos or only pictures.
   */
  firstLevelTab?: number | string
  secondLevelTab?: number | string
}
const LIMIT = 5

/** The works that the user swipes through. They contain the work `id`, even if it has moved to another page of the list meanwhile. */
export function usePublishedWorks({ id, page: from, isManageWorks, userId, isUser, ...tabs }: PublishedWorksQuery) {
  const pagesBefore = Math.max(Number(from) || 1, 1) - 1
  const isSingle = !!isManageWorks

  async function loadWork(): Promise<ApiResponse<PageResult<FeedWork>>> {
    const { data, ...answer } = await originalWorksDetail({ id: id! })
    return { ...answer, data: { data: data ? [toFeedWork(data)] : [], total: 1 } }
  }
  function requestPage(page: number) {
    const query = { limit: LIMIT, page: page + pagesBefore, ...(id && { id }) }
    if (userId) return originalWorksList({ ...query, userId })
    if (isUser) return myOriginalWorksPageList(query)
    const { firstLevelTab = 1, secondLevelTab = 1 } = tabs
    return discoveryPageWorksList({
      ...query,
      firstLevelTab: Number(firstLevelTab),
      secondLevelTab: Number(secondLevelTab),
      queryContent: '',
    })
  }
  return usePagedList<FeedWork>({
    limit: LIMIT,
    key: work => work.id,
    async load(page) {
      if (isSingle) return loadWork()
      // The viewer never loads again by itself, because a work that was published meanwhile would move the one on the screen.
      const answer = await convertPageRows(
        ignoreChanges<Awaited<ReturnType<typeof requestPage>>>(() => requestPage(page)),
        toFeedWork,
      )
      if (answer.code !== 200 || !answer.data) return answer
      const { data: works, total: all } = answer.data
      const total = all && Math.max(all - pagesBefore * LIMIT, 0) // for some lists, the platform doesn't send the number of works
      if (page > 1 || !id || works.some(work => sameId(work.id, id))) return { ...answer, data: { data: works, total } }
      // other works have been published or removed meanwhile, so this page of the list doesn't contain the first work any more
      const firstWork = await loadWork()
      if (!firstWork.data.data.length) return firstWork
      return { ...answer, data: { data: [...firstWork.data.data, ...works], total } }
    },
  })
}
