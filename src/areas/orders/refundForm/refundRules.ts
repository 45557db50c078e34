import { type ReceivedStatus, type RefundRequest, RefundType } from '@/api/orders/order'
import { problem } from '@/utils/pages/useProblems'
import { isMobile, splitUrls } from '@/utils/text/text'

export interface RefundForm {
  receivedStatus?: ReceivedStatus
  refundReason: string
  applyRemark: string
  tel: string
  /** The addresses of the pictures, joined by ",". */
  files: string
}
/** Returns the first mistake in the refund form, from top to bottom. */
export function refundProblem({ receivedStatus, refundReason, applyRemark, tel }: RefundForm) {
  if (receivedStatus === undefined) return problem('received', '请选择收货状态')
  if (!refundReason) return problem('reason', '请选择申请原因')
  if (!applyRemark) return problem('remark', '请填写申请说明')
  if (!tel) return problem('tel', '请填写手机号码')
  if (!isMobile(tel)) return problem('tel', '请输入正确的手机号!')
}

/** Returns the request for a refund in the form that the platform expects. A refund is always for the whole price. */
export const refundRequest = (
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
