import type { ScreenCondition } from './FilterSheet.vue'

/** The prices and the time of a filter, in words. */
export function labelsOf({ minPrice, maxPrice, publishTime }: Partial<ScreenCondition>) {
  const price =
    minPrice && maxPrice
      ? `￥${minPrice} ~ ￥${maxPrice}`
      : minPrice
        ? `最低价￥${minPrice}`
        : maxPrice && `最高价￥${maxPrice}`
  return [price, publishTime && `${publishTime}天内`].filter(Boolean) as string[]
}
