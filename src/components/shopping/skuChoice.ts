import type { ProductSku, ProductSpecification, SpecificationDraft } from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'

/** The product, options and quantity that the buyer has chosen, with all data that the checkout page needs. */
export interface SkuChoice {
  number: number
  /** The codes of the ways of delivery, joined by ",". */
  wayType: string
  stockNum: number
  img: string
  price: number
  email?: string
  description: string
  skuId: Id
  name: string
  targetId: Id
  /** The id under which another shop sells the product for a commission. Empty if the product's own shop sells it. */
  subsidiaryId: Id
  executorId: Id
  userId: Id
  specificationImg: string
  specification: { name: string; specificationNmae: string }[]
  userProductShareType?: Id
  userProductShareId?: Id
}

/** Turns the specifications of a draft into the lists that a published product has. The ids are the indexes in these lists. */
export const toPublishedSpecifications = (
  { specifications, skus }: SpecificationDraft = { specifications: [], skus: [] },
) => ({
  specs: specifications.map(({ specification, options }, id): ProductSpecification => ({
    id,
    specification,
    options: (options ?? []).map(({ value, picUrl, pic }, id) => ({ id, value, picUrl: picUrl || pic || undefined })),
  })),
  list: skus.map((sku, skuId): ProductSku => ({ ...sku, skuId })),
})

/** Returns the SKU that has exactly the chosen options, or else the SKU without options. Returns undefined if the product has neither. */
export function findSkuByOptions(skus: ProductSku[], values: string[]) {
  const named = ({ properties }: ProductSku) =>
    properties?.length === values.length && properties.every(({ value }, index) => value === values[index])
  return (values.length ? skus.find(named) : undefined) ?? skus.find(({ properties }) => !properties?.length)
}

/** The options that are chosen when the sheet opens: those of `sku`, or else the first option of each specification. */
export function getInitialOptions(specifications: ProductSpecification[], sku?: ProductSku): Id[] {
  return specifications.map(({ id, options }) => {
    const wantedId = sku?.properties?.find(({ specId }) => sameId(specId, id))?.specOptionId
    return options.find(option => sameId(option.id, wantedId))?.id ?? options[0]!.id
  })
}
