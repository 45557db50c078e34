import { computed, ref } from 'vue'
import {
  type PayoutType,
  WithdrawalSource,
  getStoreFinanceById,
  getStoreOtherInfo,
  usableAmountCashOut,
} from '@/api/funds'
import { accepted } from '@/utils/calls/request'
import { sumYuan } from '@/utils/text/money'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { useFormCheck } from '@/utils/pages/useFormCheck'
import { tellUser } from '@/utils/state/toast'
import { sendOnce } from '@/utils/state/sendOnce'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { payoutTypeOf, usePayoutAccounts } from '@/areas/funds/services/usePayout'
import { findWithdrawalProblem } from '@/areas/funds/services/withdrawal'
import type { Id } from '@/utils/text/id'

export interface WithdrawalQuery {
  businessType?: WithdrawalSource
  storeId?: Id | null
  /** The name of the default account that the money is paid to. */
  bankNameAndTailNumber?: string
  minAccount?: number
  /** The amount of commissions that can be withdrawn. */
  commission?: Id
  /** The part of the shop's bond (保证金) that can be withdrawn. */
  marginAmount?: Id
}
const TRY_AGAIN = '网络错误，请稍后重试'

interface Form {
  /** The id of the shop whose money is withdrawn. Null for commissions, because they belong to no shop. */
  storeId: Id | null
  amount: string
  available: Id
  minimum: number
}

/** A withdrawal: the amount, the funds that it is taken from, and the account that it is paid to. */
export function useWithdrawal() {
  const payout = usePayoutAccounts()
  const way = ref<PayoutType>()
  const kind = ref<WithdrawalSource>(WithdrawalSource.services)
  /** The id of the shop whose money is withdrawn; empty for the user's own shop. */
  let shopId = ''
  let commission = 0

  const record = useRecordForm<Form>({
    async load() {
      if (kind.value === WithdrawalSource.commission) {
        const data = { storeId: null, amount: '', available: commission, minimum: 0 }
        return { code: 200, data, message: '' }
      }
      const [funds, other] = await Promise.all([
        getStoreFinanceById({ storeId: shopId }),
        kind.value === WithdrawalSource.bond ? getStoreOtherInfo() : undefined,
      ])
      if (!funds.data || (other && (other.code !== 200 || !other.data))) throw funds
      const { storeId, virtualUsableAmount, physicalUsableAmount, minAccount } = funds.data
      const ofShop = kind.value === WithdrawalSource.services ? virtualUsableAmount : physicalUsableAmount
      const available = (other ? other.data.marginAmount : ofShop) ?? 0
      const data = {
        storeId: storeId ?? shopId,
        amount: String(available),
        available,
        minimum: Number(minAccount) || 0,
      }
      return { ...funds, data }
    },
    async save({ storeId, amount }) {
      const request = { storeId, amount, cardId: account.value!.id, businessType: kind.value }
      const funds = `${kind.value}/${storeId ?? ''}` // a withdrawal from other funds is no repetition
      await accepted(sendOnce('提现申请', () => usableAmountCashOut(request), '我的提现申请', funds))
      return amount
    },
    draft: true, // switches off the usual question before leaving: `askBeforeLeaving` below asks only if an amount is entered
  })
  askBeforeLeaving(() => !!record.form.value.amount && record.isChanged())

  const account = computed(() => (way.value === undefined ? undefined : payout.accounts.value[way.value]))
  const isComplete = useFormCheck(() =>
    findWithdrawalProblem({ ...record.form.value, kind: kind.value, way: way.value, account: account.value }),
  )

  /** Sends the withdrawal. Returns whether the platform has accepted it; the form then shows the amount that is left. */
  async function withdraw() {
    if (record.state.value !== 'ready') {
      if ((await record.reload())?.code !== 200) tellUser(TRY_AGAIN)
      return false
    }
    if (!payout.pack.record.value) await payout.pack.reload()
    if (!payout.pack.record.value) {
      tellUser(TRY_AGAIN)
      return false
    }
    if (!isComplete()) return false
    const amount = await record.submit()
    const isAccepted = typeof amount === 'string'
    if (isAccepted && kind.value === WithdrawalSource.commission) {
      commission = sumYuan([commission, -Number(amount)])
      record.fill({ amount: '0', available: commission })
    } else void record.reload() // the available amount may have changed, even if the platform has refused the withdrawal
    return isAccepted
  }

  function begin(query: Partial<Record<keyof WithdrawalQuery, string>>) {
    kind.value = (Number(query.businessType) || WithdrawalSource.services) as WithdrawalSource
    shopId = query.storeId === 'null' ? '' : (query.storeId ?? '')
    way.value = payoutTypeOf(query.bankNameAndTailNumber)
    commission = Number(query.commission) || 0
    // the values from the address are shown until those of the platform have loaded
    record.fill({ minimum: Number(query.minAccount) || 0, amount: query.marginAmount || '' })
    void payout.pack.reload()
  }
  return {
    payout,
    way,
    account,
    kind,
    record,
    begin,
    withdraw,
    canWithdraw: computed(() => {
      const { amount, minimum } = record.form.value
      return Number(amount) > 0 && Number(amount) >= minimum
    }),
  }
}
