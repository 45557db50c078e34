import {
  discoveryPageWorksList,
  myOriginalWorksPageList,
  originalWorksDetail,
  originalWorksList,
} from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import { fromOriginal, type FeedWork } from '@/services/works/feedWork'
import { pageAs } from '@/utils/text/records'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'

export interface VideoListQuery {
  /** The work to begin with, and the page of the list that holds it, five works a page. */
  id?: Id
  page?: number | string
  /** Any value: this work alone. */
  isManageWorks?: boolean | string
  /** The works of this author. */
  userId?: Id
  /** Any value: the user's own works. */
  isUser?: boolean | string
  /** Whose works, and of which kind, out of the discover feed. */
  firstLevelTab?: number | string
  secondLevelTab?: number | string
}
const LIMIT = 5

/** The works that one swipes through. They begin with the one that was asked for, wherever it stands by now. */
export function useSource({ id, page: from, isManageWorks, userId, isUser, ...tabs }: VideoListQuery) {
  const before = Math.max(Number(from) || 1, 1) - 1
  const alone = !!isManageWorks

  async function one(): Promise<ApiResponse<PageResult<FeedWork>>> {
    const { data, ...answer } = await originalWorksDetail({ id: id! })
    return { ...answer, data: { data: data ? [fromOriginal(data)] : [], total: 1 } }
  }
  function ask(page: number) {
    const query = { limit: LIMIT, page: page + before, ...(id && { id }) }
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
      if (alone) return one()
      const answer = await pageAs(ask(page), fromOriginal)
      if (answer.code !== 200 || !answer.data) return answer
      const { data: works, total: all } = answer.data
      const total = all && Math.max(all - before * LIMIT, 0) // some lists give no total
      if (page > 1 || !id || works.some(work => sameId(work.id, id))) return { ...answer, data: { data: works, total } }
      // others have been published or taken away since
      const wanted = await one()
      if (!wanted.data.data.length) return wanted
      return { ...answer, data: { data: [...wanted.data.data, ...works], total } }
    },
  })
}
