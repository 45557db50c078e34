import type { BusinessType } from '@/api/orders/order'
import { market } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface ProductId {
  productId: Id
}
/** The products that a request loads or changes. With an empty `userId`, these are products of the signed-in user. */
export interface ProductSelection {
  productId: Id[]
  userId: Id
}

/** Whether a product is sold by its own shop, or by another shop that gets a commission. */
export const OfferType = { own: 21, carried: 22 } as const

/** The kinds of tags that the app adds to the preview of a product. The platform also sends other kinds. */
export const TagType = { freeOfFreight: 3, returnable: 6 } as const
/** A tag of a product. `type` can be one of `TagType`. */
export interface ProductTag {
  type: number
  name: string
}

/** A product as buyers see it. */
export interface ShopProduct {
  id: Id
  productName: string
  detailedDescription: string
  /** The first picture is the cover. */
  productImages: { url: string }[]
  video?: { url: string } | null
  minPrice: number | string
  discountDescription?: string
  viewCount: number
  salesVolume: number
  collectCount: number
  shareCount: number
  /** The share of good reviews in per cent. */
  positiveRating: number
  tags?: ProductTag[]
  style?: string
  serviceContracts?: { name: string; url: string }[] | null
  /** The ways in which the product can be delivered, joined by ",": 1 e-mail, 2 address, 3 meeting the seller, 4 phone. */
  deliveryMethod: string
  email?: string
  user: { userId: Id; storeId: Id; avatar: string; realName: string; storeName: string }
  executor: { executorId: Id; executorName: string; executorAvatar: string }
}

export interface ProductSku {
  skuId: Id
  price: number | string
  stockNum: number
  properties: { specId?: Id; specOptionId?: Id; name?: string; value: string; pic?: string }[]
}
export interface ProductSpecification {
  id: Id
  specification: string
  options: { id: Id; value: string; picUrl?: string }[]
}

/** A category that a seller can choose for a product. */
export interface ProductCategory {
  id: Id
  title: string
  /** Whether the category has subcategories. */
  haveChild?: boolean
  /** The ways of delivery that are possible in this category, joined by ",". */
  property?: string | null
  /** Whether products of this category can have several specifications, such as colour and size. */
  isManySpecification?: boolean | number
  /** Whether the product that is being edited belongs to this category. */
  isChecked?: boolean
}

/** The specifications of a product, with a price and a stock for every combination of their options. */
export interface SpecificationDraft {
  specifications: { specification: string; options: { value: string; pic?: string | null; picUrl?: string | null }[] }[]
  skus: {
    price: number
    stockNum: number
    /** The seller's own number for this combination of options. */
    sku?: string | null
    properties: { name: string; value: string }[]
  }[]
}

/** A picture or a file in the storage. */
export interface StoredFile {
  name: string
  src: string
}
export interface PublicationPlace {
  publishAddress: string
  publishProvince?: string
  publishCity?: string
  publishDistrict?: string
  publishLatitude: number | string | null
  publishLongitude: number | string | null
}
/**
 * A discount on a product. `type` 1: a buyer of at least `minSpend` pieces pays `discountValue` tenths of the price, such as 8.5 for 85 per
 * cent. `type` 2: an order of at least `minSpend` yuan costs `discountValue` yuan less.
 */
export interface ProductDiscount {
  type: 1 | 2
  discountValue: number | string | null
  minSpend: number | string | null
}
/** The commission on a product: an amount in yuan, a percentage, or neither of them. */
interface Commission {
  commissionAmount: number | string | null
  commissionPercentage: number | string | null
}

/** A product as the seller sends it to be published. */
export interface ProductPublishRequest extends SpecificationDraft, PublicationPlace, Commission {
  categoryId: Id
  productName: string | null
  detailedDescription: string
  /** The pictures in the order in which they are shown. When the product has a video, the first picture is taken from this video. */
  images: StoredFile[]
  video: StoredFile
  serviceContracts: StoredFile[] | null
  /** The ways in which the product can be delivered, joined by ","; "0" when the seller has chosen none. */
  deliveryMethod: string
  /** Null when delivery is free or the product isn't sent by post. */
  freight: number | string | null
  /** Whether other members of the shop can sell the product, too. */
  isPublic: boolean
  productExecutor: Commission & { executorId: Id | null }
  discount: ProductDiscount
}

