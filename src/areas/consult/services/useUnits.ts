import { ref } from 'vue'
import type { ConsultCard } from '@/api/consult'
import { type ProductSku, productsSkus } from '@/api/shop/product'
import type { toCard } from './consultCard'
import { tell } from '@/utils/state/useBusy'

export type OwnCard = ReturnType<typeof toCard<ConsultCard>>

/** The card to recharge, and the minutes that its professional sells. A late answer about another card is dropped. */
export function useUnits() {
  const card = ref<OwnCard>()
  /** Undefined while they load. */
  const units = ref<ProductSku[]>()
  const show = ref(false)
  let turn = 0
  async function clickThatperson(chosen: OwnCard) {
    const mine = ++turn
    card.value = chosen
    units.value = undefined
    show.value = true
    const answer = await productsSkus({ productId: chosen.productId }).catch((failure: Error) => failure)
    if (mine !== turn) return
    const skus = 'code' in answer && answer.code === 200 ? answer.data : undefined
    if (!skus) tell(answer)
    units.value = skus ?? []
  }
  return { card, units, show, clickThatperson }
}
