import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { sleep } from '@/utils/state/timing'
import { accepted, isAnswerLost, type ApiResponse } from '@/utils/calls/request'
import { changeUntilAnswered } from './marks'
import { sentRequestCount } from './useBusy'
import { tellUser } from './toast'

type ThingId = string | number

/**
 * Loads the state of a thing again and shows it. Returns whether the platform has made the change. A function that can't tell returns the
 * platform's answer, or undefined if there was none, as `reload` of `useRecord` and `usePagedList` does.
 */
export type StateReader = () => Promise<boolean | Pick<ApiResponse, 'code'> | undefined>

/**
 * For likes, subscriptions and collections: the first tap sets them, the next one undoes that. Returns a function that sends one such
 * change and returns whether the platform has made it.
 *
 * While a change is being sent, and for `pause` ms after its beginning, other taps on the same thing are ignored: otherwise a double tap
 * would undo itself.
 *
 * When an answer is lost, the app can't know whether the change was made. Then `readState` reads it from the platform and updates the
 * screen, now or before the next tap is sent. If `readState` can't tell whether the change was made, that tap isn't sent: it could undo the
 * change, and the user now sees whether he has to tap again.
 *
 * With `preview`, the user sees the change at once: a row and its changed fields, for example a filled heart. After a failure, they change
 * back.
 */
export function useToggle(pause = 500) {
  const blocked = new Set<ThingId>()
  const unknown = new Set<ThingId>()

  return async <Row extends object>(
    thing: ThingId,
    send: () => Promise<ApiResponse>,
    readState?: StateReader,
    preview?: [row: Row, changes: Partial<Row>],
  ) => {
    async function isDoneAlready() {
      const reading = readState ? await readState() : false
      if (typeof reading !== 'boolean' && reading?.code !== 200) throw new Error('网络错误')
      unknown.delete(thing)
      return reading !== false
    }

    if (blocked.has(thing)) return false
    blocked.add(thing)
    const paused = sleep(pause)
    let undo = () => {}
    try {
      if (unknown.has(thing)) {
        const isDone = await isDoneAlready().catch(failWith('网络错误，请稍后重试'))
        if (isDone) {
          blocked.delete(thing)
          return false
        }
      }
      sentRequestCount.value++
      const sending = send()
      if (preview) undo = changeUntilAnswered(...preview)
      await accepted(sending)
      paused.then(() => blocked.delete(thing))
      return true
    } catch (error) {
      blocked.delete(thing)
      undo()
      tellUser(error)
      if (isAnswerLost(error)) {
        unknown.add(thing)
        isDoneAlready().catch(ignoreFailure) // a failure is ignored here, because the next tap tries again
      }
      return false
    }
  }
}
