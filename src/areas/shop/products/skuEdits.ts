import type { ListedSku, PriceChange, ProductPriceSheet, ProductStockSheet, StockChange } from '@/api/shop/product'
import {
  CommissionKind,
  findDiscountProblem,
  findPromotionCommissionProblem,
  isWithin,
  type Commission,
  type Discount,
} from '@/areas/shop/services/offer'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { toCommissionFields, toDiscountFields, readPublishedDiscount } from '@/areas/shop/services/offerRecords'
import type { Id } from '@/utils/text/id'

/** The id, picture and name of a SKU, for its row in the list. */
interface NamedSku {
  id: Id
  img: string
  name: string
}
export interface EditedProduct<Sku extends NamedSku> {
  id: Id
  productName: string
  productImage: string
  skus: Sku[]
}
const namedSku = ({ id, properties }: ListedSku): NamedSku => ({
  id,
  img: properties?.[0]?.pic ?? '',
  name: (properties ?? []).map(({ value }) => value).join(','),
})

// --- prices ---
export interface PriceEdit extends EditedProduct<NamedSku & { price: number | string; changePrice: string }> {
  minPrice: number | string
  maxPrice: number | string
  discount: Discount
  commission: Commission
}
export function toPriceEdit(sheet: ProductPriceSheet): PriceEdit {
  const { skuPrices, productDiscounts, commissionAmount, commissionPercentage, fixedCommission, ...product } = sheet
  return {
    ...product,
    skus: (skuPrices ?? []).map(sku => ({ ...namedSku(sku), price: sku.price, changePrice: '' })),
    discount: readPublishedDiscount(productDiscounts ?? {}),
    commission: {
      checked: !!Number(commissionAmount) || !!Number(commissionPercentage),
      commissionIndex: fixedCommission ? CommissionKind.amount : CommissionKind.percentage,
      commissionAmount: String(commissionAmount ?? ''),
      commissionPercentage: String(commissionPercentage ?? ''),
    },
  }
}
export function correctNewPrice(typed: string) {
  if (typed === '') return { value: '', reason: '' }
  if (!(Number(typed) >= 0.01)) return { value: '0.01', reason: '设置的价格最小值为0.01' }
  if (Number(typed) > 100000) return { value: '100000.00', reason: '设置的价格最大值为100000' }
  return { value: Number(typed).toFixed(2), reason: '' }
}
export function correctPromotionCommission(typed: string, kind: CommissionKind) {
  if (Number(typed) < 0) return { value: '0', reason: '最小值为0' }
  if (kind === CommissionKind.percentage && Number(typed) > 80) return { value: '80', reason: '最大值为80' }
  return { value: typed, reason: '' }
}
/** The lowest price after the change. If a SKU has no new price, the lowest price of the product is used for it. */
export const getLowestPrice = ({ skus, minPrice }: Pick<PriceEdit, 'skus' | 'minPrice'>) =>
  Math.min(...skus.map(({ changePrice }) => Number(changePrice || minPrice)))
/** Returns the problem that keeps the new prices of a product from being saved. */
export function findPriceProblem({ id, skus, minPrice, discount, commission }: PriceEdit) {
  const lowestPrice = getLowestPrice({ skus, minPrice })
  const { checked, commissionIndex, commissionAmount } = commission
  const fixed = checked && commissionIndex === CommissionKind.amount && commissionAmount !== ''
  return (
    fieldProblem(
      `discount${id}`,
      findDiscountProblem(discount, { piece: '最少2件才能打折', discount: '折扣范围最好在5-9.9' }),
    ) ??
    fieldProblem(
      `commission${id}`,
      fixed && !(isWithin(commissionAmount, 0, lowestPrice) && Number(commissionAmount) < lowestPrice)
        ? '固定佣金最小值为0，最大值不能必须小于您设置的最低价格'
        : findPromotionCommissionProblem(commission, lowestPrice),
    )
  )
}
export function toPriceChange({ id, skus, discount, commission }: PriceEdit): PriceChange {
  const skuPrices = skus.flatMap(({ id: skuId, changePrice: price }) => (price ? { skuId, price } : []))
  return {
    productId: id,
    ...(skuPrices.length && { skuPrices }),
    ...toCommissionFields(commission),
    discount: toDiscountFields(discount),
  }
}

// --- stocks ---
export const StockChangeType = { add: 1, take: 2 } as const
export type StockChangeType = (typeof StockChangeType)[keyof typeof StockChangeType]
export interface StockedSku extends NamedSku {
  stockNum: number
  /** The number of pieces that is added to the stock or taken from it, as the user has typed it. */
  changeNumber: string
  type: StockChangeType
}
export type StockEdit = EditedProduct<StockedSku>
export const toStockEdit = ({ skuStocks, ...product }: ProductStockSheet): StockEdit => ({
  ...product,
  skus: (skuStocks ?? []).map(sku => ({
    ...namedSku(sku),
    stockNum: sku.stockNum,
    changeNumber: '',
    type: StockChangeType.add,
  })),
})
export function correctStockChange({ stockNum, type, changeNumber }: Omit<StockedSku, keyof NamedSku>) {
  const amount = Math.floor(Number(changeNumber)) || 0
  if (changeNumber === '') return { value: '', reason: '' }
  if (type === StockChangeType.take && amount > stockNum)
    return { value: String(stockNum), reason: '设置后库存不能小于0' }
  // 0 pieces are allowed only when the user takes pieces from a stock that is empty
  if (amount < 1 && (type === StockChangeType.add || stockNum)) return { value: '1', reason: '设置的值不能小于1' }
  return { value: String(Math.max(amount, 0)), reason: '' }
}
export const calculateNewStock = ({ stockNum, type, changeNumber }: StockedSku) =>
  Math.max(0, stockNum + (type === StockChangeType.add ? 1 : -1) * (Number(changeNumber) || 0))
export const toStockChange = ({ id, skus }: StockEdit): StockChange => ({
  productId: id,
  skuStocks: skus.flatMap(({ id: skuId, changeNumber, type: operateType }) =>
    Number(changeNumber) ? { skuId, stockNum: Number(changeNumber), operateType } : [],
  ),
})
