import { ref, shallowRef, toRaw, type Ref } from 'vue'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { forEachUser } from '@/services/session/signals'
import { storedUser } from '@/utils/calls/token'
import { confirm, type Question } from '@/utils/pages/confirm'
import { tell, toast } from '@/utils/state/useBusy'

interface Options<Row, Query> {
  /** Asks for one page, counted from 1. */
  load: (page: number, limit: number, query: Query) => Promise<ApiResponse<PageResult<Row> | null>>
  /** The filter; read at each `reload`, so that further pages repeat the one of the first. */
  query?: () => Query
  /** The id of a row. Without one every row shows, also beside one that looks the same. */
  key?: (row: Row) => string | number
  /** Rows a page; 0 where the platform sets it. */
  limit?: number
}

/**
 * A list that grows as one scrolls. One load at a time; answers to an outdated filter are dropped; rows are unique by key.
 * Once asked for, it loads again for another user and after a login. `remove` deletes a row after a question, `renew` shows how things stand after a change.
 */
export function usePagedList<Row, Query = void>({ load, query, key, limit = 10 }: Options<Row, Query>) {
  const rows = ref([]) as Ref<Row[]>
  /** As the platform counts them; unknown until it has answered. */
  const total = ref<number | '–'>('–')
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  let asked = undefined as Query
  let shown = '' // the filter of the rows that are there
  let reader: unknown // and whose they are
  const pages = ref(0) // that are there
  const failure = shallowRef<unknown>()
  let turn = 0
  let drops = 0
  let removal = Promise.resolve(false)
  const told = forEachUser(() => refresh(now()))
  const keyOf = (row: Row) => (key ? String(key(row)) : toRaw(row))

  const now = () => query?.() as Query

  /** Whether the rows on screen belong to another filter or another user. A visitor's rows stay after his login until his own are there. */
  function isOther(filter: Query) {
    const { userId } = storedUser()
    return filterOf(filter) !== shown || !!(reader && userId && reader !== userId)
  }
  const filterOf = (value: Query) => JSON.stringify([value])
  const ask = (page: number) => (async () => load(page, limit, asked))().catch((lost: unknown) => ({ lost }))
  function clear() {
    rows.value = []
    total.value = '–'
  }

  async function next(): Promise<void> {
    const mine = turn
    const before = drops
    told()
    state.value = 'loading'
    const answer = await ask(pages.value + 1)
    if (mine !== turn) return
    if (before !== drops) return next() // counted with the rows that have gone meanwhile
    take([answer])
  }
  function reload(filter = now()) {
    turn++
    pages.value = 0
    asked = filter
    if (isOther(asked)) clear()
    return next()
  }
  /** `changed`: the rows are outdated, and go if they cannot be loaded again. */
  async function refresh(filter: Query, changed = false): Promise<void> {
    if (!rows.value.length || isOther(filter)) return reload(filter)
    const mine = ++turn
    const before = drops
    told()
    const seen = Math.max(pages.value, limit ? Math.ceil(rows.value.length / limit) : 1)
    const answers = await Promise.all(Array.from({ length: seen }, (_, index) => ask(index + 1)))
    if (mine !== turn) return
    if (before !== drops || pages.value > seen) return refresh(filter, changed)
    turn++ // a page that is still on its way was counted with the former rows
    pages.value = 0
    take(answers)
    if (changed && state.value === 'failed') clear()
  }

  /** Adds what further pages answered; after a reload they replace the rows. */
  function take(answers: Awaited<ReturnType<typeof ask>>[]) {
    const { userId } = storedUser()
    const found: PageResult<Row>[] = []
    for (const answer of answers) {
      if ('lost' in answer || answer.code !== 200) {
        told(false)
        if (!pages.value && userId !== reader) clear()
        failure.value = 'lost' in answer ? answer.lost : answer
        return void (state.value = 'failed')
      }
      found.push(answer.data ?? { data: [], total: 0 }) // some lists answer null when they are empty
    }
    shown = filterOf(asked)
    reader = userId
    const added = found.flatMap(({ data }) => data ?? [])
    rows.value = [...new Map([...(pages.value ? rows.value : []), ...added].map(row => [keyOf(row), row])).values()]
    const all = found[0]!.total
    total.value = all ?? rows.value.length
    pages.value += found.length
    const last = found.at(-1)!.data?.length ?? 0 // some lists do not count: a short page ends them
    const received = limit ? pages.value * limit : rows.value.length
    state.value = last < (limit || 1) || received >= (all ?? Infinity) ? 'ended' : 'ready'
  }

  /** Takes out a row, or all that pass a test. On the platform the rows after them have moved up a place, so that their page is asked for again. */
  function drop(gone: Row | ((row: Row) => boolean)) {
    const isGone = typeof gone === 'function' ? (gone as (row: Row) => boolean) : isRow(gone)
    const left = rows.value.filter(row => !isGone(row))
    const dropped = rows.value.length - left.length
    if (!dropped) return
    drops++
    rows.value = left
    if (total.value !== '–') total.value -= dropped
    pages.value = Math.min(pages.value, limit ? Math.floor(left.length / limit) : pages.value - 1)
  }
  const isRow = (one: Row) => (other: Row) => keyOf(other) === keyOf(one)

  /** Asks, has the platform delete, takes the row out and says so; true once it is gone. What is confirmed meanwhile goes next. */
  async function remove(row: Row, question: Question | string, send: () => Promise<ApiResponse>, done = '删除成功') {
    const isThere = () => rows.value.some(isRow(row))
    const wasThere = isThere()
    if (!(await confirm(question))) return false
    return (removal = removal
      .catch(() => false)
      .then(async () => {
        if (wasThere && !isThere()) return false // confirmed twice
        const seen = pages.value
        try {
          const answer = await send()
          if (answer.code !== 200) throw answer
        } catch (failure) {
          tell(failure)
          await refresh(now(), true) // its answer may have been lost: then the row is gone
          return false
        }
        const grown = pages.value > seen
        drop(row)
        if (grown) void refresh(now()) // a page came that was counted without the row
        toast(done)
        return true
      }))
  }

  return {
    rows,
    total,
    state,
    /** The answer that refused, or what the call ended with. */
    failure,
    pages,
    /** Starts again at the first page, with the filter as it is now. Rows of the same filter stay until it is there; those of another go at once. */
    reload: () => reload(),
    /** Reads the loaded pages again, in place and with the filter that they have: what one has begun to type is none yet. */
    refresh: () => refresh(turn ? asked : now()),
    /** The same after a change that was accepted, or may have been: the former rows go also when the new ones cannot be loaded. */
    renew: () => refresh(now(), true),
    /** The next page, or the failed one again. */
    async more() {
      if (state.value === 'ready' || state.value === 'failed') await next()
    },
    drop,
    remove,
  }
}
type Whole<Row> = ReturnType<typeof usePagedList<Row>>
export type PagedRows<Row> = Pick<Whole<Row>, 'rows' | 'state' | 'reload' | 'more'> &
  Partial<Pick<Whole<Row>, 'refresh' | 'failure' | 'pages'>>
