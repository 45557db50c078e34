import { sameId } from '@/utils/text/id'
import type { ApiResponse } from './request'
import { storedUser } from './token'

interface Job<T> {
  /** Requests the state of the job. Send this request with `inBackground`. */
  ask: () => Promise<ApiResponse<T>>
  /** The time between two requests in ms. */
  every: number
  /** The time before the first request in ms. */
  first?: number
  /**
   * After this number of requests without an answer in a row, the job counts as failed. Use Infinity for a job that the user has paid for.
   */
  patience?: number
  judge: (answer: ApiResponse<T>) => 'running' | 'done' | 'failed'
  onRunning?: (answer: ApiResponse<T>) => void
}
interface End<T> {
  /** 'stopped' means that the caller has called `stop`. */
  endState: 'done' | 'failed' | 'stopped'
  answer?: ApiResponse<T>
}

/**
 * Requests the state of a backend job again and again, until the job has ended. When the user's login ends, the requests pause until he has
 * signed in again.
 */
export function pollJob<T>({ ask, every, first = every, patience = 20, judge, onRunning }: Job<T>) {
  const { userId: owner } = storedUser()
  const isOwnerSignedIn = () => owner === undefined || sameId(owner, storedUser().userId)
  let hasEnded = false
  let lostAnswers = 0
  let finish!: (end: End<T>) => void
  let timer = setTimeout(requestState, first)
  const end = new Promise<End<T>>(resolve => {
    finish = outcome => {
      hasEnded = true
      clearTimeout(timer)
      resolve(outcome)
    }
  })

  async function requestState() {
    const answer = isOwnerSignedIn() ? await ask().catch(() => undefined) : undefined
    if (hasEnded) return
    if (isOwnerSignedIn()) lostAnswers = answer ? 0 : lostAnswers + 1
    const stateWithoutAnswer = lostAnswers < patience ? 'running' : 'failed'
    const state = answer ? judge(answer) : stateWithoutAnswer
    if (state !== 'running') return finish({ endState: state, answer })
    if (answer) onRunning?.(answer)
    timer = setTimeout(requestState, every)
  }
  return { end, stop: () => finish({ endState: 'stopped' }) }
}
