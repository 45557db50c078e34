import { debounce as debounced, delay, throttle as throttled } from 'es-toolkit'

export const sleep = delay

/** Runs at the first call and drops the calls within the wait. */
export const throttle = <Args extends unknown[]>(run: (...args: Args) => void, wait: number) =>
  throttled(run, wait, { edges: ['leading'] })

/** Runs once after a burst of calls, with the last arguments. */
export const debounce = <Args extends unknown[]>(run: (...args: Args) => void, wait = 300) => debounced(run, wait)

/** Runs at the first call and, with the last arguments, once more at the end of the wait. */
export const throttleBoth = <Args extends unknown[]>(
  run: (...args: Args) => void,
  wait: number,
  { leading = true, trailing = true } = {},
) =>
  throttled(run, wait, {
    edges: [...(leading ? ['leading' as const] : []), ...(trailing ? ['trailing' as const] : [])],
  })
