import { last } from 'es-toolkit'
import { ref, shallowRef, toRaw, type Ref } from 'vue'
import { reloadAfterChanges, reloadLostParts } from '@/services/pages/reloadAfterChanges'
import { reloadAfterLogin } from '@/services/session/signals'
import { ignoreFailure, reportFault } from '@/utils/calls/reportFault'
import { accepted, type ApiResponse, type PageResult } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { confirm, type Question } from '@/utils/pages/confirm'
import { screenChangeCount } from '@/utils/state/useBusy'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser, toast } from '@/utils/state/toast'

interface Options<Row, Query> {
  /** Requests one page of rows; pages are counted from 1. */
  load: (page: number, limit: number, query: Query) => Promise<ApiResponse<PageResult<Row> | null>>
  /** Returns the filter of the list. It is called when the list is loaded from the start; further pages use the same filter. */
  query?: () => Query
  /** Returns the id of a row, so that a row that the platform sends twice is shown only once. Without `key`, all rows are shown. */
  key?: (row: Row) => string | number
  /** How many rows one page of the list has; 0 if the platform decides this. */
  limit?: number
}

/** The platform's answer. Undefined when there was none, or when the list has been loaded again in the meantime. */
type LoadResult = Pick<ApiResponse, 'code'> | undefined

/**
 * A list that loads further pages while the user scrolls. It loads again by itself when a visitor signs in, and when a request has changed
 * what it shows. When the list is reloaded, for example with another filter, rows that are still loading are ignored.
 */
