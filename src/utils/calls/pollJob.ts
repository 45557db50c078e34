import type { ApiResponse } from './request'
import { getToken } from './token'

interface Job<T> {
  /** One question, sent `silent`. */
  ask: () => Promise<ApiResponse<T>>
  every: number
  /** Until the first question. */
  first?: number
  /** Lost answers in a row before it gives up; a paid job never does: Infinity. */
  patience?: number
  judge: (answer: ApiResponse<T>) => 'running' | 'done' | 'failed'
  onRunning?: (answer: ApiResponse<T>) => void
}
interface End<T> {
  how: 'done' | 'failed' | 'stopped'
  answer?: ApiResponse<T>
}

/** Follows a backend job to its end: the next question comes after the last answer. It stops with the login that started it. */
export function pollJob<T>({ ask, every, first = every, patience = 20, judge, onRunning }: Job<T>) {
  const owner = getToken()
  let over = false
  let lost = 0
  let finish!: (end: End<T>) => void
  let timer = setTimeout(question, first)
  const end = new Promise<End<T>>(resolve => {
    finish = result => {
      over = true
      clearTimeout(timer)
      resolve(result)
    }
  })

  async function question() {
    const answer = getToken() === owner ? await ask().catch(() => undefined) : undefined
    if (over) return
    if (getToken() !== owner) return finish({ how: 'stopped' })
    lost = answer ? 0 : lost + 1
    const withoutAnswer = lost < patience ? 'running' : 'failed'
    const state = answer ? judge(answer) : withoutAnswer
    if (state !== 'running') return finish({ how: state, answer })
    if (answer) onRunning?.(answer)
    timer = setTimeout(question, every)
  }
  return { end, stop: () => finish({ how: 'stopped' }) }
}
