import type { BuyerOrder } from '@/components/shopping/buyerActions'
import { knownFacts } from '@/components/cards/facts'
import { formatYuan } from '@/utils/text/text'
import { rowTime } from '@/utils/text/time'

export const steps = ['已拍下', '已付款', '已发货', '交易成功']
/** How far a trade has come, from 1; an order that was cancelled or is paid back has no steps. */
export const stepOf = (orderStatus?: number) => ({ 100: 1, 200: 2, 210: 3, 220: 4, 230: 4 })[orderStatus ?? 0]

export function orderFacts(order: BuyerOrder) {
  const [item] = order.items
  const contact = item?.buyerDeliveryMethodContact
  return knownFacts([
    order.orderNo && { title: '订单编号', value: order.orderNo, copy: true },
    order.createTime && { title: '下单时间', value: rowTime(order.createTime) },
    contact && { title: item.deliveryMethodText || '联系方式', value: contact },
    order.trackingNumber && { title: '物流单号', value: order.trackingNumber, copy: true },
    order.redPacketId && {
      title: '红包',
      value: `${order.redPacketName ?? ''} 减￥${formatYuan(order.redPacketAmount)}`,
    },
    order.remark && { title: '我的留言', value: order.remark },
  ])
}
