import { onShow, onUnload } from '@dcloudio/uni-app'
import { computed, ref, shallowRef } from 'vue'
import type { TranscriptTask } from '@/api/calls/transcript'
import { pollJob } from '@/utils/calls/pollJob'
import type { ApiResponse } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { loadTranscriptResults, type TranscriptResultEntry, type RecordingWithTranscript } from './transcript'

/**
 * Loads a transcript each time its page is shown.
 * @param ask Loads the state of a transcript that isn't ready yet. It is called repeatedly until the transcript is ready.
 */
export function useTranscript(
  load: () => Promise<RecordingWithTranscript>,
  ask?: () => Promise<ApiResponse<TranscriptTask>>,
) {
  const source = ref<RecordingWithTranscript>()
  const transformDataList = shallowRef<TranscriptResultEntry[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const failure = shallowRef<unknown>()
  const taskStatus = computed(() => source.value?.task?.Data?.TaskStatus ?? 'INVALID')
  const startRequest = trackLatestRequest()
  let poll: ReturnType<typeof pollJob> | undefined

  async function reload() {
    const isLatest = startRequest()
    poll?.stop()
    if (!transformDataList.value.length) state.value = 'loading'
    try {
      const newSource = await load()
      if (!isLatest()) return
      source.value = newSource
      await showTask(newSource.task, isLatest)
    } catch (reason) {
      if (!isLatest() || transformDataList.value.length) return
      failure.value = reason
      state.value = 'failed'
    }
  }
  async function showTask(task: TranscriptTask | undefined, isLatest: () => boolean) {
    if (task?.Code && String(task.Code) !== '0') throw new Error(task.Message)
    const entries = task?.Data?.TaskStatus === 'COMPLETED' ? await loadTranscriptResults(task) : []
    if (!isLatest()) return
    transformDataList.value = entries
    state.value = 'ready'
    if (ask && taskStatus.value === 'ONGOING') waitForTask(ask, isLatest)
  }
  async function waitForTask(loadTask: NonNullable<typeof ask>, isLatest: () => boolean) {
    const job = pollJob({
      ask: loadTask,
      every: 3000,
      isRunning: ({ data }) => !data || data.Data?.TaskStatus === 'ONGOING',
    })
    poll = job
    if ((await job.end) && isLatest()) await reload()
  }

  onShow(reload)
  onUnload(() => {
    startRequest() // sends no request: this call only makes the app ignore the answers that arrive after the page was closed
    poll?.stop()
  })
  return { source, transformDataList, state, failure, taskStatus, reload }
}
