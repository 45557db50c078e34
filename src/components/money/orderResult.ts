import { orderResult } from '@/store/handovers'
import { pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** How a purchase has ended. The page where the user has paid passes this record to the page that shows him the result. */
export interface OrderResultInfo {
  targetId?: Id
  subsidiaryId?: Id
  /** The id of the seller. */
  userId?: Id
  executorId?: Id
  price?: string
  name?: string
  number?: number
  orderId?: Id
  oderNum?: string
  reason?: string
}

type ResultPage = '/pages_invoice/preview/result' | '/pages_potential_stores/preview/result'
/**
 * Opens the page with the result of a payment. After a success, it replaces the page where the user has paid. After a failure, he can go
 * back to that page and try again.
 */
export function openOrderResult(page: ResultPage, isPaid: boolean, order: OrderResultInfo) {
  orderResult.put(isPaid ? order : { reason: '由于您的微信余额不足或其他原因支付失败', ...order })
  const url = pageUrl(page, { flag: isPaid })
  if (isPaid) uni.redirectTo({ url })
  else uni.navigateTo({ url })
}
