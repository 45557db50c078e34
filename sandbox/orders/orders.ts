// The purchases in shops and in the jobs area: how they are created, which states they go through, and the requests of the buyer.
import dayjs from 'dayjs'
import * as calls from '@/api/orders/order'
import type { StoreOrderDetail } from '@/api/shop/shop'
import { productAddSmOrder } from '@/api/shopping/shopping'
import type { Endpoint } from '@/api/endpoint'
import { sameId, type Id } from '@/utils/text/id'
import type { ShipAddress } from '@/api/account/address'
import { userOf, type Account } from '../accounts'
import { answer, answerPage, requireFound, Refusal, matchesSearch, type AnswerData } from '../answers'
import { nameAndPortraitOf, shopOf, type Service } from '../shopping/catalogue'
import { addressBooks } from '../account/addresses'
import { createSampleOrders } from './orderSamples'
import { readShareId, deliveryCodesOf, toFen, orderQuoteOf, commissionAmountOf, skuHistory } from '../shopping/products'
import { CONSULTATION_CARD_CATEGORY } from '../shopping/professionals'
import { onPaymentReceived, paymentChecks } from './cashier'
import { disputeTypeOf, responsibleUserOf, workplaceOf } from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'
import { newestFirst, now } from '../clock'

export const ORDER_STATES: Record<number, string> = {
  100: '待付款',
  110: '已取消',
  200: '待发货',
  210: '待收货',
  220: '待评价',
  230: '已完成',
  300: '退款中',
  310: '已退款',
  400: '商家拒绝退款',
  410: '平台处理中',
}

type Names = 'toUserName' | 'toUserHeadImg' | 'toUserStoreName' | 'storeName' | 'buyUserName' | 'buyUserHeadImg'
/** A purchase as the sandbox stores it, with the ids of its people and its shop. `toOrderDetail` adds their names and pictures. */
export interface StoredOrder extends Omit<StoreOrderDetail, Names> {
  sellerId: number
  /** The order's state before the buyer requested a refund. */
  stateBeforeRefund?: number
  /** When the order last changed its state. */
  movedTime?: string
  deleted?: boolean
  /** The share of the shop member who does the work for this order, in yuan. */
  bonus?: number
  /** The shop that has resold this product of another shop. */
  carrierId?: Id
  /** The referral code that the buyer typed. */
  inviteCode?: string
  /** Set when the buyer has ordered through the link of a promoter. */
  promoter?: Service['promoter']
  /**
   * Only for products of the platform itself: gives the buyer the product after the payment. Returns false if the product doesn't exist any
   * more.
   */
  deliver?: () => unknown
  /** Returns the reason why the order can't be paid any more, if there is one. */
  obstacle?: () => string | undefined
  /** Whether the buyer has reported that he sent the bank transfer. */
  transferred?: boolean
  /** The money that was left on a consultation card and was paid back to the buyer. */
  cardRefund?: { fen: number; time: string }
}
export const storeNameOf = ({ storeId }: Pick<StoredOrder, 'storeId'>) => shopOf(storeId)?.name ?? 'Yondrel平台'
/** Returns a purchase as the app gets it, with the current names and pictures of its people and its shop. */
export function toOrderDetail(order: StoredOrder): StoreOrderDetail {
  const [storeName, buyer, seller] = [
    storeNameOf(order),
    nameAndPortraitOf(order.userId),
    nameAndPortraitOf(order.toUserId),
  ]
  return {
    ...order,
    storeName,
    toUserStoreName: storeName,
    toUserStoreId: order.storeId,
    toUserName: seller.nickName || storeName,
    toUserHeadImg: seller.headImg,
    buyUserName: buyer.nickName,
    buyUserHeadImg: buyer.headImg,
  }
}

/** Sets the state of an order, and all fields that depend on it. A refund is possible from the payment until the order is completed. */
export const setOrderState = (order: StoredOrder, orderStatus: number) =>
  Object.assign(order, {
    orderStatus,
    orderStatusText: ORDER_STATES[orderStatus],
    canDelivery: orderStatus === 200,
    refundStatus: ![200, 210, 220].includes(orderStatus) ? 0 : order.disputeType === 0 ? 1 : 2,
  })

