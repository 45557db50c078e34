import { last } from 'es-toolkit'
import { ref } from 'vue'
import {
  type Order,
  BuyerOrderTab,
  OrderStatus,
  cancelOrderById,
  myOrderDetail,
  myOrderListForPage,
} from '@/api/orders/order'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage, whileHere } from '@/utils/pages/page'
import { formatWithYuanSign, sumYuan } from '@/utils/text/money'
import { NO_NETWORK, sendAndExplainLostAnswer, sendOnce } from '@/utils/state/sendOnce'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { sleep } from '@/utils/state/timing'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import { platformTime } from '@/utils/text/platformTime'
import { timeFormat2 } from '@/utils/text/time'
import {
  checkEarlierPayment,
  findUnconfirmedPayment,
  payForOrder,
  waitForPaymentConfirmation,
  type Amount,
  type PaymentOutcome,
} from './payOrder'

interface Created {
  orderId: Id
  orderNo?: string
  goPay?: boolean
}
interface Purchase {
  outcome: PaymentOutcome
  order: Created
}

interface PurchaseRequest<Body extends object> {
  /** An id or a name that only this product has. */
  thing: Id
  /** The data of the order. If the user has an unpaid order with the same data, he pays that one. */
  body: Body
  /** The price on the page. */
  price: Amount | undefined
  /** Sends the order, mostly the request itself. If it handles a refusal itself, it returns undefined, and the user gets no other message. */
  create: (body: Body) => Promise<ApiResponse<Created | Id> | undefined>
  /** Sends further data of the order, such as the settings of a drawing. If the platform refuses them, the order isn't paid. */
  accept?: (orderId: Id) => Promise<ApiResponse>
}
interface UnpaidOrder {
  sentAt: number
  thing: Id
  /**
   * The data of the order as JSON text, to recognise a second order of the same thing. They don't contain the red packet, because the user
   * can't choose it again while this order is unpaid.
   */
  terms: string
  /** The price that the page has shown for this order. */
  shown?: Amount
  order: Created
  isAccepted?: boolean
}
/** The orders that the user has placed, each under its id. An order is removed when he has seen that it is paid. */
const unpaidOrders = createPendingActionStore<UnpaidOrder>('unpaidOrders')
/** The user's last order of each SKU, until its answer has arrived. After a lost answer, `findLostOrder` looks for it on the platform. */
const sentOrders = createPendingActionStore<Omit<UnpaidOrder, 'order'>>('sentOrders')
const findUnpaidOrders = (thing: Id) => unpaidOrders.all().filter(unpaid => sameId(unpaid.thing, thing))
const getTerms = (body: object) => JSON.stringify({ ...body, redPacketId: undefined })
/**
 * Returns the SKU that the user orders. A few things, such as a shop's bond, have none. Their orders can't be recognised on the platform, so
 * after a lost answer the user is asked before he orders again.
 */
const getSkuId = (body: object) => (body as { skuId?: Id }).skuId

/**
 * The user's last purchase of each product since he opened the app. `creation` ends when the platform has answered the order. Only the last
 * purchase is paid. Otherwise, a user who has tapped on a slow line, and has bought the same thing on another page since, would pay twice.
 * `isGivenUp` returns true if the user has left the page while this purchase was waiting for the earlier order. Then the earlier purchase
 * goes on.
 */
const lastPurchases = new Map<Id, { isGivenUp: () => boolean; creation?: Promise<unknown> }>()
/** How long a purchase waits for an earlier order of the same product, in ms. */
const LONGEST_WAIT = 10000

interface Options {
  wayCode?: 'WX_LITE'
  /**
   * Loads the prices on the page again. Called when the user hasn't paid, and the page shows another price than he would pay with the next
   * tap. A page with red packets loads its price with `findPriceToPay`.
   */
  reloadPrices?: () => unknown
  /** For a purchase in a sheet: whether the sheet is still open. A user who has closed it isn't asked to pay. */
  isOpen?: () => boolean
}

