import { formatPrice } from '@/utils/text/money'
import type { ScreenCondition } from './FilterSheet.vue'

function priceLabel({ minPrice, maxPrice }: Partial<ScreenCondition>) {
  if (minPrice && maxPrice) return `${formatPrice(minPrice)} ~ ${formatPrice(maxPrice)}`
  return minPrice ? `最低价${formatPrice(minPrice)}` : maxPrice && `最高价${formatPrice(maxPrice)}`
}
/** Describes the conditions of a filter to the user, such as "7天内". */
export function getFilterLabels({ publishTime, ...prices }: Partial<ScreenCondition>) {
  return [priceLabel(prices), publishTime && `${publishTime}天内`].filter(Boolean) as string[]
}
