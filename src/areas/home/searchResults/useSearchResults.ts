import { computed, ref, type Ref } from 'vue'
import { yxFullTextSearch } from '@/api/home/search'
import { usePagedList } from '@/components/pages/usePagedList'
import { $addRecordFunction } from '@/services/session/behaviour'
import { toast } from '@/utils/state/toast'
import { isDocument, rowsOf, sections, sortResult, tabs, type Found, type Kind } from './found'

const FEW = 5
const PAGE = 10

/** What one tab of the search has found. Among all kinds each section shows five and grows by itself; a tab of one kind grows as one scrolls. */
export function useSearchResults(tab: number, word: Ref<string>) {
  const { code, kinds, record } = tabs[tab]!
  const isAll = !code
  const limit = isAll ? FEW : PAGE
  const [actionName, actionKey] = record

  // a row of this list is a page of results
  const list = usePagedList<{ page: number; found: Found }, string>({
    query: () => word.value,
    limit: 1,
    async load(page, _limit, keyWord) {
      const answer = await yxFullTextSearch({ keyWord, limit, type: code, page })
      const found = sortResult(answer.data ?? {})
      const count = rowsOf(found, kinds)
      if (answer.code === 200 && (page === 1 || (count && !isAll))) $addRecordFunction({ actionName, actionKey })
      const isLast = !isAll && count < limit
      return { ...answer, data: { data: count ? [{ page, found }] : [], total: isLast ? page : Infinity } }
    },
    key: ({ page }) => page,
  })

  /** Pages that a section of all kinds shows, by its title; the others show one. */
  const depth = ref<Record<string, number>>({})
  const exhausted = ref<Record<string, boolean>>({})
  const shown = computed(() =>
    sections.map(section => {
      const pages = isAll ? list.rows.value.slice(0, depth.value[section.source[0]!] ?? 1) : list.rows.value
      const found = Object.fromEntries(
        section.kinds.map(kind => [kind, pages.flatMap(({ found }) => found[kind] as unknown[])]),
      ) as unknown as Found
      if (found.documents) found.documents = found.documents.filter(isDocument)
      const last = pages.at(-1)
      const canGrow =
        isAll && !exhausted.value[section.source[0]!] && !!last && rowsOf(last.found, section.source) >= FEW
      return { ...section, found, count: rowsOf(found, section.kinds), canGrow }
    }),
  )

  function reload() {
    depth.value = {}
    exhausted.value = {}
    return list.reload()
  }
  /** The section that grows just now, by its first kind. */
  const growing = ref<Kind>()
  /** Shows five more rows of a section. The page with them may have been loaded for another section already. */
  async function grow(source: Kind[]) {
    const name = source[0]!
    const next = depth.value[name] ?? 1
    growing.value = name
    if (!list.rows.value[next]) await list.more()
    growing.value = undefined
    if (list.state.value === 'failed') throw new Error('加载失败，请重试')
    const page = list.rows.value[next]
    if (page && rowsOf(page.found, source)) return void (depth.value[name] = next + 1)
    exhausted.value[name] = true
    toast('暂无更多数据')
  }
  const of = <K extends Kind>(kind: K) =>
    computed(() => list.rows.value.flatMap(({ found }) => found[kind] as unknown[]) as Found[K])

  return { list, isAll, shown, reload, grow, growing, of }
}
