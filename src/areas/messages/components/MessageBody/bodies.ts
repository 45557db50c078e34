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
import { priceOf, productOf as offeredIn } from '@/areas/messages/robotChat/productCard'
import { parseJson, textOf } from '@/utils/text/text'

interface Product {
  id: string
  name: string
  src: string
  price: string
}
export type Body =
  | { kind: 'text'; text: string }
  | { kind: 'picture' | 'video'; url: string }
  | { kind: 'product'; product: Product }
  | { kind: 'card'; card: string }
  | { kind: 'voice'; voice: VoiceMessage }
  | { kind: 'order'; order: OrderMessage }
  | { kind: 'place'; place: PlaceMessage }
  | { kind: 'unknown' }

// Whoever writes to the user decides what stands in a message: here, and nowhere else, it becomes what its type says.
const numberOf = (value: unknown) => Number(textOf(value)) || 0
const recordOf = <Fields>(value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Partial<Fields>) : undefined
/** No order has more products. */
const MOST = 50
const recordsOf = <Fields>(value: unknown) =>
  (Array.isArray(value) ? value.slice(0, MOST) : []).flatMap(entry => recordOf<Fields>(entry) ?? [])

const FACE = ['name', 'position', 'workUnit', 'mobile', 'email', 'detailAddress', 'headImg', 'bgimg'] as const
/** The business card that a message holds, if it can be read. */
export function cardOf(message: unknown): Partial<BusinessCard> | undefined {
  const card = recordOf<BusinessCard>(parseJson<unknown>(message, undefined))
  return card && { ...card, ...Object.fromEntries(FACE.map(field => [field, textOf(card[field])])) }
}

const productOf = (id: unknown, name: unknown, src: unknown, price: unknown): Product => ({
  id: textOf(id),
  name: textOf(name),
  src: textOf(src),
  price: textOf(price) || '0',
})

/** What a message carries. A record that cannot be read is `unknown`. */
export function bodyOf({ contentType, message }: Pick<ChatMessage, 'contentType' | 'message'>): Body {
  const type = Number(contentType)
  if (type === ContentType.text) return { kind: 'text', text: textOf(message) }
  if (type === ContentType.picture || type === ContentType.video)
    return { kind: type === ContentType.picture ? 'picture' : 'video', url: textOf(message) }
  if (type === ContentType.businessCard) return { kind: 'card', card: JSON.stringify(cardOf(message) ?? '') }
  const record = recordOf<unknown>(parseJson<unknown>(message, undefined))
  if (!record) return { kind: 'unknown' }
  if (type === ContentType.product) {
    const offered = offeredIn(message)
    if (offered) {
      const { id, name, url } = offered.product
      return { kind: 'product', product: productOf(id, name, url, priceOf(offered)) }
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
    return { kind: 'voice', voice: { url: textOf(url), size: numberOf(size) } }
  }
  if (type === ContentType.order) {
    const { orderId, orderNo, orderPrice, payPrice, orderDetail } = record as Partial<OrderMessage>
    return {
      kind: 'order',
      order: {
        orderId: textOf(orderId),
        orderNo: textOf(orderNo),
        orderPrice: textOf(orderPrice),
        payPrice: textOf(payPrice),
        orderDetail: recordsOf<OrderMessage['orderDetail'][number]>(orderDetail).map(item => ({
          productTitle: textOf(item.productTitle),
          productSkuImg: textOf(item.productSkuImg),
          skuTitle: textOf(item.skuTitle),
        })),
      },
    }
  }
  if (type === ContentType.place) {
    const { name, detailAddress, latitude, longitude } = record as Partial<PlaceMessage>
    return {
      kind: 'place',
      place: {
        name: textOf(name),
        detailAddress: textOf(detailAddress),
        latitude: numberOf(latitude),
        longitude: numberOf(longitude),
      },
    }
  }
  return { kind: 'unknown' }
}

/** How a Bubble draws it: texts and voices in a bubble, records as cards, pictures and business cards without anything around. */
export function shapeOf(record: Pick<ChatMessage, 'contentType' | 'message'>) {
  const { kind } = bodyOf(record)
  return {
    card: ['product', 'order', 'place'].includes(kind),
    bare: ['picture', 'video', 'card'].includes(kind),
  }
}
