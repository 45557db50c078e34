import { ref, type Ref } from 'vue'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { confirm, type Question } from '@/utils/pages/confirm'
import { useBusy } from '@/utils/state/useBusy'

interface Options<Row, Query> {
  /** Asks for one page, counted from 1. */
  load: (page: number, limit: number, query: Query) => Promise<ApiResponse<PageResult<Row> | null>>
  /** The filter; read at each `reload`, so that further pages repeat the one of the first. */
  query?: () => Query
  key: (row: Row) => string | number
  /** Rows a page; 0 where the platform sets it. */
  limit?: number
}

/** A list that grows as one scrolls. One load at a time; answers to an outdated filter are dropped; rows are unique by key. */
export function usePagedList<Row, Query = void>({ load, query, key, limit = 10 }: Options<Row, Query>) {
  const rows = ref([]) as Ref<Row[]>
  const total = ref(0)
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  let asked = undefined as Query
  let shown = '' // the filter of the rows that are there, and their reader
  let loaded = 0 // pages
  let turn = 0
  const removing = useBusy()

  async function next() {
    const mine = turn
    state.value = 'loading'
    const answer = await load(loaded + 1, limit, asked).catch(() => undefined)
    if (mine === turn) take([answer])
  }

  /** Adds what further pages answered; after a reload they replace the rows. */
  function take(answers: (ApiResponse<PageResult<Row> | null> | undefined)[]) {
    const filter = JSON.stringify([asked, storedUser().userId])
    if (answers.some(answer => answer?.code !== 200)) {
      if (!loaded && filter !== shown) rows.value = []
      return void (state.value = 'failed')
    }
    shown = filter
    const pages = answers.map(answer => answer!.data ?? { data: [], total: 0 }) // some lists answer null when they are empty
    const added = pages.flatMap(({ data }) => data ?? [])
    rows.value = [...new Map([...(loaded ? rows.value : []), ...added].map(row => [String(key(row)), row])).values()]
    total.value = pages[0]!.total ?? rows.value.length
    loaded += pages.length
    const last = pages.at(-1)!.data?.length ?? 0 // some lists do not count: a short page ends them
    const received = limit ? loaded * limit : rows.value.length
    state.value = last < (limit || 1) || received >= (pages[0]!.total ?? Infinity) ? 'ended' : 'ready'
  }

  /** Takes a row out, or those that are meant. The rows after them moved up, so the page they are on is asked again. */
  function drop(gone: Row | ((row: Row) => boolean)) {
    const isGone = typeof gone === 'function' ? (gone as (row: Row) => boolean) : isRow(gone)
    rows.value = rows.value.filter(row => !isGone(row))
    loaded = Math.min(loaded, Math.floor(rows.value.length / limit))
  }
  const isRow = (one: Row) => (other: Row) => String(key(other)) === String(key(one))

  /** Asks, has the platform delete, takes the row out and says so; true once it is gone. */
  async function remove(row: Row, question: Question | string, send: () => Promise<ApiResponse>, done = '删除成功') {
    if (!(await confirm(question))) return false
    const gone = await removing.run(async () => {
      const answer = await send()
      if (answer.code !== 200) throw answer
      return true
    })
    if (!gone) return false
    drop(row)
    uni.showToast({ title: done, icon: 'none' })
    return true
  }

  return {
    rows,
    total,
    state,
    /** Starts again at the first page, with the filter as it is now; the old rows stay until it is there. */
    reload() {
      turn++
      loaded = 0
      asked = query?.() as Query
      return next()
    },
    /** Reads the loaded pages again, in place: something in them has changed. */
    async refresh() {
      const mine = ++turn
      const pages = Array.from({ length: Math.max(loaded, 1) }, (_, index) => index + 1)
      const answers = await Promise.all(pages.map(page => load(page, limit, asked).catch(() => undefined)))
      if (mine !== turn) return
      loaded = 0
      take(answers)
    },
    /** The next page, or the failed one again. */
    async more() {
      if (state.value === 'ready' || state.value === 'failed') await next()
    },
    drop,
    remove,
  }
}
export type PagedRows<Row> = Pick<ReturnType<typeof usePagedList<Row>>, 'rows' | 'state' | 'reload' | 'more'>
