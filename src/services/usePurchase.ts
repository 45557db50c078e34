import { ref } from 'vue'
import { myOrderDetail } from '@/api/order'
import { quiet, type ApiResponse } from '@/utils/request'
import { parseJson } from '@/utils/text'
import { draftKey } from '@/utils/token'
import { useBusy } from '@/utils/useBusy'
import { earlierPayment, pay, paymentConfirmed, type PaymentOutcome } from './payOrder'

type Id = string | number
interface Created {
  orderId: Id
  orderNo?: string
  goPay?: boolean
}
/** `refused`: there is no order; `answer` says why. */
export type Purchase = { outcome: PaymentOutcome; order: Created } | { outcome: 'refused'; answer: ApiResponse }

/** Makes the order. `lostAt`: the same request was sent then and never answered, so that its order may be there. */
type Create = (lostAt?: number) => Promise<ApiResponse<Created | Id>>

interface Begun {
  request: string
  sentAt: number
  /** Nothing while no answer has come. */
  order?: Created
}
const DAY = 86400000
/** The last purchase that has not ended; kept on the phone, as neither a reload nor a lost answer may make a second order. */
const begun = {
  key: () => draftKey('purchase'),
  find(request: string) {
    const purchase = parseJson<Partial<Begun>>(uni.getStorageSync(this.key()), {}) as Begun
    return purchase.request === request && Date.now() - purchase.sentAt < DAY ? purchase : undefined
  },
  keep(purchase: Begun) {
    uni.setStorageSync(this.key(), JSON.stringify(purchase))
  },
  forget() {
    uni.removeStorageSync(this.key())
  },
}

/** Paid elsewhere, cancelled or deleted since, an order is no part of a new purchase. */
async function awaitsPayment({ orderId }: Created) {
  const { code, data } = await myOrderDetail({ orderId }, quiet)
  return code === 200 && data?.orderStatus === 100
}

/**
 * Buying: makes an order and pays it, one at a time. The same request sent again pays the order it made before,
 * so neither a retry nor a reload nor a lost answer charges twice. `flag` as for `pay`.
 *
 * Where the money was taken and the backend has not confirmed it, the user is told, `confirming` is true and the
 * purchase goes on until it is confirmed; only after minutes without that does it end as "unconfirmed".
 */
export function usePurchase(flag: 1 | 2, wayCode?: 'WX_LITE') {
  const { busy, run } = useBusy()
  const confirming = ref(false)

  async function confirmed(orderId: Id): Promise<PaymentOutcome> {
    confirming.value = true
    const paid = await paymentConfirmed(orderId)
    confirming.value = false
    return paid ? 'paid' : 'unconfirmed'
  }

  async function buy(body: object, create: Create): Promise<Purchase> {
    const request = JSON.stringify(body)
    const before = begun.find(request)
    let order = before?.order
    let outcome: PaymentOutcome | undefined = order && (await earlierPayment(order.orderId))
    if (order && !outcome && !(await awaitsPayment(order))) order = undefined
    if (!order) {
      const lostAt = before?.order ? undefined : before?.sentAt
      const sentAt = lostAt ?? Date.now()
      begun.keep({ request, sentAt })
      const answer = await create(lostAt)
      if (answer.code !== 200 || !answer.data) {
        begun.forget()
        return { outcome: 'refused', answer }
      }
      order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      begun.keep({ request, sentAt, order })
    }
    outcome ??= order.goPay === false ? 'paid' : await pay(order.orderId, flag, wayCode)
    if (outcome === 'unconfirmed') outcome = await confirmed(order.orderId)
    if (outcome === 'paid') begun.forget()
    return { outcome, order }
  }
  return { busy, confirming, buy: (body: object, create: Create) => run(() => buy(body, create)) }
}