/** A product as the seller loads it to edit it. */
export interface ProductEditRecord
  extends Partial<SpecificationDraft>, Partial<PublicationPlace>, Partial<Commission>, Partial<ProductDiscount> {
  /** The lists to choose a category from: first the main categories, then the subcategories of the chosen one. */
  categories: ProductCategory[][]
  productName: string
  detailedDescription?: string
  images: { url: string }[]
  video?: { url: string; name: string; id: Id } | null
  serviceContracts?: { name: string; id: Id; url?: string; src?: string }[] | null
  deliveryMethod?: string
  freight?: number | null
  email?: string
  isPublic?: boolean
  executorId?: Id | null
  executorName?: string | null
  executorCommissionAmount?: number | string | null
  executorCommissionPercentage?: number | string | null
  fixedCommission?: boolean
}

/** A product or a job position whose form the user hasn't finished. `productData` is the content of the form as JSON text. */
export interface ProductOrPositionDraft {
  productData: string
  /** Only set when the draft is a job position. */
  businessType?: typeof BusinessType.position
  /** The id of the older draft that this one replaces. */
  id?: Id
}

export interface ListingQuery extends PageQuery {
  keyword: string
  userId: Id
}
/** A product in the lists of its shop. */
export interface ProductListing {
  id: Id
  productName: string
  productImage: string
  price: number | string
  discountDescription?: string
  stockNum: number
  viewCount: number
  collectCount: number
  salesVolume: number
  /** 0 when the product isn't pinned to the top of the list. */
  topId: number
  executorId: Id
  commission?: number | string
  commissionPercentageAmount?: number | string
  /** The state of the platform's check: 0 refused, 1 being checked. */
  auditStatus?: number
  auditReason?: string
  /** Why the product is off sale. 0: it can't be sold again. 1: the platform gives no reason. */
  delistingType?: number
  delistingTypeDesc?: string
  delistingReason?: string
}
/** An unfinished product in the list of drafts. `productImage` is JSON text. Its `src` is the address of the picture. */
export interface ProductDraft extends Pick<
  ProductListing,
  'id' | 'productName' | 'productImage' | 'price' | 'stockNum'
> {
  saveTime: string
}
/**
 * The number of products in a tab of the seller's list. `tabItem`: 1 on sale, 2 being checked, 3 drafts, 4 off sale, 6 products that the
 * user is responsible for.
 */
export interface ListingTabCount {
  tabItem: number
  tabItemCount: number
}

export interface ExecutorCommission {
  isFixed: boolean
  commissionAmount?: number | string | null
  commissionPercentage?: number | string | null
}
export interface ExecutorCommissionsUpdate {
  /** The commissions of the member who is responsible for these products. Each entry has either an amount or a percentage. */
  productsExecutorCommissions: { productId: Id; commissionAmount?: number; commissionPercentage?: number }[]
  userId: Id
}

/**
 * A variant of a product: a combination of options, such as a colour and a size, with its price or stock. A product without specifications
 * has exactly one variant, and this variant has no `properties`.
 */
export interface ListedSku {
  id: Id
  properties?: { value: string; pic?: string | null }[] | null
}
interface SkuSheet {
  id: Id
  productName: string
  productImage: string
}
export interface ProductPriceSheet extends SkuSheet {
  minPrice: number | string
  maxPrice: number | string
  skuPrices: (ListedSku & { price: number | string })[]
  /**
   * The discount on the product. For `type` 1, `discountValue` is the percentage that the buyer pays, such as 85. In a `PriceChange`, the
   * app must send 8.5 instead.
   */
  productDiscounts?: Partial<ProductDiscount> | null
  commissionAmount?: number | string | null
  commissionPercentage?: number | string | null
  fixedCommission?: boolean
}
export interface ProductStockSheet extends SkuSheet {
  skuStocks: (ListedSku & { stockNum: number })[]
}
export interface PriceChange extends Commission {
  discount: ProductDiscount
  productId: Id
  /** The new prices. Prices that have not changed are left out. */
  skuPrices?: { skuId: Id; price: string }[]
}
export interface StockChange {
  productId: Id
  /** The changes of the stocks. With `operateType` 1, `stockNum` is added to the stock. With 2, it is subtracted. */
  skuStocks: { skuId: Id; stockNum: number; operateType: 1 | 2 }[]
}

