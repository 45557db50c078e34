import type { ScreenCondition } from './FilterSheet.vue'

function priceLabel({ minPrice, maxPrice }: Partial<ScreenCondition>) {
  if (minPrice && maxPrice) return `￥${minPrice} ~ ￥${maxPrice}`
  return minPrice ? `最低价￥${minPrice}` : maxPrice && `最高价￥${maxPrice}`
}
/** The prices and the time of a filter, in words. */
export function labelsOf({ publishTime, ...prices }: Partial<ScreenCondition>) {
  return [priceLabel(prices), publishTime && `${publishTime}天内`].filter(Boolean) as string[]
}
