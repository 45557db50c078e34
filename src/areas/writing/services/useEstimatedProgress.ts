import { onUnmounted, ref } from 'vue'

/**
 * A progress bar for jobs that don't report their progress. In each step it grows by up to `step` percent, until it has reached `below`.
 */
export function useEstimatedProgress({ every = 700, step = 8, below = 70 } = {}) {
  const value = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  /** Moves the progress bar by one step. Jobs that request their state regularly call `grow` after each answer; the others use `start`. */
  function grow() {
    if (value.value < below) value.value += 1 + Math.floor(Math.random() * step)
    else stop()
  }
  function start(period = every) {
    end()
    timer = setInterval(grow, period)
  }
  function end() {
    stop()
    value.value = 0
  }
  onUnmounted(stop)
  return { value, start, grow, end }
}
