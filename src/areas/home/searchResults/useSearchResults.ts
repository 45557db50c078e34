import { last } from 'es-toolkit'
import { computed, ref, type Ref } from 'vue'
import { yxFullTextSearch } from '@/api/home/search'
import { usePagedList } from '@/components/pages/usePagedList'
import { $addRecordFunction } from '@/services/session/behaviour'
import { failWith } from '@/utils/calls/reportFault'
import { toast } from '@/utils/state/toast'
import {
  isDocument,
  countRows,
  resultSections,
  groupByKind,
  resultTabs,
  type ResultsByKind,
  type ResultKind,
} from './resultsByKind'

const ROWS_A_SECTION = 5
const ROWS_A_PAGE = 10

/**
 * The results of one tab of the search. On the tab of all kinds, each section shows five rows and has its own button for more. On the other
 * tabs, more rows load while the user scrolls.
 */
export function useSearchResults(tab: number, word: Ref<string>) {
  const { code, kinds, record } = resultTabs[tab]!
  const isAll = !code
  const limit = isAll ? ROWS_A_SECTION : ROWS_A_PAGE
  const [actionName, actionKey] = record

  // Each row of this list is a whole page of results.
  const list = usePagedList<{ page: number; found: ResultsByKind }, string>({
    query: () => word.value,
    limit: 1,
    async load(page, _limit, keyWord) {
      const answer = await yxFullTextSearch({ keyWord, limit, type: code, page })
      const found = groupByKind(answer.data ?? {})
      const count = countRows(found, kinds)
      if (answer.code === 200 && (page === 1 || (count && !isAll))) $addRecordFunction({ actionName, actionKey })
      const isLast = !isAll && count < limit
      return { ...answer, data: { data: count ? [{ page, found }] : [], total: isLast ? page : Infinity } }
    },
    key: ({ page }) => page,
  })

  /**
   * The number of pages of results that each section of the tab 全部 shows. A section without a number shows one page. The key is the first
   * kind in the `source` of the section.
   */
  const shownPages = ref<Record<string, number>>({})
  const hasEnded = ref<Record<string, boolean>>({})
  const shownSections = computed(() =>
    resultSections.map(section => {
      const pages = isAll ? list.rows.value.slice(0, shownPages.value[section.source[0]!] ?? 1) : list.rows.value
      const found = Object.fromEntries(
        section.kinds.map(kind => [kind, pages.flatMap(({ found }) => found[kind] as unknown[])]),
      ) as unknown as ResultsByKind
      if (found.documents) found.documents = found.documents.filter(isDocument)
      const lastPage = last(pages)
      const canGrow =
        isAll &&
        !hasEnded.value[section.source[0]!] &&
        !!lastPage &&
        countRows(lastPage.found, section.source) >= ROWS_A_SECTION
      return { ...section, found, count: countRows(found, section.kinds), canGrow }
    }),
  )

  /** The section of the search results that is loading more rows. It is identified by the first kind in the section's `source`. */
  const growingKind = ref<ResultKind>()
  /**
   * Shows five more rows of a section. Each request loads the next rows of all sections together, so these rows may be here already,
   * because the user has extended another section.
   */
  async function showMore(source: ResultKind[]) {
    const name = source[0]!
    const next = shownPages.value[name] ?? 1
    growingKind.value = name
    if (list.state.value === 'failed') await list.more() // may only load again what is on the screen
    while (!list.rows.value[next] && list.state.value === 'ready') await list.more()
    growingKind.value = undefined
    if (list.state.value === 'loading') return // the list loads again, so the rows may still come
    if (list.state.value === 'failed') failWith('加载失败，请重试')(list.failure.value)
    const page = list.rows.value[next]
    if (page && countRows(page.found, source)) return void (shownPages.value[name] = next + 1)
    hasEnded.value[name] = true
    toast('暂无更多数据')
  }
  const rowsOfKind = <K extends ResultKind>(kind: K) =>
    computed(() => list.rows.value.flatMap(({ found }) => found[kind] as unknown[]) as ResultsByKind[K])

  return { list, isAll, shownSections, showMore, growingKind, rowsOfKind }
}