interface OfferedProduct extends ProductId {
  productName: string
  productImage: string
  price: number | string
  /** The commission for selling the product, in yuan. */
  commission: number | string
  salesVolume: number
  /** The share of good reviews in per cent. */
  positiveRating: number
  viewCount: number
  storeName: string
  executorName: string
  headImg: string
}
/** A product that other shops can sell for a commission. */
export interface CommissionProductEntry extends OfferedProduct {
  executorId?: Id
  canAddShoppingCart?: boolean
  /** Whether the user's shop sells the product already. */
  isRepresented?: boolean
  /** Whether the product is on the user's list of products to sell. */
  isAddedShoppingCart?: boolean
}
/** A product of another shop that the user's shop sells. */
export interface CarriedProductEntry extends OfferedProduct {
  shareId: Id
  topId: number
  /** Whether the shop that the product comes from still sells it: 1 when it does. */
  isListed: number
  delistingText?: string
  delistingReason?: string
}
export interface CommissionProductQuery extends PageQuery {
  categoryId: Id
  keyword: string
  order: '' | 'asc' | 'desc'
  sidx: '' | 'commission' | 'price' | 'view_count'
}

export interface SharedProductQuery extends PageQuery {
  keyword: string
  order: '' | 'asc' | 'desc'
  sidx: '' | 'listing_time' | 'price' | 'sales_rank'
}
/** A product that a member of the shop shares with the other members, so that they can sell it, too. */
export interface SharedProduct {
  id: Id
  productName: string
  productImage: string
  price: number | string
  stockNum: number
  viewCount: number
  likeCount: number
  shareCount: number
  canShare: boolean
  isShared: boolean
}

/** The kinds of things that a poster or a QR code can open. */
export const ShareTargetType = { product: 1, position: 2 } as const
export interface ShareTarget extends ProductId {
  type: (typeof ShareTargetType)[keyof typeof ShareTargetType]
  sharedId: Id
  /** The type of the shop that offers the product. */
  agencyType?: Id
  /** Whether the shop sells its own product or that of another shop: one of `OfferType`. */
  shareType?: Id
}

/**
 * Returns a product as buyers see it. Code 4001: there is no such product. Code 4005: it is off sale. Each request counts as a visit, so it
 * has no `shows`: the page must not load again by itself.
 */
export const detail = market.post<(ProductId | { sharedId: Id }) & { type?: Id }, ShopProduct>('/products/detail', {
  changes: 'history',
})
export const productsSpecifications = market.postQuery<ProductId, ProductSpecification[]>('/products/specifications', {
  shows: 'products',
})
export const productsSkus = market.postQuery<ProductId, ProductSku[]>('/products/skus', {
  shows: ['products', 'purchases'],
})
/** Creates a poster for a product or a job position. Returns the address of the poster. */
export const productPlacardImage = market.post<ShareTarget, string>('/products/productPlacardImage')
/** Creates the QR code of a product or a job position. `url` is the address of the picture, `code` the user's invitation code. */
export const productQrCode = market.post<ShareTarget, { url: string; code: string }>('/products/productQrCode')
export const storeInfo = market.post<void, { id: Id; isProductNumLimit?: boolean }>('/store/info', {
  shows: ['shop', 'products'],
})
export const countListItems = market.post<{ userId: Id }, ListingTabCount[]>('/products/countListItems', {
  shows: 'products',
})
/**
 * The values of `delistingType`: the product can't be sold again, or the platform gives no reason. The platform also sends other values.
 */
