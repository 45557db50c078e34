import { OrderStatus } from '@/api/orders/order'
import type { BuyerOrder } from '@/components/shopping/buyerActions'
import { removeEmptyFacts } from '@/components/cards/facts'
import { formatWithYuanSign } from '@/utils/text/money'
import { formatRowTime } from '@/utils/text/time'

export const orderSteps = ['已拍下', '已付款', '已发货', '交易成功']
const STEPS: Record<number, number | undefined> = {
  [OrderStatus.awaitsPayment]: 1,
  [OrderStatus.awaitsDelivery]: 2,
  [OrderStatus.delivered]: 3,
  [OrderStatus.awaitsReview]: 4,
  [OrderStatus.completed]: 5, // a completed order is beyond the last step, so that all steps are shown as done
}
/** Returns the step that an order has reached, counted from 1; undefined for a cancelled or refunded order. */
export const stepOfStatus = (orderStatus?: number) => STEPS[orderStatus ?? 0]

export function getOrderFacts(order: BuyerOrder) {
  const [item] = order.items
  const contact = item?.buyerDeliveryMethodContact
  return removeEmptyFacts([
    order.orderNo && { title: '订单编号', value: order.orderNo, copy: true },
    order.createTime && { title: '下单时间', value: formatRowTime(order.createTime) },
    contact && { title: item.deliveryMethodText || '联系方式', value: contact },
    order.trackingNumber && { title: '物流单号', value: order.trackingNumber, copy: true },
    order.redPacketId && {
      title: '红包',
      value: `${order.redPacketName ?? ''} 减${formatWithYuanSign(order.redPacketAmount)}`,
    },
    order.remark && { title: '我的留言', value: order.remark },
  ])
}
