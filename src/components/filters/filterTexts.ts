import type { ScreenCondition } from './FilterSheet.vue'

function priceLabel({ minPrice, maxPrice }: Partial<ScreenCondition>) {
  if (minPrice && maxPrice) return `￥${minPrice} ~ ￥${maxPrice}`
  return minPrice ? `最低价￥${minPrice}` : maxPrice && `最高价￥${maxPrice}`
}
/** Describes the conditions of a filter to the user, such as "7天内". */
export function getFilterLabels({ publishTime, ...prices }: Partial<ScreenCondition>) {
  return [priceLabel(prices), publishTime && `${publishTime}天内`].filter(Boolean) as string[]
}
