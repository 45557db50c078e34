import { ref } from 'vue'
import { BuyerOrderTab, OrderStatus, cancelOrderById, myOrderDetail, myOrderListForPage } from '@/api/orders/order'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage } from '@/utils/pages/page'
import { formatWithYuanSign, sumYuan } from '@/utils/text/money'
import { sendAndExplainLostAnswer } from '@/utils/state/sendOnce'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import {
  checkEarlierPayment,
  hasUnconfirmedPayment,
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

/**
 * The last order of each product, until it is paid. When the user then orders the product with other data, such as another package, the
 * earlier unpaid order is kept under the key of `getTermsKey`.
 */
const unpaidOrders = createPendingActionStore<{
  sentAt: number
  /**
   * The data of the order as JSON text, to recognise a second order of the same thing. They don't contain the red packet, because the user
   * can't choose it again while this order is unpaid.
   */
  terms: string
  /** The price that the page has shown for this order. */
  shown?: Amount
  order: Created
  isAccepted?: boolean
}>('purchases')
const getTerms = (body: object) => JSON.stringify({ ...body, redPacketId: undefined })
const getTermsKey = (thing: Id, terms: string) => `${thing} ${terms}`
/**
 * For each product, the time when its last payment began. If the platform answers an earlier request for an order only after that time,
 * this earlier order isn't paid. Otherwise, the user would pay twice.
 */
const lastPurchases = new Map<Id, number>()

interface Options {
  wayCode?: 'WX_LITE'
  /**
   * Loads the prices on the page again. Called when the user hasn't paid, and the page shows another price than he would pay with the next
   * tap. A page with red packets loads its price with `findPriceToPay`.
   */
  reloadPrices?: () => unknown
}

/** Loads the state of an order and what it costs; the state is 0 when the order was deleted. */
async function loadOrderState(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return { status: (code === 200 && data?.orderStatus) || 0, due: data?.payPrice, hasRedPacket: !!data?.redPacketId }
}
/**
 * Returns the unpaid order that has used this red packet, if there is one. The app may not know this order, because the answer to it was
 * lost.
 */
async function findOrderWithRedPacket(redPacketId: Id) {
  const query = { keyword: '', queryStatus: BuyerOrderTab.payment, page: 1, limit: 20 }
  const answer = await myOrderListForPage(query, inBackground).catch(ignoreFailure)
  return answer?.data?.data?.find(order => sameId(order.redPacketId, redPacketId))
}
const isSamePrice = (one?: Amount, other?: Amount) => sumYuan([one]) === sumYuan([other])
/**
 * Whether the user can pay his unpaid order instead of a new one: the price of the product hasn't changed since, or a new order wouldn't be
 * cheaper. An unpaid order that has used a red packet costs less than the product.
 */
const isStillValid = (order: { shown?: Amount }, due?: Amount, price?: Amount) =>
  isSamePrice(order.shown, price) || (due != null && sumYuan([due]) <= sumYuan([price]))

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
export function usePurchase({ wayCode, reloadPrices }: Options = {}) {
  const { busy, run } = useBusy()
  const confirming = ref<Created>()

  /** Shows the price that the next tap would pay, if the page shows another one. */
  async function updatePrice({ orderId }: Created, shown?: Amount) {
    const state = reloadPrices && (await loadOrderState(orderId).catch(ignoreFailure))
    if (!state) return
    if (state.status !== OrderStatus.awaitsPayment || !isSamePrice(state.due, shown)) reloadPrices()
  }
  async function finish(thing: Id, order: Created, payment: PaymentOutcome, shown?: Amount): Promise<Purchase> {
    let outcome = payment
    if (payment === 'unconfirmed') {
      confirming.value = order
      if (await waitForPaymentConfirmation(order.orderId)) outcome = 'paid'
      else if (!hasUnconfirmedPayment(order.orderId)) outcome = 'stopped'
    }
    if (outcome === 'paid') unpaidOrders.put(thing)
    else if (outcome !== 'unconfirmed') await updatePrice(order, shown)
    return { outcome, order }
  }

  async function buy(
    body: object,
    shown: Amount | undefined,
    create: () => Promise<ApiResponse<Created | Id> | undefined>,
    thing: Id,
    accept?: (orderId: Id) => Promise<ApiResponse>,
    isHere = rememberCurrentPage(),
  ): Promise<Purchase | undefined> {
    const startedAt = Date.now()
    const terms = getTerms(body)
    let last = unpaidOrders.find(thing)
    /** The unpaid order that has used the red packet, if the user is buying something else now. */
    let packetOrder: { orderId: Id; payPrice?: Amount } | undefined
    if (last) {
      const { order } = last
      const earlierOutcome = await checkEarlierPayment(order.orderId)
      // loads the state of the order, because it may have been paid on another phone
      const { status, due, hasRedPacket } = earlierOutcome
        ? { status: OrderStatus.awaitsDelivery }
        : await loadOrderState(order.orderId)
      if (!isHere()) return
      if (status >= OrderStatus.awaitsDelivery) {
        const state = earlierOutcome === 'unconfirmed' ? '正在确认付款结果' : '已支付成功'
        if (!(await confirm(`上次的购买${state}，是否再次购买？`)))
          return finish(thing, order, earlierOutcome ?? 'paid')
        unpaidOrders.put(thing)
      }
      // if the data of the order have changed, or a new order would be cheaper, a new order is created instead of paying the old one
      const isSame = last.terms === terms && isStillValid(last, due, shown)
      if (status === OrderStatus.awaitsPayment && !isSame) {
        if (hasRedPacket) packetOrder = { orderId: order.orderId, payPrice: due }
        if (last.terms !== terms) unpaidOrders.put(getTermsKey(thing, last.terms), last)
      }
      if (status !== OrderStatus.awaitsPayment || !isSame) last = undefined
    }
    if (!last) {
      const termsKey = getTermsKey(thing, terms)
      const earlier = unpaidOrders.find(termsKey)
      if (earlier) {
        // the user has ordered something else in between, and now comes back to this order
        unpaidOrders.put(termsKey)
        unpaidOrders.put(thing, earlier)
        return buy(body, shown, create, thing, accept, isHere)
      }
      const { redPacketId } = body as { redPacketId?: Id }
      if (redPacketId) packetOrder ??= await findOrderWithRedPacket(redPacketId)
      if (!isHere()) return
      // this order may be paid already, and the platform doesn't know it yet
      if (packetOrder && (await checkEarlierPayment(packetOrder.orderId)))
        return { outcome: 'stopped', order: packetOrder }
      if (packetOrder && (await freeRedPacket(packetOrder.orderId, packetOrder.payPrice))) {
        unpaidOrders.put(thing)
        reloadPrices?.()
        return { outcome: 'stopped', order: packetOrder }
      }
      confirming.value = undefined
      // If the answer is lost, the user can safely create a second order, because an order costs nothing until it is paid. But a red packet
      // that was used for the first order stays bound to it.
      const answer = await sendAndExplainLostAnswer('订单', create, '我的订单')
      if (!answer) return
      if (answer.code !== 200 || !answer.data) throw answer
      const order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      // Meanwhile, the user has ordered the same thing again and has begun to pay for that order. If he were asked to pay for this order
      // too, he could pay twice.
      if ((lastPurchases.get(thing) ?? 0) > startedAt) return { outcome: 'stopped', order }
      unpaidOrders.put(thing, { sentAt: Date.now(), terms, shown, order })
      last = unpaidOrders.find(thing)!
    }
    lastPurchases.set(thing, Date.now())
    const { order, isAccepted } = last
    if (accept && !isAccepted) {
      const answer = await accept(order.orderId)
      if (answer.code !== 200) {
        unpaidOrders.put(thing)
        throw answer
      }
      unpaidOrders.put(thing, { ...last, isAccepted: true })
    }
    const outcome =
      order.goPay === false ? 'paid' : await payForOrder(order.orderId, { shown, wayCode, isHere, isNew: true })
    return finish(thing, order, outcome, shown)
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
      const last = unpaidOrders.find(thing)
      const unpaid = last?.terms === terms ? last : unpaidOrders.find(getTermsKey(thing, terms))
      const [answer, state] = await Promise.all([
        loading,
        unpaid && loadOrderState(unpaid.order.orderId).catch(ignoreFailure),
      ])
      if (!answer.data || state?.due == null || state.status !== OrderStatus.awaitsPayment) return answer
      const isOrderPaidNext = isStillValid(unpaid!, state.due, answer.data.orderPrice)
      return isOrderPaidNext ? { ...answer, data: { ...answer.data, orderPrice: Number(state.due) } } : answer
    },
    /** Whether there is an unpaid order of this product. */
    hasBegun: (thing: Id) => !!unpaidOrders.find(thing),
    /**
     * Returns undefined when there is no order. The user has then read the reason.
     *
     * `shown` is the price on the page. `create` sends the order. If it handles a refusal itself, it returns undefined, and the user gets no
     * other message. `accept` sends further data of the order, such as the settings of a drawing. If the platform refuses them, the order
     * isn't paid.
     */
    buy: (...args: Parameters<typeof buy>) =>
      run(async () => {
        const purchase = await buy(...args)
        if (purchase?.outcome !== 'unconfirmed') confirming.value = undefined
        return purchase
      }),
  }
}
