import { OrderQueue, myOrderListForPage } from '@/api/orders/order'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import type { Amount } from './payOrder'
import { begun, type Create } from './usePurchase'

interface Wanted {
  skuId?: Id
  quantity?: number
}

async function lostOrder(lostAt: number, { skuId, quantity = 1 }: Wanted, shown?: Amount, orderType?: number) {
  const query = { keyword: '', page: 1, limit: 5, queryStatus: OrderQueue.payment, orderType }
  const answer = await myOrderListForPage(query)
  if (answer.code !== 200) throw answer
  return answer.data?.data?.find(({ orderId, createTime, payPrice, orderDetails }) => {
    const item = orderDetails?.[0]
    const madeAt = Date.parse(`${createTime?.replace(' ', 'T')}+08:00`)
    const isIt = skuId
      ? sameId(item?.skuId, skuId) && item?.quantity === quantity
      : sumYuan([payPrice]) === sumYuan([shown])
    return isIt && madeAt >= lostAt - 60000 && !begun.all().some(({ order }) => sameId(order?.orderId, orderId))
  })
}

/**
 * How a purchase makes its order by `send`. Where the same request was sent before and its answer was lost, the order can be there:
 * then it is the buyer's newest unpaid one whose answer has not come, of `orderType` if its kind has a list of its own.
 */
export const orderOnce =
  <Body extends Wanted>(send: (body: Body) => ReturnType<Create>, body: Body, orderType?: number): Create =>
  async (lostAt, shown) => {
    const made = lostAt && (await lostOrder(lostAt, body, shown, orderType))
    if (!made) return send(body)
    return { code: 200, data: { orderId: made.orderId, orderNo: made.orderNo }, message: '' }
  }