/** Whether the order is paid and not refunded. */
export const isSold = ({ orderStatus }: StoredOrder) => orderStatus >= 200 && orderStatus !== 310
/** Computes the amounts of an order from the prices of its items, and stores them in the order. */
export function computeOrderAmounts(order: StoredOrder) {
  const { orderDetail, redPacketAmount = 0, fullDiscountTotal = 0, orderLogisticsFreight = 0 } = order
  requireFound(!orderDetail.some(({ salesPrice, quantity }) => salesPrice < 0 || Number(quantity) < 1), '订单信息有误')
  const full = orderDetail.reduce((sum, { salesPrice, quantity }) => sum + toFen(salesPrice) * Number(quantity), 0)
  const amount = full - toFen(redPacketAmount) - toFen(fullDiscountTotal) + toFen(orderLogisticsFreight)
  const payPrice = Math.max(amount, 0) / 100
  return Object.assign(order, { originalPrice: full / 100, orderPrice: payPrice, payPrice })
}

export const deliveryMethods: Record<string, string> = { 1: '电子邮箱', 2: '收货地址', 3: '联系方式', 4: '联系电话' }

/** Returns the name, the phone number and the address to which a parcel is sent. */
const receiverOf = (address?: ShipAddress) =>
  address && `${address.userName} ${address.mobile} ${address.detailedAddress}`
function contactOf(method: string, { userId, mobile }: Pick<Account, 'userId' | 'mobile'>) {
  if (method === '1') return `user${userId}@example.com`
  return method === '2' ? (receiverOf(addressBooks.of[userId]?.[0]) ?? '') : mobile
}

let count = 0
export function makeOrder(
  userId: unknown,
  skuId: unknown,
  quantity: number,
  more: Partial<StoredOrder> = {},
  redPacketId?: unknown,
): StoredOrder {
  const { service, sku, usedPacket, sellerDiscount, quote } = orderQuoteOf(userId, { skuId, quantity, redPacketId })!
  const shop = shopOf(service.storeId)!
  const buyer = userOf(userId as number) ?? { userId: userId as number, mobile: `1390000${userId}` }
  const method = deliveryCodesOf(service).split(',')[0]!
  const number = ++count
  const { createTime = now(), shareId } = more
  const { record } = service
  const isDoneByMember = !sameId(responsibleUserOf(shop.storeId, record?.productExecutor.executorId), shop.userId)
  const item: calls.OrderItem = {
    productId: service.productId,
    skuId: sku.skuId,
    productSkuImg: service.image,
    productTitle: service.name,
    quantity,
    salesPrice: Number(sku.price),
    skuTitle: sku.properties.map(({ value }) => value).join(','),
    deliveryMethod: method,
    deliveryMethodText: deliveryMethods[method],
    buyerDeliveryMethodContact: contactOf(method, buyer),
  }
  const order = computeOrderAmounts({
    orderId: 9000 + number,
    orderNo: `YD${dayjs(createTime).format('YYYYMMDD')}${String(number).padStart(6, '0')}`,
    orderType: 0,
    businessType: service.places !== undefined ? 3 : service.category === CONSULTATION_CARD_CATEGORY ? 2 : 0,
    orderProperty: method === '2' ? 2 : 1,
    disputeType: disputeTypeOf(shop.storeId),
    createTime,
    bonus: isDoneByMember ? commissionAmountOf(Number(sku.price), record!.productExecutor) * quantity : 0,
    productCommissionAmountTotal: shareId && record ? commissionAmountOf(Number(sku.price), record) * quantity : 0,
    fullDiscountTotal: sellerDiscount,
    orderLogisticsFreight: quote.orderLogisticsFreight,
    redPacketId: usedPacket?.id ?? null,
    redPacketName: usedPacket?.name,
    redPacketAmount: usedPacket ? Number(usedPacket.transactionAmount) : 0,
    userId: buyer.userId,
    toUserId: shop.userId,
    toUserCardId: shop.userId + 8000,
    storeId: shop.storeId,
    sellerId: responsibleUserOf(shop.storeId, service.publisher),
    promoter: service.promoter,
    orderDetail: [item],
    ...more,
  } as StoredOrder)
  return setOrderState(order, more.orderStatus ?? 100)
}

export const orderData = createSandboxData<{ orders: StoredOrder[] }>(() => {
  count = 0
  return { orders: createSampleOrders(makeOrder) }
})
/** Finds an order by its id or by its number. */
export const orderOf = (id: unknown) =>
  orderData.orders.find(order => sameId(order.orderId, id) || order.orderNo === id)
