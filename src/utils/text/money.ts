import { valueOrNone, withCommas } from './text'

/** Writes an amount with two decimals, without a currency sign. */
export const formatYuan = (value?: number | string | null) => (Number(value) || 0).toFixed(2)

/**
 * Writes an amount with commas, and with two decimals unless it is a whole number. `none` is returned for a missing amount and for zero.
 * `Price` adds the "￥".
 */
export function formatAmount(amount: number | string | null | undefined, none: number | string = 0) {
  const text = String(valueOrNone(amount, none))
  return withCommas(/^[+-]?\d+\.\d+$/.test(text) ? Number(text).toFixed(2) : text)
}
/** Writes an amount as `Price` shows it, such as "￥1,200", for use within a text. `none` is written for a missing amount and for zero. */
export const formatPrice = (amount: number | string | null | undefined, none?: number | string) =>
  `￥${formatAmount(amount, none)}`
/** Like `formatPrice`, but always with two decimals: for bills. */
export const formatWithYuanSign = (amount?: number | string | null) => `￥${withCommas(formatYuan(amount))}`
/** Writes an amount with a plus sign. An amount that was taken back has a minus sign already. */
export function formatSignedAmount(amount: number | string | null | undefined, none = '0.00') {
  const shown = formatAmount(amount, none)
  return shown === none || /^[+-]/.test(shown) ? shown : `+${shown}`
}

/** Adds amounts without rounding errors. */
export const sumYuan = (amounts: (number | string | null | undefined)[]) =>
  amounts.reduce<number>((fen, amount) => fen + Math.round((Number(amount) || 0) * 100), 0) / 100

/** Converts yuan to fen, so that amounts can be compared without rounding errors. */
export const toFen = (yuan: number | string) => Math.round(Number(yuan) * 100)
/** Multiplies a price without rounding errors. A missing price counts as zero. */
export const multiplyYuan = (price: number | string | undefined, count: number) =>
  ((toFen(price ?? 0) || 0) * (Number(count) || 0)) / 100
