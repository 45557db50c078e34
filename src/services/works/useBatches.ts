import { ref, shallowRef, type Ref } from 'vue'
import { reloadAfterLogin } from '@/services/session/signals'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'

interface Options<Row> {
  /** Requests the next batch of recommendations. `isFirst` tells the platform to start over. */
  fetch: (isFirst: boolean) => Promise<ApiResponse<Row[] | null>>
  key: (row: Row) => string | number
  /** Whether the next batch is loaded in advance, so that the user doesn't have to wait at the end of the list. */
  ahead?: boolean
}

/** The list ends after this number of answers in a row without a new recommendation. */
const MOST_TRIES = 2

/**
 * A list of recommendations. The platform selects them, so there are no pages and no total. A row that comes twice is shown once. The list
 * loads again by itself when a visitor signs in. The component `PagedList` can show it, as it shows the lists of `usePagedList`.
 */
export function useRecommendations<Row>({ fetch, key, ahead = true }: Options<Row>) {
  const rows = ref([]) as Ref<Row[]>
  const state = ref<'loading' | 'ready' | 'failed' | 'ended'>('loading')
  const failure = shallowRef<unknown>()

  let reserve: Row[] = [] // the next batch, which is loaded but not shown yet
  let isLoading = false
  let isWaiting = true // the user has reached the end of the list and waits for the batch that is loading
  let isFirst = true
  let isOutdated = false // whether the next batch replaces the rows on the screen, instead of being added to them
  let hasEnded = false
  const startList = trackLatestRequest()
  let isLatest = startList()
  const userLoad = reloadAfterLogin(() => void reload())

  function show(batch: Row[]) {
    rows.value = isOutdated ? batch : [...rows.value, ...batch]
    isOutdated = false
  }

  /** Returns recommendations that are not on the screen yet. Returns an empty list when there are no more. */
  async function findNew(isWanted: () => boolean) {
    for (let tries = 0; tries < MOST_TRIES; tries++) {
      const found = await accepted(fetch(isFirst))
      if (isWanted()) isFirst = false
      const newRows = new Map((found ?? []).map(row => [String(key(row)), row]))
      if (!isOutdated) for (const row of rows.value) newRows.delete(String(key(row)))
      if (newRows.size) return [...newRows.values()]
    }
    return []
  }

  async function loadBatch(): Promise<void> {
    const isWanted = isLatest
    isLoading = true
    userLoad.started()
    const batch = await findNew(isWanted).catch((error: unknown) => void (failure.value = error))
    if (!isWanted()) return
    isLoading = false
    if (isOutdated && batch?.length === 0) show([])
    if (!batch) {
      userLoad.failed()
      if (isWaiting) state.value = 'failed'
      return
    }
    hasEnded = !batch.length
    if (hasEnded) state.value = 'ended'
    else if (isWaiting || rows.value.length < 2) {
      show(batch)
      isWaiting = false
      state.value = 'ready'
      if (ahead) await loadBatch()
    } else reserve = batch
  }

  async function reload() {
    isLatest = startList()
    reserve = []
    isFirst = isOutdated = isWaiting = true
    hasEnded = false
    state.value = 'loading'
    await loadBatch()
  }

  return {
    rows,
    state,
    failure,
    /** Loads the recommendations from the beginning. The old rows stay on the screen until the new ones have arrived. */
    reload,
    /** Shows the next batch of recommendations and loads another one. To be called when the user reaches the end of the list. */
    async more() {
      if (hasEnded) return
      if (reserve.length) {
        show(reserve)
        reserve = []
      } else {
        isWaiting = true
        state.value = 'loading'
      }
      if (!isLoading) await loadBatch()
    },
  }
}
