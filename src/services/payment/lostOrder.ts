import { OrderQueue, PayType, myOrderListForPage } from '@/api/orders/order'
import { mayFollow } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson, sumYuan } from '@/utils/text/text'

/** What an order was asked for by. What has no package is known by its price. */
interface Wanted {
  skuId?: Id
  quantity?: number
  price?: string | number
}

/**
 * The order that a request without an answer has made: the newest unpaid one of its time for the same thing, unless its
 * answer `hasCome`. `orderType`: its kind has a list of its own.
 */
export async function lostOrder(
  { request, sentAt, orderType }: { request: string; sentAt: number; orderType?: number },
  hasCome: (orderId: Id) => boolean,
) {
  const query = { keyword: '', page: 1, limit: 5, queryStatus: OrderQueue.payment, orderType }
  const answer = await myOrderListForPage(query)
  if (answer.code !== 200) throw answer
  const { skuId, quantity = 1, price } = parseJson<Wanted>(request, {})
  const row = answer.data?.data?.find(({ orderId, createTime, payPrice, orderDetails }) => {
    const item = orderDetails?.[0]
    const isIt = skuId
      ? sameId(item?.skuId, skuId) && item?.quantity === quantity
      : sumYuan([payPrice]) === sumYuan([price])
    return isIt && mayFollow(sentAt, createTime) && !hasCome(orderId)
  })
  // a bank transfer is not paid here
  return row && { orderId: row.orderId, orderNo: row.orderNo, goPay: row.payType !== PayType.bankTransfer }
}
