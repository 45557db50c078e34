import { reactive, ref } from 'vue'
import { PayoutType } from '@/api/funds'
import { useFormCheck } from '@/utils/pages/useFormCheck'
import { findPayoutAccountProblem } from '@/utils/text/payoutAccount'

/**
 * The account to which the user's money is paid out. The user types the account each time. `first` is the kind of account that is chosen at
 * first.
 */
export function usePayoutAccount(first: PayoutType) {
  const way = ref(first)
  const account = reactive({ name: '', alipayAccount: '', unitAccount: '', openingBankName: '', subBranchName: '' })
  return {
    way,
    account,
    /** Returns whether all fields of the payout account are filled in, and tells the user what is missing. WeChat needs no account. */
    isComplete: useFormCheck(() => {
      if (way.value === PayoutType.wechat) return
      return findPayoutAccountProblem(way.value === PayoutType.alipay ? 'namedAlipay' : 'namedCard', account)
    }, 'sheet'),
    /** Empties the fields of the payout account, except for the names of the bank and its branch. */
    clear() {
      way.value = PayoutType.alipay
      Object.assign(account, { name: '', alipayAccount: '', unitAccount: '' })
    },
  }
}
export type PayoutAccount = ReturnType<typeof usePayoutAccount>
