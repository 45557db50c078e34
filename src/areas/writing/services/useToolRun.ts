import { computed, onUnmounted, reactive, watch } from 'vue'
import { usePageUserId } from '@/services/session/signals'

interface Run {
  running: boolean
  result?: unknown
}
/**
 * The running and finished runs of paid tools, by tool and user. They are stored outside the pages, so that a run goes on when its page is
 * closed.
 */
const runs = reactive(new Map<string, Run>())
const keyOf = (tool: string, user?: string | number) => `${tool}/${user ?? ''}`
export const hasStoredToolRun = (tool: string, user?: string | number) => runs.has(keyOf(tool, user))

/**
 * Runs a paid tool and keeps its result. When the user leaves the page, the run goes on, and he finds the result when he comes back. A
 * result that he has seen is deleted when the page closes.
 */
export function useToolRun<Result>(tool: string) {
  const owner = usePageUserId()
  const key = computed(() => keyOf(tool, owner.value))
  const last = computed(() => runs.get(key.value))

  async function begin(work: () => Promise<Result | undefined>) {
    const runKey = key.value
    if (runs.get(runKey)?.running) throw new Error('正在分析，请稍候')
    runs.set(runKey, { running: true })
    let result: Result | undefined
    try {
      result = await work()
    } finally {
      if (result === undefined) runs.delete(runKey)
      else runs.set(runKey, { running: false, result })
    }
  }
  /** The time from which the result counts as seen by the user: a second after it has appeared. */
  let seenFrom = Infinity
  watch(last, run => (seenFrom = run?.running === false ? Date.now() + 1000 : Infinity), { immediate: true })
  // Deletes a result that the user has seen. A result that arrives while the page is closing stays for his next visit.
  onUnmounted(() => {
    if (Date.now() > seenFrom) runs.delete(key.value)
  })
  return reactive({
    running: computed(() => !!last.value?.running),
    result: computed(() => last.value?.result as Result | undefined),
    /** Whether the result has only just appeared, so that the user can't have read it yet. */
    isNew: () => last.value?.running === false && Date.now() < seenFrom,
    begin,
  })
}
