import { expect, it } from 'vitest'
import {
  addSpecificationValue,
  findMatrixProblem,
  draftToMatrix,
  createSpecificationValue,
  getSkuName,
  removeDimension,
  removeSpecificationValue,
  listSkus,
  matrixToDraft,
} from '@/areas/shop/products/specification/skuMatrix'

const colours = { id: 1, specification: '颜色' }
const sizes = { id: 2, specification: '尺寸' }

/** A product with two colours, each with a price of its own. */
function priced() {
  const matrix = draftToMatrix([colours, sizes])
  for (const [name, price] of Object.entries({ 红: '10', '蓝,绿': '20' })) {
    addSpecificationValue(matrix, 0, createSpecificationValue({ name }))
    Object.assign(listSkus(matrix).at(-1)!.setting, { price, inventory: '3' })
  }
  return matrix
}
const prices = (matrix: ReturnType<typeof priced>) =>
  listSkus(matrix).map(row => `${getSkuName(row)} ${row.setting.price}`)

it('keeps the price of each value when a second specification is added, and when values are moved or renamed', () => {
  const matrix = priced()
  const [main, second] = matrix.list
  addSpecificationValue(matrix, 1, createSpecificationValue({ name: 'S' }))
  expect(prices(matrix)).toEqual(['红，S 10', '蓝,绿，S 20'])
  addSpecificationValue(matrix, 1, createSpecificationValue({ name: 'M' }))
  main!.specificationList.reverse()
  main!.specificationList[0]!.name = '青'
  expect(prices(matrix)).toEqual(['青，S 20', '青，M ', '红，S 10', '红，M '])
  removeSpecificationValue(matrix, 1, second!.specificationList[1]!.key)
  removeSpecificationValue(matrix, 1, second!.specificationList[0]!.key)
  expect(prices(matrix)).toEqual(['青 20', '红 10'])
})

it('keeps the prices when a specification with one value is removed, and empties them if it had two', () => {
  const [one, two] = [priced(), priced()]
  addSpecificationValue(one, 1, createSpecificationValue({ name: 'S' }))
  removeDimension(one, 1)
  expect(prices(one)).toEqual(['红 10', '蓝,绿 20'])
  for (const name of ['S', 'M']) addSpecificationValue(two, 1, createSpecificationValue({ name }))
  removeDimension(two, 1)
  expect(prices(two)).toEqual(['红 ', '蓝,绿 '])
})

it('a draft opens as it was saved, even if the specifications have changed places', () => {
  const matrix = priced()
  addSpecificationValue(matrix, 1, createSpecificationValue({ name: 'S' }))
  const draft = matrixToDraft(matrix)
  expect(draft.skus[1]!.properties).toEqual([
    { name: '颜色', value: '蓝,绿' },
    { name: '尺寸', value: 'S' },
  ])
  expect(matrixToDraft(draftToMatrix([colours, sizes], draft))).toEqual(draft)
  expect(matrixToDraft(draftToMatrix([sizes, colours], draft))).toEqual(draft)
})

it('reports what is missing, one problem at a time', () => {
  const matrix = priced()
  const readProblem = () => findMatrixProblem(matrix)?.text
  expect(readProblem()).toBe('尺寸规格至少填写一条,或删除该规格')
  addSpecificationValue(matrix, 1)
  expect(readProblem()).toBe('请填写尺寸规格的第1个名称,或删除该类型')
  matrix.list[1]!.specificationList[0]!.name = 'S'
  matrix.list[0]!.specificationList[1]!.name = '红'
  expect(readProblem()).toBe('颜色规格的第1个和第2个设置的名字不能相同')
  matrix.list[0]!.specificationList[1]!.name = '蓝'
  expect(readProblem()).toBeUndefined()
  listSkus(matrix)[1]!.setting.price = '0'
  expect(readProblem()).toBe('输入的价格最小值为0.01,最大值为100000000')
  Object.assign(listSkus(matrix)[1]!.setting, { price: '1', inventory: '' })
  expect(readProblem()).toBe('输入的库存数最少为0，最大为9999999')
})
