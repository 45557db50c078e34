import { ref } from 'vue'
import { OrderStatus, myOrderDetail } from '@/api/orders/order'
import { useStore } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { stillHere } from '@/utils/pages/page'
import { sumYuan } from '@/utils/text/text'
import { sendNamed } from '@/utils/state/sendOnce'
import { unsettled } from '@/utils/state/unsettled'
import { useBusy } from '@/utils/state/useBusy'
import type { Id } from '@/utils/text/id'
import { earlierPayment, isPaying, pay, paymentConfirmed, type Amount, type PaymentOutcome } from './payOrder'

interface Created {
  orderId: Id
  orderNo?: string
  goPay?: boolean
}
/** `refused`: there is no order; `answer` says why. */
export type Purchase = { outcome: PaymentOutcome; order: Created } | { outcome: 'refused'; answer: ApiResponse }

/** The last order of each thing, until it is paid; `terms`: what it was asked for by; `shown`: the price that the page showed. */
const begun = unsettled<{ sentAt: number; terms: string; shown?: Amount; order: Created; isAccepted?: boolean }>(
  'purchases',
)
/** When the last order of each thing went on to its payment. A slow answer can bring an older order after that. */
const lastPurchases = new Map<Id, number>()

/** Loads the state of an order and what it costs; the state is 0 when the order was deleted. */
async function stateOf(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return { status: (code === 200 && data?.orderStatus) || 0, due: data?.payPrice }
}
const isSamePrice = (one?: Amount, other?: Amount) => sumYuan([one]) === sumYuan([other])

/**
 * Buying: makes an order and pays it, one at a time. On the same terms, another try pays the order that is there. Who has paid
 * without hearing of it is asked before he buys the same thing again.
 *
 * Where the money was taken and the backend has not confirmed it, the user is told, `confirming` is that order and the
 * purchase goes on until it is confirmed; only after minutes without that does it end as "unconfirmed".
 */
export function usePurchase(wayCode?: 'WX_LITE') {
  const { busy, run } = useBusy()
  const confirming = ref<Created>()

  async function end(thing: Id, order: Created, asked: PaymentOutcome): Promise<Purchase> {
    let outcome = asked
    if (asked === 'unconfirmed') {
      confirming.value = order
      if (await paymentConfirmed(order.orderId)) outcome = 'paid'
      else if (!isPaying(order.orderId)) outcome = 'stopped'
    }
    if (outcome === 'paid') begun.put(thing)
    return { outcome, order }
  }

  async function buy(
    body: object,
    shown: Amount | undefined,
    create: () => Promise<ApiResponse<Created | Id>>,
    thing: Id,
    accept?: (orderId: Id) => Promise<ApiResponse>,
  ): Promise<Purchase> {
    const isHere = stillHere()
    const startedAt = Date.now()
    const terms = JSON.stringify(body)
    let last = begun.find(thing)
    if (last) {
      const { order } = last
      const earlier = await earlierPayment(order.orderId)
      // it can have been paid elsewhere
      const { status, due } = earlier ? { status: OrderStatus.awaitsDelivery } : await stateOf(order.orderId)
      if (status >= OrderStatus.awaitsDelivery) {
        if (!(await confirm('上次的购买已支付成功，是否再次购买？'))) return end(thing, order, earlier ?? 'paid')
        begun.put(thing)
        confirming.value = undefined
      }
      const isSame = last.terms === terms && [last.shown, due].some(price => isSamePrice(price, shown)) // at another price it is another order
      if (status !== OrderStatus.awaitsPayment || !isSame) last = undefined
    }
    if (!last) {
      // a second one after a lost answer costs nothing, as WeChat asks for the money; but the first one holds the red packet
      const answer = await sendNamed('订单', create, '我的订单')
      if (answer.code !== 200 || !answer.data) return { outcome: 'refused', answer }
      const order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      if ((lastPurchases.get(thing) ?? 0) > startedAt) {
        // whoever was told to pay this order, too, would pay twice
        useStore().setUpdateText('commentUpdata') // the lists of orders have one more
        return { outcome: 'stopped', order }
      }
      begun.put(thing, { sentAt: Date.now(), terms, shown, order })
      last = begun.find(thing)!
    }
    lastPurchases.set(thing, Date.now())
    const { order, isAccepted } = last
    if (accept && !isAccepted) {
      const answer = await accept(order.orderId)
      if (answer.code !== 200) {
        begun.put(thing)
        return { outcome: 'refused', answer }
      }
      begun.put(thing, { ...last, isAccepted: true })
    }
    const outcome = order.goPay === false ? 'paid' : await pay(order.orderId, { shown, wayCode, isHere, isNew: true })
    return end(thing, order, outcome)
  }
  return {
    busy,
    confirming,
    /** Whether there is an order of it that has not ended. */
    hasBegun: (thing: Id) => !!begun.find(thing),
    /** `shown`: what the page says it costs. `accept`: what the platform has to accept before the order is paid. */
    buy: (...wanted: Parameters<typeof buy>) =>
      run(async () => {
        const purchase = await buy(...wanted)
        if (purchase.outcome !== 'unconfirmed') confirming.value = undefined
        return purchase
      }),
  }
}
