import { computed, ref } from 'vue'
import {
  type PayoutType,
  WithdrawalSource,
  getStoreFinanceById,
  getStoreOtherInfo,
  usableAmountCashOut,
} from '@/api/funds'
import { onUserChange } from '@/services/session/signals'
import { storedUser } from '@/utils/calls/token'
import { sumYuan } from '@/utils/text/text'
import { askToLeave } from '@/utils/pages/layers'
import { useProblems } from '@/utils/pages/useProblems'
import { tell } from '@/utils/state/toast'
import { sendOnce } from '@/utils/state/sendOnce'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { payoutWay, usePayout } from '@/areas/funds/services/usePayout'
import { withdrawalProblem } from '@/areas/funds/services/withdrawal'
import type { Id } from '@/utils/text/id'

export interface WithdrawalQuery {
  businessType?: WithdrawalSource
  storeId?: Id | null
  /** The default account. */
  bankNameAndTailNumber?: string
  minAccount?: number
  /** What can be withdrawn of commissions, and of the bond. */
  commission?: Id
  marginAmount?: Id
}
const TRY_AGAIN = '网络错误，请稍后重试'

interface Form {
  /** None for commissions. */
  storeId: Id | null
  amount: string
  available: Id
  minimum: number
}

/** A withdrawal: how much, from what, to which account. */
export function useWithdrawal() {
  const payout = usePayout()
  const way = ref<PayoutType>()
  const kind = ref<WithdrawalSource>(WithdrawalSource.services)
  /** Empty for the user's own shop. */
  let shop = ''
  let commission = 0

  const record = useRecordForm<Form>({
    async load() {
      if (kind.value === WithdrawalSource.commission) {
        const data = { storeId: null, amount: '', available: commission, minimum: 0 }
        return { code: 200, data, message: '' }
      }
      const [funds, other] = await Promise.all([
        getStoreFinanceById({ storeId: shop }),
        kind.value === WithdrawalSource.bond ? getStoreOtherInfo() : undefined,
      ])
      if (!funds.data || (other && (other.code !== 200 || !other.data))) throw funds
      const { storeId, virtualUsableAmount, physicalUsableAmount, minAccount } = funds.data
      const ofShop = kind.value === WithdrawalSource.services ? virtualUsableAmount : physicalUsableAmount
      const available = (other ? other.data.marginAmount : ofShop) ?? 0
      const data = { storeId: storeId ?? shop, amount: String(available), available, minimum: Number(minAccount) || 0 }
      return { ...funds, data }
    },
    async save({ storeId, amount }) {
      const request = { storeId, amount, cardId: account.value!.id, businessType: kind.value }
      const answer = await sendOnce('提现申请', () => usableAmountCashOut(request), '我的提现申请')
      if (answer.code !== 200) throw answer
      return amount
    },
    draft: true, // an amount that the page itself has put in or taken out is no change
  })
  askToLeave(() => !!record.form.value.amount && record.isChanged())

  const account = computed(() => (way.value === undefined ? undefined : payout.accounts.value[way.value]))
  const isComplete = useProblems(() =>
    withdrawalProblem({ ...record.form.value, kind: kind.value, way: way.value, account: account.value }),
  )

  /** Tells whether the withdrawal was filed; what is left stands in the form then. */
  async function withdraw() {
    if (record.state.value !== 'ready') {
      if ((await record.retry())?.code !== 200) tell(TRY_AGAIN)
      return false
    }
    if (!payout.pack.record.value) await payout.pack.reload()
    if (!payout.pack.record.value) {
      tell(TRY_AGAIN)
      return false
    }
    if (!isComplete()) return false
    const amount = await record.submit()
    const filed = typeof amount === 'string'
    if (filed && kind.value === WithdrawalSource.commission) {
      commission = sumYuan([commission, -Number(amount)])
      record.fill({ amount: '0', available: commission })
    } else void record.retry() // there is less by now, also after some refusals
    return filed
  }

  function open(query: Partial<Record<keyof WithdrawalQuery, string>>) {
    kind.value = (Number(query.businessType) || WithdrawalSource.services) as WithdrawalSource
    shop = query.storeId === 'null' ? '' : (query.storeId ?? '')
    way.value = payoutWay(query.bankNameAndTailNumber)
    commission = Number(query.commission) || 0
    // until the backend tells them
    record.fill({ minimum: Number(query.minAccount) || 0, amount: query.marginAmount || '' })
  }
  /** At every visit: an account may have been added, money may have come in. */
  const shown = () => Promise.all([record.retry(), payout.reload()])
  let owner = storedUser().userId
  onUserChange(() => {
    const { userId = owner } = storedUser()
    if (owner && userId !== owner) commission = 0 // it was the former user's
    owner = userId
    shop = ''
    void shown()
  })
  return {
    payout,
    way,
    account,
    kind,
    record,
    open,
    shown,
    withdraw,
    ready: computed(() => {
      const { amount, minimum } = record.form.value
      return Number(amount) > 0 && Number(amount) >= minimum
    }),
  }
}
