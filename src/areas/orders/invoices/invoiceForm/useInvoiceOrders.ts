import { computed, ref } from 'vue'
import { payerQueryOpen, type InvoiceOrder } from '@/api/order'
import { parseJson, sumYuan } from '@/utils/text/text'

/** Some orders as JSON text; or with `checkedAll` all open ones of a type, how many they are and their amount. */
export interface InvoiceQuery {
  selectArr?: string
  checkedAll?: string | boolean
  orderType?: string | number
  orderNum?: string | number
  allPrice?: string | number
}

/** What the invoice is for. */
export function useInvoiceOrders() {
  const orders = ref<InvoiceOrder[]>([])
  const all = ref<{ orderType: string | number; count: number; amount: number }>()
  const count = computed(() => all.value?.count ?? orders.value.length)
  const amount = computed(() => all.value?.amount ?? sumYuan(orders.value.map(({ payPrice }) => payPrice)))

  async function read({ selectArr, checkedAll, orderType = '', orderNum, allPrice }: InvoiceQuery) {
    if (!checkedAll) return void (orders.value = parseJson(selectArr, []))
    all.value = { orderType, count: Number(orderNum) || 0, amount: Number(allPrice) || 0 }
    const answer = await payerQueryOpen({ orderType, page: 1, limit: 10 }).catch(() => undefined)
    if (answer?.code === 200) orders.value = answer.data?.data ?? []
  }
  /** As the application names them. */
  const asked = () => ({
    orderId: all.value ? [] : orders.value.map(({ orderId }) => orderId),
    orderAmount: amount.value,
    ...(all.value && { orderType: all.value.orderType }),
  })
  return { orders, count, amount, read, asked }
}
