import { OrderProperty, SettleStatus } from '@/api/orders/order'
import type { StoreOrderDetail } from '@/api/shop/shop'
import { knownFacts } from '@/components/cards/facts'
import { yuan } from '@/utils/text/text'
import { rowTime } from '@/utils/text/time'

const less = (title: string, amount?: number, note = '') =>
  Number(amount) > 0 && { title, value: `${note}减${yuan(amount)}` }

/** `own`: the viewer's shop sold it; `earned`: it earned a commission on it. */
export const priceFacts = (order: StoreOrderDetail, own: boolean, earned: boolean) =>
  knownFacts([
    { title: '商品总价', value: yuan(order.originalPrice) },
    order.redPacketId && less('红包', order.redPacketAmount, `${order.redPacketName ?? ''} `),
    less('满减', order.fullDiscountTotal),
    less('优惠码折扣', order.couponCodeDiscountTotal),
    less('VIP用户折扣', order.vipDiscountTotal),
    order.orderProperty === OrderProperty.goods && {
      title: '运费',
      value: Number(order.orderLogisticsFreight) > 0 ? yuan(order.orderLogisticsFreight) : '包邮',
    },
    { title: '实际付款', value: yuan(order.payPrice) },
    own && order.productCommissionAmountTotal && { title: '商品佣金', value: yuan(order.productCommissionAmountTotal) },
    own && order.platformCommissionAmount && { title: '平台佣金', value: yuan(order.platformCommissionAmount) },
    own &&
      order.isSettle &&
      order.receivableStatementAmount && {
        title: '结算状态',
        value: `已结算(${yuan(order.receivableStatementAmount)})`,
      },
    earned &&
      order.productCommissionAmountTotal && {
        title: '佣金',
        value: `${yuan(order.productCommissionAmountTotal)}${order.isSettle === SettleStatus.frozen ? '(冻结)' : ''}`,
      },
  ])

/** An order that an agent brought in keeps the buyer's contact and remarks from the seller. */
export function orderFacts(order: StoreOrderDetail) {
  const item = order.orderDetail?.[0]
  const direct = !order.agentUserId
  return knownFacts([
    { title: '订单编号', value: order.orderNo, copy: true },
    order.payOrderNo && { title: order.payTypeText || '支付单号', value: order.payOrderNo, copy: true },
    order.address && { title: '收货地址', value: order.address, copy: true },
    direct &&
      item?.buyerDeliveryMethodContact && {
        title: item.deliveryMethodText || '联系方式',
        value: item.buyerDeliveryMethodContact,
        copy: true,
      },
    direct && order.remark && { title: '买家留言', value: order.remark },
    { title: '下单时间', value: rowTime(order.createTime) },
    order.payedTime && { title: '付款时间', value: rowTime(order.payedTime) },
    order.deliveryTime && { title: '发货时间', value: rowTime(order.deliveryTime) },
    order.agentdeliveryTime && { title: '成交时间', value: rowTime(order.agentdeliveryTime) },
    direct && order.sellerRemark && { title: '我的备注', value: order.sellerRemark },
  ])
}
