import { mineVideoPageList } from '@/api/studio/aiVideo'
import { type PaintCreationResult, STUDIO_ORDER, minePaintPageList, pointsPay } from '@/api/studio/painting'
import { globalData } from '@/env'
import { useCredits } from '@/services/payment/useCredits'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import type { Creation } from './creationKinds'

/** The user's latest pictures; those in the making come without a time. */
type Works = { id: string; createTime?: string }[]
type Order = Required<Pick<PaintCreationResult, 'orderId' | 'orderNo'>>
/** The last order, until it has succeeded. Its answer can be lost although the work is made and paid for. */
let last: { request: string; works?: Works; order?: Order } | undefined

async function latestWorks(kind: Creation): Promise<Works | undefined> {
  const page = { page: 1, limit: 10 }
  const { code, data } = await (kind === 'video'
    ? mineVideoPageList({ ...page, type: 'DSP' }, silent)
    : minePaintPageList({ ...page, type: kind === 'font' ? 'YSZ' : 'TW' }, silent))
  if (code !== 200) return
  const making = (data?.list ?? []).map(({ id }) => ({ id: String(id) }))
  const made = (data?.data ?? []).map(({ id, createTime }) => ({ id: String(id), createTime }))
  return [...making, ...made]
}
/** Whether a work has been added. An unknown id alone does not prove it: older works move up when newer ones are deleted. */
function hasNewOne(now: Works, before: Works) {
  const newest = before.find(({ createTime }) => createTime)?.createTime ?? ''
  return now.some(({ id, createTime = '~' }) => createTime > newest && !before.some(known => known.id === id))
}

const pay = (order: Order) =>
  pointsPay({
    ...order,
    applicationTpye: globalData.publicType,
    openId: uni.getStorageSync('openid') || '',
    orderType: STUDIO_ORDER,
    wayCode: 'WX_LITE',
  })

/**
 * Starts a work and, when the platform made an order of it, pays that with points; `paid` tells whether there was one.
 * Rejects with the answer that refuses. Sent again after a lost answer, it makes no second work and pays for none.
 */
export const startCreation = <Body extends object>(...order: Parameters<typeof start<Body>>) =>
  start(...order).finally(() => void useCredits().refresh()) // also after a failure: the points may be gone

async function start<Body extends object>(
  create: (body: Body) => Promise<ApiResponse<PaintCreationResult | null>>,
  body: Body,
  kind: Creation = 'painting',
) {
  const request = JSON.stringify([storedUser().userId, body])
  const works = await latestWorks(kind).catch(() => undefined)
  if (last?.request !== request) last = { request, works }
  else if (works && last.works && hasNewOne(works, last.works)) {
    const paid = !!last.order
    last = undefined
    return { paid }
  }
  const mine = last
  if (!mine.order) {
    const answer = await create(body)
    if (answer.code !== 200) throw answer
    const { orderId, orderNo } = answer.data ?? {}
    if (orderId && orderNo) mine.order = { orderId, orderNo }
  }
  const { order } = mine
  if (order) {
    const payment = await pay(order)
    if (payment.code !== 200) {
      mine.order = undefined // the platform may have closed it
      throw payment
    }
  }
  last = undefined
  return { paid: !!order }
}
