import { type PayoutCard, type PayoutType, WithdrawalSource } from '@/api/funds'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { formatAmount } from '@/utils/text/money'

export interface Withdrawal {
  kind: WithdrawalSource
  amount: string
  /** The smallest amount of one withdrawal. Commissions have no minimum. */
  minimum: number
  available: number | string
  way?: PayoutType
  account?: Pick<PayoutCard, 'id'>
}

const unbound = ['请先绑定微信！', '请先绑定支付宝！', '请先选择银行卡！']
/** Whether a text is an amount above zero, with two decimals at most. */
const isAmount = (text: string) => /^([1-9]\d*(\.\d{1,2})?|0?\.\d{1,2})$/.test(text) && Number(text) > 0

/** Returns the first thing that is wrong with a withdrawal, or undefined. */
export function findWithdrawalProblem({ kind, amount, minimum, available, way, account }: Withdrawal) {
  const yuan = Number(amount) // NaN when the text is no number: it passes the comparisons below and is refused at the end
  if (kind === WithdrawalSource.commission) {
    if (yuan <= 0) return fieldProblem('amount', '提现佣金不能小于或等于0元')
    if (yuan > Number(available)) return fieldProblem('amount', `提现佣金不能大于${formatAmount(available)}元`)
  } else {
    if (yuan < minimum) return fieldProblem('amount', `提现金额不能小于${minimum}元`)
    if (yuan > Number(available)) return fieldProblem('amount', `提现金额不能大于${formatAmount(available)}元`)
  }
  if (way === undefined) return fieldProblem('way', '请选择提现方式')
  if (!account) return fieldProblem('way', unbound[way]!)
  if (!isAmount(amount))
    return fieldProblem('amount', /^\d*\.\d{3,}$/.test(amount) ? '提现金额最多两位小数' : '提现金额只能为数字')
}
