import { computed, ref } from 'vue'
import { type PayoutCard, PayoutType, getUserAllBankCard, getUserBankCard } from '@/api/funds'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'

export const payoutTypeNames = ['微信', '支付宝', '银行卡']

/**
 * Returns the kind of a payout account by its label, which pages pass on in their address. The label is "null" when the user has no
 * account.
 */
export function payoutTypeOf(label?: string): PayoutType | undefined {
  if (!label) return undefined
  if (label === '微信') return PayoutType.wechat
  return label === '支付宝' || label === 'null' ? PayoutType.alipay : PayoutType.bankCard
}
export const formatBankCardLabel = ({ unitName, unitAccount }: PayoutCard) => `${unitName ?? ''}(${unitAccount ?? ''})`

/**
 * The accounts that the platform can pay the user's money to: one WeChat account, one Alipay account, and one of the bank cards. When
 * loading them again fails, the accounts that were loaded before stay. A bank card that the user has picked stays chosen for as long as it
 * exists.
 */
export function usePayoutAccounts() {
  const pack = useRecord(async () => {
    const answer = await getUserAllBankCard()
    return { ...answer, data: answer.data ?? {} } // the platform sends null for a user without accounts
  })
  const list = useRecord(async () => {
    const answer = await getUserBankCard({ limit: 200, page: 1, type: PayoutType.bankCard })
    return { ...answer, data: answer.data?.data ?? [] }
  })
  const picked = ref<PayoutCard['id']>()

  const accounts = computed((): (PayoutCard | undefined)[] => {
    const { wxCard, alCard, bankCard } = pack.record.value ?? {}
    const cards = list.record.value ?? bankCard ?? []
    const card =
      cards.find(({ id }) => sameId(id, picked.value)) ??
      cards.find(({ isDefault }) => Number(isDefault) === 1) ??
      cards[0]
    return [wxCard?.[0], alCard?.[0], card]
  })
  return {
    pack,
    /** All bank cards of the user. They are loaded only when he wants to see them. */
    list,
    picked,
    accounts,
  }
}