export const DelistingType = { forGood: 0, withoutReason: 1 } as const
/** The states of products that `productList` can return: products on sale, or products that the platform is checking. */
export const ListingStatus = { onSale: 1, inReview: 2 } as const
export const productList = market.post<
  ListingQuery & { status: (typeof ListingStatus)[keyof typeof ListingStatus] },
  PageResult<ProductListing>
>('/products/list', { shows: 'products' })
export const delistedProductsList = market.post<ListingQuery, PageResult<ProductListing>>(
  '/products/delistedProductsList',
  { shows: 'products' },
)
export const executeProductsList = market.post<
  ListingQuery & { status: typeof ListingStatus.onSale },
  PageResult<ProductListing>
>('/products/executeProductsList', { shows: 'products' })
export const onSale = market.post<ProductSelection>('/products/onSale', { changes: 'products' })
export const offSale = market.post<ProductSelection>('/products/offSale', { changes: 'products' })
export const deleteShop = market.post<ProductSelection>('/products/delete', { changes: 'products' })
/** Pins a product to the top of the shop, or removes the pin. */
export const productTop = market.postBoth<ProductId & { isTop: boolean }>('/products/userProductTop', {
  changes: 'products',
})
export const productDrafts = market.post<PageQuery & { keyWord: string }, PageResult<ProductDraft>>(
  '/productDrafts/list',
  { shows: 'products' },
)
export const productDraftsDetail = market.postQuery<{ id: Id }, ProductOrPositionDraft>('/productDrafts/detail', {
  shows: 'products',
})
export const productSave = market.post<ProductOrPositionDraft>('/productDrafts/save', { changes: 'products' })
export const productDraftsDelete = market.postQuery<{ id: Id }>('/productDrafts/delete', { changes: 'products' })

export const getProductsExecutorCommissions = market.post<ProductSelection, ExecutorCommission[]>(
  '/products/getProductsExecutorCommissions',
  { shows: 'products' },
)
export const saveProductsExecutorCommissions = market.post<ExecutorCommissionsUpdate>(
  '/products/saveProductsExecutorCommissions',
  { changes: 'products' },
)
export const getProductsCommissions = market.post<object, unknown>('products/getProductsCommissions')
export const saveProductsCommissions = market.post<object, unknown>('products/saveProductsCommissions')
export const getProductsPrices = market.post<ProductSelection, ProductPriceSheet[]>('/products/getProductsPrices')
export const saveProductsPrices = market.post<{ productsPrices: PriceChange[]; userId: Id }>(
  '/products/saveProductsPrices',
  { changes: 'products' },
)
export const getProductsStocks = market.post<ProductSelection, ProductStockSheet[]>('/products/getProductsStocks')
export const saveProductsStocks = market.post<{ productsStocks: StockChange[]; userId: Id }>(
  '/products/saveProductsStocks',
  { changes: 'products' },
)

/** Returns the specifications that products of a category can have, such as colour and size. */
export const specifications = market.postQuery<{ id: Id }, Pick<ProductSpecification, 'id' | 'specification'>[]>(
  '/categories/specifications',
)
export const getOptions = market.postQuery<{ specId: Id }, { id: Id; value: string }[]>('/specifications/options')
/** Returns the values that this seller has entered for a specification before. */
export const specificationHistory = market.postQuery<{ specId: Id; categoryId: Id }, { value: string }[]>(
  '/products/specificationHistory',
)
export const getTopLevel = market.post<void, ProductCategory[]>('/categories/topLevel')
export const getChildrenType = market.postQuery<{ parentId: Id }, ProductCategory[]>('/categories/children')
export const getPricingMethod = market.post<void, unknown>('/products/pricingMethod')
export const getParameter = market.postQuery<object, unknown>('/wx/parameter/getParameter')
export const discounts = market.postQuery<object, unknown>('/products/discounts')
export const edit = market.postQuery<ProductId, ProductEditRecord>('/products/edit', { shows: 'products' })
/** Publishes a product. `draftsId` is the id of the draft that the product was written in. The platform then deletes this draft. */
export const productsAdd = market.post<ProductPublishRequest & { draftsId?: Id }>('/products/add', {
  changes: 'products',
})
export const update = market.post<ProductPublishRequest & ProductId>('/products/update', { changes: 'products' })
/** Returns the ids of the notifications in WeChat that a seller can subscribe to. */
export const getProductSubscriptionMessageTemplate = market.post<void, string[]>(
  '/products/getProductSubscriptionMessageTemplate',
)
export const subscriptionMessage = market.post<ProductId & { openId: string; tmplId: string[] }>(
  '/products/subscriptionMessage',
)

