import { myOrderListForPage } from '@/api/order'
import { quiet } from '@/utils/calls/request'

type Id = string | number

/** An order can have been made although its answer was lost: then it is the buyer's newest unpaid one. `orderType` 2 are those for positions. */
export async function lostOrder(lostAt: number, skuId: Id, quantity: number, orderType?: 2) {
  const { data } = await myOrderListForPage({ keyword: '', page: 1, limit: 5, queryStatus: 1, orderType }, quiet)
  const made = data?.data?.find(({ createTime, orderDetails }) => {
    const item = orderDetails?.[0]
    const madeAt = Date.parse(`${createTime?.replace(' ', 'T')}+08:00`)
    return madeAt >= lostAt - 60000 && String(item?.skuId) === String(skuId) && item?.quantity === quantity
  })
  return made && { code: 200, data: { orderId: made.orderId, orderNo: made.orderNo }, message: '' }
}
