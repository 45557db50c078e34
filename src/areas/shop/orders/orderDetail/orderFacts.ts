import { OrderProperty, SettlementStatus } from '@/api/orders/order'
import type { StoreOrderDetail } from '@/api/shop/shop'
import { removeEmptyFacts } from '@/components/cards/facts'
import { formatWithYuanSign } from '@/utils/text/money'
import { formatRowTime } from '@/utils/text/time'

const reduction = (title: string, amount?: number, note = '') =>
  Number(amount) > 0 && { title, value: `${note}减${formatWithYuanSign(amount)}` }

/**
 * Returns the amounts of an order. `isSeller`: the user's shop has sold the product. `hasCommission`: the user's shop has earned a
 * commission on the order.
 */
export const listOrderAmounts = (order: StoreOrderDetail, isSeller: boolean, hasCommission: boolean) =>
  removeEmptyFacts([
    { title: '商品总价', value: formatWithYuanSign(order.originalPrice) },
    order.redPacketId && reduction('红包', order.redPacketAmount, `${order.redPacketName ?? ''} `),
    reduction('满减', order.fullDiscountTotal),
    reduction('优惠码折扣', order.couponCodeDiscountTotal),
    reduction('VIP用户折扣', order.vipDiscountTotal),
    order.orderProperty === OrderProperty.goods && {
      title: '运费',
      value: Number(order.orderLogisticsFreight) > 0 ? formatWithYuanSign(order.orderLogisticsFreight) : '包邮',
    },
    { title: '实际付款', value: formatWithYuanSign(order.payPrice) },
    isSeller &&
      order.productCommissionAmountTotal && {
        title: '商品佣金',
        value: formatWithYuanSign(order.productCommissionAmountTotal),
      },
    isSeller &&
      order.platformCommissionAmount && {
        title: '平台佣金',
        value: formatWithYuanSign(order.platformCommissionAmount),
      },
    isSeller &&
      order.isSettle &&
      order.receivableStatementAmount && {
        title: '结算状态',
        value: `已结算(${formatWithYuanSign(order.receivableStatementAmount)})`,
      },
    hasCommission &&
      order.productCommissionAmountTotal && {
        title: '佣金',
        value: `${formatWithYuanSign(order.productCommissionAmountTotal)}${order.isSettle === SettlementStatus.frozen ? '(冻结)' : ''}`,
      },
  ])

/**
 * Returns the facts of an order other than its amounts. If another shop has sold the product for the seller, the buyer's contact and the
 * remarks are left out.
 */
export function listOrderFacts(order: StoreOrderDetail) {
  const item = order.orderDetail?.[0]
  const hasNoAgent = !order.agentUserId
  return removeEmptyFacts([
    { title: '订单编号', value: order.orderNo, copy: true },
    order.payOrderNo && { title: order.payTypeText || '支付单号', value: order.payOrderNo, copy: true },
    order.address && { title: '收货地址', value: order.address, copy: true },
    hasNoAgent &&
      item?.buyerDeliveryMethodContact && {
        title: item.deliveryMethodText || '联系方式',
        value: item.buyerDeliveryMethodContact,
        copy: true,
      },
    hasNoAgent && order.remark && { title: '买家留言', value: order.remark },
    { title: '下单时间', value: formatRowTime(order.createTime) },
    order.payedTime && { title: '付款时间', value: formatRowTime(order.payedTime) },
    order.deliveryTime && { title: '发货时间', value: formatRowTime(order.deliveryTime) },
    order.agentdeliveryTime && { title: '成交时间', value: formatRowTime(order.agentdeliveryTime) },
    hasNoAgent && order.sellerRemark && { title: '我的备注', value: order.sellerRemark },
  ])
}
