import dayjs from 'dayjs'
import { creditsRecord } from '@/api/studio/painting'
import { isLost, silent, type ApiResponse } from '@/utils/calls/request'
import { unsettled } from '@/utils/state/unsettled'
import { useCredits } from './useCredits'

/** A payment, with the balance before it and the number of payments that month; `paid` once it has turned out to have arrived. */
interface Sent {
  sentAt: number
  points: number
  payments?: number
  paid?: true
}
const sent = unsettled<Sent>('points')

async function standing(sentAt: number): Promise<Sent | undefined> {
  const month = { year: dayjs(sentAt).year(), month: dayjs(sentAt).month() + 1 }
  const records = creditsRecord({ ...month, type: 1, page: 1, limit: 1 }, silent).catch(() => undefined)
  const [points, answer] = await Promise.all([useCredits().refresh(), records])
  return points === undefined ? undefined : { sentAt, points, payments: answer?.data?.total }
}
async function hasArrived(before: Sent) {
  const now = await standing(before.sentAt)
  const more = (now?.payments ?? NaN) - (before.payments ?? NaN)
  // a balance that has been topped up tells nothing by itself
  if (!now || (now.points > before.points && isNaN(more))) throw new Error('暂时无法确认积分是否已支付，请稍后再试')
  return more > 0 || now.points < before.points
}
/** Comes before whatever else changes the balance: after that, nobody could tell how an earlier payment without an answer has ended. */
export async function settlePoints() {
  for (const open of sent.all())
    if (!open.paid) sent.put(open.request, (await hasArrived(open)) ? { ...open, paid: true } : undefined)
}

/**
 * Pays with points once, also when the answer is lost: the balance and the number of payments tell whether it has arrived.
 * Until they do, nothing is paid. `failed` is said of a payment that has not arrived.
 */
export const usePointsPayment =
  (failed = '支付失败，请重试') =>
  /**
   * Ends when it is paid, with the answer unless that was lost; rejects with the reason why not. `use` names what it is for.
   * Without `isNew` an earlier payment for it has turned out to have arrived, and nothing was sent.
   */
  async <Data>(use: string, send: () => Promise<ApiResponse<Data>>) => {
    await settlePoints()
    let answer: ApiResponse<Data> | undefined
    const isNew = !sent.find(use)
    if (isNew) {
      const before = await standing(Date.now())
      if (!before) throw new Error(failed)
      sent.put(use, before)
      const outcome = await send().catch((failure: ApiResponse<Data>) => failure)
      if (isLost(outcome)) {
        if (!(await hasArrived(before))) throw new Error(failed) // it may still arrive: the next tap looks again
      } else if (outcome.code !== 200) {
        sent.put(use)
        throw outcome
      } else answer = outcome
    }
    sent.put(use)
    return { answer, isNew }
  }
