import { ref } from 'vue'
import { consultancySkus, getMyPlatformCard, type RechargePackage } from '@/api/consult'
import { onUserChange } from '@/services/session/signals'
import { quiet } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'
import { useRecord } from '@/services/pages/useRecord'

/** The card that pays any professional, and what it can be recharged with. A failure leaves both as they were; another user has a card of his own. */
export function usePlatformCard() {
  const { record: platformData, state, reload: load } = useRecord(() => getMyPlatformCard(undefined, quiet))
  const packages = ref<RechargePackage[]>([])
  async function reload() {
    const answer = await load()
    if (answer?.code !== 200 || !answer.data) return
    const { productId } = answer.data
    const skus = await consultancySkus({ productId }, quiet).catch(() => undefined)
    if (skus?.code === 200) packages.value = skus.data ?? []
  }
  onUserChange(() => {
    platformData.value = undefined
    if (getToken()) reload()
  })
  return { platformData, packages, state, reload }
}
