import { computed, watch } from 'vue'
import { consultancySkus, getMyPlatformCard } from '@/api/consult'
import { useRecord } from '@/services/pages/useRecord'

/** The card that pays any professional, and what it can be recharged with. A failure leaves both as they were. */
export function usePlatformCard() {
  const { record: platformData, state, reload } = useRecord(() => getMyPlatformCard())
  const offers = useRecord(() => consultancySkus({ productId: platformData.value!.productId }))
  watch(platformData, card => card && offers.reload())
  return { platformData, packages: computed(() => offers.record.value ?? []), state, reload }
}
