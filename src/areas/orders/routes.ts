import { page } from '@/utils/pages/page'
import type { OrderId } from '@/api/orders/order'
import type { Id } from '@/utils/text/id'
import type { CallWebPageQuery } from './callSite'
import type { InvoiceApplicationQuery } from './invoices/useApplication'
import type { InvoiceQuery } from './invoices/invoiceForm/useInvoiceOrders'
import type { ReviewQuery } from './reviewForm/useReviewForm'

/** The addresses of the pages about orders and invoices, each with the file that shows the page. */
export default {
  'pages_invoice/applicationDetailPage/applicationDetailPage': page<InvoiceApplicationQuery>(
    'invoices/invoiceApplication.vue',
    '开票详情',
    { login: true, sample: { id: 601 } },
  ),
  'pages_invoice/applicationDetailPage/invoiceOrder': page<InvoiceApplicationQuery>(
    'invoices/applicationOrders.vue',
    '相关订单',
    {
      login: true,
      sample: { id: 601 },
    },
  ),
  'pages_invoice/commentPage/commentPage': page<ReviewQuery>('reviewForm/reviewForm.vue', '评价', {
    sample: { orderId: 9005, productId: 508 },
  }),
  'pages_invoice/invoiceDetail/invoiceDetail': page<OrderId>('invoices/issuedInvoice.vue', '发票详情', {
    login: true,
    sample: { orderId: 9009 },
  }),
  'pages_invoice/invoiceHistoryPage/invoiceHistoryPage': page('invoices/invoiceHistory.vue', '开票记录'),
  /** `orderId` is an order that is ticked when the page opens. */
  'pages_invoice/invoiceListPage/invoiceListPage': page<{ orderId?: Id }>('invoices/ordersToInvoice.vue', '开发票'),
  'pages_invoice/invoiceSuccessPage/invoiceSuccessPage': page('invoices/invoiceSubmitted.vue', '申请开票'),
  /**
   * `type` is the state of the shown orders, 0 to 5. With `consult`, the page shows cards with consultation minutes, with `userId` only
   * those of one professional. `shareData` is a card that a friend shares.
   */
  'pages_invoice/myOrderPage/myOrderPage': page<{
    type?: Id
    consult?: boolean | string
    userId?: Id
    shareData?: string
    inviteCode?: string
  }>('myOrders/myOrders.vue', '我的订单'),
  'pages_invoice/orderDetail/orderDetail': page<{ orderId?: Id; detailType?: Id }>(
    'orderDetail/orderDetail.vue',
    '订单详情',
    { sample: { orderId: 9001 } },
  ),
  'pages_invoice/refundRequest/refundRequest': page<OrderId>('refundForm/refundForm.vue', '申请退款', {
    login: true,
    sample: { orderId: 9002 },
  }),
  'pages_invoice/trtc/index': page<CallWebPageQuery>('consultationCall.vue', '', {
    login: true,
    sample: { userID: 1002, type: 1, callUserID: 1004, cardNo: 'ZX3001', cardId: 3001 },
    style: { navigationStyle: 'default' },
  }),
  'pages_invoice/writeInvoicePage/writeInvoicePage': page<InvoiceQuery>(
    'invoices/invoiceForm/invoiceForm.vue',
    '申请开票',
    { login: true, sample: { orderIds: '9006' } },
  ),
  'pages_logistics/index/index': page<{ orderId?: string | number; trackingNumber?: string }>(
    'parcel.vue',
    '物流详情',
    {
      sample: {
        orderId: 9004,
        trackingNumber: 'SF1399048277115',
      },
    },
  ),
  'pages_shop/commentCenter/commentCenter': page<{ orderId: string | number }>('productsToReview.vue', '评价', {
    sample: { orderId: 9005 },
  }),
}
