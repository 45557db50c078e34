import { ref } from 'vue'
import { ContentType, type OrderMessage, type ProductMessage, UserType } from '@/api/messages/message'
import { type OrderDetail, myOrderDetail } from '@/api/orders/order'
import { parseJson } from '@/utils/text/text'
import type { Chat, ChatQuery } from './useChat'

export interface OfferedProduct extends ProductMessage {
  detailedDescription?: string
}

/** The product or the order that the user wants to ask about. It is offered above the chat until he sends or closes it. */
export function useSuggestedProductAndOrder(chat: Chat, { toUserType, isPreciew }: ChatQuery) {
  const product = toUserType == UserType.shop ? parseJson<OfferedProduct | undefined>(isPreciew, undefined) : undefined
  const isProductShown = ref(!!product)
  const order = ref<OrderDetail>()
  const isOrderShown = ref(false)

  async function fetchOrder(orderId: string | number) {
    const answer = await myOrderDetail({ orderId })
    if (answer.code !== 200 || !answer.data) throw answer
    order.value = answer.data
  }
  function sendOrder() {
    isOrderShown.value = false
    const { orderId, orderDetail, orderPrice, payPrice, orderNo } = order.value!
    return chat.send(ContentType.order, { orderId, orderDetail, orderPrice, payPrice, orderNo } satisfies OrderMessage)
  }
  return {
    product,
    isProductShown,
    order,
    isOrderShown,
    sendProduct() {
      isProductShown.value = false
      const { url, productName, minPrice, id } = product!
      return chat.send(ContentType.product, { url, productName, minPrice, id } satisfies ProductMessage, {
        istimes: true,
      })
    },
    sendOrder,
    /** Loads the order and offers it above the chat. */
    async offerOrder(orderId: string | number) {
      await fetchOrder(orderId)
      isOrderShown.value = true
    },
    async sendOrderOf(orderId: string | number) {
      await fetchOrder(orderId)
      await sendOrder()
    },
  }
}
