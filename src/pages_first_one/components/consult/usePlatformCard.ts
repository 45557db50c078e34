import { ref } from 'vue'
import { consultancySkus, getMyPlatformCard, type PlatformCard, type RechargePackage } from '@/api/consult'
import { quiet } from '@/utils/request'

/** The card that pays any professional, and what it can be recharged with. A failure leaves both as they were. */
export function usePlatformCard() {
  const platformData = ref<PlatformCard>()
  const packages = ref<RechargePackage[]>([])
  async function reload() {
    const answer = await getMyPlatformCard(undefined, quiet).catch(() => undefined)
    if (answer?.code !== 200 || !answer.data) return
    platformData.value = answer.data
    const { productId } = answer.data
    const skus = await consultancySkus({ productId }, quiet).catch(() => undefined)
    if (skus?.code === 200) packages.value = skus.data ?? []
  }
  return { platformData, packages, reload }
}
