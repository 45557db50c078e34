import type { SpecificationDraft } from '@/api/shop/product'
import { within } from '@/areas/shop/services/offer'
import type { Id } from '@/utils/text/id'

/** One value of a specification, such as a colour; its key stays when it is renamed or moved. */
export interface SpecificationValue {
  key: string
  name: string
  img: string
  /** The standard value that it was chosen from. */
  id?: Id
}
/** One or two of them make the SKUs; the first is the main one. */
export interface SpecificationDimension {
  id: Id
  specification: string
  specificationList: SpecificationValue[]
}
/** What a SKU costs, as it was typed. */
export interface SkuSetting {
  price: string
  inventory: string
  code: string
}
export interface SkuMatrix {
  list: SpecificationDimension[]
  /** By the keys of the values that a SKU is made of. */
  settingsList: Record<string, SkuSetting>
}
export interface SkuRow {
  key: string
  main: SpecificationValue
  second?: SpecificationValue
  setting: SkuSetting
}

let count = 0
export const newValue = (value: Partial<SpecificationValue> = {}): SpecificationValue => ({
  name: '',
  img: '',
  ...value,
  key: `v${++count}`,
})
const keyOf = (main: string, second = '') => `${main}-${second}`
const valuesOf = ({ list }: SkuMatrix, place: number) => list[place]?.specificationList ?? []

/** The SKUs of one main value, or all of them. */
export function rowsOf(matrix: SkuMatrix, mains = valuesOf(matrix, 0)): SkuRow[] {
  const seconds = valuesOf(matrix, 1)
  return mains.flatMap(main =>
    (seconds.length ? seconds : [undefined]).map(second => {
      const key = keyOf(main.key, second?.key)
      return { key, main, second, setting: matrix.settingsList[key]! }
    }),
  )
}
/** A SKU in words. */
export const nameOf = ({ main, second }: Pick<SkuRow, 'main' | 'second'>) =>
  [main, second].flatMap(value => (value ? value.name || '待填写' : [])).join('，')

/** Gives every combination a setting of its own. */
function fill(matrix: SkuMatrix) {
  for (const { key } of rowsOf(matrix)) matrix.settingsList[key] ??= { price: '', inventory: '', code: '' }
}
/** Keeps prices and stocks when the first value of a second specification is added, or its last one removed. */
function carry({ settingsList, ...matrix }: SkuMatrix, from: string, to: string) {
  for (const { key } of matrix.list[0]?.specificationList ?? []) {
    const setting = settingsList[keyOf(key, from)]
    if (setting) settingsList[keyOf(key, to)] = setting
    delete settingsList[keyOf(key, from)]
  }
}

export function addValue(matrix: SkuMatrix, place: number, value = newValue()) {
  const values = valuesOf(matrix, place)
  if (place === 1 && !values.length) carry(matrix, '', value.key)
  values.push(value)
  fill(matrix)
}
export function removeValue(matrix: SkuMatrix, place: number, key: string) {
  const values = valuesOf(matrix, place)
  if (place === 1 && values.length === 1) carry(matrix, key, '')
  matrix.list[place]!.specificationList = values.filter(value => value.key !== key)
  fill(matrix)
}
/** Removes a specification. Prices and stocks stay if the SKUs that are left can take them over. */
export function removeDimension(matrix: SkuMatrix, place: number) {
  const values = valuesOf(matrix, place)
  if (place === 1 && values.length === 1) carry(matrix, values[0]!.key, '')
  else if (values.length) matrix.settingsList = {}
  matrix.list.splice(place, 1)
  fill(matrix)
}

