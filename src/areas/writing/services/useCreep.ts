import { onUnmounted, ref } from 'vue'

/** The bar of a job that tells no progress of its own: it creeps on by up to `step` and rests once it has reached `below`. */
export function useCreep({ every = 700, step = 8, below = 70 } = {}) {
  const value = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  /** Moves the bar by one step, for jobs that call it after each answer. */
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
