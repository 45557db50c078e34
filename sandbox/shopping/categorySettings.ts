import type { ProductCategory } from '@/api/shop/product'

/** For each category its id, the ways in which its services are delivered, and whether they can have several specifications. */
const terms: Record<string, [id: number, property: string, isManySpecification?: true]> = {
  合同: [110, '1', true],
  仲裁: [111, '4'],
  股权: [112, '1,3,4'],
  海报: [120, '1'],
  包装: [121, '1,2', true],
  标志: [122, '1'],
  短片: [130, '2,4'],
  摄影: [131, '2'],
  记账: [140, '3'],
  税务: [141, '4'],
  申论: [150, '1'],
  公文: [151, '3'],
  其他服务: [19, '4'],
}
export function categorySettingsOf(title: string): Pick<ProductCategory, 'property' | 'isManySpecification'> {
  const [, property, isManySpecification = false] = terms[title] ?? [0, '']
  return { property, isManySpecification }
}
/** The category whose title is part of this product's name. */
export function findCategoryByProductName(productName: string) {
  const title = Object.keys(terms).find(title => productName.includes(title)) ?? '其他服务'
  return { id: terms[title]![0], ...categorySettingsOf(title) }
}

/** The fields of work, in the order of their icons' file names. */
const fieldsWithIcon = '法律 设计 影像 财税 教育 心理 工程 健康 互联网 付费咨询 工作推荐'.split(' ')
export const iconOf = (field: string) => `/files/yx/field${fieldsWithIcon.indexOf(field) + 1}.png`
