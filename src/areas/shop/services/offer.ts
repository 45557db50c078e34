import { toFen } from '@/utils/text/money'

/**
 * The discounts and commissions that a seller sets for a product. Figures are stored as the text that the user has typed; an empty text
 * means that a figure isn't set.
 */

/** The types of discount: a lower price from a certain number of pieces, or a fixed amount off when the order reaches a certain total. */
export const DiscountType = { pieces: 1, amount: 2 } as const
export type DiscountType = (typeof DiscountType)[keyof typeof DiscountType]
export interface Discount {
  checked: boolean
  type: DiscountType
  piece: string
  /** The reduced price in tenths of the full price, as usual in China: 8.5 means that the buyer pays 85 per cent. */
  discount: string
  satisfy: string
  subtract: string
}
/** The kinds of commission: a fixed amount in yuan, or a percentage of the price. */
export const CommissionKind = { amount: 1, percentage: 2 } as const
export type CommissionKind = (typeof CommissionKind)[keyof typeof CommissionKind]
export interface Commission {
  checked: boolean
  commissionIndex: CommissionKind
  commissionAmount: string
  commissionPercentage: string
}
type Figure = Exclude<keyof Discount, 'checked' | 'type'>

export const isWithin = (figure: number | string, least: number, most: number) =>
  Number(figure) >= least && Number(figure) <= most

const takesTooMuch = ({ satisfy, subtract }: Discount) => toFen(subtract) > toFen(satisfy)

/**
 * Returns the mistake in one number of a discount, such as the reduced amount, or ''. To be called when the user leaves the field of this
 * number.
 */
export function findDiscountFieldProblem(offer: Discount, field: Figure) {
  const figure = Number(offer[field])
  if (offer[field] === '') return ''
  if (field === 'piece' && figure < 2) return '满件折扣中的件数最小不能少于2件'
  if (field === 'piece' && figure > 999) return '满件折扣中的件数最大不能大于999件'
  if (field === 'discount' && !isWithin(figure, 5, 10)) return '满件折扣中的折扣最好在5-9.9之间'
  if (field === 'satisfy' && figure < 1) return '最少满1元才能减免'
  if (field === 'subtract' && figure < 0.01) return '满减折扣中的减免金额最低0.01'
  if (field === 'subtract' && offer.satisfy !== '' && takesTooMuch(offer)) return '满减折扣中的订单金额必须大于减免金额'
  return ''
}

/**
 * Returns what is wrong with a discount, or ''. `words` are the messages about a wrong number of pieces and about a wrong discount. The
 * page for changing prices passes shorter messages.
 */
export function findDiscountProblem(
  offer: Discount,
  words = { piece: '满件折扣中的件数最小不能少于2件', discount: '满件折扣中的折扣最好在5-9.9之间' },
) {
  const { checked, type, piece, discount, satisfy, subtract } = offer
  if (!checked) return ''
  if (type === DiscountType.pieces) {
    if (piece === '') return '请设置满多少件打折'
    if (!(Number(piece) >= 2)) return words.piece
    if (Number(piece) > 999) return '满件折扣中的件数最大不能大于999'
    if (discount === '') return '请设置折扣'
    return isWithin(discount, 5, 10) ? '' : words.discount
  }
  if (satisfy === '') return '请设置满多少元才能减免'
  if (!(Number(satisfy) >= 1)) return '最少满1元才能减免'
  if (subtract === '') return '请设置减免多少元'
  if (!(Number(subtract) >= 0.01)) return '满减折扣中的减免金额最低0.01'
  return takesTooMuch(offer) ? '满减折扣中的订单金额必须大于减免金额' : ''
}

/**
 * Returns what is wrong with the commission of the member who provides the service, or ''. `least` is the lowest price of the product.
 * `word` is the name of a fixed commission in the form.
 */
export function findExecutorCommissionProblem(
  { checked, commissionIndex, commissionAmount, commissionPercentage }: Commission,
  least: number,
  word = '固定提成',
) {
  if (!checked) return ''
  if (commissionIndex === CommissionKind.percentage) {
    if (commissionPercentage === '') return '请设置负责人提成的百分比'
    return isWithin(commissionPercentage, 1, 50) ? '' : '负责人提成的百分比范围为1%-50%'
  }
  if (commissionAmount === '') return `请设置负责人提成的${word}`
  const percent = toFen(commissionAmount) * 100
  return isWithin(percent, toFen(least), toFen(least) * 50) ? '' : `负责人提成的${word}取值范围为最低价格的1%-50%`
}
/**
 * Corrects a commission that is too low or too high, and returns the reason for the correction. This commission is for the member who
 * provides the service.
 */
export function correctExecutorCommission(typed: string, kind: CommissionKind, least: number) {
  const fen = toFen(least)
  const [from, to] =
    kind === CommissionKind.percentage ? [1, 50] : [Math.ceil(fen / 100) / 100, Math.floor(fen / 2) / 100]
  if (typed === '' || isWithin(typed, from, to)) return { value: typed, reason: '' }
  const value = Number(typed) > to ? to : from
  return kind === CommissionKind.percentage
    ? { value: String(value), reason: '提成比例的范围为1%-50%' }
    : { value: value.toFixed(2), reason: '固定佣金取值范围为最低价格的1%-50%' }
}
/** Returns what is wrong with the commission for people who promote the product, or ''. */
export function findPromotionCommissionProblem(
  { checked, commissionIndex, commissionAmount, commissionPercentage }: Commission,
  least: number,
) {
  if (!checked) return ''
  if (commissionIndex === CommissionKind.percentage) {
    if (commissionPercentage === '') return '请输入要设置的佣金比例'
    return isWithin(commissionPercentage, 0, 80) ? '' : '佣金比例最大值80%，最小值为0'
  }
  if (commissionAmount === '') return '请输入要设置的固定佣金'
  return isWithin(commissionAmount, 0, least) ? '' : `固定佣金最小值为0，最大值不能高于您设置的最低价格${least}`
}

/** Corrects a typed price to its bounds, and returns the reason for the correction. An empty text stays empty. */
export function correctPrice(typed: string) {
  if (typed === '') return { value: '', reason: '' }
  if (!(Number(typed) >= 0.01)) return { value: '0.01', reason: '价格最小值为0.01' }
  if (Number(typed) > 1e8) return { value: '100000000.00', reason: '价格最大值为100000000' }
  return { value: Number(typed).toFixed(2), reason: '' }
}
export function correctStock(typed: string) {
  if (typed === '') return { value: '', reason: '' }
  const stock = Math.floor(Number(typed))
  if (!(stock >= 0)) return { value: '0', reason: '库存数量不能少于0' }
  if (stock > 9999999) return { value: '9999999', reason: '库存数量最大为9999999' }
  return { value: String(stock), reason: '' }
}
