import { debounce as debounced, delay } from 'es-toolkit'
import { ignoreFailure } from '@/utils/calls/reportFault'

export const sleep = delay

/**
 * Returns a function that waits until it hasn't been called for `wait` ms, and then runs once with the last arguments. For example, for a
 * search while the user types.
 */
export const debounce = <Args extends unknown[]>(run: (...args: Args) => void, wait = 300) => debounced(run, wait)

/**
 * Calls `tick` every second with the number of seconds that have passed. They are read from the clock, because a phone stops timers while
 * the app is in the background. Returns a function that stops these calls.
 */
export function everySecond(tick: (seconds: number) => void) {
  const startedAt = Date.now()
  const timer = setInterval(() => tick(Math.round((Date.now() - startedAt) / 1000)), 1000)
  return () => clearInterval(timer)
}

/** Tries up to three times, a second apart, until `attempt` returns true. Returns whether it did. */
export async function tryThreeTimes(attempt: () => Promise<boolean>) {
  for (let tries = 0; tries < 3; tries++) {
    if (tries) await sleep(1000)
    if (await attempt().catch(ignoreFailure)) return true
  }
  return false
}

/** The longest wait for an answer, in ms. After that, the request is sent again. */
const LONGEST_WAIT = 8000

/** Repeats a request until it is answered, as long as `isWanted`. Only for requests that do no harm when they arrive twice. */
export async function repeatUntilAnswered<Answer>(send: () => Promise<Answer>, isWanted: () => boolean) {
  while (isWanted()) {
    const answer = await Promise.race([send(), sleep(LONGEST_WAIT)]).catch(
      // With the code 401, the user is signed out, so sending the request again is useless.
      failure => (failure.code === 401 ? failure : ignoreFailure(failure)),
    )
    if (answer) return answer as Answer
    await sleep(1000)
  }
}

/** Returns a function that runs actions one after the other, in the order of its calls. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(action: () => Promise<Result>) => {
    const result = last.then(action)
    last = result.catch(ignoreFailure)
    return result
  }
}
