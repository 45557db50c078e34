import { expect, it } from 'vitest'
import {
  correctStockChange,
  correctNewPrice,
  toPriceChange,
  toPriceEdit,
  findPriceProblem,
  type PriceEdit,
} from '@/areas/shop/products/skuEdits'
import { correctExecutorCommission, findExecutorCommissionProblem } from '@/areas/shop/services/offer'

it.each([
  ['', ''],
  ['0', '0.01'],
  ['12.5', '12.50'],
  ['100000.5', '100000.00'],
])('a new price of "%s" becomes "%s"', (typed, value) => expect(correctNewPrice(typed).value).toBe(value))

it.each([
  [1, 3, '0', '1'],
  [1, 0, '5', '5'],
  [2, 3, '3', '3'],
  [2, 3, '4', '3'],
  [2, 0, '4', '0'],
  [2, 0, '0', '0'],
  [2, 3, '', ''],
] as const)(
  'a change of the stock (type %i, %i in stock) by "%s" is corrected to "%s"',
  (type, stockNum, changeNumber, value) =>
    expect(correctStockChange({ type, stockNum, changeNumber }).value).toBe(value),
)

const sheet = (): PriceEdit =>
  toPriceEdit({
    id: 7,
    productName: '',
    productImage: '',
    minPrice: 100,
    maxPrice: 120,
    skuPrices: [
      { id: 71, price: 100 },
      { id: 72, price: 120, properties: [{ value: '红' }, { value: '大' }] },
    ],
    productDiscounts: { type: 1, discountValue: 85, minSpend: 2 },
  })
const fixed = (commissionAmount: string) => ({
  ...sheet().commission,
  checked: true,
  commissionIndex: 1 as const,
  commissionAmount,
})
it.each<[text: string, changes: Partial<PriceEdit>]>([
  ['', {}],
  ['', { commission: fixed('99.99') }],
  ['固定佣金最小值为0，最大值不能必须小于您设置的最低价格', { commission: fixed('100') }],
  ['请输入要设置的固定佣金', { commission: fixed('') }],
  [
    '满减折扣中的订单金额必须大于减免金额',
    { discount: { ...sheet().discount, type: 2, satisfy: '100', subtract: '100.01' } },
  ],
])('reports "%s" for %o', (text, changes) =>
  expect(findPriceProblem({ ...sheet(), ...changes })?.text ?? '').toBe(text),
)

it('sends only the prices that were changed, and sends a discount to 85 % as "8.5"', () => {
  const edit = sheet()
  expect(edit.skus[1]!.name).toBe('红,大')
  edit.skus[1]!.changePrice = '90.00'
  expect(findPriceProblem({ ...edit, commission: fixed('90') })).toBeDefined()
  expect(toPriceChange(edit)).toEqual({
    productId: 7,
    skuPrices: [{ skuId: 72, price: '90.00' }],
    commissionAmount: null,
    commissionPercentage: null,
    discount: { type: 1, discountValue: '8.5', minSpend: '2' },
  })
  expect(toPriceChange(sheet())).not.toHaveProperty('skuPrices')
})

it.each([
  ['0.5', 2, 200, '1'],
  ['50', 2, 200, '50'],
  ['50.5', 2, 200, '50'],
  ['1.5', 1, 200, '2.00'],
  ['120', 1, 200, '100.00'],
  ['60', 1, 99.99, '49.99'],
] as const)(
  'for an executor, the share "%s" of type %i at a price of %f is corrected to "%s"',
  (typed, kind, price, value) => {
    expect(correctExecutorCommission(typed, kind, price).value).toBe(value)
    const share = { checked: true, commissionIndex: kind, commissionAmount: value, commissionPercentage: value }
    expect(findExecutorCommissionProblem(share, price)).toBe('')
  },
)
