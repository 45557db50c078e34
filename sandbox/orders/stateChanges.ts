// Updates the stock, the sales and the red packets when an order changes its state, and sends a notice to the buyer or the seller.
import { orderShippingReminder } from '@/api/orders/order'
import { sameId, type Id } from '@/utils/text/id'
import { sendNotice } from '../messages/notices'
import { serviceOf } from '../shopping/catalogue'
import { redPackets, skuHistory } from '../shopping/products'
import { answerBuyerRequest, responsibleSellerOf, onOrderStateChanged, type StoredOrder } from './orders'

/** The titles of the notices that the buyer and the seller get when an order reaches a state. An empty title sends no notice. */
export const NOTICE_TITLES: Record<number, [buyer: string, seller: string]> = {
  110: ['', '买家取消了订单'],
  200: ['订单已付款', '您有新的订单'],
  210: ['商家已交付，请确认', ''],
  220: ['', '买家已确认收货'],
  230: ['', '买家已评价，订单完成'],
  300: ['', '买家申请退款'],
  310: ['退款成功', ''],
  400: ['商家拒绝了您的退款申请', ''],
}

/**
 * Returns the facts about an order that a notice lists, and the address of the page that the notice opens. The buyer and the seller get
 * different pages.
 */
export function getOrderNoticeContent(
  { orderId, orderNo, orderDetail, userId: buyer, rejectRefundReason }: StoredOrder,
  userId: Id,
) {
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
/** Sends a user a notice about an order. Products of the platform have no seller: then `userId` is 0, and no notice is sent. */
function notifyAbout(order: StoredOrder, userId: Id, title: string) {
  const { facts, address } = getOrderNoticeContent(order, userId)
  if (userId) sendNotice(Number(userId), 2, title, facts, address)
}

onOrderStateChanged((order, from) => {
  const state = order.orderStatus
  const isEnded = state === 110 || state === 310
  for (const { skuId, productId, quantity } of order.orderDetail) {
    const service = serviceOf(productId)
    if (isEnded) skuHistory.taken.set(String(skuId), (skuHistory.taken.get(String(skuId)) ?? 0) - quantity)
    if (service && from === 100 && state === 200) service.sold++
    if (service && state === 310) service.sold--
  }
  /**
   * After an order was completed (230), only the money for a consultation card or a partner's fee can be refunded. Such a refund sends its
   * own notice, and it doesn't give back the red packet that the buyer has used.
   */
  const isFromCard = from === 230
  const packet = redPackets.of[order.userId]?.find(({ id }) => sameId(id, order.redPacketId))
  if (packet && isEnded && !isFromCard) packet.status = 0

  const isRefundCancelled = [300, 400, 410].includes(from) && state < 300
  const isDeliveredAtOnce = from === 200 && state === 230
  const [buyer, seller] = isRefundCancelled
    ? ['', '买家撤销了退款申请']
    : (!isDeliveredAtOnce && NOTICE_TITLES[state]) || ['', '']
  const isWithoutNotice = state === 200 && (!order.payPrice || order.payType === 8) // the buyer gets no notice about the payment of a free order; about a bank transfer, the staff sends him a notice of its own
  if (buyer && !isWithoutNotice && !isFromCard) notifyAbout(order, order.userId, buyer)
  if (seller) notifyAbout(order, responsibleSellerOf(order), seller)
})
answerBuyerRequest(orderShippingReminder, [200], order =>
  notifyAbout(order, responsibleSellerOf(order), '买家催您发货'),
)
