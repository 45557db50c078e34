import { ref, watch } from 'vue'

interface Steps {
  /** The time between two steps in ms. */
  every?: number
  /** Each step adds up to this many percent, until the progress has reached `below`. */
  step?: number
  below?: number
}

/** The progress in percent of a job that doesn't report it. It grows while `isRunning`, and begins again at 0 with the next job. */
export function useEstimatedProgress(isRunning: () => unknown, steps: Steps = {}) {
  const progress = ref(0)
  watch(
    () => !!isRunning(),
    (running, _, onCleanup) => {
      progress.value = 0
      if (!running) return
      const { every = 700, step = 8, below = 70 } = steps
      const timer = setInterval(() => {
        if (progress.value < below) progress.value += 1 + Math.floor(Math.random() * step)
      }, every)
      onCleanup(() => clearInterval(timer))
    },
    { immediate: true },
  )
  return progress
}
