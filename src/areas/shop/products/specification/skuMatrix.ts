import type { SpecificationDraft } from '@/api/shop/product'
import { isWithin } from '@/areas/shop/services/offer'
import type { Id } from '@/utils/text/id'

/** One value of a specification, such as "red". Its key stays the same when the user renames or moves the value. */
export interface SpecificationValue {
  key: string
  name: string
  img: string
  /** The id of the platform's standard value, if the user has chosen this value from the list of standard values. */
  id?: Id
}
/** A specification, such as the colour. A product has one or two of them; the first is the main one. */
export interface SpecificationDimension {
  id: Id
  specification: string
  specificationList: SpecificationValue[]
}
/** The price, stock and code of a SKU, as the user has typed them. */
export interface SkuSetting {
  price: string
  inventory: string
  code: string
}
export interface SkuMatrix {
  list: SpecificationDimension[]
  /** The price, stock and code of each SKU. The key of a SKU consists of the keys of its values. */
  settingsList: Record<string, SkuSetting>
}
export interface SkuRow {
  key: string
  main: SpecificationValue
  second?: SpecificationValue
  setting: SkuSetting
}

let count = 0
export const createSpecificationValue = (value: Partial<SpecificationValue> = {}): SpecificationValue => ({
  name: '',
  img: '',
  ...value,
  key: `v${++count}`,
})
const keyOf = (main: string, second = '') => `${main}-${second}`
const valuesOf = ({ list }: SkuMatrix, index: number) => list[index]?.specificationList ?? []

/** Returns the SKUs that have one of the values `mains` of the main specification. Without `mains`, returns all SKUs. */
export function listSkus(matrix: SkuMatrix, mains = valuesOf(matrix, 0)): SkuRow[] {
  const seconds = valuesOf(matrix, 1)
  return mains.flatMap(main =>
    (seconds.length ? seconds : [undefined]).map(second => {
      const key = keyOf(main.key, second?.key)
      return { key, main, second, setting: matrix.settingsList[key]! }
    }),
  )
}
/** Returns the name of a SKU, which consists of the names of its values. */
export const getSkuName = ({ main, second }: Pick<SkuRow, 'main' | 'second'>) =>
  [main, second].flatMap(value => (value ? value.name || '待填写' : [])).join('，')

/** Adds an empty price, stock and code for each SKU that has none. */
function fill(matrix: SkuMatrix) {
  for (const { key } of listSkus(matrix)) matrix.settingsList[key] ??= { price: '', inventory: '', code: '' }
}
/**
 * Keeps the prices and stocks when the second specification gets its first value or loses its last one, because that changes the key of
 * each SKU.
 */
function moveSettings({ settingsList, ...matrix }: SkuMatrix, from: string, to: string) {
  for (const { key } of matrix.list[0]?.specificationList ?? []) {
    const setting = settingsList[keyOf(key, from)]
    if (setting) settingsList[keyOf(key, to)] = setting
    delete settingsList[keyOf(key, from)]
  }
}

export function addSpecificationValue(matrix: SkuMatrix, index: number, value = createSpecificationValue()) {
  const values = valuesOf(matrix, index)
  if (index === 1 && !values.length) moveSettings(matrix, '', value.key)
  values.push(value)
  fill(matrix)
}
export function removeSpecificationValue(matrix: SkuMatrix, index: number, key: string) {
  const values = valuesOf(matrix, index)
  if (index === 1 && values.length === 1) moveSettings(matrix, key, '')
  matrix.list[index]!.specificationList = values.filter(value => value.key !== key)
  fill(matrix)
}
/**
 * Removes a specification. The prices and stocks are kept only if the second specification is removed and has one value at most, because
 * only then the SKUs stay the same.
 */
export function removeDimension(matrix: SkuMatrix, index: number) {
  const values = valuesOf(matrix, index)
  if (index === 1 && values.length === 1) moveSettings(matrix, values[0]!.key, '')
  else if (values.length) matrix.settingsList = {}
  matrix.list.splice(index, 1)
  fill(matrix)
}

