import { parseJson, textOf } from '@/utils/text/text'

/** The `product_type` of a card with a picture and perhaps a price of its own. */
export const PICTURED = 2
/** The `bizType` of an ordinary service; all others are provided by AI. */
export const ORDINARY = 1
/** A service that an assistant offers. */
export interface ProductCard {
  /** `PICTURED`, or not. */
  product_type?: number | string
  product: {
    id?: string | number
    labelId?: string | number
    name?: string
    url?: string
    price?: string | number
    selectPrice?: string | number
    /** `ORDINARY`, or not. */
    bizType?: number | string
  }
}

export function productOf(message: string) {
  const card = parseJson<Partial<ProductCard>>(message, {})
  if (!card.product) return
  const { name, url, price, selectPrice } = card.product
  const texts = { name: textOf(name), url: textOf(url), price: textOf(price), selectPrice: textOf(selectPrice) }
  return { ...card, product: { ...card.product, ...texts } }
}

export const priceOf = ({ product_type, product: { bizType, price, selectPrice } }: ProductCard) =>
  (product_type == PICTURED && bizType != ORDINARY && selectPrice) || price || 0
