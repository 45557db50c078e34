import { ref } from 'vue'
import { OrderStatus, myOrderDetail } from '@/api/orders/order'
import type { ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { stillHere } from '@/utils/pages/page'
import { withoutAnswer } from '@/utils/state/sendOnce'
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

/** The last order of each thing, until it is paid; `terms`: what it was asked for by. */
const begun = unsettled<{ sentAt: number; terms: string; order: Created; isAccepted?: boolean }>('purchases')

/** Where an order stands; 0 when it was deleted. */
async function statusOf(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return (code === 200 && data?.orderStatus) || 0
}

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
    const terms = JSON.stringify({ ...body, price: shown }) // at another price it is another order
    let last = begun.find(thing)
    if (last) {
      const { order } = last
      const earlier = await earlierPayment(order.orderId)
      const status = earlier ? OrderStatus.awaitsDelivery : await statusOf(order.orderId) // it can have been paid elsewhere
      if (status >= OrderStatus.awaitsDelivery) {
        if (!(await confirm('上次的购买已支付成功，是否再次购买？'))) return end(thing, order, earlier ?? 'paid')
        begun.put(thing)
        confirming.value = undefined
      }
      if (status !== OrderStatus.awaitsPayment || last.terms !== terms) last = undefined
    }
    if (!last) {
      // a second one after a lost answer costs nothing, as WeChat asks for the money; but the first one holds the red packet
      const answer = await create().catch(failure => {
        throw withoutAnswer('订单', failure)
      })
      if (answer.code !== 200 || !answer.data) return { outcome: 'refused', answer }
      const order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      begun.put(thing, { sentAt: Date.now(), terms, order })
      last = begun.find(thing)!
    }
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
