import { computed, ref, watch } from 'vue'
import type { ProductSku } from '@/api/shop/product'
import { getClientSystem } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { usePurchase } from '@/services/payment/usePurchase'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { multiplyYuan } from '@/utils/text/money'

/**
 * The purchase of minutes with one professional. `MinutesForm` shows it: the user chooses a unit of time, such as one minute, and the
 * number of units.
 * @param reloadUnits Called when the user hasn't paid, because a price may have changed.
 * @param onPaid Called when the minutes are paid. The user's cards load again by themselves.
 * @param isOpen For a purchase in a sheet: whether the sheet is still open.
 */
export function useMinutesPurchase(
  units: () => ProductSku[],
  reloadUnits: () => void,
  onPaid?: () => void,
  isOpen?: () => boolean,
) {
  const skuId = ref<string | number>()
  /** The number of units of time, such as minutes, that the user wants to buy, as he has typed it. */
  const numberValue = ref<string | number>(1)
  const unit = computed(() => units().find(unit => sameId(unit.skuId, skuId.value)) ?? units()[0])
  const amount = computed(() => multiplyYuan(unit.value?.price, Math.floor(Number(numberValue.value))))
  const { busy, confirming, buy } = usePurchase({ reloadPrices: reloadUnits, isOpen })

  function reset() {
    skuId.value = undefined
    numberValue.value = 1
  }
  /**
   * Returns a text that identifies the units of time on sale. The text changes when the page shows another professional, because each
   * professional sells his own units.
   */
  const offer = () => `minutes ${units().map(({ skuId }) => skuId)}`
  // clears the user's choice when the page shows the minutes of another professional
  watch(offer, reset)
  function addAndMinus(by: number) {
    const newValue = Math.floor(Number(numberValue.value)) + by
    if (by < 0 ? newValue >= 1 : newValue <= 999) numberValue.value = newValue
  }
  async function purchase() {
    const quantity = Math.floor(Number(numberValue.value)) || 0
    if (quantity < 1) return toast('购买数量不能小于1')
    if (!unit.value) return
    const order = { skuId: unit.value.skuId, quantity, client: getClientSystem() }
    const result = await buy({ thing: offer(), body: order, price: amount.value, create: productAddSmOrder })
    if (result?.outcome !== 'paid') return
    reset()
    onPaid?.()
  }
  return { unit, skuId, numberValue, amount, busy, confirming, addAndMinus, purchase, reset }
}
export type MinutesPurchase = ReturnType<typeof useMinutesPurchase>
