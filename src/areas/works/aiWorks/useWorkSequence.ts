import { ref, shallowRef, watch } from 'vue'
import { reloadAfterLogin } from '@/services/session/signals'
import type { FeedWork } from '@/services/works/feedWork'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import type { SequenceSide, WorkSequence } from './workSequences'

/**
 * Lets a watcher run after the feed has updated. When a work is added above, the feed corrects `current`. A watcher that runs earlier would
 * use the wrong work.
 */
const afterFeed = { flush: 'post' } as const

/**
 * Loads the works of a sequence one by one, as the user swipes up or down. The works before and after the one on the screen are loaded in
 * advance. When a visitor signs in, the works are loaded again. Components can use the result like that of `usePagedList`.
 */
export function useWorkSequence(trail: WorkSequence) {
  const rows = ref<FeedWork[]>([])
  const current = ref(0)
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  /** The sides, above or below, on which there are no more works to load. */
  const endedSides = ref<SequenceSide[]>([])
  let loadingSides: SequenceSide[] = []
  const startList = trackLatestRequest()
  let isLatest = startList()
  /** Why the works can't be loaded: the platform's refusal, or the error of a lost connection. */
  const failure = shallowRef<unknown>()
  const userLoad = reloadAfterLogin(() => reload())

  async function extend(side: SequenceSide) {
    if (!rows.value.length || loadingSides.includes(side) || endedSides.value.includes(side)) return
    const isWanted = isLatest
    loadingSides.push(side)
    try {
      let work: FeedWork | undefined
      do work = await trail.next(side)
      while (work && rows.value.some(({ id }) => sameId(id, work!.id)))
      if (!isWanted()) return
      if (!work) endedSides.value.push(side)
      else rows.value = side < 0 ? [work, ...rows.value] : [...rows.value, work]
    } catch (failure) {
      ignoreFailure(failure) // no message is needed: the request is repeated the next time the user touches the works
    }
    if (isWanted()) loadingSides = loadingSides.filter(other => other !== side)
  }
  /** Loads the works above and below the one on the screen, unless they are loaded already. */
  function reach() {
    if (!current.value) extend(-1)
    if (current.value >= rows.value.length - 1) extend(1)
  }

  /** Loads the works again, beginning with the one on the screen. */
  async function reload() {
    isLatest = startList()
    const isWanted = isLatest
    userLoad.started()
    loadingSides = []
    endedSides.value = []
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
      if (rows.value.length) tellUser(reason)
      state.value = rows.value.length ? 'ready' : 'failed'
    }
  }

  let hasMoved = false
  watch(
    () => rows.value[current.value]?.id,
    (id, before) => {
      hasMoved = before !== undefined
      if (id === undefined && state.value === 'ready') state.value = endedSides.value.length > 1 ? 'ended' : 'failed'
      reach()
    },
    afterFeed,
  )
  watch(
    () => endedSides.value.find(side => current.value === (side < 0 ? 0 : rows.value.length - 1)),
    side => {
      const text = side && hasMoved && trail.end(side)
      if (text) tellUser(text)
    },
    afterFeed,
  )
  return { rows, state, failure, current, reload, more: async () => (rows.value.length ? reach() : reload()), reach }
}
