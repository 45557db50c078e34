import { orderResult, retry, skuChoice } from '@/store/handovers'
import { behaviorFun1 } from '@/api/basics'
import { DetailType } from '@/api/orders/order'
import { goBack, pageUrl } from '@/utils/pages/page'

/** How a purchase ended, for the page that `PayResult` is drawn on. Its buttons forget what was chosen in checkout, all but the one that pays again. */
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
    /** False after a reload in the browser, which loses the record of the purchase. */
    known: !!known,
    leave,
    toOrder: () =>
      leave(() =>
        uni.redirectTo({
          url: known
            ? pageUrl('/pages_invoice/orderDetail/orderDetail', { orderId: order.orderId, detailType: DetailType.byId })
            : pageUrl('/pages_invoice/myOrderPage/myOrderPage'),
        }),
      ),
    again() {
      // without a checkout below this page, that of the next product would take it up
      if (getCurrentPages().length > 1) retry.put(1)
      goBack()
    },
  }
}
export type PayEnd = ReturnType<typeof usePayResult>
