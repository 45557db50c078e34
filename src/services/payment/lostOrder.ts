import { OrderQueue, myOrderListForPage } from '@/api/orders/order'
import type { ApiResponse } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'

interface Made {
  orderId: Id
  orderNo?: string
}

async function lostOrder(
  lostAt: number,
  { skuId, quantity = 1 }: { skuId: Id; quantity?: number },
  orderType?: number,
) {
  const query = { keyword: '', page: 1, limit: 5, queryStatus: OrderQueue.payment, orderType }
  const { data } = await myOrderListForPage(query)
  return data?.data?.find(({ createTime, orderDetails }) => {
    const item = orderDetails?.[0]
    const madeAt = Date.parse(`${createTime?.replace(' ', 'T')}+08:00`)
    return madeAt >= lostAt - 60000 && sameId(item?.skuId, skuId) && item?.quantity === quantity
  })
}

/**
 * Makes an order by `send`. Where the same request was sent at `lostAt` and its answer was lost, the order can be there:
 * then it is the buyer's newest unpaid one, of `orderType` if its kind has a list of its own.
 */
export async function orderOnce<Body extends { skuId: Id; quantity?: number }>(
  send: (body: Body) => Promise<ApiResponse<Made>>,
  body: Body,
  lostAt?: number,
  orderType?: number,
): Promise<ApiResponse<Made & { goPay?: boolean }>> {
  const made = lostAt && (await lostOrder(lostAt, body, orderType))
  if (!made) return send(body)
  return { code: 200, data: { orderId: made.orderId, orderNo: made.orderNo }, message: '' }
}
