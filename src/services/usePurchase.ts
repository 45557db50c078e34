import { myOrderDetail } from '@/api/order'
import { quiet, type ApiResponse } from '@/utils/request'
import { pay, type PaymentOutcome } from './payOrder'
import { draftKey } from '@/utils/token'
import { parseJson } from '@/utils/text'
import { useBusy } from '@/utils/useBusy'

type Id = string | number
interface Created {
  orderId: Id
  orderNo?: string
  goPay?: boolean
}
/** `refused`: there is no order; `answer` says why. */
export type Purchase = { outcome: PaymentOutcome; order: Created } | { outcome: 'refused'; answer: ApiResponse }

/** An order that was made and perhaps never paid; a reload must not make another. */
const unpaid = {
  key: () => draftKey('unpaidOrder'),
  find(request: string) {
    const { order, ...kept } = parseJson<{ request?: string; order?: Created }>(uni.getStorageSync(this.key()), {})
    return kept.request === request ? order : undefined
  },
  keep(request: string, order: Created) {
    uni.setStorageSync(this.key(), JSON.stringify({ request, order }))
  },
  forget() {
    uni.removeStorageSync(this.key())
  },
}

/**
 * Buying: makes an order and pays it, one at a time. The same request sent again pays the order it made before,
 * so neither a retry nor a reload nor a lost answer charges twice. `flag` as for `pay`.
 */
export function usePurchase(flag: 1 | 2, wayCode?: 'WX_LITE') {
  const { busy, run } = useBusy()

  async function buy(request: object, create: () => Promise<ApiResponse<Created | Id>>): Promise<Purchase> {
    const key = JSON.stringify(request)
    const known = unpaid.find(key)
    let order = known
    if (!order) {
      const answer = await create()
      if (answer.code !== 200) return { outcome: 'refused', answer }
      order = typeof answer.data === 'object' ? answer.data : { orderId: answer.data }
      if (order.goPay === false) return { outcome: 'paid', order }
      unpaid.keep(key, order)
    }
    const outcome = await pay(order.orderId, flag, wayCode)
    if (outcome === 'paid') unpaid.forget()
    if (outcome !== 'stopped' || !known) return { outcome, order }

    // the backend takes no payment for it any more: it may have been paid meanwhile, or have been closed
    const { data } = await myOrderDetail({ orderId: order.orderId }, quiet)
    if (!data || data.orderStatus === 100) return { outcome, order }
    unpaid.forget()
    return data.orderStatus >= 200 ? { outcome: 'paid', order } : buy(request, create)
  }
  return {
    busy,
    buy: (request: object, create: () => Promise<ApiResponse<Created | Id>>) => run(() => buy(request, create)),
  }
}
