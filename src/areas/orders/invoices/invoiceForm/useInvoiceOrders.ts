import { computed } from 'vue'
import { type InvoiceOrder, payerQueryOpen, payerQueryOpenInfo } from '@/api/orders/order'
import { useRecord } from '@/services/pages/useRecord'
import { sumYuan } from '@/utils/text/text'

/** The orders to be invoiced: those that are named, or with `checkedAll` all open ones of a type. */
export interface InvoiceQuery {
  /** Joined by commas. */
  orderIds?: string
  checkedAll?: string | boolean
  orderType?: string | number
}

/** What the invoice is for. Its amount is what the platform says was paid. */
export function useInvoiceOrders({ orderIds = '', checkedAll, orderType = '' }: InvoiceQuery) {
  async function chosen() {
    const ids = String(orderIds).split(',')
    const answers = await Promise.all(ids.map(orderId => payerQueryOpenInfo({ orderId })))
    const refused = answers.find(({ code, data }) => code !== 200 || !data)
    return { ...(refused ?? answers[0]!), data: refused ? undefined : answers.map(({ data }) => data) }
  }
  async function allOpen() {
    const data: InvoiceOrder[] = []
    for (let page = 1; ; page++) {
      const answer = await payerQueryOpen({ orderType, page, limit: 100 })
      const { data: rows = [], total = 0 } = answer.data ?? {}
      data.push(...rows)
      if (answer.code !== 200 || !rows.length || data.length >= total) return { ...answer, data }
    }
  }
  const loaded = useRecord<InvoiceOrder[] | undefined>(checkedAll ? allOpen : chosen)
  void loaded.reload()
  const orders = computed(() => loaded.record.value ?? [])
  const amount = computed(() => sumYuan(orders.value.map(({ payPrice }) => payPrice)))

  /** The orders in the words of the application. */
  const asked = () => ({
    orderId: checkedAll ? [] : orders.value.map(({ orderId }) => orderId),
    orderAmount: amount.value,
    ...(checkedAll && { orderType }),
  })
  return { loaded, orders, amount, asked }
}
