import type { ApiResponse } from '@/utils/calls/request'
import { useCredits } from './useCredits'

/** Pays with points once: after a lost answer the balance tells whether they were taken. `use` names what they are for, and whose they are. */
export function usePointsPayment() {
  const { points, refresh } = useCredits()
  let unsure: { use: string; points: number } | undefined

  /** Whether a payment without an answer has taken the points all the same. */
  async function taken(use: string) {
    await refresh()
    return unsure?.use === use && points.value! < unsure.points
  }
  /** Ends when it is paid; rejects with the refusal. */
  return async (use: string, send: () => Promise<ApiResponse>) => {
    if (!(await taken(use))) {
      // without the balance a lost answer could not be told from a refusal
      if (points.value === undefined) throw new Error('支付失败，请重试')
      const before = { use, points: points.value }
      const answer = await send().catch(() => undefined)
      unsure = answer ? undefined : before
      const paid = answer ? answer.code === 200 : await taken(use)
      if (!paid) throw answer ?? new Error('支付失败，请重试')
    }
    unsure = undefined
  }
}
