import type { BusinessCard } from '@/api/card'
import type { CardNo, UserMinutesCard } from '@/api/consult'
import { market, platform, shop, whilePaying } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface OrderId {
  orderId: Id
}

/** The state of an order. */
export const OrderStatus = {
  awaitsPayment: 100,
  cancelled: 110,
  awaitsDelivery: 200,
  delivered: 210,
  awaitsReview: 220,
  completed: 230,
  refundAsked: 300,
  refunded: 310,
  refundRefused: 400,
  refundDisputed: 410,
} as const
/**
 * The kind of an order: for something that a shop sells (`product`), or for something that the platform itself sells, such as a membership
 * (`service`). With `position`, a request returns the orders of the jobs area.
 */
export const OrderType = { product: 0, service: 1, position: 2 } as const
/** The kind of thing that the buyer has bought. `position` is a job position. Any other number is a product or a service. */
export const BusinessType = { consultation: 2, position: 3 } as const
/**
 * Whether an order is settled. While it is `frozen`, the seller can't use the buyer's money yet, and another shop that sold the product
 * can't use its commission.
 */
export const SettlementStatus = { frozen: 0 } as const
/** The kind of thing that the seller has to deliver. Any other number is a service. */
export const OrderProperty = { goods: 2, consultation: 3 } as const
/**
 * The filters for the list of a shop's orders. `agency` selects the orders for products of other shops. Each value of `OrderProperty` is a
 * filter, too.
 */
export const OrderFilter = { all: 0, agency: 4 } as const
/** Whether the buyer can get his money back: not at all, at once, or only if the seller agrees. */
export const RefundStatus = { none: 0, atOnce: 1, onRequest: 2 } as const
/** Whether the buyer can send the goods back within seven days. */
export const DisputeType = { returnable: 0 } as const
export const PayType = { wechat: 1, bankTransfer: 8 } as const
export const InvoiceStatus = { applied: 0, issued: 1 } as const
/** Whether the `orderId` in the URL of an order's page is the id or the number of the order. */
export const OrderIdType = { byId: 1, byNumber: 2 } as const
/** Whether an invoice is made out to a company or to a person. */
export const InvoiceHeaderType = { company: 1, person: 2 } as const
/** The kinds of VAT invoices. */
export const InvoiceCategory = { normal: 1, special: 2 } as const
/** Whether the buyer has received the goods that he wants to return. */
export const ReceivedStatus = { missing: 0, arrived: 1 } as const
export type ReceivedStatus = (typeof ReceivedStatus)[keyof typeof ReceivedStatus]
/** The kinds of refunds. `moneyOnly`: the buyer gets his money back and doesn't return any goods. */
export const RefundType = { moneyOnly: 0 } as const
/** The lists of a buyer's orders. */
export const BuyerOrderTab = { all: 0, payment: 1, delivery: 2, receipt: 3, refunds: 4, reviews: 5 } as const
/** The lists of a shop's orders. `afterSales` contains refunds and complaints. */
export const ShopOrderTab = {
  all: 0,
  payment: 1,
  delivery: 2,
  reviews: 3,
  afterSales: 4,
  refunds: 5,
  disputes: 6,
  underWay: 7,
} as const

export interface OrderItem {
  productId: Id
  skuId: Id
  productSkuImg: string
  productTitle: string
  skuTitle?: string
  salesPrice: number
  quantity: number
  /** How the order is delivered: 1 by e-mail, 2 to an address, 3 when the buyer meets the seller, 4 by phone; 0 or empty for none. */
  deliveryMethod?: number | string
  deliveryMethodText?: string
  buyerDeliveryMethodContact?: string
}

interface OrderRecord extends OrderId {
  orderNo: string
  /** One of `OrderStatus`. */
  orderStatus: number
  orderStatusText: string
  /** One of `OrderType`. */
  orderType: number
  /** One of `BusinessType`. */
  businessType: number
  /** One of `OrderProperty`. */
  orderProperty: number
  /** One of `DisputeType`. */
  disputeType: number
  /** One of `RefundStatus`. */
  refundStatus: number
  /** One of `InvoiceStatus`. Any other number means that there is no invoice. */
  invoiceStatus?: number
  payPrice: number
  /** One of `PayType`. */
  payType?: number
  createTime: string
  remark?: string
  sellerRemark?: string
  canDelivery?: boolean
  redPacketId?: Id | null
  redPacketName?: string
  redPacketAmount?: number
  /** The user id of the buyer. */
  userId: Id
  /** The user id of the other side: of the seller in a buyer's list, of the buyer in a shop's list. */
  toUserId: Id
  toUserName: string
  toUserHeadImg: string
  toUserStoreId?: Id
  toUserStoreName?: string
  /** 0 while the order isn't settled, see `SettlementStatus`. Any other number means that it is settled. */
  isSettle?: number
  productCommissionAmountTotal?: number
  receivableStatementAmount?: number
  address?: string
  trackingNumber?: string
}
/** A purchase in the lists of buyers and shops. */
export interface Order extends OrderRecord {
  orderDetails: OrderItem[]
}
/** The buyer's request for a refund. */
export interface RefundRecord {
  refundReason?: string
  applyRefundType?: string
  applyRefundAmount?: number
  refundStateText?: string
  applyRemark?: string
  /** The addresses of the pictures that the buyer has added to his request for a refund, joined by ";". */
  fileUrls?: string
  tel?: string
  rejectRefundReason?: string
}
export interface OrderDetail extends OrderRecord, RefundRecord {
  orderDetail: OrderItem[]
  orderPrice: number
  storeName: string
  /** The id of the seller's business card. */
  toUserCardId?: Id
  /**
   * The id under which another shop sells the product for a commission. Only set when the buyer ordered the product in that other shop.
   */
  shareId?: Id | null
  shopType?: Id
}

