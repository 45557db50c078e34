// what a shop sees of its orders, and does to them
import { sameId } from '@/utils/text/id'
import { confirmDelivery, editPrice, modOrderRemark, pageOrderList } from '@/api/jobs'
import { orderDetailByOrderNo, shopOrderDetail, storeModOrderDeliveryMethod } from '@/api/shop/shop'
import { answer, pageOf, Refusal } from '../answers'
import { act, changeContact, listed, now, ofKind, ownOrder, STATES, to, trade } from '../orders/orders'
import { fen } from '../shopping/products'

const QUEUES: Record<number, number[]> = {
  1: [100],
  2: [200],
  7: [210],
  3: [220],
  4: [300, 310, 400, 410],
  5: [300],
  6: [400, 410],
}
answer(pageOrderList, (query, { user }) =>
  pageOf(
    trade.orders
      .filter(
        order =>
          sameId(order.sellerId, user.userId) &&
          ofKind(order, query.orderType) &&
          (!Number(query.queryStatus) || QUEUES[Number(query.queryStatus)]?.includes(order.orderStatus)) &&
          (!Number(query.orderProperty) || order.orderProperty === Number(query.orderProperty)) &&
          (!query.beginDay || order.createTime >= query.beginDay) &&
          (!query.endDay || order.createTime.slice(0, 10) <= query.endDay) &&
          (!query.keyword ||
            `${order.orderNo}${order.orderDetail[0]!.productTitle}${order.buyUserName}`.includes(query.keyword)),
      )
      .map(order => ({
        ...listed(order),
        toUserId: order.userId,
        toUserName: order.buyUserName,
        toUserHeadImg: order.buyUserHeadImg,
      })),
    query,
  ),
)
answer(shopOrderDetail, ({ orderId }, { user }) => ownOrder(orderId, user.userId))
answer(
  orderDetailByOrderNo,
  ({ orderNo }) => trade.orders.find(order => order.orderNo === orderNo) ?? new Refusal(4001, '订单不存在'),
)

answer(
  editPrice,
  act([100], (order, { skuPrice }: { orderId: unknown; skuPrice: unknown }) => {
    const [item] = order.orderDetail
    item!.salesPrice = Number(skuPrice)
    order.payPrice = order.orderPrice =
      Math.max(
        fen(item!.salesPrice) * item!.quantity -
          fen(order.redPacketAmount ?? 0) +
          fen(order.orderLogisticsFreight ?? 0),
        0,
      ) / 100
    return null
  }),
)
answer(storeModOrderDeliveryMethod, changeContact)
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
