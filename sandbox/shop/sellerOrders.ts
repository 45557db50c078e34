// what a shop sees of its orders, and does to them
import { type ShopOrderQuery, confirmDelivery, editPrice, modOrderRemark, pageOrderList } from '@/api/jobs'
import {
  orderDetailByOrderNo,
  pageOrderListByUserId,
  shopOrderDetail,
  storeModOrderDeliveryMethod,
} from '@/api/shop/shop'
import { sameId, type Id } from '@/utils/text/id'
import { OrderFilter } from '@/api/orders/order'
import type { Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { between, now } from '../clock'
import {
  act,
  carrierOf,
  changeContact,
  listed,
  orderFor,
  orderOf,
  priced,
  shown,
  STATES,
  to,
  type Kept,
} from '../orders/orders'
import { ordersOf } from '../orders/sales'
import { byShareId } from '../shopping/products'
import { sellersFor } from '../team/members'
import { workplaceOf } from './places'

/** Sold by the caller's shop for another one. */
const isCarriedFor =
  ({ userId }: Account) =>
  (order: Kept) =>
    sameId(carrierOf(order) ?? '', workplaceOf(userId)?.storeId)
/** Whoever carried a product sees what was sold, not how to reach its buyer. */
const asCarrier = (order: Kept): Kept => ({
  ...order,
  agentUserId: byShareId(order.shareId).userId,
  remark: undefined,
  orderDetail: order.orderDetail.map(item => ({ ...item, buyerDeliveryMethodContact: undefined })),
})
function detailFor(id: Id, user: Account) {
  const order = orderOf(id)
  return order && isCarriedFor(user)(order) ? shown(asCarrier(order)) : orderFor(id, user.userId)
}

function listOf(sellers: Id | Id[], { orderProperty, ...query }: ShopOrderQuery, user: Account) {
  const isAgency = Number(orderProperty) === OrderFilter.agency
  const orders = ordersOf(sellers, query.queryStatus, query.orderType, isAgency ? isCarriedFor(user) : undefined)
  const isThen = between(query.beginDay, query.endDay && `${query.endDay} 23:59:59`)
  return pageOf(
    orders
      .map(order => listed(isAgency ? asCarrier(order) : order))
      .filter(
        order =>
          (isAgency || !Number(orderProperty) || order.orderProperty === Number(orderProperty)) &&
          isThen(order) &&
          (!query.keyword ||
            `${order.orderNo}${order.orderDetails[0]!.productTitle}${order.buyUserName}`.includes(query.keyword)),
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
answer(pageOrderList, (query, { user }) => listOf(sellersFor(user), query, user))
answer(pageOrderListByUserId, ({ userId, ...query }, { user }) =>
  sellersFor(user).some(id => sameId(id, userId)) ? listOf(userId, query, user) : new Refusal(4014, '仅店主可以查看'),
)
answer(shopOrderDetail, ({ orderId }, { user }) => detailFor(orderId, user))
answer(orderDetailByOrderNo, ({ orderNo }, { user }) => detailFor(orderNo, user))

answer(
  editPrice,
  act([100], (order, { skuPrice }: { orderId: unknown; skuPrice: unknown }) => {
    order.orderDetail[0]!.salesPrice = Number(skuPrice)
    priced(order)
    return null
  }),
)
answer(storeModOrderDeliveryMethod, act([100, 200], changeContact))
answer(
  modOrderRemark,
  act(Object.keys(STATES).map(Number), (order, { remark }: { orderId: unknown; remark: string }) => {
    order.sellerRemark = remark
    return null
  }),
)
answer(
  confirmDelivery,
  act([200], (order, { trackingNumber }: { orderId: unknown; trackingNumber?: string }) => {
    if (order.orderProperty === 2 && !trackingNumber) return new Refusal(4007, '请填写快递单号')
    return to(210, () => ({ trackingNumber, deliveryTime: now() }))(order)
  }),
)
