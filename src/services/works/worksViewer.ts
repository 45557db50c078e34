import { moreWorksQuery, viewerWorks, viewerStartIndex } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/**
 * Opens the full-screen viewer for a list of AI works, with the work at `index`. After the last work of the list, the viewer loads
 * recommended works if `plaza` is true, or more results of `search`.
 */
export function openWorksViewer(
  works: { id: Id }[],
  index: number,
  page: number,
  plaza?: boolean,
  search?: { type: number; keyword: string },
) {
  viewerWorks.put(works.map(({ id }) => ({ id })))
  viewerStartIndex.put(index)
  moreWorksQuery.put({ page, ...search })
  return openPage(pageUrl('/pages_draw/searchList/searchList', plaza ? { plaza } : {}))
}

/** Returns the works that the viewer was opened with. To be called once, when the viewer opens, because the next viewer replaces them. */
export const readViewerWorks = () => ({
  ids: (viewerWorks.read() ?? []).map(({ id }) => id),
  index: viewerStartIndex.read() ?? 0,
  ...moreWorksQuery.read(),
})
