import { parseJson, textOrEmpty } from '@/utils/text/text'

/**
 * The `product_type` of a service whose card in the chat has a picture. If AI does the service, such a card can have its own price,
 * `selectPrice`.
 */
export const PICTURE_CARD_PRODUCT_TYPE = 2
/** The `bizType` of a service that people do. Services with another `bizType` are done by AI. */
export const HUMAN_SERVICE_BIZ_TYPE = 1
/** A service that an assistant offers. */
export interface OfferedServiceCard {
  /** 2: the card of the service has a picture. */
  product_type?: number | string
  product: {
    id?: string | number
    labelId?: string | number
    name?: string
    url?: string
    price?: string | number
    selectPrice?: string | number
    /** 1: people do the service. Any other number: AI does it. */
    bizType?: number | string
  }
}

/** Returns the service in a message; undefined if the message contains none. */
export function readOfferedService(message: string) {
  const card = parseJson<Partial<OfferedServiceCard>>(message, {})
  if (!card.product) return
  const { name, url, price, selectPrice } = card.product
  const texts = {
    name: textOrEmpty(name),
    url: textOrEmpty(url),
    price: textOrEmpty(price),
    selectPrice: textOrEmpty(selectPrice),
  }
  return { ...card, product: { ...card.product, ...texts } }
}

export const priceOfOfferedService = ({ product_type, product: { bizType, price, selectPrice } }: OfferedServiceCard) =>
  (product_type == PICTURE_CARD_PRODUCT_TYPE && bizType != HUMAN_SERVICE_BIZ_TYPE && selectPrice) || price || 0
