import { expect, test } from 'vitest'
import type { ProductSku } from '@/api/shop/product'
import { findContactProblem } from '@/components/shopping/deliveryWays'
import { correctQuantity } from '@/components/shopping/quantity'
import { correctUnitPrice, getSellerActions } from '@/components/shopping/sellerActions'
import { findSkuByOptions } from '@/components/shopping/skuChoice'
import './uni'

const sku = (skuId: number, ...values: string[]): ProductSku => ({
  skuId,
  price: 1,
  stockNum: 1,
  properties: values.map(value => ({ value })),
})

test.each<[string, ProductSku[], string[], number | undefined]>([
  ['the exact combination is found', [sku(1, 'A', 'x'), sku(2, 'A', 'y')], ['A', 'y'], 2],
  ['a SKU without a name is chosen only if no other matches', [sku(9), sku(2, 'A')], ['A'], 2],
  ['a combination that is not offered is not found', [sku(1, 'A', 'x')], ['A', 'y'], undefined],
  ['a value can contain a comma', [sku(1, 'A,B', 'C'), sku(2, 'A', 'B,C')], ['A', 'B,C'], 2],
  ['without specifications, the only SKU is chosen', [sku(9)], [], 9],
])('choosing a SKU: %s', (_, skus, values, id) => expect(findSkuByOptions(skus, values)?.skuId).toBe(id))

test.each([
  ['', 1, 5],
  ['0', 1, 5],
  ['7', 5, 5],
  ['3', 3, 5],
  ['2', 1, 0],
])('a quantity of "%s" becomes %i with %i in stock', (typed, quantity, stock) =>
  expect(correctQuantity(typed, stock).quantity).toBe(quantity),
)

test.each([
  ['0', '0.01', '商品单价不能少于0.01元'],
  ['999999', '100000', '商品单价不能大于100000元'],
  ['12.', '12.', '商品单价只能输入数字'],
  ['0.015', '0.015', '商品单价只能输入数字'],
  ['1e3', '1e3', '商品单价只能输入数字'],
  ['00.5', '00.5', '商品单价只能输入数字'],
  ['12345.67', '12345.67', ''],
  ['0.5', '0.5', ''],
  ['.35', '.35', ''],
])('the unit price "%s" becomes "%s" with the message "%s"', (typed, price, reason) =>
  expect(correctUnitPrice(typed)).toEqual({ price, reason }),
)

const order = (more: object) => ({
  orderId: 1,
  orderNo: '1',
  payPrice: 1,
  orderStatus: 200,
  orderType: 0,
  businessType: 0,
  orderProperty: 1,
  canDelivery: true,
  items: [{ deliveryMethod: 4 } as never],
  ...more,
})
test.each<[object, boolean, string[]]>([
  [{ orderStatus: 100, canDelivery: false }, true, ['remark', 'contact', 'price']],
  [{}, true, ['remark', 'contact', 'deliver']],
  [{ orderProperty: 2 }, true, ['remark', 'ship']],
  [{ orderProperty: 2, orderStatus: 210, canDelivery: false }, true, ['remark', 'track']],
  [{ orderStatus: 300, canDelivery: false }, true, ['remark', 'refuse', 'agree']],
  [{ businessType: 3 }, true, ['remark', 'deliver']],
  [{}, false, []],
  [{ orderType: 1 }, true, []],
])('for an order with %j (own shop: %s), the seller has the actions %j', (more, own, actions) =>
  expect(getSellerActions(order(more), own).map(({ action }) => action)).toEqual(actions),
)

test.each([
  [1, '', '请填写您的电子邮箱'],
  [1, 'a@b', '请填写正确的电子邮箱'],
  [1, 'a@b.cn', ''],
  [4, '12800000000', '请填写正确的联系电话'],
  [3, ' ', '请填写您的联系方式'],
  [2, 0, ''],
] as const)('the contact for the delivery type %i, "%s", reports "%s"', (way, value, problem) =>
  expect(findContactProblem(way, value)).toBe(problem),
)
