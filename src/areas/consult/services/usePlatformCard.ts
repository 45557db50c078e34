import { watch } from 'vue'
import { consultancySkus, getMyPlatformCard } from '@/api/consult'
import { useRecord } from '@/services/pages/useRecord'

/** The card that pays any professional, and what it can be recharged with. A failure leaves both as they were. */
export function usePlatformCard() {
  const { record: platformData, ...card } = useRecord(() => getMyPlatformCard())
  const packages = useRecord(() => consultancySkus({ productId: platformData.value!.productId }))
  watch(platformData, known => known && packages.reload())
  return { platformData, packages, ...card }
}
