import { watch } from 'vue'
import { consultancySkus, getMyPlatformCard } from '@/api/consult'
import { useRecord } from '@/services/pages/useRecord'

/**
 * The platform card, which pays for calls to all professionals, and the packages for topping it up. If loading fails, the previous values
 * stay.
 */
export function usePlatformCard() {
  const { record: platformData, ...card } = useRecord(() => getMyPlatformCard())
  /** When another user signs in, these load before the card is there, and once more when the card has loaded. */
  const packages = useRecord(() =>
    platformData.value ? consultancySkus({ productId: platformData.value.productId }) : Promise.reject(new Error()),
  )
  watch(platformData, card => card && packages.reload())
  return { platformData, packages, ...card }
}
