import { ref } from 'vue'
import { OrderStatus, myOrderDetail } from '@/api/orders/order'
import { useStore } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage } from '@/utils/pages/page'
import { sumYuan } from '@/utils/text/money'
import { sendAndExplainLostAnswer } from '@/utils/state/sendOnce'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { useBusy } from '@/utils/state/useBusy'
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
 * thing. `shown`: the price that the page has shown.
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
  /** Loads the prices on the page again. Called when the user hasn't paid, because a higher price may have stopped him. */
  reloadPrices?: () => unknown
}

/** Loads the state of an order and what it costs; the state is 0 when the order was deleted. */
async function loadOrderState(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return { status: (code === 200 && data?.orderStatus) || 0, due: data?.payPrice }
}
const isSamePrice = (one?: Amount, other?: Amount) => sumYuan([one]) === sumYuan([other])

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

  async function finish(thing: Id, order: Created, payment: PaymentOutcome): Promise<PurchaseResult> {
    let outcome = payment
    if (payment === 'unconfirmed') {
      confirming.value = order
      if (await waitForPaymentConfirmation(order.orderId)) outcome = 'paid'
      else if (!hasUnconfirmedPayment(order.orderId)) outcome = 'stopped'
    }
    if (outcome === 'paid') unpaidOrders.put(thing)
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
    const terms = JSON.stringify(body)
    let last = unpaidOrders.find(thing)
    if (last) {
      const { order } = last
      const earlierOutcome = await checkEarlierPayment(order.orderId)
      // loads the state of the order, because it may have been paid on another phone
      const { status, due } = earlierOutcome
        ? { status: OrderStatus.awaitsDelivery }
        : await loadOrderState(order.orderId)
      if (status >= OrderStatus.awaitsDelivery) {
        if (!(await confirm('上次的购买已支付成功，是否再次购买？')))
          return finish(thing, order, earlierOutcome ?? 'paid')
        unpaidOrders.put(thing)
        confirming.value = undefined
      }
      // if the price or the data of the order have changed, a new order is created instead of paying the old one
      const isSame = last.terms === terms && [last.shown, due].some(price => isSamePrice(price, shown))
      if (status !== OrderStatus.awaitsPayment || !isSame) last = undefined
    }
    if (!last) {
      // If the answer is lost, the user can safely create a second order, because an order costs nothing until it is paid. But a red packet
      // that was used for the first order stays bound to it.
      const answer = await sendAndExplainLostAnswer('订单', create, '我的订单')
      if (answer.code !== 200 || !answer.data) return { outcome: 'refused', answer }
      const order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      // Meanwhile, the user has ordered the same thing again and has begun to pay for that order. If he were asked to pay for this order
      // too, he could pay twice.
      if ((lastPurchases.get(thing) ?? 0) > startedAt) {
        useStore().setUpdateText('commentUpdata') // the lists of orders load again, because there is a new one
        return { outcome: 'stopped', order }
      }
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
    return finish(thing, order, outcome)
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
        if (purchase.outcome === 'stopped') reloadPrices?.()
        return purchase
      }),
  }
}
