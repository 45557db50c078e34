import { ref, shallowRef, watch } from 'vue'
import { reloadForEachUser } from '@/services/session/signals'
import type { FeedWork } from '@/services/works/feedWork'
import { latestRequest } from '@/utils/state/latestRequest'
import { tell } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import type { Side, Trail } from './trails'

/** When works come in above, the feed moves `current` along. Whoever watches both waits until that is done. */
const settled = { flush: 'post' } as const

/** The works of a trail that the user has seen, and one more on each side; for another user they are loaded again. The result can take the place of a `usePagedList`. */
export function useTrail(trail: Trail) {
  const rows = ref<FeedWork[]>([])
  const current = ref(0)
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  /** The sides that have no more works. */
  const over = ref<Side[]>([])
  let asking: Side[] = []
  const startList = latestRequest()
  let isLatest = startList()
  /** Why nothing could be loaded. */
  const failure = shallowRef<unknown>()
  const userLoad = reloadForEachUser(() => reload())

  async function extend(side: Side) {
    if (!rows.value.length || asking.includes(side) || over.value.includes(side)) return
    const isWanted = isLatest
    asking.push(side)
    try {
      let work: FeedWork | undefined
      do work = await trail.next(side)
      while (work && rows.value.some(({ id }) => sameId(id, work!.id)))
      if (!isWanted()) return
      if (!work) over.value.push(side)
      else rows.value = side < 0 ? [work, ...rows.value] : [...rows.value, work]
    } catch {
      // the next touch asks again
    }
    if (isWanted()) asking = asking.filter(one => one !== side)
  }
  /** Loads what is missing beside the work on screen. */
  function reach() {
    if (!current.value) extend(-1)
    if (current.value >= rows.value.length - 1) extend(1)
  }

  /** Begins anew at the work on screen. */
  async function reload() {
    isLatest = startList()
    const isWanted = isLatest
    userLoad.started()
    asking = []
    over.value = []
    if (!rows.value.length) state.value = 'loading'
    try {
      const work = await trail.start(rows.value[current.value]?.id)
      if (!isWanted()) return
      rows.value = work ? [work] : []
      current.value = 0
      state.value = work ? 'ready' : 'ended'
      reach()
    } catch (reason) {
      if (!isWanted()) return
      userLoad.failed()
      failure.value = reason
      if (rows.value.length) tell(reason)
      state.value = rows.value.length ? 'ready' : 'failed'
    }
  }

  let moved = false
  watch(
    () => rows.value[current.value]?.id,
    (id, before) => {
      moved = before !== undefined
      if (id === undefined && state.value === 'ready') state.value = over.value.length > 1 ? 'ended' : 'failed'
      reach()
    },
    settled,
  )
  watch(
    () => over.value.find(side => current.value === (side < 0 ? 0 : rows.value.length - 1)),
    side => {
      const text = side && moved && trail.end(side)
      if (text) tell(text)
    },
    settled,
  )
  return { rows, state, failure, current, reload, more: async () => (rows.value.length ? reach() : reload()), reach }
}
