// Refunds: the buyer requests one, and the shop accepts or rejects it.
import { orderStoreRefund } from '@/api/jobs'
import { cancelRefund, getOrderRefundReason, orderRefund } from '@/api/orders/order'
import { answer, Refusal } from '../answers'
import { answerBuyerRequest, answerSellerRequest, moveOrderToState, type StoredOrder } from './orders'
import { toFen } from '../shopping/products'

answer(getOrderRefundReason, () =>
  ['不想要了', '与描述不符', '商家未按时交付', '其他'].map((values, index) => ({ id: index + 1, values })),
)
answerBuyerRequest(orderRefund, [200, 210, 220], (order, { orderId: _orderId, ...form }) => {
  if (toFen(form.applyRefundAmount) > toFen(order.payPrice)) return new Refusal(4009, '退款金额超过实付金额')
  const stateBeforeRefund = order.orderStatus
  moveOrderToState(300, () => ({ ...form, stateBeforeRefund, refundStateText: '等待商家处理' }))(order)
})
/** Empties the fields of an order that describe a refund. It is used when the buyer cancels his request for a refund. */
const NO_REFUND: Partial<StoredOrder> = {
  stateBeforeRefund: undefined,
  refundReason: undefined,
  applyRefundAmount: undefined,
  refundStateText: undefined,
  rejectRefundReason: undefined,
}
answerBuyerRequest(cancelRefund, [300, 400, 410], order =>
  moveOrderToState(order.stateBeforeRefund ?? 210, () => NO_REFUND)(order),
)
export const refund = moveOrderToState(310, () => ({ refundStateText: '已退款' }))
answerSellerRequest(orderStoreRefund, [300], (order, { action, reason: rejectRefundReason }) =>
  action ? refund(order) : moveOrderToState(400, () => ({ rejectRefundReason, refundStateText: '商家已拒绝' }))(order),
)
