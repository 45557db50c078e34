// asking for one's money back, and the shop's answer
import { orderStoreRefund } from '@/api/jobs'
import { cancelRefund, getOrderRefundReason, orderRefund } from '@/api/orders/order'
import { answer, Refusal } from '../answers'
import { actAsBuyer, actAsSeller, to, type Kept } from './orders'
import { fen } from '../shopping/products'

answer(getOrderRefundReason, () =>
  ['不想要了', '与描述不符', '商家未按时交付', '其他'].map((values, index) => ({ id: index + 1, values })),
)
answer(
  orderRefund,
  actAsBuyer(
    [200, 210, 220],
    (order, { orderId: _orderId, ...form }: { orderId: unknown; applyRefundAmount: number }) => {
      if (fen(form.applyRefundAmount) > fen(order.payPrice)) return new Refusal(4009, '退款金额超过实付金额')
      const before = order.orderStatus
      return to(300, () => ({ ...form, before, refundStateText: '等待商家处理' }))(order)
    },
  ),
)
/** Taken back, nothing is left of it. */
const none: Partial<Kept> = {
  before: undefined,
  refundReason: undefined,
  applyRefundAmount: undefined,
  refundStateText: undefined,
  rejectRefundReason: undefined,
}
answer(
  cancelRefund,
  actAsBuyer([300, 400, 410], order => to(order.before ?? 210, () => none)(order)),
)
export const refund = to(310, () => ({ refundStateText: '已退款' }))
answer(
  orderStoreRefund,
  actAsSeller([300], (order, { action, reason }: { orderId: unknown; action: boolean; reason: string }) => {
    if (!action) return to(400, () => ({ rejectRefundReason: reason, refundStateText: '商家已拒绝' }))(order)
    return refund(order)
  }),
)
