import { reactive, ref } from 'vue'
import { PayoutType } from '@/api/finance'
import { accountProblem } from '@/utils/text/payoutAccount'

/** The account that money is paid out to, typed anew each time. `first`: the way that is chosen at first. */
export function usePayoutAccount(first: PayoutType) {
  const way = ref(first)
  const account = reactive({ name: '', alipayAccount: '', unitAccount: '', openingBankName: '', subBranchName: '' })
  return {
    way,
    account,
    /** What is wrong with the account; empty when nothing is. WeChat asks for none. */
    problem() {
      if (way.value === PayoutType.wechat) return ''
      return accountProblem(way.value === PayoutType.alipay ? 'namedAlipay' : 'namedCard', account)?.text ?? ''
    },
    /** Empties the account, but for the name of the bank. */
    clear() {
      way.value = PayoutType.alipay
      Object.assign(account, { name: '', alipayAccount: '', unitAccount: '' })
    },
  }
}
export type PayoutAccount = ReturnType<typeof usePayoutAccount>
