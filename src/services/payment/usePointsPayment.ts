import dayjs from 'dayjs'
import { creditsRecord } from '@/api/studio/painting'
import { isLost, silent, type ApiResponse } from '@/utils/calls/request'
import { unsettled } from './unsettled'
import { useCredits } from './useCredits'

/** A payment, with the balance and the number of the month's payments before it; `paid` once it has turned out to have arrived. */
interface Sent {
  sentAt: number
  points?: number
  payments?: number
  paid?: true
}
const sent = unsettled<Sent>('points')

/** Pays with points once: after a lost answer the balance and its records tell whether they were taken; until they do, nothing is paid. `use` names what they are for. */
export function usePointsPayment() {
  const { refresh } = useCredits()

  async function standing(sentAt = Date.now()): Promise<Sent> {
    const month = { year: dayjs(sentAt).year(), month: dayjs(sentAt).month() + 1 }
    const records = creditsRecord({ ...month, type: 1, page: 1, limit: 1 }, silent).catch(() => undefined)
    const [points, answer] = await Promise.all([refresh(), records])
    return { sentAt, points, payments: answer?.data?.total }
  }
  /** Finds out how the payment without an answer has ended. */
  async function settle() {
    const open = sent.all().find(({ paid }) => !paid)
    if (!open) return
    const now = await standing(open.sentAt)
    const more = now.payments! - open.payments! // no number where one of them is unknown
    if (more > 0 || now.points! < open.points!) return sent.put(open.request, { ...open, paid: true })
    // a higher balance has been topped up, and tells nothing
    const isUntouched = now.points === open.points || (more === 0 && now.points !== undefined)
    if (!isUntouched) throw new Error('暂时无法确认积分是否已支付，请稍后再试')
    sent.put(open.request)
  }
  /** Ends when it is paid; rejects with the refusal. */
  return async (use: string, send: () => Promise<ApiResponse>) => {
    await settle()
    if (!sent.find(use)) {
      const before = await standing()
      // without the balance a lost answer could not be told from a refusal
      if (before.points === undefined) throw new Error('支付失败，请重试')
      sent.put(use, before)
      const answer = await send().catch((failure: ApiResponse) => failure)
      if (isLost(answer)) await settle()
      else if (answer.code !== 200) sent.put(use)
      if (!sent.find(use)) throw isLost(answer) ? new Error('支付失败，请重试') : answer
    }
    sent.put(use)
  }
}