type Side = (order: StoredOrder, userId: Id) => boolean
/** Whether this user is the buyer, and hasn't deleted the order from his lists. */
export const isBuyer: Side = (order, userId) => sameId(order.userId, userId) && !order.deleted
/**
 * Whether this user sells the order: true for the owner of the shop and for everybody who works there, except for orders that he has placed
 * himself.
 */
const isSeller: Side = ({ storeId, userId: buyer }, userId) =>
  sameId(shopOf(storeId)?.userId, userId) ||
  (!sameId(buyer, userId) && sameId(workplaceOf(userId)?.storeId ?? '', storeId))
/** The user who gets the shop's notices about an order: its seller, or the owner if the seller doesn't work there any more. */
export const responsibleSellerOf = (order: StoredOrder) =>
  isSeller(order, order.sellerId) ? order.sellerId : (shopOf(order.storeId)?.userId ?? 0)
/**
 * Finds an order that this user has bought or sold. The request of any other user is refused. `sides` can limit the check to buyers or to
 * sellers, for example to `isBuyer`.
 */
export function ownOrder(orderId: unknown, userId: Id, ...sides: Side[]) {
  const order = orderOf(orderId)
  const isOwn = order && (sides.length ? sides : [isBuyer, isSeller]).some(side => side(order, userId))
  return requireFound(isOwn && order, '订单不存在')
}

/** Declares a request by which the buyer or the seller changes an order. `from` lists the states in which the request is allowed. */
const answerSide =
  (side: Side) =>
  <Body extends { orderId: unknown }, Data>(
    endpoint: Endpoint<Body, Data>,
    from: number[],
    run: (order: StoredOrder, body: Body) => AnswerData<Data>,
  ) =>
    answer(endpoint, (body, { user }) => {
      const order = ownOrder(body.orderId, user.userId, side)
      if (from.includes(order.orderStatus)) return run(order, body)
      return new Refusal(4002, `订单${order.orderStatusText}，不能进行此操作`)
    })
export const answerBuyerRequest = answerSide(isBuyer)
export const answerSellerRequest = answerSide(isSeller)

const listeners: ((order: StoredOrder, from: number) => void)[] = []
/** Calls `run` each time an order has changed its state. `from` is the previous state. */
export const onOrderStateChanged = (run: (order: StoredOrder, from: number) => void) => listeners.push(run)
/** Returns a function that moves an order to this state. `more` returns further fields to set. */
export const moveOrderToState =
  (state: number, more: () => Partial<StoredOrder> = () => ({})) =>
  (order: StoredOrder) => {
    const from = order.orderStatus
    Object.assign(setOrderState(order, state), { movedTime: now() }, more())
    if (from !== state) listeners.forEach(run => run(order, from))
  }
/**
 * Marks an order as paid. A product of the platform itself is delivered at once. If it can't be delivered any more, for example because a
 * bank transfer arrived late, the buyer gets his money back.
 */
export function markOrderPaid(order: StoredOrder) {
  const isGone = !!order.obstacle?.()
  moveOrderToState(200, () => ({ payedTime: now(), payTypeText: order.payType === 8 ? '对公转账' : '微信支付' }))(order)
  if (!order.deliver) return
  moveOrderToState(isGone || order.deliver() === false ? 310 : 230)(order)
}

