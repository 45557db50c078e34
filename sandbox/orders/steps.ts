// what an order's steps set in motion: stocks, sales and red packets, and the news for both sides
import { orderShippingReminder } from '@/api/orders/order'
import { sameId, type Id } from '@/utils/text/id'
import { notify } from '../messages/notices'
import { serviceOf } from '../shopping/catalogue'
import { redPackets, stock } from '../shopping/products'
import { answerBuyer, handlerOf, onMoved, type Kept } from './orders'

/** What the buyer and the seller hear when an order comes into a state. */
export const NEWS: Record<number, [buyer: string, seller: string]> = {
  110: ['', '买家取消了订单'],
  200: ['订单已付款', '您有新的订单'],
  210: ['商家已交付，请确认', ''],
  220: ['', '买家已确认收货'],
  230: ['', '买家已评价，订单完成'],
  300: ['', '买家申请退款'],
  310: ['退款成功', ''],
  400: ['商家拒绝了您的退款申请', ''],
}

/** What a notice says about an order, and where it leads this person. */
export function noticeOf({ orderId, orderNo, orderDetail, userId: buyer, rejectRefundReason }: Kept, userId: Id) {
  const facts: [string, string][] = [
    ['订单编号', orderNo],
    ['服务', orderDetail[0]!.productTitle],
  ]
  if (rejectRefundReason) facts.push(['拒绝原因', rejectRefundReason])
  const page = sameId(userId, buyer)
    ? '/pages_invoice/orderDetail/orderDetail'
    : '/pages_potential_stores/storeOrderDetails/storeOrderDetails'
  return { facts, address: `${page}?orderId=${orderId}` }
}
/** The platform has no seller to tell. */
function tell(order: Kept, userId: Id, title: string) {
  const { facts, address } = noticeOf(order, userId)
  if (userId) notify(Number(userId), 2, title, facts, address)
}

onMoved((order, from) => {
  const state = order.orderStatus
  const ended = state === 110 || state === 310
  for (const { skuId, productId, quantity } of order.orderDetail) {
    const service = serviceOf(productId)
    if (ended) stock.taken.set(String(skuId), (stock.taken.get(String(skuId)) ?? 0) - quantity)
    if (service && from === 100 && state === 200) service.sold++
    if (service && state === 310) service.sold--
  }
  const isFromCard = from === 230 // the card's own refund tells of it, and what the platform gave stays given
  const packet = redPackets.of[order.userId]?.find(({ id }) => sameId(id, order.redPacketId))
  if (packet && ended && !isFromCard) packet.status = 0

  const isTakenBack = [300, 400, 410].includes(from) && state < 300
  const isThereAtOnce = from === 200 && state === 230
  const [buyer, seller] = isTakenBack ? ['', '买家撤销了退款申请'] : (!isThereAtOnce && NEWS[state]) || ['', '']
  const isUntold = state === 200 && (!order.payPrice || order.payType === 8) // the staff says what has come of a transfer
  if (buyer && !isUntold && !isFromCard) tell(order, order.userId, buyer)
  if (seller) tell(order, handlerOf(order), seller)
})
answerBuyer(orderShippingReminder, [200], order => tell(order, handlerOf(order), '买家催您发货'))