export const commissionList = market.post<CommissionProductQuery, PageResult<CommissionProductEntry>>(
  'products/commissionList',
  { shows: 'products' },
)
export const recommendCommissionProductsList = market.post<void, CommissionProductEntry[]>(
  '/products/recommendCommissionProductsList',
  { shows: 'products' },
)
export const marketingCartPage = market.post<PageQuery & { keyWord: string }, PageResult<CommissionProductEntry>>(
  'products/productMarketingCart/getMarketingCartPage',
  { shows: 'products' },
)
export const deleteById = market.form<ProductId>('products/productMarketingCart/deleteById', { changes: 'products' })
export const deleteMarketingCart = deleteById
export const batchDeleteMarketingCart = market.form<object, unknown>('products/productMarketingCart/deleteBatchByIds')

/** Returns the products of other shops that the user's shop sells. `status` 0: on sale, 1: off sale. */
export const productSharePage = market.post<
  PageQuery & { keyWord: string; status: 0 | 1; userId?: Id },
  PageResult<CarriedProductEntry>
>('products/userProductShare/getProductSharePage', { shows: 'products' })
export const getProductShareCount = market.post<{ keyWord: string; status: 0 | 1 }, unknown>(
  'products/userProductShare/getProductShareCount',
)
export const batchDeleteProductShare = market.post<{ productIds: Id[] }>(
  'products/userProductShare/batchDeleteProductShare',
  { changes: 'products' },
)
export const addProductShare = market.post<object, unknown>('products/userProductShare/addProductShare')

// when the backend refuses one of the next four requests, the reason is in `data`
export const addMarketingCart = market.post<ProductId, string | null>('products/productMarketingCart/add', {
  changes: 'products',
})
export const batchAddProductShareByCart = market.post<{ productIds: Id[] }, string | null>(
  'products/userProductShare/batchAddProductShareByCart',
  { changes: 'products' },
)
/** Changes products of other shops that the user's shop sells. `status` 0 puts them on sale, 1 takes them off sale. */
export const batchUpdateProductShare = market.post<{ productIds: Id[]; status: 0 | 1; userId: Id }, string | null>(
  'products/userProductShare/batchUpdateProductShare',
  { changes: 'products' },
)
/** Adds a product that another member of the shop shares to the products that the signed-in user sells. */
export const addStoreSharedProducts = market.postQuery<ProductId, string | null>('/products/addStoreSharedProducts', {
  changes: 'products',
})

export const storeSharedProductsList = market.post<SharedProductQuery, PageResult<SharedProduct>>(
  'products/storeSharedProductsList',
  { shows: 'products' },
)
export const recommendSharedProductsList = market.post<void, unknown>('/products/recommendSharedProductsList')
export const sharedProductsList = market.post<object, unknown>('/products/sharedProductsList')
export const sharedProductsDelete = market.post<object, unknown>('products/sharedProducts/delete')
export const queryUserProductsList = market.post<object, unknown>('/products/queryUserProductsList')
export const queryUserSharedProductsList = market.post<object, unknown>('/products/queryUserSharedProductsList')
export const queryServiceDetailsUserSharedProductsList = market.post<object, unknown>(
  '/products/queryServiceDetailsUserSharedProductsList',
)
export const queryServiceSharingManagementList = market.post<object, unknown>(
  'products/queryServiceSharingManagementList',
)
export const serviceSharingSwitch = market.post<object, unknown>('products/serviceSharingSwitch')
