import { computed, ref } from 'vue'
import {
  type PayoutType,
  WithdrawalSource,
  getStoreFinanceById,
  getStoreOtherInfo,
  usableAmountCashOut,
} from '@/api/funds'
import { onUserChange } from '@/services/session/signals'
import { isLost } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { sumYuan } from '@/utils/text/text'
import { askToLeave } from '@/utils/pages/layers'
import { useProblems } from '@/utils/pages/useProblems'
import { tell } from '@/utils/state/useBusy'
import { unsettled } from '@/utils/state/unsettled'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { payoutWay, usePayout } from '@/areas/funds/services/usePayout'
import { CHECK_FIRST, withdrawalProblem } from '@/areas/funds/services/withdrawal'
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

/** The last one from each place, until its answer has come. */
const sent = unsettled('withdrawals')

/**
 * A withdrawal: how much, from what, to which account. Each one is sent once. When its answer is lost it may have been
 * filed: then the amount has to be entered anew, and not before what is left has been asked for again.
 */
export function useWithdrawal() {
  const payout = usePayout()
  const way = ref<PayoutType>()
  const kind = ref<WithdrawalSource>(WithdrawalSource.services)
  /** Empty for the user's own shop. */
  let shop = ''
  let commission = 0
  const place = () => `${kind.value} ${shop}`
  /** An answer was lost. */
  const lost = ref(false)
  /** What is left since the last withdrawal is not known yet. */
  const stale = ref(false)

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
      const amount = lost.value ? '' : String(available)
      const data = { storeId: storeId ?? shop, amount, available, minimum: Number(minAccount) || 0 }
      return { ...funds, data }
    },
    async save({ storeId, amount }) {
      const request = { storeId, amount, cardId: account.value!.id, businessType: kind.value }
      const send = () => usableAmountCashOut(request)
      const answer = await sent.during(place(), { sentAt: Date.now() }, send).catch(failure => {
        if (!isLost(failure)) throw failure // nobody is signed in: nothing was filed
        lost.value = stale.value = true
        record.form.value.amount = ''
        throw CHECK_FIRST
      })
      if (answer.code !== 200) throw answer
      lost.value = false
      return amount
    },
    draft: true, // an amount that the page itself has put in or taken out is no change
  })
  askToLeave(() => !!record.form.value.amount && record.isChanged())

  const account = computed(() => (way.value === undefined ? undefined : payout.accounts.value[way.value]))
  const isComplete = useProblems(() =>
    withdrawalProblem({ ...record.form.value, kind: kind.value, way: way.value, account: account.value }),
  )

  async function refresh() {
    const answer = await record.retry()
    // what is left of a commission only the page before can tell
    if (answer?.code === 200 && kind.value !== WithdrawalSource.commission) stale.value = false
  }
  /** Tells whether the withdrawal was filed; what is left stands in the form then. */
  async function withdraw() {
    const isKnown = () => !stale.value && record.state.value === 'ready'
    if (!isKnown()) {
      await refresh()
      if (!isKnown()) tell(lost.value ? CHECK_FIRST : TRY_AGAIN)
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
    } else if (filed) stale.value = true
    if (stale.value || !filed) void refresh() // a refusal can mean that there is less by now
    return filed
  }

  function open(query: Partial<Record<keyof WithdrawalQuery, string>>) {
    kind.value = (Number(query.businessType) || WithdrawalSource.services) as WithdrawalSource
    shop = query.storeId === 'null' ? '' : (query.storeId ?? '')
    way.value = payoutWay(query.bankNameAndTailNumber)
    commission = Number(query.commission) || 0
    lost.value = !!sent.find(place())
    // until the backend tells them
    record.fill({ minimum: Number(query.minAccount) || 0, amount: (!lost.value && query.marginAmount) || '' })
  }
  /** At every visit: an account may have been added, money may have come in. */
  const shown = () => Promise.all([refresh(), payout.reload()])
  let owner = storedUser().userId
  onUserChange(() => {
    const { userId = owner } = storedUser()
    if (owner && userId !== owner) commission = 0 // it was the former user's
    owner = userId
    shop = ''
    lost.value = !!sent.find(place())
    void shown()
  })
  return {
    payout,
    way,
    account,
    kind,
    lost,
    record,
    open,
    shown,
    withdraw,
    ready: computed(() => {
      const { amount, minimum } = record.form.value
      return !stale.value && Number(amount) > 0 && Number(amount) >= minimum
    }),
  }
}
