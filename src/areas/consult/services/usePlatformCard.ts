import { watch } from 'vue'
import { consultancySkus, getMyPlatformCard } from '@/api/consult'
import { useRecord } from '@/services/pages/useRecord'

/**
 * The platform card, which pays for calls to all professionals, and the packages for topping it up. If loading fails, the previous values
 * stay.
 */
export function usePlatformCard() {
  const { record: platformData, ...card } = useRecord(() => getMyPlatformCard())
  /**
   * What the user can buy for the card. After a login, the packages may be requested before the card has loaded. Then this request fails,
   * and is repeated when the card has loaded.
   */
  const packages = useRecord(() =>
    platformData.value ? consultancySkus({ productId: platformData.value.productId }) : Promise.reject(new Error()),
  )
  watch(platformData, card => card && packages.reload())
  return { platformData, packages, ...card }
}
