import { ref } from 'vue'
import { OrderStatus, cancelOrderById, myOrderDetail } from '@/api/orders/order'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage } from '@/utils/pages/page'
import { formatWithYuanSign, sumYuan } from '@/utils/text/money'
import { reportChange } from '@/utils/calls/subjects'
import { sendAndExplainLostAnswer } from '@/utils/state/sendOnce'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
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
/** The result of a purchase. "refused": no order was created, and `answer` says why. */
export type PurchaseResult = { outcome: PaymentOutcome; order: Created } | { outcome: 'refused'; answer: ApiResponse }

/**
 * The last order of each product, until it is paid. `terms`: the data of the order as JSON text, to recognise a second order of the same
 * thing. The red packet is left out, because the user can't choose it again while this order is unpaid. `shown`: the price that the page has
 * shown.
 */
const unpaidOrders = createPendingActionStore<{
  sentAt: number
  terms: string
  shown?: Amount
  order: Created
  isAccepted?: boolean
}>('purchases')
/**
 * For each product, the time when its last payment began. If the platform answers an earlier request for an order only after that time,
 * this earlier order isn't paid. Otherwise, the user would pay twice.
 */
const lastPurchases = new Map<Id, number>()

interface Options {
  wayCode?: 'WX_LITE'
  /**
   * Loads the prices on the page again. Called when the user hasn't paid, and the page shows another price than the next tap would pay.
   * @param due What the user's unpaid order costs. The next tap pays this order. A page with red packets must show this price, because a new
   * quote would lack the red packet that the order has already used. Undefined when there is no such order.
   */
  reloadPrices?: (due?: Amount) => unknown
}

/** Loads the state of an order and what it costs; the state is 0 when the order was deleted. */
async function loadOrderState(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return { status: (code === 200 && data?.orderStatus) || 0, due: data?.payPrice, hasRedPacket: !!data?.redPacketId }
}
const isSamePrice = (one?: Amount, other?: Amount) => sumYuan([one]) === sumYuan([other])

/**
 * An unpaid order keeps its red packet, so the user can't use it for another order. Asks him whether to cancel the unpaid order, and returns
 * whether the red packet is free now.
 */
async function freeRedPacket(orderId: Id, due?: Amount) {
  const question = {
    title: '提示',
    message: `您有一笔待付款订单（${formatWithYuanSign(due)}）占用了红包。是否取消该订单，重新使用红包？`,
    confirmTxt: '取消原订单',
    cancelTxt: '保留并继续',
  }
  if (!(await confirm(question))) return false
  await accepted(cancelOrderById({ orderId }))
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
    if (state.status !== OrderStatus.awaitsPayment) reloadPrices()
    else if (!isSamePrice(state.due, shown)) reloadPrices(state.due)
  }
  async function finish(thing: Id, order: Created, payment: PaymentOutcome, shown?: Amount): Promise<PurchaseResult> {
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
    create: () => Promise<ApiResponse<Created | Id>>,
    thing: Id,
    accept?: (orderId: Id) => Promise<ApiResponse>,
  ): Promise<PurchaseResult> {
    const isHere = rememberCurrentPage()
    const startedAt = Date.now()
    const terms = JSON.stringify({ ...body, redPacketId: undefined })
    let last = unpaidOrders.find(thing)
    if (last) {
      const { order } = last
      const earlierOutcome = await checkEarlierPayment(order.orderId)
      // loads the state of the order, because it may have been paid on another phone
      const { status, due, hasRedPacket } = earlierOutcome
        ? { status: OrderStatus.awaitsDelivery }
        : await loadOrderState(order.orderId)
      if (status >= OrderStatus.awaitsDelivery) {
        const state = earlierOutcome === 'unconfirmed' ? '正在确认付款结果' : '已支付成功'
        if (!(await confirm(`上次的购买${state}，是否再次购买？`)))
          return finish(thing, order, earlierOutcome ?? 'paid')
        unpaidOrders.put(thing)
        confirming.value = undefined
      }
      // If the data of the order have changed, or a new order would be cheaper, a new order is created instead of paying the old one. The old
      // one is cheaper when it has used a red packet.
      const isSame =
        last.terms === terms && (isSamePrice(last.shown, shown) || (due != null && sumYuan([due]) <= sumYuan([shown])))
      if (status !== OrderStatus.awaitsPayment || !isSame) last = undefined
      if (!last && status === OrderStatus.awaitsPayment && hasRedPacket && (await freeRedPacket(order.orderId, due))) {
        unpaidOrders.put(thing)
        reloadPrices?.()
        return { outcome: 'stopped', order }
      }
    }
    if (!last) {
      // If the answer is lost, the user can safely create a second order, because an order costs nothing until it is paid. But a red packet
      // that was used for the first order stays bound to it.
      const answer = await sendAndExplainLostAnswer('订单', create, '我的订单')
      if (answer.code !== 200 || !answer.data) return { outcome: 'refused', answer }
      reportChange('purchases')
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
        return { outcome: 'refused', answer }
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
    /** Whether there is an unpaid order of this product. */
    hasBegun: (thing: Id) => !!unpaidOrders.find(thing),
    /**
     * `shown` is the price on the page. `accept` sends further data of the order, such as the settings of a drawing. If the platform
     * refuses them, the order isn't paid.
     */
    buy: (...args: Parameters<typeof buy>) =>
      run(async () => {
        const purchase = await buy(...args)
        if (purchase.outcome !== 'unconfirmed') confirming.value = undefined
        return purchase
      }),
  }
}
