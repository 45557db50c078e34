import type { RefundRequest } from '@/api/order'
import { isMobile } from '@/utils/text/text'

export interface RefundForm {
  receivedStatus?: 0 | 1
  refundReason: string
  applyRemark: string
  tel: string
}
/** What is missing, in the order of the form. */
export function refundProblem({ receivedStatus, refundReason, applyRemark, tel }: RefundForm) {
  if (receivedStatus === undefined) return '请选择收货状态'
  if (!refundReason) return '请选择申请原因'
  if (!applyRemark) return '请填写申请说明'
  if (!tel) return '请填写手机号码'
  return isMobile(tel) ? '' : '请输入正确的手机号!'
}

/** What the platform is sent; a refund is always one of the whole price. */
export const refundRequest = (
  { orderId, payPrice }: { orderId: string | number; payPrice: number },
  { receivedStatus, ...form }: RefundForm,
  pictures: string[],
): RefundRequest => ({
  ...form,
  receivedStatus: receivedStatus!,
  orderId,
  applyRefundAmount: payPrice,
  fileUrls: pictures.join(';'),
  refundType: 0,
})
