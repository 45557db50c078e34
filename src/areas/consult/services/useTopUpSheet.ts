import { ref } from 'vue'
import { consultServiceInfo } from '@/api/card'
import type { ConsultCard } from '@/api/consult'
import { type ProductSku, productsSkus } from '@/api/shop/product'
import type { normalizeConsultCard } from './consultCard'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser } from '@/utils/state/toast'

export type NormalizedConsultCard = ReturnType<typeof normalizeConsultCard<ConsultCard>>

/**
 * Loads the units of time that the card's professional sells, such as one minute. It fails if he has closed his service: his product still
 * exists then, but he takes no calls.
 */
async function unitsOf({ userId, productId }: NormalizedConsultCard) {
  const [service, skus] = await Promise.all([consultServiceInfo({ userId }), productsSkus({ productId })])
  const refusal = [service, skus].find(({ code }) => code !== 200)
  if (refusal) throw refusal
  if (!service.data?.itemVO) throw new Error('暂未开通咨询服务')
  return skus.data
}

/**
 * The state of the sheet for topping up a consultation card: the card, and the units of time that its professional sells, such as one
 * minute. Late answers for another card are ignored.
 */
export function useTopUpSheet() {
  const card = ref<NormalizedConsultCard>()
  /** The units of time that the user can buy, such as one minute; undefined while they are loading. */
  const units = ref<ProductSku[]>()
  const isOpen = ref(false)
  const startRequest = trackLatestRequest()
  async function loadUnits() {
    const isLatest = startRequest()
    const loadedUnits = await unitsOf(card.value!).catch(failure => void (isLatest() && tellUser(failure)))
    if (isLatest()) units.value = loadedUnits ?? units.value ?? []
  }
  function clickThatperson(chosen: NormalizedConsultCard) {
    card.value = chosen
    units.value = undefined
    isOpen.value = true
    return loadUnits()
  }
  return { card, units, isOpen, loadUnits, clickThatperson }
}
