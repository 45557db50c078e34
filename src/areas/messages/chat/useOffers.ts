import { ref } from 'vue'
import { ContentType, type OrderMessage, type ProductMessage, UserType } from '@/api/messages/message'
import { type OrderDetail, myOrderDetail } from '@/api/orders/order'
import { parseJson } from '@/utils/text/text'
import type { Chat, ChatQuery } from './useChat'

export interface OfferedProduct extends ProductMessage {
  detailedDescription?: string
}

/** The product or the order that the conversation is about: shown until the user sends it or puts it away. */
export function useOffers(chat: Chat, { toUserType, isPreciew }: ChatQuery) {
  const product = toUserType == UserType.shop ? parseJson<OfferedProduct | undefined>(isPreciew, undefined) : undefined
  const productShown = ref(!!product)
  const order = ref<OrderDetail>()
  const orderShown = ref(false)

  async function fetchOrder(orderId: string | number) {
    const answer = await myOrderDetail({ orderId })
    if (answer.code !== 200 || !answer.data) throw answer
    order.value = answer.data
  }
  function sendOrder() {
    orderShown.value = false
    const { orderId, orderDetail, orderPrice, payPrice, orderNo } = order.value!
    return chat.send(ContentType.order, { orderId, orderDetail, orderPrice, payPrice, orderNo } satisfies OrderMessage)
  }
  return {
    product,
    productShown,
    order,
    orderShown,
    sendProduct() {
      productShown.value = false
      const { url, productName, minPrice, id } = product!
      return chat.send(ContentType.product, { url, productName, minPrice, id } satisfies ProductMessage, {
        istimes: true,
      })
    },
    sendOrder,
    /** Shows the order's preview. */
    async offerOrder(orderId: string | number) {
      await fetchOrder(orderId)
      orderShown.value = true
    },
    async sendOrderOf(orderId: string | number) {
      await fetchOrder(orderId)
      await sendOrder()
    },
  }
}
