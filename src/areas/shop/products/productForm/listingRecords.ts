import type { ProductEditRecord, ProductPublishRequest } from '@/api/shop/product'
import { getVideoFrameUrl, toUploadedFile } from '@/components/media/mediaItems'
import type { UploadFileItem } from '@/services/files/upload'
import { CommissionKind } from '@/areas/shop/services/offer'
import { toFen } from '@/utils/text/money'
import {
  toCommissionFields,
  toDiscountFields,
  readPublishedDiscount,
  readCommission,
  readDiscount,
  type BackendNumber,
} from '@/areas/shop/services/offerRecords'
import type { Id } from '@/utils/text/id'
import {
  toChosenCategory,
  createEmptyListing,
  Freight,
  getSpecifications,
  isUploading,
  isVideo,
  type ChosenCategory,
  type Listing,
} from './listing'

// --- from the publishing form to the backend ---
const nameInStorage = (path: string) => path.split('/').pop()!
/**
 * Returns a picture as the backend expects it. A picture that is stored already keeps all the fields that the backend has returned with the
 * picture.
 */
const imageOf = (src: string, { path, image }: UploadFileItem) => ({
  name: nameInStorage(path),
  src,
  ...(image as object),
})
const imagesOf = (items: UploadFileItem[]) => [
  ...items
    .filter(item => isVideo(item) && !isUploading(item))
    .map(video => imageOf(getVideoFrameUrl(video.path), video)),
  ...items.filter(item => !isVideo(item)).map(picture => imageOf(picture.path, picture)),
]
/** Returns the typed postage as a number in yuan. In a draft, the postage can still be empty. */
const freightOf = (typed: string) => (typed === '' ? '' : toFen(typed) / 100)
export function listingToRequest(form: Listing): ProductPublishRequest {
  const { delivery, uploadList, serviceContracts } = form
  const { checkedId, freight, way } = delivery
  const video = uploadList.find(isVideo)
  return {
    ...getSpecifications(form),
    ...toCommissionFields(form.promotion),
    ...form.place,
    categoryId: form.typeAndValuation?.typeId ?? '',
    productName: form.publishName || null,
    detailedDescription: form.describe,
    images: imagesOf(uploadList),
    video: { src: video?.path ?? '', name: video ? (video.storedName as string) || nameInStorage(video.path) : '' },
    serviceContracts: serviceContracts.length ? serviceContracts.map(({ name, path }) => ({ name, src: path })) : null,
    deliveryMethod: [checkedId && '2', way].filter(Boolean).join() || '0',
    freight: checkedId === Freight.charged ? freightOf(freight) : null,
    isPublic: form.isPublic,
    productExecutor: { executorId: form.executor.id || null, ...toCommissionFields(form.executorShare) },
    discount: toDiscountFields(form.favorableBox),
  }
}

/**
 * A draft of a product as the backend stores it, without any checks. The additional fields are needed to open the draft in the publishing
 * form again.
 */
export interface ListingDraft extends ProductPublishRequest {
  typeId: Id
  sonTypeId: Id
  fixedCommission?: boolean
}
export const listingToDraft = (form: Listing): ListingDraft => ({
  ...listingToRequest(form),
  typeId: form.typeAndValuation?.topId ?? '',
  sonTypeId: form.typeAndValuation?.sonTypeId ?? '',
  ...(form.promotion.checked && { fixedCommission: form.promotion.commissionIndex === CommissionKind.amount }),
})

// --- from the backend to the publishing form ---
const text = (figure: BackendNumber) => String(figure ?? '')

/** Reads the fields that drafts and products have in common. If there is a video, the first picture is its cover. */
function readCommon(
  record: Partial<Omit<ListingDraft, 'images' | 'video' | 'serviceContracts'>>,
  images: { src: string }[],
  video: { src?: string; name?: string } | null | undefined,
  contracts: { name: string; src: string }[],
): Listing {
  const blank = createEmptyListing()
  const ways = (record.deliveryMethod ?? '').split(',')
  const postage = (record.freight ?? null) === null ? Freight.free : Freight.charged
  const [sku] = record.skus ?? []
  const media = images.map((image, index) =>
    toUploadedFile(image.src, { _id: `${index} ${image.src}`, name: nameInStorage(image.src), image }),
  )
  if (video?.src)
    media.splice(0, 1, toUploadedFile(video.src, { storedName: video.name, isVideo: true, image: images[0] }))
  return {
    ...blank,
    publishName: record.productName ?? '',
    describe: record.detailedDescription ?? '',
    uploadList: media,
    delivery: {
      checkedId: ways.includes('2') ? postage : '',
      freight: text(record.freight),
      way: ways.find(way => ['1', '3', '4'].includes(way)) ?? '',
      mailbox: '',
    },
    place: {
      publishAddress: record.publishAddress ?? '',
      publishLatitude: record.publishLatitude ?? null,
      publishLongitude: record.publishLongitude ?? null,
      publishProvince: record.publishProvince,
      publishCity: record.publishCity,
      publishDistrict: record.publishDistrict,
    },
    ...(record.specifications?.length && record.skus?.length
      ? { specification: { specifications: record.specifications, skus: record.skus } }
      : sku && {
          sizeAndPrice: { price: text(sku.price || ''), inventory: text(sku.stockNum), code: text(sku.sku) },
        }),
    promotion: readCommission(
      record.commissionAmount,
      record.commissionPercentage,
      record.fixedCommission ? CommissionKind.amount : blank.promotion.commissionIndex,
    ),
    isPublic: !!record.isPublic,
    serviceContracts: contracts.map(({ name, src }) => toUploadedFile(src, { name })),
  }
}

export function productToListing(record: ProductEditRecord): Listing {
  const { images, video, serviceContracts, categories, type, discountValue, minSpend } = record
  const [top, son] = (categories ?? []).map(list => list?.find(({ isChecked }) => isChecked))
  return {
    ...readCommon(
      record,
      (images ?? []).map(image => ({ ...image, src: image.url ?? '' })),
      video && { src: video.url, name: video.name },
      (serviceContracts ?? []).map(({ name, url, src }) => ({ name, src: url || src || '' })),
    ),
    typeAndValuation: top && toChosenCategory(top, son),
    executor: { id: record.executorId ?? '', name: record.executorName ?? '' },
    executorShare: readCommission(record.executorCommissionAmount, record.executorCommissionPercentage, 1),
    favorableBox: readPublishedDiscount({ type, discountValue, minSpend }),
  }
}

export function draftToListing(draft: Partial<ListingDraft>, typeAndValuation?: ChosenCategory): Listing {
  const { images, video, serviceContracts, productExecutor, discount } = draft
  return {
    ...readCommon(draft, images ?? [], video, serviceContracts ?? []),
    typeAndValuation,
    executor: { id: productExecutor?.executorId ?? '', name: '' },
    executorShare: readCommission(productExecutor?.commissionAmount, productExecutor?.commissionPercentage, 1),
    favorableBox: readDiscount(discount ?? {}),
  }
}
