import type { ProductPublishRequest } from '@/api/product'
import type { Commission, Discount } from './offer'

/** Discounts and commissions as the backend takes them, and back. */
export type Figure = string | number | null | undefined
const text = (figure: Figure) => String(figure ?? '')
const orNull = (wanted: boolean, figure: string) => (wanted && figure !== '' ? figure : null)

export const commissionOf = ({ checked, commissionIndex, commissionAmount, commissionPercentage }: Commission) => ({
  commissionAmount: orNull(checked && commissionIndex === 1, commissionAmount),
  commissionPercentage: orNull(checked && commissionIndex === 2, commissionPercentage),
})
export function discountOf({ checked, type, piece, discount, satisfy, subtract }: Discount) {
  const [minSpend, discountValue] = type === 1 ? [piece, discount] : [satisfy, subtract]
  return { type, minSpend: orNull(checked, minSpend), discountValue: orNull(checked, discountValue) }
}

/** The kind is that of the field that holds a value. */
export function readCommission(amount: Figure, percentage: Figure, kind: 1 | 2): Commission {
  const [commissionAmount, commissionPercentage] = [text(amount), text(percentage)]
  const asPercentage = commissionPercentage !== '' && !(Number(commissionAmount) > 0)
  return {
    checked: commissionAmount !== '' || commissionPercentage !== '',
    commissionIndex: asPercentage ? 2 : commissionAmount !== '' ? 1 : kind,
    commissionAmount,
    commissionPercentage,
  }
}
export function readDiscount({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>): Discount {
  const [value, least] = [text(discountValue), text(minSpend)]
  const offer = { checked: !!Number(discountValue), piece: '', discount: '', satisfy: '', subtract: '' }
  if (type === 2) return { ...offer, type, satisfy: least, subtract: value }
  return { ...offer, type: 1, piece: least, discount: value }
}
/** Of a product the backend gives a fold figure ten times as large as it takes it. */
export const listedDiscount = ({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>) =>
  readDiscount({
    type,
    minSpend,
    discountValue: type === 2 || !discountValue ? discountValue || null : Number(discountValue) / 10,
  })
