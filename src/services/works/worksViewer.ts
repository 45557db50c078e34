import { pageInfo, searchData, searchDataIndex } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** Opens the full-screen viewer on one of a list of AI works. After the last of them come recommended ones, with `plaza`, or more of the `search` that found them. */
export function viewWorks(
  works: { id: Id }[],
  index: number,
  page: number,
  plaza?: boolean,
  search?: { type: number; keyword: string },
) {
  searchData.put(works.map(({ id }) => ({ id })))
  searchDataIndex.put(index)
  pageInfo.put({ page, ...search })
  return openPage(pageUrl('/pages_draw/searchList/searchList', plaza ? { plaza } : {}))
}

/** What the viewer got. It reads it once: the next viewer gets a list of its own. */
export const handedWorks = () => ({
  ids: (searchData.read() ?? []).map(({ id }) => id),
  index: searchDataIndex.read() ?? 0,
  ...pageInfo.read(),
})
