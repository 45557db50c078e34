import { ref, shallowRef, type Ref } from 'vue'
import { forEachUser } from '@/services/session/signals'
import type { ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

interface Options<Row> {
  /** Asks for the next batch; there are no pages. `begins`: it is the first. */
  fetch: (begins: boolean) => Promise<ApiResponse<Row[] | null>>
  key: (row: Row) => string | number
  /** Keeps a batch in reserve, so that the end of the list is never waited for. */
  ahead?: boolean
}

/** A list of recommendations. One call at a time; rows are unique by key; it ends after two answers without new rows. Once asked for, it loads again for another user and after a login. It can take the place of a `usePagedList`. */
export function useBatches<Row>({ fetch, key, ahead = true }: Options<Row>) {
  const rows = ref([]) as Ref<Row[]>
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  /** The answer that refused, or what the call ended with. */
  const failure = shallowRef<unknown>()
  let reserve: Row[] = []
  /** Somebody waits for the batch that is on its way. */
  let wanted = true
  let asking = false
  let over = false
  /** The rows that are there are to be replaced. */
  let outdated = false
  let begins = true
  let turn = 0
  let reader: unknown // whose rows they are
  const told = forEachUser(() => {
    if (reader) rows.value = []
    void reload()
  })

  const show = (found: Row[]) => {
    rows.value = outdated ? found : [...rows.value, ...found]
    outdated = false
    reader = storedUser().userId
  }
  async function find(mine: number) {
    for (let tries = 0; tries < 2; tries++) {
      const answer = await fetch(begins)
      if (answer.code !== 200) throw answer
      if (mine === turn) begins = false
      const known = outdated ? [] : rows.value.map(row => String(key(row)))
      const found = new Map((answer.data ?? []).map(row => [String(key(row)), row]))
      for (const id of known) found.delete(id)
      if (found.size) return [...found.values()]
    }
    return []
  }

  async function ask(): Promise<void> {
    const mine = turn
    asking = true
    told()
    const found = await find(mine).catch((reason: unknown) => void (failure.value = reason))
    if (mine !== turn) return
    asking = false
    if (outdated && !found?.length) show([])
    if (!found) {
      told(false)
      if (wanted) state.value = 'failed'
      return
    }
    over = !found.length
    if (over) state.value = 'ended'
    else if (wanted || rows.value.length < 2) {
      show(found)
      wanted = false
      state.value = 'ready'
      if (ahead) await ask()
    } else reserve = found
  }

  async function reload() {
    turn++
    reserve = []
    begins = outdated = wanted = true
    over = false
    state.value = 'loading'
    await ask()
  }

  return {
    rows,
    state,
    failure,
    /** Starts anew; the old rows stay until there are others. */
    reload,
    /** The end of the list is near: the reserve comes in, and another batch takes its place. */
    async more() {
      if (over) return
      if (reserve.length) {
        show(reserve)
        reserve = []
      } else {
        wanted = true
        state.value = 'loading'
      }
      if (!asking) await ask()
    },
  }
}