// --- buying ---
answer(productAddSmOrder, ({ quantity = 1, ...more }, { user }) => {
  const body = { ...more, quantity } // the jobs area sends orders without a quantity; then it is 1
  const offer = requireFound(orderQuoteOf(user.userId, body), new Refusal(9002, '商品已下架', '商品已下架'))
  if (offer.service.places !== undefined && sameId(workplaceOf(user.userId)?.storeId, offer.service.storeId))
    return new Refusal(4003, '不可购买自己店铺的商品')
  if (quantity > offer.sku.stockNum) return new Refusal(4006, '库存不足', '库存不足，请减少数量')
  const { productId, storeId } = offer.service
  const share = readShareId(body.userProductShareId)
  const carrierId = workplaceOf(share.userId)?.storeId
  const isCarried = carrierId && !sameId(carrierId, storeId) && sameId(share.productId, productId)
  const resale = isCarried ? { shareId: body.userProductShareId, carrierId } : {}
  const address = addressBooks.of[user.userId]?.find(({ id }) => sameId(id, body.myAddressId))
  const details = { remark: body.remark, inviteCode: body.customInviteCode, ...resale }
  const order = makeOrder(user.userId, body.skuId, quantity, details, body.redPacketId)
  order.orderDetail[0]!.buyerDeliveryMethodContact =
    receiverOf(address) ?? body.email ?? body.phone ?? body.buyerDeliveryMethodContact ?? ''
  skuHistory.taken.set(String(body.skuId), (skuHistory.taken.get(String(body.skuId)) ?? 0) + body.quantity)
  if (offer.usedPacket) offer.usedPacket.status = 1
  orderData.orders.unshift(order)
  if (!order.payPrice) markOrderPaid(order)
  return { orderId: order.orderId, orderNo: order.orderNo, goPay: order.payPrice > 0 }
})
paymentChecks.push(orderId => {
  const order = orderOf(orderId)
  if (!order || order.orderStatus !== 100) return order && `订单${order.orderStatusText}`
  const hasClosed = [2, 3].includes(order.businessType) && !orderQuoteOf(order.userId, order.orderDetail[0]!)
  return hasClosed ? `${order.orderDetail[0]!.productTitle}已下架` : order.obstacle?.()
})
onPaymentReceived((orderId, isRefused) => {
  const order = orderOf(orderId)
  if (order && !isRefused) markOrderPaid(order)
  else if (order?.orderStatus === 100) moveOrderToState(110)(order)
})

// --- the buyer's lists ---
export function toOrderRow(kept: StoredOrder): calls.Order & Pick<StoreOrderDetail, 'buyUserName' | 'buyUserHeadImg'> {
  const { orderDetail, ...order } = toOrderDetail(kept)
  return { ...order, orderDetails: orderDetail }
}
/** Returns the texts of an order that the search compares with the typed words. */
export const searchableTextsOf = ({ orderNo, orderDetails, toUserStoreName }: ReturnType<typeof toOrderRow>) => [
  ...[orderNo, toUserStoreName],
  ...orderDetails.flatMap(({ productTitle, skuTitle }) => [productTitle, skuTitle]),
]
/**
 * Whether an order belongs in a list with the type `requestedType`. The type 2 stands for the orders of the jobs area, whose `businessType`
 * is 3.
 */
export const isOfType = ({ orderType, businessType }: StoredOrder, requestedType?: number | string) =>
  Number(requestedType) === 2 ? businessType === 3 : (requestedType ?? orderType) === orderType
/** The states of the orders in each tab of the buyer's list. */
const STATES_OF_TAB: Record<number, number[]> = { 1: [100], 2: [200], 3: [210], 4: [300, 310, 400, 410], 5: [220] }
answerPage(calls.myOrderListForPage, (query, { user }) =>
  newestFirst(orderData.orders)
    .filter(
      order =>
        sameId(order.userId, user.userId) &&
        !order.deleted &&
        isOfType(order, query.orderType) &&
        (!Number(query.queryStatus) || STATES_OF_TAB[Number(query.queryStatus)]?.includes(order.orderStatus)) &&
        (!query.storeId || sameId(order.storeId, query.storeId)) &&
        matchesSearch(query.keyword, searchableTextsOf(toOrderRow(order))),
    )
    .map(toOrderRow),
)
answer(calls.myOrderDetail, ({ orderId }, { user }) => toOrderDetail(ownOrder(orderId, user.userId)))

// --- actions of the buyer on his order ---
answerBuyerRequest(calls.cancelOrderById, [100], moveOrderToState(110))
answerBuyerRequest(calls.delOrderById, [110, 220, 230, 310], order => {
  order.deleted = true
})
answerBuyerRequest(calls.receivedGoods, [210], moveOrderToState(220))
export const completeOrder = moveOrderToState(230, () => ({ isSettle: 1 }))
answerBuyerRequest(calls.tradeSuccess, [220, 230], completeOrder)
export function changeContact(order: StoredOrder, change: { buyerDeliveryMethodContact: string }) {
  order.orderDetail[0]!.buyerDeliveryMethodContact = change.buyerDeliveryMethodContact
}
answerBuyerRequest(calls.modOrderDeliveryMethod, [100, 200], changeContact)
