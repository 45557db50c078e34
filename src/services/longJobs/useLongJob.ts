import { onHide, onShow } from '@dcloudio/uni-app'
import { onMounted, ref, watch } from 'vue'
import { onLogin } from '@/services/session/signals'
import { confirm } from '@/utils/pages/confirm'
import { tellUser } from '@/utils/state/toast'
import type { LongJob } from './createLongJob'

/** After this time in ms, the user is asked whether he wants to go on waiting. */
const LONG_WAIT = 300_000
const QUESTION = { title: '提示', confirmTxt: '继续等待' }

/**
 * Shows a long job on the page of its tool, also when it was started at an earlier visit.
 * @param onEnd Called once when the job has ended and the page is on the screen. Without a result the job has failed, and the user has
 * already read the reason.
 */
export function useLongJob<Job, Result>(
  { title, run, isRunning, resume, begin }: LongJob<Job, Result>,
  onEnd: (result: Result | undefined, job: Job) => unknown,
) {
  const isShown = ref(false)
  // The runtime calls the function of `onShow` at once when the page is already visible. Before the component is mounted, that would be too
  // early for the watchers below: they would not notice a job that has ended or is running since an earlier visit.
  onMounted(() =>
    onShow(() => {
      isShown.value = true
    }),
  )
  onHide(() => {
    isShown.value = false
  })
  resume()
  onLogin(resume)

  watch(
    () => isShown.value && run.value?.end,
    end => {
      if (!end) return
      const { job, forget } = run.value!
      forget()
      if ('failure' in end) tellUser(end.failure)
      onEnd(end.result, job!)
    },
  )
  watch(
    () => isShown.value && isRunning.value,
    (isWaiting, _, onCleanup) => {
      if (!isWaiting) return
      let isOver = false
      let timer = setTimeout(ask, LONG_WAIT)
      onCleanup(() => {
        isOver = true
        clearTimeout(timer)
      })
      async function ask() {
        const goesOn = await confirm({ ...QUESTION, message: `${title}还没有结果，是否继续等待？` })
        if (isOver) return
        if (goesOn) timer = setTimeout(ask, LONG_WAIT)
        else run.value!.release()
      }
    },
  )
  return { isRunning, run, begin }
}
