import type { ProductCategory, PublicationPlace, SpecificationDraft } from '@/api/shop/product'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { CommissionKind, DiscountType, type Commission, type Discount } from '@/areas/shop/services/offer'
import type { Id } from '@/utils/text/id'

/** The fields of the publishing form. Numbers are stored as the text that the user has typed. */
export interface Listing {
  publishName: string
  describe: string
  /** The pictures of the product in their order, and one video at most. */
  uploadList: UploadFileItem[]
  typeAndValuation?: ChosenCategory
  delivery: DeliveryWays
  place: PublicationPlace
  /** The price, stock and code of a product without specifications. */
  sizeAndPrice: { price: string; inventory: string; code: string }
  specification?: SpecificationDraft
  /** The member of the shop who provides the service. `executorShare` is his commission on each sale. */
  executor: { id: Id; name: string }
  executorShare: Commission
  favorableBox: Discount
  /** The commission for people who promote the product. */
  promotion: Commission
  isPublic: boolean
  serviceContracts: UploadFileItem[]
}
export interface ChosenCategory {
  typeId: Id
  /** The name of the parent category, followed by the name of the chosen category. */
  showTitle: string
  /** The codes of the ways of delivery that the category allows: "1" by e-mail, "2" by post, "3" in person, "4" by phone. */
  property: string[]
  isManySpecification: boolean
  topId: Id
  sonTypeId?: Id
}
/** The price of delivery by post: the buyer pays an amount that the seller sets, or delivery is free. */
export const Freight = { charged: 1, free: 2 } as const
export type Freight = (typeof Freight)[keyof typeof Freight]
export interface DeliveryWays {
  /** Whether the buyer pays for delivery by post. Empty when the product isn't sent by post. */
  checkedId: Freight | ''
  freight: string
  /** How the product is delivered if not by post: "1" is by e-mail, "3" in person (线下联系), "4" by phone. */
  way: string
  mailbox: string
}

export const createEmptyListing = (): Listing => ({
  publishName: '',
  describe: '',
  uploadList: [],
  delivery: { checkedId: '', freight: '', way: '', mailbox: '' },
  place: { publishAddress: '', publishLatitude: null, publishLongitude: null },
  sizeAndPrice: { price: '', inventory: '1', code: '' },
  executor: { id: '', name: '' },
  executorShare: {
    checked: false,
    commissionIndex: CommissionKind.amount,
    commissionAmount: '',
    commissionPercentage: '',
  },
  favorableBox: { checked: false, type: DiscountType.pieces, piece: '', discount: '', satisfy: '', subtract: '' },
  promotion: {
    checked: false,
    commissionIndex: CommissionKind.percentage,
    commissionAmount: '',
    commissionPercentage: '',
  },
  isPublic: true,
  serviceContracts: [],
})
/** Whether the publishing form is still empty, so that the user can leave it without being asked. */
export const isListingBlank = ({ publishName, describe, uploadList, typeAndValuation }: Listing) =>
  !publishName && !describe && !uploadList.length && !typeAndValuation

/** Whether the user has filled in one of the form's optional settings. */
export const hasOptionalSettings = ({ executorShare, favorableBox, promotion, serviceContracts }: Listing) =>
  [executorShare, favorableBox, promotion].some(({ checked }) => checked) || serviceContracts.length > 0

export function toChosenCategory(top: ProductCategory, son?: ProductCategory): ChosenCategory {
  const { id, property, isManySpecification } = son ?? top
  return {
    typeId: id,
    showTitle: son ? `${top.title}/${son.title}` : top.title,
    property: (property ?? '').split(',').filter(Boolean),
    isManySpecification: !!isManySpecification,
    topId: top.id,
    sonTypeId: son?.id,
  }
}
/** Returns the ways of delivery after a change of the category. If the category allows only one way, this way is chosen. */
export const adaptDeliveryToCategory = ({ property }: ChosenCategory, former: DeliveryWays): DeliveryWays => ({
  ...former,
  checkedId: property.includes('2') ? former.checkedId || Freight.charged : '',
  way: property.length === 1 && property[0] !== '2' ? property[0]! : '',
})

export const isVideo = (item: UploadFileItem) => !!item.isVideo
export const isUploading = ({ status }: UploadFileItem) => status !== UploadStatus.success

/** Returns the specifications and SKUs from the form. A product without specifications has exactly one SKU. */
export function getSpecifications({
  specification,
  sizeAndPrice: { price, inventory, code },
}: Listing): SpecificationDraft {
  if (specification) return specification
  return {
    specifications: [],
    skus: [{ price: Number(price), stockNum: Number(inventory), sku: code, properties: [] }],
  }
}

/** Returns the total stock, the lowest and the highest price of all SKUs, and the SKUs with their names. */
export function summarizeSkus({ skus }: SpecificationDraft) {
  const prices = skus.map(({ price }) => Number(price))
  return {
    inventory: skus.reduce((sum, { stockNum }) => sum + Number(stockNum), 0),
    min: Math.min(...prices),
    max: Math.max(...prices),
    list: skus.map(({ properties, ...sku }) => ({ ...sku, name: (properties ?? []).map(({ value }) => value).join() })),
  }
}