export interface OrderListQuery extends PageQuery {
  keyword: string
  /** The tab of the buyer's order list whose orders are requested: one of `BuyerOrderTab`. */
  queryStatus: number
  /** One of `OrderType`. */
  orderType?: number
  /** The id of a shop, to return only the orders of that shop. */
  storeId?: Id
}

export interface RefundRequest extends OrderId {
  applyRefundAmount: number
  applyRemark: string
  /** The addresses of the pictures that the buyer has added to his request for a refund, joined by ";". */
  fileUrls: string
  receivedStatus: ReceivedStatus
  /** The text of the reason that the buyer has chosen. */
  refundReason: string
  refundType: typeof RefundType.moneyOnly
  tel: string
}

export interface InvoiceHeader {
  /** One of `InvoiceHeaderType`. */
  headerType: number
  /** One of `InvoiceCategory`. */
  invoiceCategory: number
  name: string
  taxNumber: string
  address: string
  phone: string
  email: string
  depositBank: string
  bankAccount: string
  remark: string
}
export interface SavedInvoiceHeader extends InvoiceHeader {
  id: Id
}
export interface InvoiceApplyRequest extends InvoiceHeader {
  orderId: Id[]
  /** The sum that was paid for all orders on the invoice. */
  orderAmount: number
  /**
   * The kind of orders that the invoice is for. It is sent instead of the ids of the orders. The invoice then covers all orders of this
   * kind that don't have an invoice yet.
   */
  orderType?: Id
}
export interface IssuedInvoice extends InvoiceHeader {
  /** One of `InvoiceStatus`. */
  status: number
  /** The address of the invoice. Empty until the invoice has been issued. */
  invoiceUrl?: string
  /** 0: the invoice is a picture. 1: a PDF. */
  invoiceType: number
  orderAmount: number
  updateTime: string
}
/** An order that an invoice can be requested for. */
export interface InvoiceOrder extends OrderId {
  orderNo: string
  productSkuImg: string
  productTitle: string
  skuTitle?: string
  quantity: number
  salesPrice?: number
  payPrice: number
  toUserStoreName: string
  createTime: string
}

/** The tracking record of a parcel. The carrier is the company that delivers the parcel. */
export interface ParcelTrack {
  /** 200, as a number or a text, when the delivery company has answered. */
  status: number | string
  /** The code of the delivery company (快递公司). The file with the company's logo has the same name. */
  com?: string
  name?: string
  data?: { status?: string; time?: string; context?: string }[]
}

/** A phone call that was paid with a minutes card. `duration` is in minutes, `type` is one of `CallType`. */
export interface MinutesCardCall {
  productName: string
  duration?: number
  type: number
  startTime: string
  endTime: string
}
/** Whether a friend can use all minutes of a shared minutes card (0), or only some of them (1). */
export const SharedCardConsumeType = { all: 0 } as const
/** The fields of a shared minutes card that the link to this card contains. */
export interface SharedMinutesCard extends CardNo {
  buyUserId: Id
  /** Which minutes of the card a friend can use: 0 all of them, 1 only `customTime` minutes. */
  consumeType: number | string
  customTime: number | string
  /** The time when the minutes card was shared, in ms. */
  checkCode: number | string
  shareDate: string
  /** The number of days until the link to the shared card expires; 0 for never. */
  expireDays: number | string
  uuid: string
}

/** A package that the user can buy to open a shop. */
export interface StorePackage {
  id: Id
  name: string
  /** The file name of the package's picture, without the address of its folder. */
  img: string
  /** The price of the package in yuan per year, 0 when it is free. */
  price: number
  productPrices?: number
  /** The edition of the shop. 3 and 4 are editions for companies. */
  storeVersion: 1 | 2 | 3 | 4
  introductions: string[]
}

