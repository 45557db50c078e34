import { page } from '@/utils/pages/page'
import type { InvoiceQuery } from './invoices/invoiceForm/useInvoiceOrders'

type Id = string | number

/** Each address, and the file that shows it. */
export default {
  'pages_invoice/applicationDetailPage/applicationDetailPage': page<{ id?: Id; orderId?: Id }>(
    'invoices/invoiceApplication.vue',
    '开票详情',
    { sample: { id: 601 } },
  ),
  'pages_invoice/applicationDetailPage/invoiceOrder': page<{ orderList: string }>(
    'invoices/applicationOrders.vue',
    '相关订单',
    {
      sample: {
        orderList:
          '[{"orderId":9009,"orderNo":"YD20261205000009","productTitle":"合同审查与修改，执业律师一对一","payPrice":798,"toUserStoreName":"知衡法律服务","createTime":"2026-12-05 10:24:08"}]',
      },
    },
  ),
  'pages_invoice/commentPage/commentPage': page<{ orderId: Id; productId: Id }>('reviewForm/reviewForm.vue', '评价', {
    sample: { orderId: 9005, productId: 508 },
  }),
  'pages_invoice/invoiceDetail/invoiceDetail': page<{ selectObj: string }>('invoices/issuedInvoice.vue', '发票详情', {
    sample: {
      selectObj:
        '{"orderId":9009,"productTitle":"合同审查与修改，执业律师一对一","productSkuImg":"/files/goods/contract-blue.png","skuTitle":"劳动合同,加急4小时","quantity":2}',
    },
  }),
  'pages_invoice/invoiceHistoryPage/invoiceHistoryPage': page('invoices/invoiceHistory.vue', '开票记录'),
  /** `orderId`: an order that is ticked from the start. */
  'pages_invoice/invoiceListPage/invoiceListPage': page<{ orderId?: Id }>('invoices/ordersToInvoice.vue', '开发票'),
  'pages_invoice/invoiceSuccessPage/invoiceSuccessPage': page('invoices/invoiceSubmitted.vue', '申请开票'),
  /** `type`: a state, 0 to 5. `consult`: the cards of consultation minutes, with `userId` only those of one professional. `shareData`: a card that a friend shares. */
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
  'pages_invoice/refundRequest/refundRequest': page<{ orderObj: string }>('refundForm/refundForm.vue', '申请退款', {
    sample: {
      orderObj:
        '{"orderId":9002,"payPrice":1280,"orderDetails":[{"productTitle":"产品包装设计，含三稿提案","quantity":1}]}',
    },
  }),
  /** What the call site needs to know: who calls, how (1 by voice, 2 by video), whom, and the card that pays. */
  'pages_invoice/trtc/index': page<{ userID?: Id; type?: Id; callUserID?: Id; cardNo?: string; cardId?: Id }>(
    'consultationCall.vue',
    '',
    {
      sample: { userID: 1002, type: 1, callUserID: 1004, cardNo: 'ZX3001', cardId: 3001 },
      style: { navigationStyle: 'default' },
    },
  ),
  'pages_invoice/writeInvoicePage/writeInvoicePage': page<InvoiceQuery>(
    'invoices/invoiceForm/invoiceForm.vue',
    '申请开票',
    {
      sample: {
        selectArr:
          '[{"orderId":9006,"productTitle":"年度汇算清缴与税务自查","payPrice":1200,"toUserStoreName":"知远财税","createTime":"2026-12-11 10:24:08"}]',
      },
    },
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
