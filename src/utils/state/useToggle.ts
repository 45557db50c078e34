import { sleep } from '@/utils/state/timing'
import type { ApiResponse } from '@/utils/calls/request'
import { tell } from './useBusy'

/**
 * For what one tap sets and the next one takes back: likes, subscriptions, collections. Tells whether the platform has done it; `lost` runs when nobody knows.
 * Each thing takes one tap at a time and, once done, none for `rest` ms from the first, where a double tap would undo itself.
 */
export function useToggle(rest = 0) {
  const resting = new Set<string | number>()
  return async (thing: string | number, send: () => Promise<ApiResponse>, lost?: () => unknown) => {
    if (resting.has(thing)) return false
    resting.add(thing)
    const rested = sleep(rest)
    try {
      const answer = await send()
      if (answer.code !== 200) throw answer
      rested.then(() => resting.delete(thing))
      return true
    } catch (failure) {
      resting.delete(thing)
      tell(failure)
      if (!(failure as { code?: number }).code) void lost?.()
      return false
    }
  }
}