export const myOrderListForPage = shop.post<OrderListQuery, PageResult<Order>>('my/tsm-my-order/myOrderListForPage', {
  shows: 'purchases',
})
export const myOrderDetail = shop.form<OrderId, OrderDetail>('my/tsm-my-order/myOrderDetail', {
  shows: 'purchases',
  ...whilePaying,
})
export const cancelOrderById = shop.form<OrderId>('my/tsm-my-order/cancelOrderById', { changes: 'purchases' })
export const delOrderById = shop.form<OrderId>('my/tsm-my-order/delOrderById', { changes: 'purchases' })
export const orderShippingReminder = shop.form<OrderId>('my/tsm-my-order/orderShippingReminder', {
  changes: 'purchases',
})
/**
 * Changes the buyer's contact for the delivery, such as his e-mail address. When the backend refuses the change, `data` or `message`
 * contains the reason.
 */
export const modOrderDeliveryMethod = shop.post<OrderId & { buyerDeliveryMethodContact: string }, string | null>(
  '/my/tsm-my-order/modOrderDeliveryMethod',
  { changes: 'purchases' },
)
export const receivedGoods = shop.form<OrderId>('smstore/tsm-order/receivedGoods', { changes: 'purchases' })
export const tradeSuccess = shop.form<OrderId>('smstore/tsm-order/tradeSuccess', { changes: 'purchases' })
export const getOrderFollowWaybill = shop.form<object, unknown>('materialFlow/getOrderFollowWaybill')

/** Returns the delivery company's record of a parcel: a `ParcelTrack` as JSON text. */
export const getOrderLogisticsTrack = shop.form<OrderId, string | null>(
  'smstore/tsm-order-logistics/getOrderLogisticsTrack',
)

export const getOrderRefundReason = shop.get<void, { id: Id; values: string }[]>('yxvbSystem/getOrderRefundReason')
export const orderRefund = shop.post<RefundRequest>('my/tsm-my-order/orderRefund', { changes: 'purchases' })
export const cancelRefund = shop.form<OrderId>('my/tsm-my-order/cancelRefund', { changes: 'purchases' })

export { createWorkComment as addComment, deleteUrl } from '@/api/works/works'

export const userApplyForInvoicing = shop.post<InvoiceApplyRequest>('smInvoice/tsm-invoice/userApplyForInvoicing', {
  changes: 'purchases',
})
export const showInvoicingDetail = shop.form<OrderId, IssuedInvoice>('smInvoice/tsm-invoice/showInvoicingDetail', {
  shows: 'purchases',
})
export const payerQueryOpen = platform.post<PageQuery & { orderType: Id }, PageResult<InvoiceOrder>>(
  'yxinvoice/invoice/payerQueryOpen',
)
export const payerQueryOpenInfo = platform.form<OrderId, InvoiceOrder>('yxinvoice/invoice/payerQueryOpenInfo')
export const payerQueryOpenSumOrders = platform.post<object, unknown>('yxinvoice/invoice/payerQueryOpenSumOrders')
export const payerOrderOpenInvoice = platform.post<object, unknown>('yxinvoice/invoice/payerOrderOpenInvoice')

/** Returns the companies with this name as JSON text: { Result: { Data: [{ Name }] } }. */
export const searchName = platform.form<{ name: string }, string>('yxinvoice/invoice-header/searchName')
export const getCompanyHeaderAndTaxNumber = platform.form<
  { name: string },
  {
    name: string
    creditCode: string
    address: string
  }
>('yxinvoice/invoice-header/getCompanyHeaderAndTaxNumber')
export const selectPersonalOrEnterpriseDefaultHeader = platform.form<{ headerType: number }, SavedInvoiceHeader | null>(
  'yxinvoice/invoice-header/selectPersonalOrEnterpriseDefaultHeader',
)
export const selectAllPersonalOrEnterpriseDefaultHeader = platform.form<
  { headerType: number },
  PageResult<SavedInvoiceHeader>
>('yxinvoice/invoice-header/selectAllPersonalOrEnterpriseDefaultHeader')
export const deletePersonalOrEnterpriseDefaultHeader = platform.form<{ headerId: Id }>(
  'yxinvoice/invoice-header/deletePersonalOrEnterpriseDefaultHeader',
)

/**
 * Returns the user's cards with prepaid minutes for phone calls. With `pUserId`, it returns only the cards for this professional.
 * `productName` is a search text.
 */
export const listMyCard = shop.form<void | { pUserId?: Id; productName?: string }, UserMinutesCard[]>(
  'yxorder/tsm-consult-card/listMyCard',
  { shows: 'consultCards' },
)
export const listBillingRecord = shop.form<CardNo, MinutesCardCall[]>(
  'yxorder/tsm-consult-card-billing/listBillingRecord',
  { shows: 'calls' },
)
export const getUUID = shop.post<void, string>('common/getUUID')
export const shareToFriend = shop.post<SharedMinutesCard>('yxorder/tsm-consult-card/shareToFriend', {
  changes: 'consultCards',
})

export const findRecommendCards = market.post<void, BusinessCard[]>('business/card/findRecommendCards')
export const querySmStoreProduct = shop.get<void, { productSpecifications: StorePackage[] }[]>(
  'tsm-product/querySmStoreProduct',
)