/** Lays a stored record over the specifications of a category: by their names, else in their order. */
export function fromDraft(dimensions: Omit<SpecificationDimension, 'specificationList'>[], draft?: SpecificationDraft) {
  const left = [...dimensions]
  const named = (draft?.specifications ?? []).flatMap(({ specification, options }) => {
    const place = left.findIndex(dimension => dimension.specification === specification)
    const [dimension] = left.splice(Math.max(0, place), 1)
    const specificationList = (options ?? []).map(({ value, pic, picUrl }) =>
      newValue({ name: value, img: picUrl || pic || '' }),
    )
    return dimension ? { ...dimension, specification, specificationList } : []
  })
  const matrix: SkuMatrix = {
    list: [...named, ...left.map(dimension => ({ ...dimension, specificationList: [] }))],
    settingsList: {},
  }
  fill(matrix)
  const open = rowsOf(matrix)
  for (const { price, stockNum, sku, properties } of draft?.skus ?? []) {
    const names = (properties ?? []).map(({ value }) => value).join('\n')
    const place = open.findIndex(
      ({ main, second }) => [main, second].flatMap(value => value?.name ?? []).join('\n') === names,
    )
    const [row] = place < 0 ? [] : open.splice(place, 1)
    if (row)
      Object.assign(row.setting, { price: String(price || ''), inventory: String(stockNum ?? ''), code: sku ?? '' })
  }
  return matrix
}

export function toDraft(matrix: SkuMatrix): SpecificationDraft {
  const [first, other] = matrix.list
  return {
    skus: rowsOf(matrix).map(({ main, second, setting: { price, inventory, code } }) => ({
      price: Number(price),
      stockNum: Number(inventory),
      sku: code || null,
      properties: [
        { name: first!.specification, value: main.name },
        ...(second ? [{ name: other!.specification, value: second.name }] : []),
      ],
    })),
    specifications: matrix.list.map(({ specification, specificationList }) => ({
      specification,
      options: specificationList.map(({ img, name }) => ({ pic: img || null, value: name })),
    })),
  }
}

export interface MatrixProblem {
  text: string
  /** Ids of the fields to mark; the first is scrolled to. */
  fields: string[]
  /** What the first of them lacks. */
  lacks?: 'name' | keyof SkuSetting
  /** The main value whose SKUs have to show. */
  main?: string
}
export function settingProblem({ price, inventory }: SkuSetting): Pick<MatrixProblem, 'text' | 'lacks'> | undefined {
  if (!within(price, 0.01, 1e8)) return { text: '输入的价格最小值为0.01,最大值为100000000', lacks: 'price' }
  if (inventory === '' || !within(inventory, 0, 9999999))
    return { text: '输入的库存数最少为0，最大为9999999', lacks: 'inventory' }
  return undefined
}
/** Two values of a specification with one name. */
export function twins(
  { specification, specificationList }: SpecificationDimension,
  key?: string,
): MatrixProblem | undefined {
  const names = specificationList.map(({ name }) => name)
  const alike = (name: string, place: number) => names.findIndex((other, at) => name && at !== place && other === name)
  const place = specificationList.findIndex((value, at) => (!key || value.key === key) && alike(value.name, at) >= 0)
  if (place < 0) return undefined
  const other = alike(names[place]!, place)
  return {
    text: `${specification}规格的第${place + 1}个和第${other + 1}个设置的名字不能相同`,
    fields: [place, other].map(at => specificationList[at]!.key),
  }
}
/** The first thing that keeps the specifications from being saved. */
export function firstProblem(matrix: SkuMatrix): MatrixProblem | undefined {
  for (const dimension of matrix.list) {
    const { id, specification, specificationList } = dimension
    if (!specificationList.length) return { text: `${specification}规格至少填写一条,或删除该规格`, fields: [`d${id}`] }
    const nameless = specificationList.findIndex(({ name }) => !name)
    if (nameless >= 0)
      return {
        text: `请填写${specification}规格的第${nameless + 1}个名称,或删除该类型`,
        fields: [specificationList[nameless]!.key],
        lacks: 'name',
      }
    const same = twins(dimension)
    if (same) return same
  }
  for (const { key, main, setting } of rowsOf(matrix)) {
    const problem = settingProblem(setting)
    if (problem) return { ...problem, fields: [key], main: main.key }
  }
  return undefined
}
