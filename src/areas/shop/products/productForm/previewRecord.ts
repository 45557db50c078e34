import { type ProductPublishRequest, type ProductTag, type ShopProduct, TagType } from '@/api/shop/product'
import { Freight, type Listing } from './listing'
import { listingToRequest } from './listingRecords'

/** The product that the form would publish, with its tags. `style` is the id of its top category. */
export interface ProductPreviewRecord extends ProductPublishRequest {
  style: string | number
  tags: ProductTag[]
}
export const toPreviewRecord = (form: Listing): ProductPreviewRecord => ({
  ...listingToRequest(form),
  style: form.typeAndValuation?.topId ?? '',
  tags: [
    ...(form.delivery.checkedId === Freight.free ? [{ type: TagType.freeOfFreight, name: '包邮' }] : []),
    { type: TagType.returnable, name: '七天无理由' },
  ],
})

/** Converts a preview into the record that the product's page shows. */
export const convertPreviewToProduct = (record: ProductPreviewRecord): ShopProduct => ({
  id: '',
  productName: record.productName ?? '',
  detailedDescription: record.detailedDescription,
  productImages: record.images.map(({ src }) => ({ url: src })),
  video: record.video.src ? { url: record.video.src } : null,
  minPrice: Math.min(...record.skus.map(({ price }) => price)),
  viewCount: 0,
  salesVolume: 0,
  collectCount: 0,
  shareCount: 0,
  positiveRating: 0,
  tags: record.tags,
  style: String(record.style),
  serviceContracts: record.serviceContracts?.map(({ name, src }) => ({ name, url: src })),
  deliveryMethod: record.deliveryMethod,
  user: { userId: '', storeId: '', avatar: '', realName: '', storeName: '' },
  executor: { executorId: '', executorName: '', executorAvatar: '' },
})
