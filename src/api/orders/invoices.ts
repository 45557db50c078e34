import type { InvoiceHeader, InvoiceOrder, OrderId } from '@/api/orders/order'
import { shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** An order whose invoice is applied for. */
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
  /** `payee`: who issues the invoice. */
  orderList: (InvoiceOrder & { payee?: string })[]
  /** Empty until it is issued. */
  invoicingUrl?: string
  /** The shop; only the history names it. */
  toUserStoreName?: string
}

/** `orderId`: an order that the first page has to contain, or an empty text. */
export const getWaitToInvoiceOrdersList = shop.post<
  PageQuery & { orderId: Id },
  { records: InvoiceOrder[]; total?: number }
>('smInvoice/tsm-invoice/getWaitToInvoiceOrdersList')
export const getOtherInvoiceOrdersList = shop.post<PageQuery, PageResult<InvoicedOrder>>(
  'smInvoice/tsm-invoice/getOtherInvoiceOrdersList',
)
export const getInvoiceApplyHistoryList = shop.post<PageQuery, PageResult<InvoiceApplication>>(
  'smInvoice/tsm-invoice/getInvoiceApplyHistoryList',
)
export const historyListInvoiceDetail = shop.form<{ id: Id }, InvoiceApplication>(
  'smInvoice/tsm-invoice/historyListInvoiceDetail',
)
export const orderListInvoiceDetail = shop.form<OrderId, InvoiceApplication>(
  'smInvoice/tsm-invoice/orderListInvoiceDetail',
)
