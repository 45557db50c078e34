import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import type { TranscriptTask } from '@/api/calls/transcript'
import { pollJob } from '@/utils/calls/pollJob'
import type { ApiResponse } from '@/utils/calls/request'
import { transcriptResults, type TranscriptResultEntry, type TranscriptSource } from './transcript'

/** Reads a transcript each time its room is shown. `ask`: how a task goes on that is still in the making. */
export function useTranscript(load: () => Promise<TranscriptSource>, ask?: () => Promise<ApiResponse<TranscriptTask>>) {
  const source = ref<TranscriptSource>()
  const transformDataList = shallowRef<TranscriptResultEntry[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const taskStatus = computed(() => source.value?.task?.Data?.TaskStatus ?? 'INVALID')
  let turn = 0
  let poll: ReturnType<typeof pollJob> | undefined

  async function reload() {
    const mine = ++turn
    poll?.stop()
    if (!transformDataList.value.length) state.value = 'loading'
    try {
      const found = await load()
      if (mine !== turn) return
      source.value = found
      await read(found.task, mine)
    } catch (reason) {
      if (mine !== turn || transformDataList.value.length) return
      failure.value = reason
      state.value = 'failed'
    }
  }
  async function read(task: TranscriptTask | undefined, mine: number) {
    if (task?.Code && String(task.Code) !== '0') throw new Error(task.Message)
    const entries = task?.Data?.TaskStatus === 'COMPLETED' ? await transcriptResults(task) : []
    if (mine !== turn) return
    transformDataList.value = entries
    state.value = 'ready'
    if (ask && taskStatus.value === 'ONGOING') follow(ask, mine)
  }
  async function follow(question: NonNullable<typeof ask>, mine: number) {
    const job = pollJob({
      ask: question,
      every: 3000,
      patience: Infinity,
      judge: ({ data }) => (!data || data.Data?.TaskStatus === 'ONGOING' ? 'running' : 'done'),
    })
    poll = job
    const { endState: how } = await job.end
    if (how === 'done' && mine === turn) await reload()
  }

  onShow(reload)
  onUnload(() => {
    turn++
    poll?.stop()
  })
  return { source, transformDataList, state, failure, taskStatus, reload }
}
