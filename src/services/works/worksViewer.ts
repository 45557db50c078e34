import { handover } from '@/utils/pages/handover'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** The list that the viewer was opened from, and how it goes on. */
const handed = {
  searchData: handover<{ id: Id }[]>('searchData'),
  searchDataIndex: handover<number>('searchDataIndex'),
  pageInfo: handover<{ page?: number; type?: number; keyword?: string }>('pageInfo'),
}

/** Opens the full-screen viewer on one of a list of AI works. After the last of them come recommended ones, with `plaza`, or more of the `search` that found them. */
export function viewWorks(
  works: { id: Id }[],
  index: number,
  page: number,
  plaza?: boolean,
  search?: { type: number; keyword: string },
) {
  handed.searchData.put(works.map(({ id }) => ({ id })))
  handed.searchDataIndex.put(index)
  handed.pageInfo.put({ page, ...search })
  return openPage(pageUrl('/pages_draw/searchList/searchList', plaza ? { plaza } : {}))
}

/** What the viewer got. It reads it once: the next viewer gets a list of its own. */
export const handedWorks = () => ({
  ids: (handed.searchData.read() ?? []).map(({ id }) => id),
  index: handed.searchDataIndex.read() ?? 0,
  ...handed.pageInfo.read(),
})
