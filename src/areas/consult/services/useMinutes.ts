import { computed, ref, watch } from 'vue'
import type { ProductSku } from '@/api/shop/product'
import { orderClient } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { usePurchase } from '@/services/payment/usePurchase'
import { tell, toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'

/** A price times a count, exact to the fen. */
export const timesYuan = (price: number | string | undefined, count: number) =>
  (Math.round((Number(price) || 0) * 100) * (Number(count) || 0)) / 100

/**
 * Buying minutes with one professional: which unit, how many of it, and the order. `MinutesForm` shows it.
 * @param paid Runs when the minutes are paid.
 * @param reloadUnits Runs when the user has not paid: a price may have risen.
 */
export function useMinutes(units: () => ProductSku[], paid: () => void, reloadUnits: () => void) {
  const skuId = ref<string | number>()
  /** As typed. */
  const numberValue = ref<string | number>(1)
  const unit = computed(() => units().find(unit => sameId(unit.skuId, skuId.value)) ?? units()[0])
  const amount = computed(() => timesYuan(unit.value?.price, Math.floor(Number(numberValue.value))))
  const { busy, confirming, buy } = usePurchase()

  function reset() {
    skuId.value = undefined
    numberValue.value = 1
  }
  /** Differs for each professional, since each sells units of his own. */
  const offer = () => `minutes ${units().map(({ skuId }) => skuId)}`
  // what was chosen belonged to another professional
  watch(offer, reset)
  function addAndMinus(by: number) {
    const next = Math.floor(Number(numberValue.value)) + by
    if (by < 0 ? next >= 1 : next <= 999) numberValue.value = next
  }
  async function purchase() {
    const quantity = Math.floor(Number(numberValue.value)) || 0
    if (quantity < 1) return toast('购买数量不能小于1')
    if (!unit.value) return
    const order = { skuId: unit.value.skuId, quantity, client: orderClient() }
    const bought = await buy(order, amount.value, () => productAddSmOrder(order), offer())
    if (bought?.outcome === 'refused') return tell(bought.answer)
    if (bought?.outcome === 'stopped') reloadUnits()
    if (bought?.outcome !== 'paid') return
    reset()
    paid()
  }
  return { unit, skuId, numberValue, amount, busy, confirming, addAndMinus, purchase, reset }
}
export type Minutes = ReturnType<typeof useMinutes>
