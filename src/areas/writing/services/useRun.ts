import { computed, onUnmounted, reactive, watch } from 'vue'
import { pageOwner } from '@/services/session/signals'

interface Run {
  running: boolean
  result?: unknown
}
/** The runs by tool and user. They live outside the pages, so that a run goes on when its page is closed. */
const runs = reactive(new Map<string, Run>())
const keyOf = (tool: string, user?: string | number) => `${tool}/${user ?? ''}`
export const hasRun = (tool: string, user?: string | number) => runs.has(keyOf(tool, user))

/** One run of a paid tool, and its result. A user who leaves during the wait finds both when he comes back; a result that he has seen is forgotten with the page. */
export function useRun<Result>(tool: string) {
  const owner = pageOwner()
  const key = computed(() => keyOf(tool, owner.value))
  const last = computed(() => runs.get(key.value))

  async function begin(work: () => Promise<Result | undefined>) {
    const mine = key.value
    if (runs.get(mine)?.running) throw new Error('正在分析，请稍候')
    runs.set(mine, { running: true })
    let result: Result | undefined
    try {
      result = await work()
    } finally {
      if (result === undefined) runs.delete(mine)
      else runs.set(mine, { running: false, result })
    }
  }
  let readable = Infinity
  watch(last, run => (readable = run?.running === false ? Date.now() + 1000 : Infinity), { immediate: true })
  // one that comes while the page goes has been seen by nobody
  onUnmounted(() => {
    if (Date.now() > readable) runs.delete(key.value)
  })
  return reactive({
    running: computed(() => !!last.value?.running),
    result: computed(() => last.value?.result as Result | undefined),
    /** Nobody can have read it yet. */
    isNew: () => last.value?.running === false && Date.now() < readable,
    begin,
  })
}