/** Loads the state of an order and what it costs; the state is 0 when the order was deleted. */
async function loadOrderState(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId }, { timeout: LONGEST_WAIT })
  return { status: (code === 200 && data?.orderStatus) || 0, due: data?.payPrice, hasRedPacket: !!data?.redPacketId }
}
/** Returns an unpaid order of the user, also if he has placed it on another phone, or if the answer to it was lost. */
export async function findOrderToPay(isWanted: (order: Order) => boolean) {
  const query = { keyword: '', queryStatus: BuyerOrderTab.payment, page: 1, limit: 20 }
  const answer = await myOrderListForPage(query, { ...inBackground, timeout: LONGEST_WAIT }).catch(ignoreFailure)
  return answer?.data?.data?.find(isWanted)
}
const isSamePrice = (one?: Amount, other?: Amount) => sumYuan([one]) === sumYuan([other])
/**
 * Whether the user can pay his unpaid order instead of a new one: the price of the product hasn't changed since, or a new order wouldn't be
 * cheaper. An unpaid order that has used a red packet costs less than the product.
 */
const isStillValid = (order: { shown?: Amount }, due?: Amount, price?: Amount) =>
  isSamePrice(order.shown, price) || (due != null && sumYuan([due]) <= sumYuan([price]))

/**
 * Stores the order that the platform has created although its answer was lost, so that the user pays this one instead of a second one. He is
 * asked before, because he may have placed the order that was found on another device, with other data. Rejects when the platform doesn't
 * answer, because he could then order a second time.
 */
async function findLostOrder({ body, price }: Pick<PurchaseRequest<object>, 'body' | 'price'>, isHere: () => boolean) {
  const skuId = getSkuId(body)
  const sent = skuId && sentOrders.find(skuId)
  if (!sent || sent.terms !== getTerms(body)) return
  const since = timeFormat2(platformTime(sent.sentAt - 60000)) // the phone's clock may be a little fast
  const query = { keyword: '', queryStatus: BuyerOrderTab.all, page: 1, limit: 20 }
  const found = await whileHere(accepted(myOrderListForPage(query, { timeout: 30000 })))
  if (!isHere()) throw new Error('cancel')
  const order = found?.data?.find(
    ({ orderId, createTime, orderDetails }) =>
      createTime > since && !unpaidOrders.find(orderId) && orderDetails?.some(item => sameId(item.skuId, skuId)),
  )
  if (order) {
    const { orderId, orderNo, orderStatus, payPrice, address, orderDetails } = order
    const question = {
      message: `您有一笔待付款订单（${formatWithYuanSign(payPrice)}），是否重新下单？`,
      about: address || orderDetails[0]?.buyerDeliveryMethodContact,
      confirmTxt: '重新下单',
      cancelTxt: '支付该订单',
    }
    const isPaidNext = orderStatus === OrderStatus.awaitsPayment && isStillValid(sent, payPrice, price)
    if (!isPaidNext || !(await confirm(question))) unpaidOrders.put(orderId, { ...sent, order: { orderId, orderNo } })
  }
  sentOrders.forget(skuId)
}

/**
 * An unpaid order keeps its red packet, so the user can't use it for another order. Asks him whether to cancel the unpaid order, and
 * returns whether the red packet is free now.
 */
async function freeRedPacket(orderId: Id, due?: Amount) {
  const question = {
    title: '提示',
    message: `您有一笔待付款订单（${formatWithYuanSign(due)}）占用了红包。是否取消该订单，重新使用红包？`,
    confirmTxt: '取消原订单',
    cancelTxt: '保留并继续',
  }
  if (!(await confirm(question))) return false
  await accepted(cancelOrderById({ orderId })).catch(async failure => {
    // the order may be cancelled, although the answer was lost
    if ((await loadOrderState(orderId)).status !== OrderStatus.cancelled) throw failure
  })
  toast('原订单已取消，可重新选择红包', { duration: 3000 })
  return true
}

