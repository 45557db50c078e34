import type { RefundRecord } from '@/api/orders/order'
import { removeEmptyFacts } from '@/components/cards/facts'
import { formatWithYuanSign } from '@/utils/text/money'

/** Returns the facts about a refund that the buyer has requested, for a `FactList`. */
export const getRefundFacts = (order: RefundRecord) =>
  removeEmptyFacts([
    order.applyRefundType && { title: '退款类型', value: order.applyRefundType },
    order.refundReason && { title: '退款原因', value: order.refundReason },
    order.applyRefundAmount && {
      title: '退款金额',
      value: `${order.refundStateText ? `(${order.refundStateText})` : ''}${formatWithYuanSign(order.applyRefundAmount)}`,
    },
    order.applyRemark && { title: '申请说明', value: order.applyRemark },
    order.tel && { title: '退款联系电话', value: order.tel },
    order.rejectRefundReason && { title: '平台驳回原因', value: order.rejectRefundReason },
  ])
