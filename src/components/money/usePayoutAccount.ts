import { reactive, ref } from 'vue'
import { PayoutType } from '@/api/funds'
import { useProblems } from '@/utils/pages/useProblems'
import { accountProblem } from '@/utils/text/payoutAccount'

/** The account that money is paid out to, typed anew each time. `first`: the way that is chosen at first. */
export function usePayoutAccount(first: PayoutType) {
  const way = ref(first)
  const account = reactive({ name: '', alipayAccount: '', unitAccount: '', openingBankName: '', subBranchName: '' })
  return {
    way,
    account,
    /** WeChat asks for no account. */
    isComplete: useProblems(() => {
      if (way.value === PayoutType.wechat) return
      return accountProblem(way.value === PayoutType.alipay ? 'namedAlipay' : 'namedCard', account)
    }, 'sheet'),
    /** Empties the account, but for the name of the bank. */
    clear() {
      way.value = PayoutType.alipay
      Object.assign(account, { name: '', alipayAccount: '', unitAccount: '' })
    },
  }
}
export type PayoutAccount = ReturnType<typeof usePayoutAccount>