/**
 * Creates an order and pays it, one at a time. When the user orders the same thing again before he has paid, the existing order is paid. If
 * that order is already paid, he is asked whether he wants to buy the same thing again.
 *
 * Sometimes WeChat has taken the money, but the backend hasn't confirmed it yet. Then `confirming` contains the order, and the purchase
 * goes on until the payment is confirmed. After ten minutes it ends as "unconfirmed".
 */
export function usePurchase({ wayCode, reloadPrices, isOpen = () => true }: Options = {}) {
  const { busy, run } = useBusy()
  const confirming = ref<Created>()

  async function finish(order: Created, payment: PaymentOutcome, isPriceOutdated = false): Promise<Purchase> {
    let outcome = payment
    if (payment === 'unconfirmed') {
      confirming.value = order
      if (await waitForPaymentConfirmation(order.orderId)) outcome = 'paid'
      else if (!findUnconfirmedPayment(order.orderId)) outcome = 'stopped'
    }
    if (outcome !== 'paid' && outcome !== 'unconfirmed' && isPriceOutdated) reloadPrices?.()
    return { outcome, order }
  }

  /** Orders something that the user will pay. Returns undefined when `create` has handled a refusal. */
  async function createOrder<Body extends object>({ thing, body, price, create }: PurchaseRequest<Body>) {
    const sent = { sentAt: Date.now(), thing, terms: getTerms(body), shown: price }
    const skuId = getSkuId(body)
    const forget = () => skuId && sentOrders.forget(skuId)
    if (skuId) sentOrders.put(skuId, sent)
    const send = () => create(body)
    const sending = skuId
      ? sendAndExplainLostAnswer('订单', send, '我的订单')
      : sendOnce('订单', send, '我的订单', thing)
    const answer = await sending.catch(failure => {
      if (failure === NO_NETWORK) forget()
      throw failure
    })
    forget()
    if (!answer) return
    if (answer.code !== 200 || !answer.data) throw answer
    const order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
    const unpaid: UnpaidOrder = { ...sent, order }
    unpaidOrders.put(order.orderId, unpaid)
    return unpaid
  }

  async function buy<Body extends object>(request: PurchaseRequest<Body>): Promise<Purchase | undefined> {
    const { thing, body, price, accept } = request
    const isOnPage = rememberCurrentPage()
    const isHere = () => isOnPage() && isOpen()
    const terms = getTerms(body)
    const purchase = { ...lastPurchases.get(thing), isGivenUp: () => !isHere() }
    lastPurchases.set(thing, purchase)
    // If the user has just ordered the same thing on another page, he pays for that order instead of a second one.
    await whileHere(Promise.race([purchase.creation, sleep(LONGEST_WAIT)]))
    purchase.isGivenUp = () => false
    await findLostOrder(request, isHere)

    /** The order to pay. */
    let unpaid: UnpaidOrder | undefined
    /** The unpaid order that has used the red packet, if the user is buying something else now. */
    let packetOrder: { orderId: Id; payPrice?: Amount } | undefined
    for (const earlier of findUnpaidOrders(thing)) {
      const { order } = earlier
      const earlierOutcome = await whileHere(checkEarlierPayment(order.orderId))
      // loads the state of the order, because it may have been paid on another phone
      const { status, due, hasRedPacket } = earlierOutcome
        ? { status: OrderStatus.awaitsDelivery }
        : await whileHere(loadOrderState(order.orderId))
      if (status >= OrderStatus.awaitsDelivery) {
        const state = earlierOutcome === 'unconfirmed' ? '正在确认付款结果' : '已支付成功'
        if (!(await confirm(`上次的购买${state}，是否再次购买？`))) return finish(order, earlierOutcome ?? 'paid')
      }
      if (status !== OrderStatus.awaitsPayment) unpaidOrders.forget(order.orderId)
      // if the data of the order have changed, or a new order would be cheaper, a new order is created instead of paying the old one
      else if (earlier.terms === terms && isStillValid(earlier, due, price)) unpaid = earlier
      else if (hasRedPacket) packetOrder = { orderId: order.orderId, payPrice: due }
    }
    if (!unpaid) {
      const { redPacketId } = body as { redPacketId?: Id }
      if (redPacketId) packetOrder ??= await whileHere(findOrderToPay(order => sameId(order.redPacketId, redPacketId)))
      // this order may be paid already, and the platform doesn't know it yet
      if (packetOrder && (await whileHere(checkEarlierPayment(packetOrder.orderId))))
        return { outcome: 'stopped', order: packetOrder }
      if (packetOrder && (await freeRedPacket(packetOrder.orderId, packetOrder.payPrice))) {
        unpaidOrders.forget(packetOrder.orderId)
        reloadPrices?.()
        return { outcome: 'stopped', order: packetOrder }
      }
      confirming.value = undefined
      const creation = createOrder(request)
      purchase.creation = creation.catch(ignoreFailure)
      unpaid = await creation
      if (!unpaid) return
    }
    const { order, isAccepted } = unpaid
    const latest = lastPurchases.get(thing)!
    if (latest !== purchase && !latest.isGivenUp()) return { outcome: 'stopped', order }
    if (accept && !isAccepted) {
      const answer = await accept(order.orderId)
      if (answer.code !== 200) {
        unpaidOrders.forget(order.orderId)
        throw answer
      }
      unpaidOrders.put(order.orderId, { ...unpaid, isAccepted: true })
    }
    if (order.goPay === false) return finish(order, 'paid')
    let isPriceOutdated = false
    const onOtherAmount = () => (isPriceOutdated = true)
    const outcome = await payForOrder(order.orderId, { shown: price, onOtherAmount, wayCode, isHere, isNew: true })
    return finish(order, outcome, isPriceOutdated)
  }
  return {
    busy,
    confirming,
    /**
     * Returns the platform's answer with the price of an order. If the user has an unpaid order with the same data, the answer contains the
     * price of that one, because the next tap pays it. A new price would lack the red packet that the order has used.
     */
    async findPriceToPay<Quote extends { orderPrice: Amount }>(
      thing: Id,
      body: object,
      loading: Promise<ApiResponse<Quote>>,
    ) {
      const terms = getTerms(body)
      const unpaid = last(findUnpaidOrders(thing).filter(earlier => earlier.terms === terms))
      const [answer, state] = await Promise.all([
        loading,
        unpaid && loadOrderState(unpaid.order.orderId).catch(ignoreFailure),
      ])
      if (!answer.data || state?.due == null || state.status !== OrderStatus.awaitsPayment) return answer
      const isOrderPaidNext = isStillValid(unpaid!, state.due, answer.data.orderPrice)
      return isOrderPaidNext ? { ...answer, data: { ...answer.data, orderPrice: Number(state.due) } } : answer
    },
    /** Whether the user may have an unpaid order of this product. */
    hasBegun: (thing: Id) => [...unpaidOrders.all(), ...sentOrders.all()].some(order => sameId(order.thing, thing)),
    /** Returns undefined when there is no order. The user has then read the reason. */
    buy: <Body extends object>(request: PurchaseRequest<Body>) =>
      run(async () => {
        const isHere = rememberCurrentPage()
        const purchase = await buy(request)
        if (purchase?.outcome !== 'unconfirmed') confirming.value = undefined
        // A user who has left the page hasn't seen this result. So the order stays stored, and he is asked before he buys the same again.
        if (purchase?.outcome === 'paid' && isHere()) unpaidOrders.forget(purchase.order.orderId)
        return purchase
      }),
  }
}
