// the orders of shops and of the jobs area: how they are made, what they go through, and the buyer's side of it
import dayjs from 'dayjs'
import * as calls from '@/api/orders/order'
import type { StoreOrderDetail } from '@/api/shop/shop'
import { productAddSmOrder } from '@/api/shopping/shopping'
import type { Endpoint } from '@/api/endpoint'
import { sameId, type Id } from '@/utils/text/id'
import type { ShipAddress } from '@/api/account/address'
import { userOf, type Account } from '../accounts'
import { answer, answerPage, need, Refusal, says, type Given } from '../answers'
import { faceOf, shopOf, type Service } from '../shopping/catalogue'
import { book } from '../account/addresses'
import { samples } from './orderSamples'
import { byShareId, deliveryOf, fen, quoteOf, shareOf, stock } from '../shopping/products'
import { CARD } from '../shopping/professionals'
import { onPaid, unpayable } from './cashier'
import { disputeTypeOf, inCharge, workplaceOf } from '../shop/places'
import { world } from '../world'
import { newestFirst, now } from '../clock'

export const STATES: Record<number, string> = {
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
/** An order; the people and the shop in it are known by their ids. */
export interface Kept extends Omit<StoreOrderDetail, Names> {
  sellerId: number
  /** What it was before a refund was asked for. */
  before?: number
  /** When it took its last step. */
  movedTime?: string
  deleted?: boolean
  /** What the member gets who carries it out, in yuan. */
  bonus?: number
  /** The shop through which a product of another was sold. */
  carrierId?: Id
  /** The referral code that the buyer typed, or who has promoted it to him by a link. */
  inviteCode?: string
  promoter?: Service['promoter']
  /** What the platform does once it has been paid for something of its own, false if that is gone; and why it no longer can. */
  deliver?: () => unknown
  obstacle?: () => string | undefined
  /** The buyer says that he has made the bank transfer. */
  transferred?: boolean
  /** What was left of it on a consultation card, and was paid back. */
  cardRefund?: { fen: number; time: string }
}
export const storeNameOf = ({ storeId }: Pick<Kept, 'storeId'>) => shopOf(storeId)?.name ?? 'Yondrel平台'
/** As the app's records tell it, with the names and pictures of today. */
export function shown(order: Kept): StoreOrderDetail {
  const [storeName, buyer, seller] = [storeNameOf(order), faceOf(order.userId), faceOf(order.toUserId)]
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

/** What has been paid can be given back until it is completed; within seven days at once. */
export const move = (order: Kept, orderStatus: number) =>
  Object.assign(order, {
    orderStatus,
    orderStatusText: STATES[orderStatus],
    canDelivery: orderStatus === 200,
    refundStatus: ![200, 210, 220].includes(orderStatus) ? 0 : order.disputeType === 0 ? 1 : 2,
  })

/** Paid for, and the money was not given back. */
export const isSold = ({ orderStatus }: Kept) => orderStatus >= 200 && orderStatus !== 310
/** What an order comes to, by the prices of its items. */
export function priced(order: Kept) {
  const { orderDetail, redPacketAmount = 0, fullDiscountTotal = 0, orderLogisticsFreight = 0 } = order
  need(!orderDetail.some(({ salesPrice, quantity }) => salesPrice < 0 || Number(quantity) < 1), '订单信息有误')
  const full = orderDetail.reduce((sum, { salesPrice, quantity }) => sum + fen(salesPrice) * Number(quantity), 0)
  const left = full - fen(redPacketAmount) - fen(fullDiscountTotal) + fen(orderLogisticsFreight)
  const payPrice = Math.max(left, 0) / 100
  return Object.assign(order, { originalPrice: full / 100, orderPrice: payPrice, payPrice })
}

export const ways: Record<string, string> = { 1: '电子邮箱', 2: '收货地址', 3: '联系方式', 4: '联系电话' }

/** Whom a parcel reaches, and where. */
const receiverOf = (address?: ShipAddress) =>
  address && `${address.userName} ${address.mobile} ${address.detailedAddress}`
function contactOf(way: string, { userId, mobile }: Pick<Account, 'userId' | 'mobile'>) {
  if (way === '1') return `user${userId}@example.com`
  return way === '2' ? (receiverOf(book.of[userId]?.[0]) ?? '') : mobile
}

let count = 0
export function makeOrder(
  userId: unknown,
  skuId: unknown,
  quantity: number,
  more: Partial<Kept> = {},
  redPacketId?: unknown,
): Kept {
  const { service, sku, used, off, quote } = quoteOf(userId, { skuId, quantity, redPacketId })!
  const shop = shopOf(service.storeId)!
  const buyer = userOf(userId as number) ?? { userId: userId as number, mobile: `1390000${userId}` }
  const way = deliveryOf(service).split(',')[0]!
  const number = ++count
  const { createTime = now(), shareId } = more
  const { record } = service
  const isMembers = !sameId(inCharge(shop.storeId, record?.productExecutor.executorId), shop.userId)
  const item: calls.OrderItem = {
    productId: service.productId,
    skuId: sku.skuId,
    productSkuImg: service.image,
    productTitle: service.name,
    quantity,
    salesPrice: Number(sku.price),
    skuTitle: sku.properties.map(({ value }) => value).join(','),
    deliveryMethod: way,
    deliveryMethodText: ways[way],
    buyerDeliveryMethodContact: contactOf(way, buyer),
  }
  const order = priced({
    orderId: 9000 + number,
    orderNo: `YD${dayjs(createTime).format('YYYYMMDD')}${String(number).padStart(6, '0')}`,
    orderType: 0,
    businessType: service.places !== undefined ? 3 : service.category === CARD ? 2 : 0,
    orderProperty: way === '2' ? 2 : 1,
    disputeType: disputeTypeOf(shop.storeId),
    createTime,
    bonus: isMembers ? shareOf(Number(sku.price), record!.productExecutor) * quantity : 0,
    productCommissionAmountTotal: shareId && record ? shareOf(Number(sku.price), record) * quantity : 0,
    fullDiscountTotal: off,
    orderLogisticsFreight: quote.orderLogisticsFreight,
    redPacketId: used?.id ?? null,
    redPacketName: used?.name,
    redPacketAmount: used ? Number(used.transactionAmount) : 0,
    userId: buyer.userId,
    toUserId: shop.userId,
    toUserCardId: shop.userId + 8000,
    storeId: shop.storeId,
    sellerId: inCharge(shop.storeId, service.publisher),
    promoter: service.promoter,
    orderDetail: [item],
    ...more,
  } as Kept)
  return move(order, more.orderStatus ?? 100)
}

export const trade = world<{ orders: Kept[] }>(() => {
  count = 0
  return { orders: samples(makeOrder) }
})
/** By its id or its number. */
export const orderOf = (id: unknown) => trade.orders.find(order => sameId(order.orderId, id) || order.orderNo === id)
type Side = (order: Kept, userId: Id) => boolean
/** While it is on his lists. */
export const isBuyer: Side = (order, userId) => sameId(order.userId, userId) && !order.deleted
/** The owner of the shop, and whoever works there, but for what he has bought himself. */
const isSeller: Side = ({ storeId, userId: buyer }, userId) =>
  sameId(shopOf(storeId)?.userId, userId) ||
  (!sameId(buyer, userId) && sameId(workplaceOf(userId)?.storeId ?? '', storeId))
/** Who hears of it: the owner, where its seller no longer works there. */
export const handlerOf = (order: Kept) =>
  isSeller(order, order.sellerId) ? order.sellerId : (shopOf(order.storeId)?.userId ?? 0)
/** An order as its buyer or its seller finds it. */
export function ownOrder(orderId: unknown, userId: Id, ...sides: Side[]) {
  const order = orderOf(orderId)
  const isOwn = order && (sides.length ? sides : [isBuyer, isSeller]).some(side => side(order, userId))
  return need(isOwn && order, '订单不存在')
}

/** A step that one side may take; `from` lists the states that the order may be in. */
const answerSide =
  (side: Side) =>
  <Body extends { orderId: unknown }, Data>(
    endpoint: Endpoint<Body, Data>,
    from: number[],
    run: (order: Kept, body: Body) => Given<Data>,
  ) =>
    answer(endpoint, (body, { user }) => {
      const order = ownOrder(body.orderId, user.userId, side)
      if (from.includes(order.orderStatus)) return run(order, body)
      return new Refusal(4002, `订单${order.orderStatusText}，不能进行此操作`)
    })
export const answerBuyer = answerSide(isBuyer)
export const answerSeller = answerSide(isSeller)

const listeners: ((order: Kept, from: number) => void)[] = []
/** Runs once an order has taken a step, `from` its state before. */
export const onMoved = (run: (order: Kept, from: number) => void) => listeners.push(run)
/** Takes an order a step on. */
export const to =
  (state: number, more: () => Partial<Kept> = () => ({})) =>
  (order: Kept) => {
    const from = order.orderStatus
    Object.assign(move(order, state), { movedTime: now() }, more())
    if (from !== state) listeners.forEach(run => run(order, from))
  }
/** Paid, what the platform sells is there at once; the money of a transfer for what it can no longer give goes back. */
export function pay(order: Kept) {
  const isGone = !!order.obstacle?.()
  to(200, () => ({ payedTime: now(), payTypeText: order.payType === 8 ? '对公转账' : '微信支付' }))(order)
  if (!order.deliver) return
  to(isGone || order.deliver() === false ? 310 : 230)(order)
}

// --- buying ---
answer(productAddSmOrder, ({ quantity = 1, ...more }, { user }) => {
  const body = { ...more, quantity } // one place in a position
  const priced = need(quoteOf(user.userId, body), new Refusal(9002, '商品已下架', '商品已下架'))
  if (priced.service.places !== undefined && sameId(workplaceOf(user.userId)?.storeId, priced.service.storeId))
    return new Refusal(4003, '不可购买自己店铺的商品')
  if (quantity > priced.sku.stockNum) return new Refusal(4006, '库存不足', '库存不足，请减少数量')
  const { productId, storeId } = priced.service
  const shared = byShareId(body.userProductShareId)
  const carrierId = workplaceOf(shared.userId)?.storeId
  const isCarried = carrierId && !sameId(carrierId, storeId) && sameId(shared.productId, productId)
  const carried = isCarried ? { shareId: body.userProductShareId, carrierId } : {}
  const address = book.of[user.userId]?.find(({ id }) => sameId(id, body.myAddressId))
  const about = { remark: body.remark, inviteCode: body.customInviteCode, ...carried }
  const order = makeOrder(user.userId, body.skuId, quantity, about, body.redPacketId)
  order.orderDetail[0]!.buyerDeliveryMethodContact =
    receiverOf(address) ?? body.email ?? body.phone ?? body.buyerDeliveryMethodContact ?? ''
  stock.taken.set(String(body.skuId), (stock.taken.get(String(body.skuId)) ?? 0) + body.quantity)
  if (priced.used) priced.used.status = 1
  trade.orders.unshift(order)
  if (!order.payPrice) pay(order)
  return { orderId: order.orderId, orderNo: order.orderNo, goPay: order.payPrice > 0 }
})
unpayable.push(orderId => {
  const order = orderOf(orderId)
  if (!order || order.orderStatus !== 100) return order && `订单${order.orderStatusText}`
  const hasClosed = [2, 3].includes(order.businessType) && !quoteOf(order.userId, order.orderDetail[0]!)
  return hasClosed ? `${order.orderDetail[0]!.productTitle}已下架` : order.obstacle?.()
})
onPaid((orderId, isRefused) => {
  const order = orderOf(orderId)
  if (order && !isRefused) pay(order)
  else if (order?.orderStatus === 100) to(110)(order)
})

// --- the buyer's lists ---
export function listed(kept: Kept): calls.Order & Pick<StoreOrderDetail, 'buyUserName' | 'buyUserHeadImg'> {
  const { orderDetail, ...order } = shown(kept)
  return { ...order, orderDetails: orderDetail }
}
/** What one searches it by. */
export const wordsIn = ({ orderNo, orderDetails, toUserStoreName }: ReturnType<typeof listed>) => [
  ...[orderNo, toUserStoreName],
  ...orderDetails.flatMap(({ productTitle, skuTitle }) => [productTitle, skuTitle]),
]
/** The jobs area asks for the orders for positions by a type that no order has. */
export const ofKind = ({ orderType, businessType }: Kept, asked?: number | string) =>
  Number(asked) === 2 ? businessType === 3 : (asked ?? orderType) === orderType
const QUEUES: Record<number, number[]> = { 1: [100], 2: [200], 3: [210], 4: [300, 310, 400, 410], 5: [220] }
answerPage(calls.myOrderListForPage, (query, { user }) =>
  newestFirst(trade.orders)
    .filter(
      order =>
        sameId(order.userId, user.userId) &&
        !order.deleted &&
        ofKind(order, query.orderType) &&
        (!Number(query.queryStatus) || QUEUES[Number(query.queryStatus)]?.includes(order.orderStatus)) &&
        (!query.storeId || sameId(order.storeId, query.storeId)) &&
        says(query.keyword, wordsIn(listed(order))),
    )
    .map(listed),
)
answer(calls.myOrderDetail, ({ orderId }, { user }) => shown(ownOrder(orderId, user.userId)))

// --- what a buyer does ---
answerBuyer(calls.cancelOrderById, [100], to(110))
answerBuyer(calls.delOrderById, [110, 220, 230, 310], order => {
  order.deleted = true
})
answerBuyer(calls.receivedGoods, [210], to(220))
export const complete = to(230, () => ({ isSettle: 1 }))
answerBuyer(calls.tradeSuccess, [220, 230], complete)
export function changeContact(order: Kept, change: { buyerDeliveryMethodContact: string }) {
  order.orderDetail[0]!.buyerDeliveryMethodContact = change.buyerDeliveryMethodContact
}
answerBuyer(calls.modOrderDeliveryMethod, [100, 200], changeContact)
