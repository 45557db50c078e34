import { computed } from 'vue'
import { type InvoiceOrder, payerQueryOpen, payerQueryOpenInfo } from '@/api/orders/order'
import { useRecord } from '@/services/pages/useRecord'
import { sumYuan } from '@/utils/text/money'

/**
 * Says for which orders the user requests an invoice: those in `orderIds`, or with `checkedAll` all orders of the type `orderType` that
 * have no invoice yet.
 */
export interface InvoiceQuery {
  /** The ids of the orders, joined by ",". */
  orderIds?: string
  checkedAll?: string | boolean
  orderType?: string | number
}

/**
 * Loads the orders that the invoice is for. The amount of the invoice is the sum that the user has paid for these orders, according to the
 * platform.
 */
export function useInvoiceOrders({ orderIds = '', checkedAll, orderType = '' }: InvoiceQuery) {
  async function loadChosen() {
    const ids = String(orderIds).split(',')
    const answers = await Promise.all(ids.map(orderId => payerQueryOpenInfo({ orderId })))
    const failedAnswer = answers.find(({ code, data }) => code !== 200 || !data)
    return { ...(failedAnswer ?? answers[0]!), data: failedAnswer ? undefined : answers.map(({ data }) => data) }
  }
  async function loadAllOpen() {
    const data: InvoiceOrder[] = []
    for (let page = 1; ; page++) {
      const answer = await payerQueryOpen({ orderType, page, limit: 100 })
      const { data: rows = [], total = 0 } = answer.data ?? {}
      data.push(...rows)
      if (answer.code !== 200 || !rows.length || data.length >= total) return { ...answer, data }
    }
  }
  const loaded = useRecord<InvoiceOrder[] | undefined>(checkedAll ? loadAllOpen : loadChosen)
  void loaded.reload()
  const orders = computed(() => loaded.record.value ?? [])
  const amount = computed(() => sumYuan(orders.value.map(({ payPrice }) => payPrice)))

  /** Returns the fields of the invoice application that say for which orders it is. */
  const orderFields = () => ({
    orderId: checkedAll ? [] : orders.value.map(({ orderId }) => orderId),
    orderAmount: amount.value,
    ...(checkedAll && { orderType }),
  })
  return { loaded, orders, amount, orderFields }
}
