import { parseJson } from '@/utils/text/text'

/** A service that an assistant offers. */
export interface ProductCard {
  /** 2: it has a picture and perhaps a price of its own. */
  product_type?: number | string
  product: {
    id?: string | number
    labelId?: string | number
    name?: string
    url?: string
    price?: string | number
    selectPrice?: string | number
    /** 1 an ordinary service, else one that AI provides. */
    bizType?: number | string
  }
}

export function productOf(message: string) {
  const card = parseJson<Partial<ProductCard>>(message, {})
  return card.product ? (card as ProductCard) : undefined
}

export const priceOf = ({ product_type, product: { bizType, price, selectPrice } }: ProductCard) =>
  (product_type == 2 && bizType != 1 && selectPrice) || price || 0
