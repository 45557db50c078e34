import { sameId } from '@/utils/text/id'
import { ignoreFailure } from './reportFault'
import type { ApiResponse } from './request'
import { storedUser } from './token'

export interface PolledJob<Data> {
  /** Requests the state of the job. Send this request with `inBackground`. */
  ask: () => Promise<ApiResponse<Data>>
  /** The time between two requests in ms. It grows by 1% after each request, so that a job that never ends causes few requests. */
  every: number
  /** The time before the first request in ms. */
  first?: number
  isRunning: (answer: ApiResponse<Data>) => boolean
}

/**
 * Requests the state of a backend job again and again, also after a lost answer. `end` resolves with the first answer for which `isRunning`
 * returns false, or with undefined after `stop`. When the user's login ends, the requests pause until he has signed in again.
 */
export function pollJob<Data>({ ask, every, first = every, isRunning }: PolledJob<Data>) {
  const { userId: owner } = storedUser()
  let isStopped = false
  let timer = setTimeout(requestState, first)
  let finish!: (answer?: ApiResponse<Data>) => void
  const end = new Promise<ApiResponse<Data> | undefined>(resolve => {
    finish = resolve
  })

  async function requestState() {
    const isOwnerSignedIn = owner === undefined || sameId(owner, storedUser().userId)
    const answer = isOwnerSignedIn ? await ask().catch(ignoreFailure) : undefined
    if (isStopped) return
    if (answer && !isRunning(answer)) finish(answer)
    else timer = setTimeout(requestState, (every *= 1.01))
  }
  function stop() {
    isStopped = true
    clearTimeout(timer)
    finish()
  }
  return { end, stop }
}
