import { ref, type Ref } from 'vue'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { forEachUser } from '@/services/session/signals'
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

/**
 * A list that grows as one scrolls. One load at a time; answers to an outdated filter are dropped; rows are unique by key.
 * Once asked for, it loads again for another user and after a login.
 */
export function usePagedList<Row, Query = void>({ load, query, key, limit = 10 }: Options<Row, Query>) {
  const rows = ref([]) as Ref<Row[]>
  const total = ref(0)
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  let asked = undefined as Query
  let shown = '' // the filter of the rows that are there
  let reader: unknown // and whose they are
  let loaded = 0 // pages
  let turn = 0
  const removing = useBusy()
  const told = forEachUser(() => (isOther(query?.() as Query) ? reload() : refresh()))

  /** Rows of another filter or user are not those that are asked for; a visitor's stay until his own come. */
  function isOther(now: Query) {
    const { userId } = storedUser()
    return filterOf(now) !== shown || !!(reader && userId && reader !== userId)
  }
  const filterOf = (value: Query) => JSON.stringify([value])
  const ask = (page: number) => (async () => load(page, limit, asked))().catch(() => undefined)

  async function next() {
    const mine = turn
    told()
    state.value = 'loading'
    const answer = await ask(loaded + 1)
    if (mine === turn) take([answer])
  }
  function reload() {
    turn++
    loaded = 0
    asked = query?.() as Query
    if (isOther(asked)) rows.value = []
    return next()
  }
  /** `changed`: rows that fail to come again no longer hold. */
  async function refresh(changed = false) {
    if (!rows.value.length) return reload()
    const mine = ++turn
    told()
    const pages = Math.max(loaded, limit ? Math.ceil(rows.value.length / limit) : 1)
    const answers = await Promise.all(Array.from({ length: pages }, (_, index) => ask(index + 1)))
    if (mine !== turn) return
    loaded = 0
    take(answers)
    if (changed && state.value === 'failed') rows.value = []
  }

  /** Adds what further pages answered; after a reload they replace the rows. */
  function take(answers: (ApiResponse<PageResult<Row> | null> | undefined)[]) {
    const { userId } = storedUser()
    if (answers.some(answer => answer?.code !== 200)) {
      told(false)
      if (!loaded && userId !== reader) rows.value = []
      return void (state.value = 'failed')
    }
    shown = filterOf(asked)
    reader = userId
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
    /** Starts again at the first page, with the filter as it is now. Rows of the same filter stay until it is there; those of another go at once. */
    reload,
    /** Reads the loaded pages again, in place. */
    refresh: () => refresh(),
    /** The same after a change that was accepted, or may have been: what was there is not offered again, also when the new rows fail to come. */
    renew: () => refresh(true),
    /** The next page, or the failed one again. */
    async more() {
      if (state.value === 'ready' || state.value === 'failed') await next()
    },
    drop,
    remove,
  }
}
export type PagedRows<Row> = Pick<ReturnType<typeof usePagedList<Row>>, 'rows' | 'state' | 'reload' | 'more'>
