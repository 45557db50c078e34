import type { InvoiceHeader, InvoiceOrder, OrderId } from '@/api/orders/order'
import { shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** An order that the user has requested an invoice for. */
export interface InvoicedOrder extends InvoiceOrder {
  /** One of `InvoiceStatus`. */
  status: number
}
export interface InvoiceApplication extends Pick<InvoiceHeader, 'headerType' | 'name' | 'taxNumber' | 'email'> {
  id: Id
  /** One of `InvoiceStatus`. */
  status: number
  applyTime: string
  totalOrderAmount: number
  orderNum: number
  /** The orders that the invoice is for. `payee` is the name of the company that issues the invoice. */
  orderList: (InvoiceOrder & { payee?: string })[]
  /** The address of the invoice. Empty until the invoice has been issued. */
  invoicingUrl?: string
  /** The name of the shop. Only the list of the user's earlier invoices contains this name. */
  toUserStoreName?: string
}

/** Returns the orders that have no invoice yet. `orderId` is an order that must be on the first page, or an empty text. */
export const getWaitToInvoiceOrdersList = shop.post<
  PageQuery & { orderId: Id },
  { records: InvoiceOrder[]; total?: number }
>('smInvoice/tsm-invoice/getWaitToInvoiceOrdersList', { shows: 'purchases' })
export const getOtherInvoiceOrdersList = shop.post<PageQuery, PageResult<InvoicedOrder>>(
  'smInvoice/tsm-invoice/getOtherInvoiceOrdersList',
  { shows: 'purchases' },
)
export const getInvoiceApplyHistoryList = shop.post<PageQuery, PageResult<InvoiceApplication>>(
  'smInvoice/tsm-invoice/getInvoiceApplyHistoryList',
  { shows: 'purchases' },
)
export const historyListInvoiceDetail = shop.form<{ id: Id }, InvoiceApplication>(
  'smInvoice/tsm-invoice/historyListInvoiceDetail',
  { shows: 'purchases' },
)
export const orderListInvoiceDetail = shop.form<OrderId, InvoiceApplication>(
  'smInvoice/tsm-invoice/orderListInvoiceDetail',
  { shows: 'purchases' },
)
