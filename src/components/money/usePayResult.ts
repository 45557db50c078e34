import { behaviorFun1 } from '@/api/basics'
import { skuChoice } from '@/components/shopping/skuChoice'
import { goBack, pageUrl } from '@/utils/pages/page'
import { orderResult, retry } from './orderResult'

/** How a purchase ended, for the page that `PayResult` is drawn on. What was chosen has served once one leaves it by a button. */
export function usePayResult(flag?: string) {
  const paid = flag !== 'false'
  const known = orderResult.take()
  const order = known ?? {}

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
    /** The record of the purchase is there; a reload in the browser comes too late for it. */
    known: !!known,
    leave,
    toOrder: () =>
      leave(() =>
        uni.redirectTo({
          url: known
            ? pageUrl('/pages_invoice/orderDetail/orderDetail', { orderId: order.orderId, detailType: 1 })
            : pageUrl('/pages_invoice/myOrderPage/myOrderPage'),
        }),
      ),
    again() {
      if (getCurrentPages().length > 1) retry.put(1) // without a checkout beneath, another product's would take it
      goBack()
    },
  }
}
export type PayEnd = ReturnType<typeof usePayResult>
