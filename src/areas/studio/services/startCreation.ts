import { mineVideoPageList } from '@/api/studio/aiVideo'
import { type PaintCreationResult, STUDIO_ORDER, minePaintPageList, pointsPay } from '@/api/studio/painting'
import { globalData } from '@/env'
import { unsettled } from '@/services/payment/unsettled'
import { useCredits } from '@/services/payment/useCredits'
import { settlePoints } from '@/services/payment/usePointsPayment'
import { silent, type ApiResponse } from '@/utils/calls/request'
import type { Creation } from './creationKinds'

/** The user's latest pictures; those in the making come without a time. */
type Works = { id: string; createTime?: string }[]
type Order = Required<Pick<PaintCreationResult, 'orderId' | 'orderNo'>>
interface Sent {
  sentAt: number
  kind: Creation
  /** The works before it. */
  works: Works
  order?: Order
  /** It has turned out to have succeeded. */
  made?: true
}
/** Orders that have not succeeded. An answer can be lost although the work is made and paid for. */
const sent = unsettled<Sent>('creations')

async function latestWorks(kind: Creation): Promise<Works> {
  const page = { page: 1, limit: 10 }
  const answer = await (kind === 'video'
    ? mineVideoPageList({ ...page, type: 'DSP' }, silent)
    : minePaintPageList({ ...page, type: kind === 'font' ? 'YSZ' : 'TW' }, silent))
  if (answer.code !== 200) throw answer
  const { data } = answer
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
  const request = JSON.stringify(body)
  await settlePoints()
  const works = await latestWorks(kind)
  for (const open of sent.all()) {
    if (open.kind !== kind || open.made) continue
    if (hasNewOne(works, open.works)) sent.put(open.request, { ...open, made: true })
    else if (open.request !== request) sent.put(open.request) // or the work that is made now would pass for that one
  }
  const before = sent.find(request)
  let order = before?.order
  const keep = () => sent.put(request, { sentAt: Date.now(), kind, works, order })
  if (!before?.made) {
    keep()
    if (!order) {
      const answer = await create(body)
      if (answer.code !== 200) {
        sent.put(request)
        throw answer
      }
      const { orderId, orderNo } = answer.data ?? {}
      if (orderId && orderNo) order = { orderId, orderNo }
      keep()
    }
    const payment = order && (await pay(order))
    if (payment && payment.code !== 200) {
      sent.put(request) // the platform may have closed the order
      throw payment
    }
  }
  sent.put(request)
  return { paid: !!order }
}
