import { parseJson, textOrEmpty } from '@/utils/text/text'

/** The `product_type` of a card that has a picture and perhaps its own price. */
export const CARD_WITH_PICTURE = 2
/** The `bizType` of an ordinary service. All others are done by AI. */
export const ORDINARY_SERVICE = 1
/** A service that an assistant offers. */
export interface ProductCard {
  /** `CARD_WITH_PICTURE` or another number. */
  product_type?: number | string
  product: {
    id?: string | number
    labelId?: string | number
    name?: string
    url?: string
    price?: string | number
    selectPrice?: string | number
    /** `ORDINARY_SERVICE` or another number. */
    bizType?: number | string
  }
}

/** Returns the service in a message; undefined if the message contains none. */
export function productOf(message: string) {
  const card = parseJson<Partial<ProductCard>>(message, {})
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

export const priceOf = ({ product_type, product: { bizType, price, selectPrice } }: ProductCard) =>
  (product_type == CARD_WITH_PICTURE && bizType != ORDINARY_SERVICE && selectPrice) || price || 0
