// The orders of a shop, as its owner and its members see and change them.
import { type ShopOrderQuery, confirmDelivery, editPrice, modOrderRemark, pageOrderList } from '@/api/jobs'
import * as calls from '@/api/shop/shop'
import { sameId, type Id } from '@/utils/text/id'
import { OrderFilter } from '@/api/orders/order'
import type { Account } from '../accounts'
import { answer, pageOf, Refusal, matchesSearch } from '../answers'
import { createdBetween, now } from '../clock'
import {
  answerSellerRequest,
  changeContact,
  toOrderRow,
  orderOf,
  ownOrder,
  computeOrderAmounts,
  toOrderDetail,
  ORDER_STATES,
  moveOrderToState,
  type StoredOrder,
  searchableTextsOf,
} from '../orders/orders'
import { settledAmountsOf } from '../funds/settlements'
import { ordersOf } from '../orders/sales'
import { readShareId } from '../shopping/products'
import { sellersVisibleTo } from '../team/members'
import { workplaceOf } from './workplaces'

/** Returns a function that checks whether the product of an order was sold by this user's shop for another shop. */
const isCarriedFor =
  ({ userId }: Account) =>
  ({ carrierId }: StoredOrder) =>
    !!carrierId && sameId(carrierId, workplaceOf(userId)?.storeId)
/** Returns an order as it is shown to a shop that has sold the product for another shop: without the buyer's contact and his remark. */
const asCarrier = (order: StoredOrder): StoredOrder => ({
  ...order,
  agentUserId: readShareId(order.shareId).userId,
  remark: undefined,
  orderDetail: order.orderDetail.map(item => ({ ...item, buyerDeliveryMethodContact: undefined })),
})
function detailFor(id: Id, user: Account) {
  const carried = orderOf(id)
  if (carried && isCarriedFor(user)(carried)) return toOrderDetail(asCarrier(carried))
  const order = ownOrder(id, user.userId)
  return { ...toOrderDetail(order), ...settledAmountsOf(order) }
}

function listOf(sellers: Id | Id[], { orderProperty, ...query }: ShopOrderQuery, user: Account) {
  const isAgency = Number(orderProperty) === OrderFilter.agency
  const orders = ordersOf(sellers, query.queryStatus, query.orderType, isAgency ? isCarriedFor(user) : undefined)
  const isInPeriod = createdBetween(query.beginDay, query.endDay && `${query.endDay} 23:59:59`)
  return pageOf(
    orders
      .map(order => toOrderRow(isAgency ? asCarrier(order) : { ...order, ...settledAmountsOf(order) }))
      .filter(
        order =>
          (isAgency || !Number(orderProperty) || order.orderProperty === Number(orderProperty)) &&
          isInPeriod(order) &&
          matchesSearch(query.keyword, order.buyUserName, searchableTextsOf(order)),
      )
      .map(order => ({
        ...order,
        toUserId: order.userId,
        toUserName: order.buyUserName,
        toUserHeadImg: order.buyUserHeadImg,
      })),
    query,
  )
}
answer(pageOrderList, (query, { user }) => listOf(sellersVisibleTo(user), query, user))
answer(calls.pageOrderListByUserId, ({ userId, ...query }, { user }) =>
  listOf(sellersVisibleTo(user, userId), query, user),
)
answer(calls.shopOrderDetail, ({ orderId }, { user }) => detailFor(orderId, user))
answer(calls.orderDetailByOrderNo, ({ orderNo }, { user }) => detailFor(orderNo, user))

answerSellerRequest(editPrice, [100], (order, { skuPrice }) => {
  const [item, ...others] = order.orderDetail
  Object.assign(
    order,
    computeOrderAmounts({ ...order, orderDetail: [{ ...item!, salesPrice: Number(skuPrice) }, ...others] }),
  )
})
answerSellerRequest(calls.storeModOrderDeliveryMethod, [100, 200], changeContact)
answerSellerRequest(modOrderRemark, Object.keys(ORDER_STATES).map(Number), (order, { remark }) => {
  order.sellerRemark = remark
})
export const deliver = (order: StoredOrder, trackingNumber?: string) =>
  moveOrderToState(210, () => ({ trackingNumber, deliveryTime: now() }))(order)
answerSellerRequest(confirmDelivery, [200], (order, { trackingNumber }) => {
  if (order.orderProperty === 2 && !trackingNumber) return new Refusal(4007, '请填写快递单号')
  deliver(order, trackingNumber)
})
