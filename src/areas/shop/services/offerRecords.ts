import type { ProductPublishRequest } from '@/api/shop/product'
import { CommissionKind, DiscountType, type Commission, type Discount } from './offer'

/** Discounts and commissions as the backend takes them, and back. */
export type Figure = string | number | null | undefined
const text = (figure: Figure) => String(figure ?? '')
const orNull = (wanted: boolean, figure: string) => (wanted && figure !== '' ? figure : null)

export const commissionOf = ({ checked, commissionIndex, commissionAmount, commissionPercentage }: Commission) => ({
  commissionAmount: orNull(checked && commissionIndex === CommissionKind.amount, commissionAmount),
  commissionPercentage: orNull(checked && commissionIndex === CommissionKind.percentage, commissionPercentage),
})
export function discountOf({ checked, type, piece, discount, satisfy, subtract }: Discount) {
  const [minSpend, discountValue] = type === DiscountType.pieces ? [piece, discount] : [satisfy, subtract]
  return { type, minSpend: orNull(checked, minSpend), discountValue: orNull(checked, discountValue) }
}

/** Reads a share; its kind is that of the field that holds a value, else `kind`. */
export function readCommission(amount: Figure, percentage: Figure, kind: CommissionKind): Commission {
  const [commissionAmount, commissionPercentage] = [text(amount), text(percentage)]
  const filled = commissionAmount === '' ? kind : CommissionKind.amount
  const asPercentage = commissionPercentage !== '' && !(Number(commissionAmount) > 0)
  return {
    checked: commissionAmount !== '' || commissionPercentage !== '',
    commissionIndex: asPercentage ? CommissionKind.percentage : filled,
    commissionAmount,
    commissionPercentage,
  }
}
export function readDiscount({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>): Discount {
  const [value, least] = [text(discountValue), text(minSpend)]
  const offer = { checked: !!Number(discountValue), piece: '', discount: '', satisfy: '', subtract: '' }
  if (type === DiscountType.amount) return { ...offer, type, satisfy: least, subtract: value }
  return { ...offer, type: DiscountType.pieces, piece: least, discount: value }
}
/** Reads the discount of a published product, where the backend answers 85 for the 8.5 that it was sent. */
export const listedDiscount = ({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>) =>
  readDiscount({
    type,
    minSpend,
    discountValue: type === DiscountType.amount || !discountValue ? discountValue || null : Number(discountValue) / 10,
  })
