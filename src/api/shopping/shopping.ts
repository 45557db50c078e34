import type { AddressId, NewShipAddress, ShipAddress } from '@/api/account/address'
import { assumed, market, shop } from '@/api/services'
import type { ProductId, ProductTag } from '@/api/shop/product'
import type { Client } from '@/api/shopping/platformOrder'
import type { Target } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The red packet that has been taken off, with its amount. */
export interface PackageQuote extends SmOrderQuote {
  redPacketName?: string
  redPacketPercentAmount?: number
}

export const getSmOrderDiscount = shop.post<
  {
    skuId: Id
    redPacketId: Id
    quantity?: number
    customInviteCode?: string
  },
  PackageQuote
>('smstore/tsm-order/getSmOrderDiscount')
export interface RecommendedProduct {
  productId: Id
  /** Set when another shop carries the product. */
  shareId?: Id | null
  /** The shop type of the offer. */
  type: Id
  productImage: string
  productName: string
  executorAvatar: string
  storeName: string
  tags?: ProductTag[]
  price: number | string
}

export const userRecommendProductsList = market.post<ProductId & { executorId: Id }, PageResult<RecommendedProduct>>(
  '/products/userRecommendProductsList',
)
type Amount = number | string

export interface OrderRedPacket {
  id: Id
  status: number
  name: string
  /** The rule of use. */
  title: string
  transactionAmount: Amount
  /** The smallest order that it can be spent on. */
  useOrderAmount: Amount
  expirationDate: string
}
/** What lowers the price of an order; there are others. */
export const DeductionType = { redPacket: 1 } as const
export interface SmOrderQuote {
  /** To be paid. */
  orderPrice: number
  discountPriceDifference: number
  /** `type` is a `DeductionType`. */
  orderDiscountBeans: { name: string; discountText?: string; discount: Amount; type: number }[]
  orderLogisticsFreight?: number | null
  /** Those that this order can use. */
  redPacketList: OrderRedPacket[]
  /** The red packet sent along applies. */
  redPacketValid: boolean
}
export interface SmOrderRequest {
  client?: Client
  skuId: Id
  quantity: number
  /** 1 e-mail, 2 address, 3 offline contact, 4 phone; each has its field below. */
  deliveryMethod: string[]
  email?: string
  myAddressId?: Id
  buyerDeliveryMethodContact?: string
  phone?: string
  /** 0 or empty for none. */
  redPacketId: Id
  remark: string
  customInviteCode?: string
  /** The share that led to the order. */
  userProductShareId?: Id
  userProductShareType?: Id
}

export interface ProductReview {
  id: Id
  userId: Id
  nickName: string
  headImg: string
  star: number
  createTime: string
  content: string
  fileList: string[]
  userName?: string
}
export interface ProductReviewQuery extends PageQuery, Target {
  /** 0 all, 3 the best, 2 the better, 1 the others. */
  score?: 0 | 1 | 2 | 3
  /** For the replies to a review. */
  parentId?: Id
  subsidiaryId?: Id
}
export interface ProductReviews {
  commentList: PageResult<ProductReview>
  commentNum: number
  bestCommentNum: number
  betterCommentNum: number
  commonCommentNum: number
  /** All comments, where they rate nothing. */
  total?: number
}

/** Answers the text to show. */
export const checkoutCodeIsValid = shop.postQuery<{ code: string }, { message: string }>(
  'marketingCenter/checkoutCodeIsValid',
)
/** Packages and the recommendation for a position need no more than `skuId`. A refusal has its reason in `data`. */
export const productAddSmOrder = shop.post<
  Partial<SmOrderRequest> & Pick<SmOrderRequest, 'skuId'>,
  { orderId: Id; orderNo?: string; goPay: boolean }
>('/smstore/tsm-order/addSmOrder')
export const updateMyAddress = shop.post<NewShipAddress & AddressId>('/smapp/myAddress/updateMyAddress')
/** `detailedAddress` is empty when there is none. */
export const myDefaultAddress = assumed.shop.post<void, ShipAddress>('smapp/myShipAddress/myDefaultAddress')
export const findPageCommentsByTarget = shop.form<ProductReviewQuery, ProductReviews>('common/findPageCommentsByTarget')
export const selectCollectStatusById = shop.post<Target, boolean>('common/common-collect/getCollectStatusById')
