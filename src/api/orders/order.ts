import type { BusinessCard } from '@/api/card'
import type { CardNo, HeldCard } from '@/api/consult'
import { market, platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface OrderId {
  orderId: Id
}

/** Where an order stands. */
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
/** What an order is for; there are others. */
export const OrderType = { product: 0, service: 1, position: 2 } as const
/** What was sold; all else is a product or a service. */
export const BusinessType = { consultation: 2, position: 3 } as const
/** Whether the seller has his money. */
export const SettleStatus = { frozen: 0 } as const
/** How an order is carried out; all else is a service. */
export const OrderProperty = { goods: 2, consultation: 3 } as const
/** What the list of a shop's orders can be narrowed down to, beside an `OrderProperty`: all, or what it sold for other shops. */
export const OrderFilter = { all: 0, agency: 4 } as const
/** Whether the buyer can ask for his money: at once, or with a request that the seller decides on. */
export const RefundStatus = { none: 0, atOnce: 1, onRequest: 2 } as const
/** Whether an order can be returned within seven days. */
export const DisputeType = { returnable: 0 } as const
export const PayType = { wechat: 1, bankTransfer: 8 } as const
export const InvoiceStatus = { applied: 0, issued: 1 } as const
/** What `orderId` stands for in the address of an order's page: the id or the number. */
export const DetailType = { byId: 1, byNumber: 2 } as const
/** Who an invoice is made out to. */
export const HeaderType = { company: 1, person: 2 } as const
/** The kind of VAT invoice. */
export const InvoiceCategory = { normal: 1, special: 2 } as const
/** Whether the goods have arrived when the buyer asks for his money. */
export const ReceivedStatus = { missing: 0, arrived: 1 } as const
export type ReceivedStatus = (typeof ReceivedStatus)[keyof typeof ReceivedStatus]
/** Only money goes back: the buyer sends no goods. */
export const RefundType = { moneyOnly: 0 } as const
/** The lists of a buyer's orders. */
export const OrderQueue = { all: 0, payment: 1, delivery: 2, receipt: 3, refunds: 4, reviews: 5 } as const
/** The lists of a shop's orders; `afterSales` holds refunds and disputes. */
export const ShopOrderQueue = {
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
  /** 1 e-mail, 2 address, 3 offline contact, 4 phone; 0 or empty for none. */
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
  /** One of `InvoiceStatus`, any other without an invoice. */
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
  /** The buyer. */
  userId: Id
  /** The other party: to the buyer the shop, to the shop the buyer. */
  toUserId: Id
  toUserName: string
  toUserHeadImg: string
  toUserStoreId?: Id
  toUserStoreName?: string
  /** See `SettleStatus`. */
  isSettle?: number
  productCommissionAmountTotal?: number
  receivableStatementAmount?: number
  address?: string
  trackingNumber?: string
}
/** An order as the lists of buyers and shops show it. */
export interface Order extends OrderRecord {
  orderDetails: OrderItem[]
}
/** Set when a refund was asked for. */
export interface RefundRecord {
  refundReason?: string
  applyRefundType?: string
  applyRefundAmount?: number
  refundStateText?: string
  applyRemark?: string
  /** Pictures, joined by ";". */
  fileUrls?: string
  tel?: string
  rejectRefundReason?: string
}
export interface OrderDetail extends OrderRecord, RefundRecord {
  orderDetail: OrderItem[]
  orderPrice: number
  storeName: string
  /** The seller's business card. */
  toUserCardId?: Id
  /** Set when another shop carried the product. */
  shareId?: Id | null
  shopType?: Id
}

export interface OrderListQuery extends PageQuery {
  keyword: string
  /** One of `OrderQueue`. */
  queryStatus: number
  /** One of `OrderType`. */
  orderType?: number
  /** Only orders with that shop. */
  storeId?: Id
}

export interface RefundRequest extends OrderId {
  applyRefundAmount: number
  applyRemark: string
  /** Pictures, joined by ";". */
  fileUrls: string
  receivedStatus: ReceivedStatus
  /** The reason's text. */
  refundReason: string
  refundType: typeof RefundType.moneyOnly
  tel: string
}

export interface InvoiceHeader {
  /** One of `HeaderType`. */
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
  /** What was paid for these orders. */
  orderAmount: number
  /** Applies for all open orders of that type. */
  orderType?: Id
}
export interface IssuedInvoice extends InvoiceHeader {
  /** One of `InvoiceStatus`. */
  status: number
  /** Empty until it is issued. */
  invoiceUrl?: string
  /** 0 a picture, 1 a PDF. */
  invoiceType: number
  orderAmount: number
  updateTime: string
}
/** An order that can be invoiced. */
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

/** What a carrier knows of a parcel. */
export interface ParcelTrack {
  /** 200 when the carrier has answered, as a number or a text. */
  status: number | string
  /** The carrier; its logo has that name. */
  com?: string
  name?: string
  data?: { status?: string; time?: string; context?: string }[]
}

/** `duration` in minutes; `type` is a `CallType`. */
export interface CardCall {
  productName: string
  duration?: number
  type: number
  startTime: string
  endTime: string
}
/** How much of a shared card the friend may use. */
export const ConsumeType = { all: 0 } as const
/** A shared card as its link carries it. */
export interface SharedCardClaim extends CardNo {
  buyUserId: Id
  /** `ConsumeType.all`, or 1 for `customTime` minutes. */
  consumeType: number | string
  customTime: number | string
  /** When it was shared, in ms. */
  checkCode: number | string
  shareDate: string
  /** 0 for ever. */
  expireDays: number | string
  uuid: string
}

/** What a new shop can be opened with. */
export interface StorePackage {
  id: Id
  name: string
  /** A file in the folder of the shop's pictures. */
  img: string
  /** Yuan a year, 0 for free. */
  price: number
  productPrices?: number
  /** 3 and 4 are editions for companies. */
  storeVersion: 1 | 2 | 3 | 4
  introductions: string[]
}

export const myOrderListForPage = shop.post<OrderListQuery, PageResult<Order>>('my/tsm-my-order/myOrderListForPage')
export const myOrderDetail = shop.form<OrderId, OrderDetail>('my/tsm-my-order/myOrderDetail')
export const cancelOrderById = shop.form<OrderId>('my/tsm-my-order/cancelOrderById')
export const delOrderById = shop.form<OrderId>('my/tsm-my-order/delOrderById')
export const orderShippingReminder = shop.form<OrderId>('my/tsm-my-order/orderShippingReminder')
/** A refusal has its reason in `data` or `message`. */
export const modOrderDeliveryMethod = shop.post<OrderId & { buyerDeliveryMethodContact: string }, string | null>(
  '/my/tsm-my-order/modOrderDeliveryMethod',
)
export const receivedGoods = shop.form<OrderId>('smstore/tsm-order/receivedGoods')
export const tradeSuccess = shop.form<OrderId>('smstore/tsm-order/tradeSuccess')
export const getOrderFollowWaybill = shop.form<object, unknown>('materialFlow/getOrderFollowWaybill')

/** The carrier's record of a parcel as JSON text, a `ParcelTrack`. */
export const getOrderLogisticsTrack = shop.form<OrderId, string | null>(
  'smstore/tsm-order-logistics/getOrderLogisticsTrack',
)

export const getOrderRefundReason = shop.get<void, { id: Id; values: string }[]>('yxvbSystem/getOrderRefundReason')
export const orderRefund = shop.post<RefundRequest>('my/tsm-my-order/orderRefund')
export const cancelRefund = shop.form<OrderId>('my/tsm-my-order/cancelRefund')

export { createWorkComment as addComment, deleteUrl } from '@/api/works/works'

export const userApplyForInvoicing = shop.post<InvoiceApplyRequest>('smInvoice/tsm-invoice/userApplyForInvoicing')
export const showInvoicingDetail = shop.form<OrderId, IssuedInvoice>('smInvoice/tsm-invoice/showInvoicingDetail')
export const payerQueryOpen = platform.post<PageQuery & { orderType: Id }, PageResult<InvoiceOrder>>(
  'yxinvoice/invoice/payerQueryOpen',
)
export const payerQueryOpenInfo = platform.form<OrderId, InvoiceOrder>('yxinvoice/invoice/payerQueryOpenInfo')
export const payerQueryOpenSumOrders = platform.post<object, unknown>('yxinvoice/invoice/payerQueryOpenSumOrders')
export const payerOrderOpenInvoice = platform.post<object, unknown>('yxinvoice/invoice/payerOrderOpenInvoice')

/** Companies of that name, as the JSON text of { Result: { Data: [{ Name }] } }. */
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

/** `pUserId` asks for the cards of one professional, `productName` is a search text. */
export const listMyCard = shop.form<void | { pUserId?: Id; productName?: string }, HeldCard[]>(
  'yxorder/tsm-consult-card/listMyCard',
)
export const listBillingRecord = shop.form<CardNo, CardCall[]>('yxorder/tsm-consult-card-billing/listBillingRecord')
export const getUUID = shop.post<void, string>('common/getUUID')
export const shareToFriend = shop.post<SharedCardClaim>('yxorder/tsm-consult-card/shareToFriend')

export const findRecommendCards = market.post<void, BusinessCard[]>('business/card/findRecommendCards')
export const querySmStoreProduct = shop.get<void, { productSpecifications: StorePackage[] }[]>(
  'tsm-product/querySmStoreProduct',
)
