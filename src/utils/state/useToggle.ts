import { sleep } from '@/utils/state/timing'
import { isLost, type ApiResponse } from '@/utils/calls/request'
import { sends } from './useBusy'
import { tell } from './toast'

type ThingId = string | number

/**
 * For likes, subscriptions and collections: one tap sets them, the next one takes them back. Returns a function that sends one such
 * change and tells whether the platform has made it.
 *
 * A thing takes no second tap while the first is being sent, nor within `pause` ms of it: a double tap would undo itself.
 *
 * When an answer is lost, nobody knows how things stand. Then `readState` reads it from the platform and updates the screen, now or before
 * the next tap is sent; it returns true if that tap has nothing left to do.
 */
export function useToggle(pause = 500) {
  const blocked = new Set<ThingId>()
  const unknown = new Set<ThingId>()

  return async (thing: ThingId, send: () => Promise<ApiResponse>, readState?: () => unknown) => {
    async function isDoneAlready() {
      const isDone = await readState?.()
      unknown.delete(thing)
      return isDone === true
    }

    if (blocked.has(thing)) return false
    blocked.add(thing)
    const paused = sleep(pause)
    try {
      if (unknown.has(thing)) {
        const isDone = await isDoneAlready().catch(() => {
          throw '网络错误，请稍后重试'
        })
        if (isDone) {
          blocked.delete(thing)
          return false
        }
      }
      sends.value++
      const answer = await send()
      if (answer.code !== 200) throw answer
      paused.then(() => blocked.delete(thing))
      return true
    } catch (error) {
      blocked.delete(thing)
      tell(error)
      if (isLost(error)) {
        unknown.add(thing)
        isDoneAlready().catch(() => {}) // the next tap tries again
      }
      return false
    }
  }
}
