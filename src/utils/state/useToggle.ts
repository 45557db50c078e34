import { sleep } from '@/utils/state/timing'
import { isLost, type ApiResponse } from '@/utils/calls/request'
import { sends, tell } from './useBusy'

/**
 * For what one tap sets and the next one takes back: likes, subscriptions, collections. Tells whether the platform has done it.
 * `look` shows how it stands when nobody knows. Until it has, the next tap begins with it, and ends there when it gives `true`: what was wanted is done.
 * Each thing takes one tap at a time and, once done, none for `rest` ms from the first, where a double tap would undo itself.
 */
export function useToggle(rest = 500) {
  const resting = new Set<string | number>()
  const unsure = new Set<string | number>()
  return async (thing: string | number, send: () => Promise<ApiResponse>, look?: () => unknown) => {
    if (resting.has(thing)) return false
    resting.add(thing)
    const rested = sleep(rest)
    async function isDone() {
      const done = await look?.()
      unsure.delete(thing)
      return done === true
    }
    try {
      if (unsure.has(thing)) {
        const done = await isDone().catch(() => {
          throw '网络错误，请稍后重试'
        })
        if (done) {
          resting.delete(thing)
          return false
        }
      }
      sends.value++
      const answer = await send()
      if (answer.code !== 200) throw answer
      rested.then(() => resting.delete(thing))
      return true
    } catch (failure) {
      resting.delete(thing)
      tell(failure)
      if (isLost(failure)) {
        unsure.add(thing)
        isDone().catch(() => {})
      }
      return false
    }
  }
}
