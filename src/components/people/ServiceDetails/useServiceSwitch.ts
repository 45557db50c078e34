import { ref } from 'vue'
import { consultancyOffSale, consultancyOnSale, myRefundConsultCustomer, type ConsultServiceItem } from '@/api/consult'
import { whileHere } from '@/utils/pages/page'
import { confirm } from '@/utils/pages/confirm'
import { accepted } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'

/**
 * Opens or closes the consultation service of a professional. He can only close it once no customer has money left on a prepaid card for
 * his consultations.
 */
export function useServiceSwitch(service: () => ConsultServiceItem) {
  const { busy, run } = useBusy()
  /** Whether customers have to be paid back before the service can be closed. */
  const owing = ref(false)

  async function canClose() {
    const load = () => myRefundConsultCustomer({ page: 1, limit: 20, orderBy: 'DESC', orderType: 1 })
    const customers = await whileHere(accepted(load()))
    owing.value = !!customers?.data?.length
    if (owing.value) return false
    return confirm('确定要关闭服务吗？')
  }
  const toggle = () =>
    run(async () => {
      const { productId, productIsListed } = service()
      if (productIsListed && !(await canClose())) return
      await accepted((productIsListed ? consultancyOffSale : consultancyOnSale)({ productId }))
    })
  return { busy, owing, toggle }
}
