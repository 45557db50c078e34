import { expect, it } from 'vitest'
import {
  addValue,
  firstProblem,
  fromDraft,
  newValue,
  skuName,
  removeDimension,
  removeValue,
  skusOf,
  toDraft,
} from '@/areas/shop/products/specification/skuMatrix'

const colours = { id: 1, specification: '颜色' }
const sizes = { id: 2, specification: '尺寸' }

/** Two colours, each with a price. */
function priced() {
  const matrix = fromDraft([colours, sizes])
  for (const [name, price] of Object.entries({ 红: '10', '蓝,绿': '20' })) {
    addValue(matrix, 0, newValue({ name }))
    Object.assign(skusOf(matrix).at(-1)!.setting, { price, inventory: '3' })
  }
  return matrix
}
const prices = (matrix: ReturnType<typeof priced>) => skusOf(matrix).map(row => `${skuName(row)} ${row.setting.price}`)

it('keeps prices with their values through a second specification, a new order and new names', () => {
  const matrix = priced()
  const [main, second] = matrix.list
  addValue(matrix, 1, newValue({ name: 'S' }))
  expect(prices(matrix)).toEqual(['红，S 10', '蓝,绿，S 20'])
  addValue(matrix, 1, newValue({ name: 'M' }))
  main!.specificationList.reverse()
  main!.specificationList[0]!.name = '青'
  expect(prices(matrix)).toEqual(['青，S 20', '青，M ', '红，S 10', '红，M '])
  removeValue(matrix, 1, second!.specificationList[1]!.key)
  removeValue(matrix, 1, second!.specificationList[0]!.key)
  expect(prices(matrix)).toEqual(['青 20', '红 10'])
})

it('takes over a lone second value when its specification goes, and sets two anew', () => {
  const [one, two] = [priced(), priced()]
  addValue(one, 1, newValue({ name: 'S' }))
  removeDimension(one, 1)
  expect(prices(one)).toEqual(['红 10', '蓝,绿 20'])
  for (const name of ['S', 'M']) addValue(two, 1, newValue({ name }))
  removeDimension(two, 1)
  expect(prices(two)).toEqual(['红 ', '蓝,绿 '])
})

it('comes back as it was stored, also when the specifications changed places', () => {
  const matrix = priced()
  addValue(matrix, 1, newValue({ name: 'S' }))
  const draft = toDraft(matrix)
  expect(draft.skus[1]!.properties).toEqual([
    { name: '颜色', value: '蓝,绿' },
    { name: '尺寸', value: 'S' },
  ])
  expect(toDraft(fromDraft([colours, sizes], draft))).toEqual(draft)
  expect(toDraft(fromDraft([sizes, colours], draft))).toEqual(draft)
})

it('names what is missing, one thing after the other', () => {
  const matrix = priced()
  const says = () => firstProblem(matrix)?.text
  expect(says()).toBe('尺寸规格至少填写一条,或删除该规格')
  addValue(matrix, 1)
  expect(says()).toBe('请填写尺寸规格的第1个名称,或删除该类型')
  matrix.list[1]!.specificationList[0]!.name = 'S'
  matrix.list[0]!.specificationList[1]!.name = '红'
  expect(says()).toBe('颜色规格的第1个和第2个设置的名字不能相同')
  matrix.list[0]!.specificationList[1]!.name = '蓝'
  expect(says()).toBeUndefined()
  skusOf(matrix)[1]!.setting.price = '0'
  expect(says()).toBe('输入的价格最小值为0.01,最大值为100000000')
  Object.assign(skusOf(matrix)[1]!.setting, { price: '1', inventory: '' })
  expect(says()).toBe('输入的库存数最少为0，最大为9999999')
})
