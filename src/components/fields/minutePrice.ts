import { nextTick, watch, type Ref } from 'vue'

export const MINUTE_PRICE_TIP = '付费咨询最低1元/分，最高不超过100元/分钟(6000元/小时)。'

/** Corrects the price that the user has typed for a minute of consultation: at most two decimals, and at most 100 yuan. */
export function correctMinutePrice(typed: string) {
  const text = typed
    .replace(/[^\d.]/g, '')
    .replace(/\.{2,}/g, '.')
    .replace(/^0+(?=\.)/, '0')
    .replace(/^0+(?=[1-9])/, '')
  const price = /^\d+(\.\d{0,2})?/.exec(text)?.[0] ?? ''
  if (price === '0') return '1'
  return Number(price) > 100 ? '100' : price
}

/**
 * Corrects the price of a minute while the user types it. The correction waits until the typed text has been drawn, because the field
 * ignores a new text that equals the one it showed before.
 */
export function correctPriceWhileTyping(price: Ref<number | string>) {
  watch(price, async () => {
    await nextTick()
    price.value = correctMinutePrice(String(price.value)) // reads the price again, because the user may have typed another character meanwhile
  })
}

/** Returns what is wrong with the price of a minute of consultation; an empty text if the price is valid. */
export function findMinutePriceProblem(price: number | string) {
  if (price === '') return '单价不能为空!'
  return Number(price) < 1 ? MINUTE_PRICE_TIP : ''
}
