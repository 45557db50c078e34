// what a shop sees of its orders, and does to them
import { type ShopOrderQuery, confirmDelivery, editPrice, modOrderRemark, pageOrderList } from '@/api/jobs'
import {
  orderDetailByOrderNo,
  pageOrderListByUserId,
  shopOrderDetail,
  storeModOrderDeliveryMethod,
} from '@/api/shop/shop'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf, Refusal } from '../answers'
import { now } from '../clock'
import { act, carrierOf, changeContact, listed, orderFor, priced, shown, STATES, to, trade } from '../orders/orders'
import { ordersOf } from '../orders/sales'
import { byShareId } from '../shopping/products'
import { sellersFor } from '../team/members'
import { shops } from './places'

const listOf = (sellers: Id | Id[], query: ShopOrderQuery) =>
  pageOf(
    ordersOf(sellers, query.queryStatus, query.orderType)
      .map(listed)
      .filter(
        order =>
          (!Number(query.orderProperty) || order.orderProperty === Number(query.orderProperty)) &&
          (!query.beginDay || order.createTime >= query.beginDay) &&
          (!query.endDay || order.createTime.slice(0, 10) <= query.endDay) &&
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
answer(pageOrderList, (query, { user }) => listOf(sellersFor(user), query))
answer(pageOrderListByUserId, ({ userId, ...query }, { user }) =>
  sellersFor(user).some(id => sameId(id, userId)) ? listOf(userId, query) : new Refusal(4014, '仅店主可以查看'),
)
answer(shopOrderDetail, ({ orderId }, { user }) => orderFor(orderId, user.userId))
answer(orderDetailByOrderNo, ({ orderNo }, { user }) => {
  const order = trade.orders.find(order => order.orderNo === orderNo)
  const carrier = order && carrierOf(order)
  if (!carrier || !sameId(carrier, shops.mine[user.userId]?.storeId)) return orderFor(order?.orderId, user.userId)
  // whoever carried the product sees what was sold, not how to reach its buyer
  const orderDetail = order.orderDetail.map(item => ({ ...item, buyerDeliveryMethodContact: undefined }))
  return { ...shown(order), agentUserId: byShareId(order.shareId).userId, remark: undefined, orderDetail }
})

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
