import type { ProductPublishRequest } from '@/api/shop/product'
import { CommissionKind, DiscountType, type Commission, type Discount } from './offer'

/**
 * A number in the backend's records of discounts and commissions. The functions below convert these records from and to the fields of a
 * form.
 */
export type BackendNumber = string | number | null | undefined
const text = (figure: BackendNumber) => String(figure ?? '')
const figureOrNull = (wanted: boolean, figure: string) => (wanted && figure !== '' ? figure : null)

export const toCommissionFields = ({
  checked,
  commissionIndex,
  commissionAmount,
  commissionPercentage,
}: Commission) => ({
  commissionAmount: figureOrNull(checked && commissionIndex === CommissionKind.amount, commissionAmount),
  commissionPercentage: figureOrNull(checked && commissionIndex === CommissionKind.percentage, commissionPercentage),
})
export function toDiscountFields({ checked, type, piece, discount, satisfy, subtract }: Discount) {
  const [minSpend, discountValue] = type === DiscountType.pieces ? [piece, discount] : [satisfy, subtract]
  return { type, minSpend: figureOrNull(checked, minSpend), discountValue: figureOrNull(checked, discountValue) }
}

/**
 * Reads a commission from a backend record. If the record contains neither an amount nor a percentage, the commission is of the given
 * `kind`.
 */
export function readCommission(amount: BackendNumber, percentage: BackendNumber, kind: CommissionKind): Commission {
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
/** Reads the discount of a published product. The backend returns ten times the value that the app has sent: 85 for 8.5. */
export const readPublishedDiscount = ({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>) =>
  readDiscount({
    type,
    minSpend,
    discountValue: type === DiscountType.amount || !discountValue ? discountValue || null : Number(discountValue) / 10,
  })
