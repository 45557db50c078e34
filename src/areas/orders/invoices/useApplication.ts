import { historyListInvoiceDetail, orderListInvoiceDetail } from '@/api/orders/invoices'
import { useRecord } from '@/services/pages/useRecord'
import type { Id } from '@/utils/text/id'

export interface InvoiceApplicationQuery {
  id?: Id
  orderId?: Id
}

/** Loads an application for an invoice by its own id, or by the id of one of its orders. */
export function useInvoiceApplication({ id, orderId = '' }: InvoiceApplicationQuery) {
  const application = useRecord(() => (id ? historyListInvoiceDetail({ id }) : orderListInvoiceDetail({ orderId })))
  void application.reload()
  return application
}
