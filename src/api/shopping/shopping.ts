import type { AddressId, NewShipAddress, ShipAddress } from '@/api/account/address'
import { assumedPaths, market, shop, whilePaying } from '@/api/services'
import type { ProductId, ProductTag } from '@/api/shop/product'
import type { Client } from '@/api/shopping/platformOrder'
import type { ReactionTarget } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/**
 * The price of an order. When the buyer uses a red packet (a voucher), this type also contains its name and the amount that it deducts.
 */
export interface QuoteWithRedPacket extends SmOrderQuote {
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
  QuoteWithRedPacket
>('smstore/tsm-order/getSmOrderDiscount')
export interface RecommendedProduct {
  productId: Id
  /** Only set when another shop sells the product for a commission: the id of that shop's offer. Otherwise 0, null or missing. */
  shareId?: Id | null
  /** The type of the shop that offers the product. */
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
  /** The condition for using the red packet, as a text for the user. */
  title: string
  transactionAmount: Amount
  /** The smallest amount of an order that the red packet can be used for. */
  useOrderAmount: Amount
  expirationDate: string
}
/** The kinds of deductions from the price of an order. The backend also sends other values. */
export const DeductionType = { redPacket: 1 } as const
export interface SmOrderQuote {
  /** The amount that has to be paid for the order. */
  orderPrice: number
  discountPriceDifference: number
  /** The deductions from the price. `type` can be one of `DeductionType`. */
  orderDiscountBeans: { name: string; discountText?: string; discount: Amount; type: number }[]
  orderLogisticsFreight?: number | null
  /** The red packets that can be used for this order. */
  redPacketList: OrderRedPacket[]
  /** Whether the red packet in the request can be used for this order. */
  redPacketValid: boolean
}
export interface SmOrderRequest {
  client?: Client
  skuId: Id
  quantity: number
  /**
   * How the order is delivered: 1 by e-mail, 2 to an address, 3 when the buyer meets the seller, 4 by phone. Each way has its own field
   * below.
   */
  deliveryMethod: string[]
  email?: string
  myAddressId?: Id
  buyerDeliveryMethodContact?: string
  phone?: string
  /** The id of the red packet that the buyer uses; 0 or empty for none. */
  redPacketId: Id
  remark: string
  customInviteCode?: string
  /** Only set when another shop sells the product for a commission: the id of that shop's offer. */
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
export interface ProductReviewQuery extends PageQuery, ReactionTarget {
  /** Which reviews are returned: 0 all, 3 the best ones, 2 the good ones, 1 the rest. */
  score?: 0 | 1 | 2 | 3
  /** Only set to load the replies to a review: the id of that review. */
  parentId?: Id
  subsidiaryId?: Id
}
export interface ProductReviews {
  commentList: PageResult<ProductReview>
  commentNum: number
  bestCommentNum: number
  betterCommentNum: number
  commonCommentNum: number
  /** The number of all comments on an article. For reviews of products and apps, the app uses `commentNum` instead. */
  total?: number
}

/** Checks the invitation code that a buyer has entered. Returns the message for the buyer. */
export const checkoutCodeIsValid = shop.postQuery<{ code: string }, { message: string }>(
  'marketingCenter/checkoutCodeIsValid',
)
/**
 * Creates an order. For a package, or for the fee that a user pays to be recommended for a job, the order only needs `skuId`. When the
 * platform refuses the order, `data` contains the reason.
 */
export const productAddSmOrder = shop.post<
  Partial<SmOrderRequest> & Pick<SmOrderRequest, 'skuId'>,
  { orderId: Id; orderNo?: string; goPay: boolean }
>('/smstore/tsm-order/addSmOrder', { changes: ['purchases', 'consultCards', 'money'], ...whilePaying })
export const updateMyAddress = shop.post<NewShipAddress & AddressId>('/smapp/myAddress/updateMyAddress', {
  changes: 'addresses',
})
/** Returns the user's default address for deliveries. `detailedAddress` is empty when he has none. */
export const myDefaultAddress = assumedPaths.shop.post<void, ShipAddress>('smapp/myShipAddress/myDefaultAddress', {
  shows: 'addresses',
})
export const findPageCommentsByTarget = shop.form<ProductReviewQuery, ProductReviews>(
  'common/findPageCommentsByTarget',
  { shows: 'comments' },
)
export const selectCollectStatusById = shop.post<ReactionTarget, boolean>('common/common-collect/getCollectStatusById')
