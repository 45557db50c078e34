import { computed, ref } from 'vue'
import { type PayoutCard, PayoutType, getUserAllBankCard, getUserBankCard } from '@/api/funds'
import { useRecord } from '@/services/pages/useRecord'
import { sameId } from '@/utils/text/id'

export const payoutNames = ['微信', '支付宝', '银行卡']

/** The kind of the default account, from its name in the address of a page. */
export function payoutWay(label?: string): PayoutType | undefined {
  if (!label) return undefined
  if (label === '微信') return PayoutType.wechat
  return label === '支付宝' || label === 'null' ? PayoutType.alipay : PayoutType.bankCard
}
export const cardLabel = ({ unitName, unitAccount }: PayoutCard) => `${unitName ?? ''}(${unitAccount ?? ''})`

/**
 * Where the user's money can go: one WeChat account, one Alipay account, one of the bank cards. A failed load leaves what is known.
 * The card that was picked stays the chosen one as long as it exists, whatever loads again.
 */
export function usePayout() {
  const pack = useRecord(async () => {
    const answer = await getUserAllBankCard()
    return { ...answer, data: answer.data ?? {} } // somebody without accounts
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
    /** All bank cards; loaded once somebody looks at them. */
    list,
    picked,
    accounts,
    reload: () => Promise.all([pack.reload(), list.record.value && list.reload()]),
  }
}
