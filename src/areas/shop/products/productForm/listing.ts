import type { ProductCategory, PublishPlace, SpecificationDraft } from '@/api/shop/product'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { CommissionKind, DiscountType, type Commission, type Discount } from '@/areas/shop/services/offer'
import type { Id } from '@/utils/text/id'

/** The publishing form. Figures are texts as they were typed. */
export interface Listing {
  publishName: string
  describe: string
  /** Pictures in their order, and at most one video. */
  uploadList: UploadFileItem[]
  typeAndValuation?: ChosenCategory
  delivery: DeliveryWays
  place: PublishPlace
  /** The one SKU of a product without specifications. */
  sizeAndPrice: { price: string; inventory: string; code: string }
  specification?: SpecificationDraft
  /** Who carries it out, and his share of each sale. */
  executor: { id: Id; name: string }
  executorShare: Commission
  favorableBox: Discount
  /** For those who promote the product. */
  promotion: Commission
  isPublic: boolean
  serviceContracts: UploadFileItem[]
}
export interface ChosenCategory {
  typeId: Id
  /** With the category above it. */
  showTitle: string
  /** Codes of the delivery ways that it allows. */
  property: string[]
  isManySpecification: boolean
  topId: Id
  sonTypeId?: Id
}
/** What the buyer pays for a delivery by post: the seller's freight, or nothing. */
export const Freight = { charged: 1, free: 2 } as const
export type Freight = (typeof Freight)[keyof typeof Freight]
export interface DeliveryWays {
  /** Empty: it does not come by post. */
  checkedId: Freight | ''
  freight: string
  /** 1 e-mail, 3 an offline contact or 4 phone. */
  way: string
  mailbox: string
}

export const emptyListing = (): Listing => ({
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
/** Whether the form can be left without a question. */
export const isBlank = ({ publishName, describe, uploadList, typeAndValuation }: Listing) =>
  !publishName && !describe && !uploadList.length && !typeAndValuation

/** Whether one of the folded settings is in use. */
export const hasSettings = ({ executorShare, favorableBox, promotion, serviceContracts }: Listing) =>
  [executorShare, favorableBox, promotion].some(({ checked }) => checked) || serviceContracts.length > 0

export function chosenCategory(top: ProductCategory, son?: ProductCategory): ChosenCategory {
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
/** The ways of delivery after a change of the category. If it allows only one, that is chosen. */
export const waysOf = ({ property }: ChosenCategory, before: DeliveryWays): DeliveryWays => ({
  ...before,
  checkedId: property.includes('2') ? before.checkedId || Freight.charged : '',
  way: property.length === 1 && property[0] !== '2' ? property[0]! : '',
})

export const isVideo = (item: UploadFileItem) => !!item.isVideo
export const isRunning = ({ status }: UploadFileItem) => status !== UploadStatus.success

/** Without specifications there is one SKU. */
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

/** The stock, the lowest and the highest price of all SKUs, and the SKUs with their names. */
export function summaryOf({ skus }: SpecificationDraft) {
  const prices = skus.map(({ price }) => Number(price))
  return {
    inventory: skus.reduce((sum, { stockNum }) => sum + Number(stockNum), 0),
    min: Math.min(...prices),
    max: Math.max(...prices),
    list: skus.map(({ properties, ...sku }) => ({ ...sku, name: (properties ?? []).map(({ value }) => value).join() })),
  }
}
