import {
  type ChatMessage,
  ContentType,
  type OrderMessage,
  type PlaceMessage,
  type ProductMessage,
  type ServiceMessage,
  type VoiceMessage,
} from '@/api/messages/message'
import { parseJson } from '@/utils/text/text'

interface Product {
  id: string | number
  name: string
  src: string
  price: string | number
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

/** What a message carries. A record that cannot be read is `unknown`. */
export function bodyOf({ contentType, message }: Pick<ChatMessage, 'contentType' | 'message'>): Body {
  const type = Number(contentType)
  if (type === ContentType.text) return { kind: 'text', text: message ?? '' }
  if (type === ContentType.picture || type === ContentType.video)
    return { kind: type === ContentType.picture ? 'picture' : 'video', url: message ?? '' }
  if (type === ContentType.businessCard) return { kind: 'card', card: String(message ?? '') } // its face reads it
  const record = parseJson<object | undefined>(message, undefined)
  if (!record || typeof record !== 'object') return { kind: 'unknown' }
  if (type === ContentType.product) {
    const { id, productName, url, minPrice } = record as ProductMessage
    return { kind: 'product', product: { id, name: productName, src: url, price: minPrice || 0 } }
  }
  if (type === ContentType.recommendedService) {
    const { id, productName, productImage, price } = record as ServiceMessage
    return { kind: 'product', product: { id, name: productName, src: productImage, price: price || 0 } }
  }
  if (type === ContentType.voice) return { kind: 'voice', voice: record as VoiceMessage }
  if (type === ContentType.order) return { kind: 'order', order: record as OrderMessage }
  if (type === ContentType.place) return { kind: 'place', place: record as PlaceMessage }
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
