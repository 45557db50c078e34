import { ref } from 'vue'
import { consultancyOffSale, consultancyOnSale, myRefundConsultCustomer, type ConsultServiceItem } from '@/api/consult'
import { confirm } from '@/utils/pages/confirm'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'

/** Puts a consultation service on sale, or takes it off once no customer has money on its cards. */
export function useServiceSwitch(service: () => ConsultServiceItem, changed: () => void) {
  const { busy, run } = useBusy()
  /** Customers have to be paid back first. */
  const owing = ref(false)

  function accept<Data>(answer: ApiResponse<Data>) {
    if (answer.code !== 200) throw answer
    return answer.data
  }
  async function mayClose() {
    const customers = accept(await myRefundConsultCustomer({ page: 1, limit: 20, orderBy: 'DESC', orderType: 1 }))
    owing.value = !!customers?.data?.length
    if (owing.value) return false
    return confirm('确定要关闭服务吗？')
  }
  const toggle = () =>
    run(async () => {
      const { productId, productIsListed } = service()
      if (productIsListed && !(await mayClose())) return
      try {
        accept(await (productIsListed ? consultancyOffSale : consultancyOnSale)({ productId }))
      } finally {
        changed() // without an answer, too
      }
    })
  return { busy, owing, toggle }
}
