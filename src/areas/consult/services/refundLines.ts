import type { RefundableMinutesRecharge } from '@/api/consult'
import { removeMissingLines } from '@/components/money/recordLine'
import { formatHoursAndMinutes, formatRowTime } from '@/utils/text/time'
import { valueOrNone } from '@/utils/text/text'
import { formatAmount, formatPrice } from '@/utils/text/money'

export const UseStatus = { unused: 1, begun: 2, usedUp: 3 } as const
const states: Record<number, string> = {
  [UseStatus.unused]: '未消费',
  [UseStatus.begun]: '未消费完',
  [UseStatus.usedUp]: '已消费完',
}
/** Returns the order number of a recharge, and whether its minutes are used up. A `RecordCard` shows both at its top. */
export const getPurchaseRecordHeader = ({
  orderNo,
  useStatus,
}: Pick<RefundableMinutesRecharge, 'orderNo' | 'useStatus'>) => ({
  orderNo,
  state: states[useStatus],
  tone: useStatus === UseStatus.usedUp ? ('past' as const) : ('plain' as const),
})

/**
 * Returns the details of a recharge as lines for a `RecordCard`: what the user has paid, how many minutes are used and left, and the amount
 * that can be refunded.
 */
export const createRefundLines = (part: RefundableMinutesRecharge) =>
  removeMissingLines(
    ['充值时间:', formatRowTime(part.createTime)],
    ['充值金额', `${formatAmount(part.payPrice)}元`],
    ['咨询单价', `${formatAmount(part.skuPrice)}元/分钟`],
    ['消费时长', `${valueOrNone(part.consumeTime)}分钟`],
    ['剩余时长', formatHoursAndMinutes(part.surplusTime)],
    ['应退金额', `合计：${formatPrice(part.rfSurplusTime)}`],
  )
