import type { ProductSku, ProductSpecification, SpecificationDraft } from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'

/** What the buyer has chosen; checkout works from this record alone. */
export interface SkuChoice {
  number: number
  /** Codes of the delivery ways, joined by ",". */
  wayType: string
  stockNum: number
  img: string
  price: number
  email?: string
  description: string
  skuId: Id
  name: string
  targetId: Id
  /** The share through which the buyer came. */
  subsidiaryId: Id
  executorId: Id
  userId: Id
  specificationImg: string
  specification: { name: string; specificationNmae: string }[]
  userProductShareType?: Id
  userProductShareId?: Id
}

/** Turns the specifications of an unpublished product into those of a published one. Their ids are their places in the lists. */
export const listsOf = ({ specifications, skus }: SpecificationDraft = { specifications: [], skus: [] }) => ({
  specs: specifications.map(({ specification, options }, id): ProductSpecification => ({
    id,
    specification,
    options: (options ?? []).map(({ value, picUrl, pic }, id) => ({ id, value, picUrl: picUrl || pic || undefined })),
  })),
  list: skus.map((sku, skuId): ProductSku => ({ ...sku, skuId })),
})

/** The SKU that names exactly the chosen options; else the one without options; else none. */
export function matchSku(skus: ProductSku[], values: string[]) {
  const named = ({ properties }: ProductSku) =>
    properties?.length === values.length && properties.every(({ value }, index) => value === values[index])
  return (values.length ? skus.find(named) : undefined) ?? skus.find(({ properties }) => !properties?.length)
}

/** The first option of each specification, or those of a SKU that was asked for. */
export function firstChoice(specifications: ProductSpecification[], sku?: ProductSku): Id[] {
  return specifications.map(({ id, options }) => {
    const asked = sku?.properties?.find(({ specId }) => sameId(specId, id))?.specOptionId
    return options.find(option => sameId(option.id, asked))?.id ?? options[0]!.id
  })
}
