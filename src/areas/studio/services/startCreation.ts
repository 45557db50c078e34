import { mineVideoPageList } from '@/api/studio/aiVideo'
import { type PaintCreationResult, STUDIO_ORDER, minePaintPageList, pointsPay } from '@/api/studio/painting'
import { globalData } from '@/env'
import { digest, unsettled } from '@/utils/state/unsettled'
import { useCredits } from '@/services/payment/useCredits'
import { settlePoints } from '@/services/payment/usePointsPayment'
import { silent, type ApiResponse } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { Creation } from './creationKinds'

/** The user's latest pictures; those in the making come without a time. */
type Works = { id: string; createTime?: string }[]
type Order = Required<Pick<PaintCreationResult, 'orderId' | 'orderNo'>>
interface Sent {
  sentAt: number
  wish: number
  /** The works before it. */
  works: Works
  order?: Order
}
/** The last order of each kind, until it has succeeded. An answer can be lost although the work is made and paid for. */
const sent = unsettled<Sent>('creations')

/** Those in the making, and those that are made. */
interface Listed {
  list?: { id: Id }[] | null
  data?: { id: Id; createTime?: string }[] | null
}
const worksOf = ({ list, data }: Listed = {}): Works => [
  ...(list ?? []).map(({ id }) => ({ id: String(id) })),
  ...(data ?? []).map(({ id, createTime }) => ({ id: String(id), createTime })),
]
async function latestWorks(kind: Creation) {
  const page = { page: 1, limit: 10 }
  const answer = await (kind === 'video'
    ? mineVideoPageList({ ...page, type: 'DSP' }, silent)
    : minePaintPageList({ ...page, type: kind === 'font' ? 'YSZ' : 'TW' }, silent))
  if (answer.code !== 200) throw answer
  return worksOf(answer.data ?? undefined)
}
/** Whether a work has been added. An unknown id alone does not prove it: older works move up when newer ones are deleted. */
function hasNewOne(now: Works, before: Works) {
  const newest = before.find(({ createTime }) => createTime)?.createTime ?? ''
  return now.some(({ id, createTime = '~' }) => createTime > newest && !before.some(known => known.id === id))
}

/** Who sees the work on the board needs not hear of it: his next order is another one. */
export function seeWorks(kind: Creation, listed: Listed) {
  const last = sent.find(kind)
  if (last && hasNewOne(worksOf(listed), last.works)) sent.put(kind)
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
 * Rejects with the answer that refuses. Sent again after a lost answer, it makes no second work and pays for none. A form that one
 * has come back to may stand otherwise: then the user hears of the first work, and another tap makes a second one.
 */
export const startCreation = <Body extends object>(...order: Parameters<typeof start<Body>>) =>
  start(...order).finally(() => void useCredits().refresh()) // also after a failure: the points may be gone

async function start<Body extends object>(
  create: (body: Body) => Promise<ApiResponse<PaintCreationResult | null>>,
  body: Body,
  kind: Creation = 'painting',
) {
  const wish = digest(body)
  await settlePoints()
  const works = await latestWorks(kind)
  const last = sent.find(kind)
  const isSame = last?.wish === wish
  const isMade = !!last && hasNewOne(works, last.works)
  let order = isSame ? last.order : undefined
  const keep = () => sent.put(kind, { sentAt: Date.now(), wish, works, order })
  sent.put(kind)
  if (isMade && !isSame) throw new Error('上次的作品已经开始生成，本次没有下单')
  if (!isMade) {
    keep()
    if (!order) {
      const answer = await create(body)
      if (answer.code !== 200) {
        sent.put(kind)
        throw answer
      }
      const { orderId, orderNo } = answer.data ?? {}
      if (orderId && orderNo) order = { orderId, orderNo }
      keep()
    }
    const payment = order && (await pay(order))
    sent.put(kind) // also when it is refused: the platform may have closed the order
    if (payment && payment.code !== 200) throw payment
  }
  return { paid: !!order }
}