/**
 * Returns the specifications of a category, filled with the values and SKUs of a draft. The specifications are matched by their names. When
 * the category has no specification with the same name, the draft's specification replaces the first one that is still free.
 */
export function draftToMatrix(
  dimensions: Omit<SpecificationDimension, 'specificationList'>[],
  draft?: SpecificationDraft,
) {
  const unmatched = [...dimensions]
  const matched = (draft?.specifications ?? []).flatMap(({ specification, options }) => {
    const index = unmatched.findIndex(dimension => dimension.specification === specification)
    const [dimension] = unmatched.splice(Math.max(0, index), 1)
    const specificationList = (options ?? []).map(({ value, pic, picUrl }) =>
      createSpecificationValue({ name: value, img: picUrl || pic || '' }),
    )
    return dimension ? { ...dimension, specification, specificationList } : []
  })
  const matrix: SkuMatrix = {
    list: [...matched, ...unmatched.map(dimension => ({ ...dimension, specificationList: [] }))],
    settingsList: {},
  }
  fill(matrix)
  const freeRows = listSkus(matrix)
  for (const { price, stockNum, sku, properties } of draft?.skus ?? []) {
    const names = (properties ?? []).map(({ value }) => value).join('\n')
    const index = freeRows.findIndex(
      ({ main, second }) => [main, second].flatMap(value => value?.name ?? []).join('\n') === names,
    )
    const [row] = index < 0 ? [] : freeRows.splice(index, 1)
    if (row)
      Object.assign(row.setting, { price: String(price || ''), inventory: String(stockNum ?? ''), code: sku ?? '' })
  }
  return matrix
}

export function matrixToDraft(matrix: SkuMatrix): SpecificationDraft {
  const [first, other] = matrix.list
  return {
    skus: listSkus(matrix).map(({ main, second, setting: { price, inventory, code } }) => ({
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

export interface SpecificationProblem {
  text: string
  /** The fields that are marked as wrong. The page scrolls to the first of them. */
  fields: string[]
  /** The input that the user must correct in the first marked field: the name of a value, or the price or stock of a SKU. */
  lacks?: 'name' | keyof SkuSetting
  /**
   * The page shows only the SKUs of one value of the main specification at a time. This is the key of the value whose SKUs contain the
   * problem.
   */
  main?: string
}
export function findSkuSettingProblem({
  price,
  inventory,
}: SkuSetting): Pick<SpecificationProblem, 'text' | 'lacks'> | undefined {
  if (!isWithin(price, 0.01, 1e8)) return { text: '输入的价格最小值为0.01,最大值为100000000', lacks: 'price' }
  if (inventory === '' || !isWithin(inventory, 0, 9999999))
    return { text: '输入的库存数最少为0，最大为9999999', lacks: 'inventory' }
  return undefined
}
/** Returns a problem when two values of a specification have the same name. With `key`, only this value is compared with the others. */
export function findSameNames(
  { specification, specificationList }: SpecificationDimension,
  key?: string,
): SpecificationProblem | undefined {
  const names = specificationList.map(({ name }) => name)
  const findSameName = (name: string, index: number) =>
    names.findIndex((other, otherIndex) => name && otherIndex !== index && other === name)
  const index = specificationList.findIndex(
    (value, valueIndex) => (!key || value.key === key) && findSameName(value.name, valueIndex) >= 0,
  )
  if (index < 0) return undefined
  const other = findSameName(names[index]!, index)
  return {
    text: `${specification}规格的第${index + 1}个和第${other + 1}个设置的名字不能相同`,
    fields: [index, other].map(position => specificationList[position]!.key),
  }
}
/** Returns the first problem that keeps the specifications from being saved, or undefined. */
export function findMatrixProblem(matrix: SkuMatrix): SpecificationProblem | undefined {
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
    const same = findSameNames(dimension)
    if (same) return same
  }
  for (const { key, main, setting } of listSkus(matrix)) {
    const problem = findSkuSettingProblem(setting)
    if (problem) return { ...problem, fields: [key], main: main.key }
  }
  return undefined
}
