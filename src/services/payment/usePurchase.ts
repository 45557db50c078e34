import { ref } from 'vue'
import { OrderStatus, myOrderDetail } from '@/api/orders/order'
import { stillHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { toast, useBusy } from '@/utils/state/useBusy'
import { sameId, type Id } from '@/utils/text/id'
import { lostOrder } from './lostOrder'
import { earlierPayment, isPaying, pay, paymentConfirmed, type Amount, type PaymentOutcome } from './payOrder'
import { unsettled } from '@/utils/state/unsettled'

interface Created {
  orderId: Id
  orderNo?: string
  goPay?: boolean
}
/** `refused`: there is no order; `answer` says why. */
export type Purchase = { outcome: PaymentOutcome; order: Created } | { outcome: 'refused'; answer: ApiResponse }

interface Begun {
  /** What is bought, whatever the terms. */
  thing: Id
  sentAt: number
  orderType?: number
  /** Nothing while no answer has come. */
  order?: Created & { isAccepted?: boolean }
}
/** Purchases that have not ended. */
const begun = unsettled<Begun>('purchases')

/** An answer can be lost although the order was made: it is found now, or was never made. Gives those that the user has not heard of. */
async function findLost() {
  const found = []
  for (const lost of begun.all()) {
    if (lost.order) continue
    const order = await lostOrder(lost, id => begun.all().some(({ order }) => sameId(order?.orderId, id)))
    begun.put(lost.request, order && { ...lost, order })
    if (order) found.push({ ...lost, order })
  }
  return found
}

interface Special {
  /** Where the orders of its kind have a list of their own. */
  orderType?: number
  /** What the platform has to accept before the order is paid. */
  accept?: (orderId: Id) => Promise<ApiResponse>
}

/** Whether an order can still be paid. One that was paid elsewhere, cancelled or deleted is replaced by a new one. */
export async function awaitsPayment(orderId: Id) {
  const { code, data } = await myOrderDetail({ orderId })
  return code === 200 && data?.orderStatus === OrderStatus.awaitsPayment
}

/** The shown price belongs to the request: at another price, a new order is made. */
const requestOf = (body: object, shown: Amount | undefined) => JSON.stringify({ ...body, price: shown })

/**
 * Buying: makes an order and pays it, one at a time. The same request sent again pays the order it made before,
 * so neither a retry nor a reload nor a lost answer charges twice.
 *
 * Where the money was taken and the backend has not confirmed it, the user is told, `confirming` is that order and the
 * purchase goes on until it is confirmed; only after minutes without that does it end as "unconfirmed".
 */
export function usePurchase(wayCode?: 'WX_LITE') {
  const { busy, run } = useBusy()
  const confirming = ref<Created>()

  async function confirmed(order: Created): Promise<PaymentOutcome> {
    confirming.value = order
    if (await paymentConfirmed(order.orderId)) return 'paid'
    return isPaying(order.orderId) ? 'unconfirmed' : 'stopped'
  }

  /** Looks for an earlier order of the same thing, say in another package, that was paid without the user knowing it. */
  async function paidOtherwise(request: string, thing: Id): Promise<Purchase | undefined> {
    for (const other of begun.all()) {
      const { order } = other
      if (other.thing !== thing || other.request === request || !order) continue
      const earlier = await earlierPayment(order.orderId)
      if (!earlier) continue
      const outcome = earlier === 'unconfirmed' ? await confirmed(order) : earlier
      if (outcome !== 'paid') return { outcome, order }
      begun.put(other.request)
      toast('上次的购买已支付成功，本次没有下单', { duration: 3000 })
      return { outcome: 'stopped', order }
    }
  }

  async function buy(
    body: object,
    shown: Amount | undefined,
    create: () => Promise<ApiResponse<Created | Id>>,
    thing: Id,
    { orderType, accept }: Special = {},
  ): Promise<Purchase> {
    const isHere = stillHere()
    const request = requestOf(body, shown)
    const found = await findLost()
    const otherwise = await paidOtherwise(request, thing)
    if (otherwise) return otherwise
    const unheard = found.find(other => other.thing === thing && other.request !== request)
    if (unheard) {
      toast('上次的订单已提交，请在订单中查看', { duration: 3000 })
      return { outcome: 'stopped', order: unheard.order }
    }
    let order: Begun['order'] = begun.find(request)?.order
    let outcome: PaymentOutcome | undefined = order && (await earlierPayment(order.orderId))
    if (order && !outcome && !(await awaitsPayment(order.orderId))) order = undefined
    const keep = () => begun.put(request, { thing, sentAt: Date.now(), orderType, order })
    const refused = (answer: ApiResponse): Purchase => {
      begun.put(request)
      return { outcome: 'refused', answer }
    }
    if (!order) {
      keep()
      const answer = await create()
      if (answer.code !== 200 || !answer.data) return refused(answer)
      order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      keep()
    }
    if (accept && !order.isAccepted) {
      const answer = await accept(order.orderId)
      if (answer.code !== 200) return refused(answer)
      order = { ...order, isAccepted: true }
      keep()
    }
    outcome ??= order.goPay === false ? 'paid' : await pay(order.orderId, { shown, wayCode, isHere, isNew: true })
    if (outcome === 'unconfirmed') outcome = await confirmed(order)
    if (outcome === 'paid') begun.put(request)
    return { outcome, order }
  }
  return {
    busy,
    confirming,
    /** Whether this request has made an order that has not ended. */
    hasBegun: (body: object, shown: Amount | undefined) => !!begun.find(requestOf(body, shown)),
    /**
     * `shown`: what the page says it costs. `thing`: of this one buys one at a time, so that no other package or
     * address pays again for what may be paid.
     */
    buy: (...wanted: Parameters<typeof buy>) =>
      run(async () => {
        const purchase = await buy(...wanted)
        if (purchase.outcome !== 'unconfirmed') confirming.value = undefined
        return purchase
      }),
  }
}
