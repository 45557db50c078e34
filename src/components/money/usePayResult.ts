import { orderResult, paymentRetry, skuChoice } from '@/store/handovers'
import { behaviorFun1 } from '@/api/basics'
import { OrderIdType } from '@/api/orders/order'
import { goBack, pageUrl } from '@/utils/pages/page'

/**
 * How a purchase has ended, for the page with `PayResult`. `flag` is "false" if the payment failed. When the user leaves the page, his
 * stored choice of product, options and quantity is deleted, except when he wants to pay again.
 */
export function usePayResult(flag?: string) {
  const paid = flag !== 'false'
  const storedOrder = orderResult.take()
  const order = storedOrder ?? {}

  const record = (actionName: string, actionKey: string) =>
    behaviorFun1({ actionName, actionKey, targetId: order.oderNum, subsidiaryId: order.subsidiaryId ?? '' })
  record('购买结果', 'PaymentResult')
  if (paid) record('购买成功', 'PaymentResult-001')
  else record('购买失败', 'PaymentResult-002')

  function leave(go: () => void) {
    skuChoice.drop()
    go()
  }
  return {
    paid,
    order,
    /** False if the browser has reloaded the page, because the stored record of the purchase is lost then. */
    known: !!storedOrder,
    leave,
    toOrder: () =>
      leave(() =>
        uni.redirectTo({
          url: storedOrder
            ? pageUrl('/pages_invoice/orderDetail/orderDetail', {
                orderId: order.orderId,
                detailType: OrderIdType.byId,
              })
            : pageUrl('/pages_invoice/myOrderPage/myOrderPage'),
        }),
      ),
    again() {
      // Tells the previous page, on which the user has ordered, to try the payment again. Without a previous page, nothing is stored,
      // because no page would read it.
      if (getCurrentPages().length > 1) paymentRetry.put(1)
      goBack()
    },
  }
}
export type PayResultPageState = ReturnType<typeof usePayResult>