export function usePagedList<Row, Query = void>({ load, query, key, limit = 10 }: Options<Row, Query>) {
  const rows = ref([]) as Ref<Row[]>
  /** The number of all rows that the platform has for this list; "–" until this number is known. */
  const total = ref<number | '–'>('–')
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  const failure = shallowRef<unknown>()
  /** How many pages of the list are loaded. */
  const pages = ref(0)

  let filter = undefined as Query // the filter that is sent with each request for rows
  let shownFilter = '' // the filter with which the rows on the screen were loaded, as JSON
  let shownUser: unknown // the id of the user for whom the rows on the screen were loaded
  let changeCount = 0
  let removal = Promise.resolve(false)
  const startRequest = trackLatestRequest()
  let isLatest = startRequest()
  const userLoad = reloadAfterLogin(() => reload())
  const send = reloadAfterChanges(hasChanged => reload(filter, hasChanged))

  const keyOf = (row: Row) => (key ? String(key(row)) : toRaw(row))
  const hasKeyOf = (row: Row) => (other: Row) => keyOf(other) === keyOf(row)
  const currentQuery = () => query?.() as Query
  const asText = (value: Query) => JSON.stringify([value])

  /** Whether the rows on the screen must be removed before new ones are loaded, because they belong to another filter. */
  const areOutdated = (wanted: Query) => asText(wanted) !== shownFilter
  function clear() {
    rows.value = []
    total.value = '–'
  }
  /** Requests a page. If the request fails, this returns the error instead of throwing it, so that `show` can handle all failures. */
  const request = (page: number) =>
    (async () => send(() => load(page, limit, filter)))().catch((error: unknown) => {
      reportFault(error)
      return { error }
    })

  async function loadNextPage(): Promise<LoadResult> {
    const isWanted = isLatest
    const changesBefore = changeCount
    userLoad.started()
    state.value = 'loading'
    const answer = await request(pages.value + 1)
    if (!isWanted()) return
    if (changesBefore !== changeCount) return loadNextPage() // the rows have changed meanwhile, so the answer may be outdated
    return show([answer])
  }

  function loadFirstPage(wanted: Query) {
    isLatest = startRequest()
    pages.value = 0
    filter = wanted
    if (areOutdated(filter)) clear()
    return loadNextPage()
  }

  /**
   * Loads all pages on the screen again and replaces their rows at once. If one answer is lost, its page is requested once more, because the
   * reload needs all pages. `hasChanged` means that the rows have certainly changed on the platform. If they can't be loaded then, the old
   * rows are removed from the screen.
   */
  async function reload(wanted = currentQuery(), hasChanged = false): Promise<LoadResult> {
    if (!rows.value.length || areOutdated(wanted)) return loadFirstPage(wanted)
    isLatest = startRequest()
    const isWanted = isLatest
    const changesBefore = changeCount
    filter = wanted
    if (state.value === 'failed') state.value = 'loading'
    userLoad.started()
    const count = Math.max(1, pages.value, Math.ceil(rows.value.length / (limit || Infinity)))
    async function requestAgain(page: number) {
      const answer = await request(page)
      return 'error' in answer && answer.error instanceof Error && isWanted() ? request(page) : answer
    }
    const answers = await Promise.all(Array.from({ length: count }, (_, index) => requestAgain(index + 1)))
    if (!isWanted()) return
    if (changesBefore !== changeCount || pages.value > count) return reload(wanted, hasChanged)
    isLatest = startRequest() // a further page may still be loading; its answer is ignored, because its page number was counted before the reload
    pages.value = 0
    const result = show(answers)
    if (hasChanged && result?.code !== 200) clear()
    return result
  }

  /** Adds new pages to the rows on the screen. After a reload, the new pages replace the old rows. */
  function show(answers: Awaited<ReturnType<typeof request>>[]): LoadResult {
    const { userId } = storedUser()
    const results: PageResult<Row>[] = []
    for (const answer of answers) {
      if ('error' in answer || answer.code !== 200) {
        userLoad.failed()
        if (!pages.value && userId !== shownUser) clear()
        failure.value = 'error' in answer ? answer.error : answer
        state.value = 'failed'
        return 'error' in answer ? undefined : answer
      }
      results.push(answer.data ?? { data: [], total: 0 }) // some endpoints answer null for an empty list
    }
    shownFilter = asText(filter)
    shownUser = userId
    const all = [...(pages.value ? rows.value : []), ...results.flatMap(({ data }) => data ?? [])]
    rows.value = [...new Map(all.map(row => [keyOf(row), row])).values()]
    pages.value += results.length

    const count = results[0]!.total
    total.value = count ?? rows.value.length
    // some endpoints send no total: their list ends with a page that is not full
    const lastPageSize = last(results)!.data?.length ?? 0
    const received = limit ? pages.value * limit : rows.value.length
    state.value = lastPageSize < (limit || 1) || received >= (count ?? Infinity) ? 'ended' : 'ready'
    return { code: 200 }
  }

  /**
   * To be called right after a request of the user, when the rows show its result already. Otherwise, the list would load again by itself,
   * and for example an item that the user has just removed from his collection would disappear.
   */
  const keepRows = () => send(() => {})

  /**
   * Removes a row from the list, or all rows for which a function returns true. On the platform, the rows after them move up, so the last
   * page has to be loaded again.
   */
  function drop(gone: Row | ((row: Row) => boolean)) {
    const isGone = typeof gone === 'function' ? (gone as (row: Row) => boolean) : hasKeyOf(gone)
    const left = rows.value.filter(row => !isGone(row))
    const dropped = rows.value.length - left.length
    if (!dropped) return
    changeCount++
    screenChangeCount.value++ // makes the page ignore a tap that was meant for the removed row, and would hit the next one
    rows.value = left
    if (total.value !== '–') total.value -= dropped
    pages.value = Math.min(pages.value, limit ? Math.floor(left.length / limit) : Math.max(0, pages.value - 1))
    if (left.length) keepRows()
  }

  /** Asks the user, deletes the row on the platform and takes it out of the list. Returns whether it was deleted. Several deletions run one after the other. */
  async function remove(row: Row, question: Question | string, send: () => Promise<ApiResponse>, success = '删除成功') {
    const isThere = () => rows.value.some(hasKeyOf(row))
    const wasThere = isThere()
    if (!(await confirm(question))) return false
    return (removal = removal.catch(ignoreFailure).then(async () => {
      if (wasThere && !isThere()) return false // the user has deleted this row a second time, before the platform had answered
      const pagesBefore = pages.value
      try {
        await accepted(send())
      } catch (error) {
        tellUser(error)
        await reload(filter) // if only the answer was lost, the platform has deleted the row
        return false
      }
      const hasGrown = pages.value > pagesBefore
      drop(row)
      // If another page was loaded during the deletion, a row before that page may be missing. So the list loads again.
      if (hasGrown) void reload(filter)
      toast(success)
      return true
    }))
  }

  return {
    rows,
    total,
    state,
    /** Why the list couldn't be loaded: the platform's answer, or the error of a lost connection. */
    failure,
    pages,
    /**
     * Loads the rows on the screen again. They stay until the new ones are loaded. If the filter has changed, they disappear at once, and the
     * list begins with its first page. With 'top', only the first page loads again, because the user is at the top of the list.
     */
    reload: (from?: unknown) => {
      const query = currentQuery()
      return from === 'top' ? loadFirstPage(query) : reload(query, send.hasChanged())
    },
    /** Does the same, but always with the filter of the rows on the screen: a word that the user is still typing isn't used yet. */
    reloadShown: () => reload(filter, send.hasChanged()),
    /** Loads the next page of the list, or tries again to load the page that failed. */
    async more() {
      const hasFailed = state.value === 'failed'
      if (hasFailed && !pages.value) await reload(filter)
      else if (state.value === 'ready' || hasFailed) await loadNextPage()
      if (hasFailed && state.value !== 'failed') reloadLostParts() // the platform answers again
    },
    drop,
    keepRows,
    /**
     * To be called when the page itself changes the rows, for example because a message has arrived. If rows are loading, they are requested
     * again, because the answer may not contain the change.
     */
    noteChange: () => void changeCount++,
    remove,
  }
}

type WholeList<Row> = ReturnType<typeof usePagedList<Row>>
/** The part of a paged list that the component `PagedList` uses. Other functions, such as `useRecommendations`, return it, too. */
export type PagedRows<Row> = Pick<WholeList<Row>, 'rows' | 'state' | 'more'> & {
  reload: (from?: 'top') => Promise<unknown>
} & Partial<Pick<WholeList<Row>, 'failure' | 'pages' | 'reloadShown'>>
