import { type ReceivedStatus, type RefundRequest, RefundType } from '@/api/orders/order'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { isMobileNumber, splitUrls } from '@/utils/text/text'

export interface RefundForm {
  receivedStatus?: ReceivedStatus
  refundReason: string
  applyRemark: string
  tel: string
  /** The addresses of the pictures that the buyer adds to his request for a refund, joined by ",". */
  files: string
}
/** Returns the first mistake in the refund form, from top to bottom. */
export function findRefundProblem({ receivedStatus, refundReason, applyRemark, tel }: RefundForm) {
  if (receivedStatus === undefined) return fieldProblem('received', '请选择收货状态')
  if (!refundReason) return fieldProblem('reason', '请选择申请原因')
  if (!applyRemark) return fieldProblem('remark', '请填写申请说明')
  if (!tel) return fieldProblem('tel', '请填写手机号码')
  if (!isMobileNumber(tel)) return fieldProblem('tel', '请输入正确的手机号!')
}

/** Returns the request for a refund in the form that the platform expects. A refund is always for the whole price. */
export const toRefundRequest = (
  { orderId, payPrice }: { orderId: string | number; payPrice: number },
  { receivedStatus, files, ...form }: RefundForm,
): RefundRequest => ({
  ...form,
  receivedStatus: receivedStatus!,
  orderId,
  applyRefundAmount: payPrice,
  fileUrls: splitUrls(files).join(';'),
  refundType: RefundType.moneyOnly,
})
