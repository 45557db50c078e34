import type { BusinessCard } from '@/api/card'
import {
  type ChatMessage,
  ContentType,
  type OrderMessage,
  type PlaceMessage,
  type ProductMessage,
  type ServiceMessage,
  type VoiceMessage,
} from '@/api/messages/message'
import { priceOfOfferedService, readOfferedService as offeredIn } from '@/areas/messages/robotChat/productCard'
import { parseJson, textOrEmpty } from '@/utils/text/text'

interface Product {
  id: string
  name: string
  src: string
  price: string
}
export type MessageContent =
  | { kind: 'text'; text: string }
  | { kind: 'picture' | 'video'; url: string }
  | { kind: 'product'; product: Product }
  | { kind: 'card'; card: string }
  | { kind: 'voice'; voice: VoiceMessage }
  | { kind: 'order'; order: OrderMessage }
  | { kind: 'place'; place: PlaceMessage }
  | { kind: 'unknown' }

// Messages come from other users, so their content can't be trusted. This file converts each field that the app shows to the expected type.
const numberOf = (value: unknown) => Number(textOrEmpty(value)) || 0
const recordOf = <Fields>(value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Partial<Fields>) : undefined
/**
 * The number of products that the app reads from an order in a message. No real order contains so many. The rest of a longer list is
 * ignored.
 */
const MAX_PRODUCTS = 50
const recordsOf = <Fields>(value: unknown) =>
  (Array.isArray(value) ? value.slice(0, MAX_PRODUCTS) : []).flatMap(entry => recordOf<Fields>(entry) ?? [])

const CARD_FIELDS = ['name', 'position', 'workUnit', 'mobile', 'email', 'detailAddress', 'headImg', 'bgimg'] as const
/** Returns the business card in a message, or undefined if the message can't be read. */
export function readBusinessCard(message: unknown): Partial<BusinessCard> | undefined {
  const card = recordOf<BusinessCard>(parseJson<unknown>(message, undefined))
  return card && { ...card, ...Object.fromEntries(CARD_FIELDS.map(field => [field, textOrEmpty(card[field])])) }
}

const productOf = (id: unknown, name: unknown, src: unknown, price: unknown): Product => ({
  id: textOrEmpty(id),
  name: textOrEmpty(name),
  src: textOrEmpty(src),
  price: textOrEmpty(price) || '0',
})

/** Returns the content of a message, with its kind. The kind is `unknown` if the message can't be read. */
export function readMessageContent({
  contentType,
  message,
}: Pick<ChatMessage, 'contentType' | 'message'>): MessageContent {
  const type = Number(contentType)
  if (type === ContentType.text) return { kind: 'text', text: textOrEmpty(message) }
  if (type === ContentType.picture || type === ContentType.video)
    return { kind: type === ContentType.picture ? 'picture' : 'video', url: textOrEmpty(message) }
  if (type === ContentType.businessCard) return { kind: 'card', card: JSON.stringify(readBusinessCard(message) ?? '') }
  const record = recordOf<unknown>(parseJson<unknown>(message, undefined))
  if (!record) return { kind: 'unknown' }
  if (type === ContentType.product) {
    const offered = offeredIn(message)
    if (offered) {
      const { id, name, url } = offered.product
      return { kind: 'product', product: productOf(id, name, url, priceOfOfferedService(offered)) }
    }
    const { id, productName, url, minPrice } = record as Partial<ProductMessage>
    return { kind: 'product', product: productOf(id, productName, url, minPrice) }
  }
  if (type === ContentType.recommendedService) {
    const { id, productName, productImage, price } = record as Partial<ServiceMessage>
    return { kind: 'product', product: productOf(id, productName, productImage, price) }
  }
  if (type === ContentType.voice) {
    const { url, size } = record as Partial<VoiceMessage>
    return { kind: 'voice', voice: { url: textOrEmpty(url), size: numberOf(size) } }
  }
  if (type === ContentType.order) {
    const { orderId, orderNo, orderPrice, payPrice, orderDetail } = record as Partial<OrderMessage>
    return {
      kind: 'order',
      order: {
        orderId: textOrEmpty(orderId),
        orderNo: textOrEmpty(orderNo),
        orderPrice: textOrEmpty(orderPrice),
        payPrice: textOrEmpty(payPrice),
        orderDetail: recordsOf<OrderMessage['orderDetail'][number]>(orderDetail).map(item => ({
          productTitle: textOrEmpty(item.productTitle),
          productSkuImg: textOrEmpty(item.productSkuImg),
          skuTitle: textOrEmpty(item.skuTitle),
        })),
      },
    }
  }
  if (type === ContentType.place) {
    const { name, detailAddress, latitude, longitude } = record as Partial<PlaceMessage>
    return {
      kind: 'place',
      place: {
        name: textOrEmpty(name),
        detailAddress: textOrEmpty(detailAddress),
        latitude: numberOf(latitude),
        longitude: numberOf(longitude),
      },
    }
  }
  return { kind: 'unknown' }
}

/**
 * Returns how `Bubble` has to show the message: texts and voice messages in a speech bubble, products, orders and places as white cards,
 * pictures, videos and business cards without a frame.
 */
export function bubbleShapeOf(record: Pick<ChatMessage, 'contentType' | 'message'>) {
  const { kind } = readMessageContent(record)
  return {
    card: ['product', 'order', 'place'].includes(kind),
    bare: ['picture', 'video', 'card'].includes(kind),
  }
}
