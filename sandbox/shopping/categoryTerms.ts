import type { ProductCategory } from '@/api/shop/product'

/** How the services of a category reach their buyers, and whether they are sold in several specifications. */
const terms: Record<string, [property: string, isManySpecification?: true]> = {
  合同: ['1', true],
  仲裁: ['4'],
  股权: ['1,3,4'],
  海报: ['1'],
  包装: ['1,2', true],
  标志: ['1'],
  短片: ['2,4'],
  摄影: ['2'],
  记账: ['3'],
  税务: ['4'],
  申论: ['1'],
  公文: ['3'],
  其他服务: ['4'],
}
export function termsOf(title: string): Pick<ProductCategory, 'property' | 'isManySpecification'> {
  const [property, isManySpecification = false] = terms[title] ?? ['']
  return { property, isManySpecification }
}
