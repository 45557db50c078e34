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
import { act, changeContact, listed, orderFor, priced, STATES, to, trade } from '../orders/orders'
import { ordersOf } from '../orders/sales'
import { sellersFor } from '../team/members'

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
answer(orderDetailByOrderNo, ({ orderNo }, { user }) =>
  orderFor(trade.orders.find(order => order.orderNo === orderNo)?.orderId, user.userId),
)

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
