import { ref } from 'vue'
import { consultServiceInfo } from '@/api/card'
import type { ConsultCard } from '@/api/consult'
import { type ProductSku, productsSkus } from '@/api/shop/product'
import type { toCard } from './consultCard'
import { tell } from '@/utils/state/toast'

export type OwnCard = ReturnType<typeof toCard<ConsultCard>>

/** His product stays when he has closed his service, but he takes no calls. */
async function unitsOf({ userId, productId }: OwnCard) {
  const [service, skus] = await Promise.all([consultServiceInfo({ userId }), productsSkus({ productId })])
  const refused = [service, skus].find(({ code }) => code !== 200)
  if (refused) throw refused
  if (!service.data?.itemVO) throw '暂未开通咨询服务'
  return skus.data
}

/** The card to recharge, and the minutes that its professional sells. A late answer about another card is dropped. */
export function useUnits() {
  const card = ref<OwnCard>()
  /** Undefined while they load. */
  const units = ref<ProductSku[]>()
  const show = ref(false)
  let turn = 0
  async function loadUnits() {
    const mine = ++turn
    const found = await unitsOf(card.value!).catch(failure => void (mine === turn && tell(failure)))
    if (mine === turn) units.value = found ?? units.value ?? []
  }
  function clickThatperson(chosen: OwnCard) {
    card.value = chosen
    units.value = undefined
    show.value = true
    return loadUnits()
  }
  return { card, units, show, loadUnits, clickThatperson }
}
