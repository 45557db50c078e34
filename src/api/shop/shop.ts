import type { ShopOrderQuery } from '@/api/jobs'
import type { Order, OrderDetail, OrderId } from '@/api/orders/order'
import { assumedPaths, shop, whilePaying } from '@/api/services'
import type { PackProduct } from '@/api/shopping/platformOrder'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The edition of a shop. 3 and 4 are editions for companies. 4 is the highest. */
export type StoreVersion = 1 | 2 | 3 | 4

/**
 * The state of a user's shop. `changing`: the shop is open, but its edition is being changed. In the states 6 and 22, the shop is open,
 * too.
 */
export const StoreStatus = { none: -1, opening: 0, open: 1, changing: 4, closed: 23 } as const
/** The state of an application for a shop. Any other number means that the user still has to pay. */
export const ShopApplicationStatus = { filed: 1, paymentReported: 2 } as const
/** The states on the page about an application for a shop: the platform checks the application, or the user hasn't paid yet. */
export const ShopOpeningStatus = { inReview: 1, unpaid: 2 } as const
export type ShopOpeningStatus = (typeof ShopOpeningStatus)[keyof typeof ShopOpeningStatus]
/** The first step of a buyer who wants his money back: he asks for a refund, or he talks to the seller. */
export const DisputeMechanism = { refund: 0, negotiation: 1 } as const
export type DisputeMechanism = (typeof DisputeMechanism)[keyof typeof DisputeMechanism]

export interface MyStoreInfo {
  storeId: Id
  name: string
  img: string
  /** The user's role in the shop: 1 for the owner, 0 for a member. */
  shopkeeper: 0 | 1
  /** One of `StoreStatus`. */
  storeStatus: number
  /** One of `ShopApplicationStatus`. */
  subStatus: number
  /** The id of the order for opening the shop, as long as the user hasn't paid it. */
  orderId?: Id
  storeVersion: StoreVersion
  myBusinessCard?: { name: string; position: string }
}

interface StoreSettings {
  name: string
  disputeType: DisputeMechanism
}
export interface StoreInfo extends StoreSettings {
  img: string
  /** The ids of the shop's industries. */
  categories: Id[]
  storeVersion: StoreVersion
  storeVersionName: string
  /** The day when the shop's edition expires; empty when it never does. */
  endTime: string
  /** The number of unused cards for new member accounts. Each new member uses up one card. */
  teamAccountNum: number
}
export interface StoreSettingsForm extends StoreSettings {
  categoryIds: Id[]
  headImg: string
}

/** The certification of the user (one of `AuthenticationStatus`) and of his company (one of `EnterpriseStatus`). */
export interface MerchantCertification {
  authenticationStatus: number
  enterpriseAuthenticationStatus: number
}

export interface StoreAccount {
  userId: Id
  nickName: string
  realName?: string
  mobile: string
  headImg: string
  positionName?: string
  groupName?: string
  orderNum: number
  /** Whether the member owns the shop: 1 for the owner. */
  shopkeeper: 0 | 1
  /** The state of the member's account. 23 means that the account is frozen. */
  status: number
  /** The day when the member's account expires. */
  endTime?: string
  /** Whether the member already sells the product with the `productId` of the request. */
  select?: boolean
}
export interface StoreAccountQuery extends PageQuery {
  accountStatus: 0
  /** The name or the mobile number to search for. */
  name: string
  /** The id of a user who is left out of the list. */
  neUserId: Id
  orderBy?: 'ASC' | 'DESC'
  /** The order of the members: 0 the default order, 1 by position, 2 by the number of orders. */
  orderType?: 0 | 1 | 2
}
/** The form for adding a member to the shop. An id is -1 when nothing was selected. */
export interface NewStoreAccount {
  userId: Id
  userName: string
  email: string
  positionId: Id
  positionName: string
  storeGroupId: Id
}

/** The number of member accounts, AI assistants and showrooms that the shop can add with this edition. */
interface EditionBenefits {
  versionAccountNum: number
  versionAiAssistantNum: number
  versionUniverseNum: number
}
export interface StoreEditionOffer extends EditionBenefits {
  /** The id of the package that the shop's owner buys to get this edition. */
  id: Id
  name: string
  /** The price that the shop's owner pays for this edition, in yuan per year. A free edition costs 0. */
  price: number
  bgImg: string
  storeVersion: StoreVersion
}
export interface StoreEditionInfo extends EditionBenefits {
  storeVersion: StoreVersion
  storeVersionName: string
  /** The day when the shop's edition expires; empty when it never does. */
  endTime: string
  headImg: string
  bgImg: string
  /** Whether the owner can renew the shop's edition now, by buying the package `id`. */
  upper: boolean
  id: Id
  price: number
  /** How many products the shop can have with its edition. 0 or missing means that there is no limit. */
  versionProductNum?: number
  /**
   * The other editions that the shop can buy. The index in the list decides the edition: 1 is the better edition for a person, 2 and 3 are
   * the editions for companies.
   */
  upperRenewList: StoreEditionOffer[]
  storeAccountVOs: StoreAccount[]
}
export interface StoreUpgradeRequest {
  client: 'XCX_VX'
  productSpecificationId: Id
  delUserIds: Id[]
  idleAccountNum: number
  /** Whether the user pays for the new edition of his shop by bank transfer. */
  publicTransfer: boolean
}

/** The details of an order, as the seller sees them. */
export interface StoreOrderDetail extends OrderDetail {
  storeId: Id
  buyUserName: string
  buyUserHeadImg: string
  originalPrice: number
  fullDiscountTotal?: number
  couponCodeDiscountTotal?: number
  vipDiscountTotal?: number
  orderLogisticsFreight?: number
  platformCommissionAmount?: number
  payTypeText?: string
  payOrderNo?: string
  payedTime?: string
  deliveryTime?: string
  agentdeliveryTime?: string
  /**
   * The id of the user whose shop has sold the product for another shop (带货). When it is set, the app doesn't show the buyer's contact and
   * remarks.
   */
  agentUserId?: Id
}

export const queryStoreInfo = shop.form<void, StoreInfo>('smstore/tsm-store/queryStoreInfo', {
  shows: ['members', 'shop'],
})
export const modifyStoreInfo = assumedPaths.shop.post<StoreSettingsForm>('smstore/tsm-store/modifyStoreInfo', {
  changes: 'shop',
})
export const myMerchantEnterprise = assumedPaths.shop.post<void, MerchantCertification>(
  'smstore/tsm-store/myMerchantEnterprise',
  { shows: 'certification' },
)
/** Returns which parts of the user's card are visible. */
export const getCardConfigData = assumedPaths.shop.post<void, { code: string; value: string }[]>(
  'smstore/tsm-store/getCardConfigData',
)
export const addStoreCard = assumedPaths.shop.post<{ itemKey: string; itemValue: string; typeCode: 'card' }[]>(
  'smstore/tsm-store/addStoreCard',
)
export const storeUpperRenewInfoV2 = shop.form<void, StoreEditionInfo>('smstore/tsm-store/storeUpperRenewInfoV2', {
  shows: 'shop',
})
export const storeUpperRenewInfo = shop.form<object, unknown>('smstore/tsm-store/storeUpperRenewInfo')
/**
 * Creates an order for extending the shop's edition or for changing to another one. Code 6000: the shop already has such an order that
 * isn't paid yet. The platform then returns the id of this order.
 */
export const storeUpperRenew = shop.post<StoreUpgradeRequest, { orderId: Id; storeId: Id; goPay: boolean }>(
  'smstore/tsm-store/storeUpperRenew',
  { changes: ['shop', 'purchases'], ...whilePaying },
)
/** Tells the platform that the user has paid by bank transfer. */
export const storeTransferred = shop.form<{ storeId: Id }>('smstore/tsm-store/storeTransferred', {
  changes: ['purchases', 'shop'],
})

export const pageStoreAccountV2 = assumedPaths.shop.post<StoreAccountQuery, PageResult<StoreAccount>>(
  'smstore/tsm-store-account/pageStoreAccountV2',
  { shows: 'members' },
)
/**
 * Checks whether a user can be added to the shop. `account` is his mobile number. With code 200 or 1005, the user can be added. With any
 * other code, `data` is the reason why he can't.
 */
export const checkAccount = assumedPaths.shop.post<{ account: string }, { userId: Id; userName: string }>(
  'smstore/tsm-store-account/checkAccount',
  { shows: 'members' },
)
export const addStoreAccountV2 = assumedPaths.shop.post<NewStoreAccount>(
  'smstore/tsm-store-account/addStoreAccountV2',
  { changes: ['members', 'departments'] },
)
/** Buys cards for new member accounts: each new member of the shop uses up one card. Returns the id of the order. */
export const buyStoreAccount = assumedPaths.shop.post<{ client: 'XCX_VX'; customInviteCode: ''; quantity: number }, Id>(
  'smstore/tsm-store-account/buyStoreAccount',
  { changes: 'purchases', ...whilePaying },
)
/** Returns whether the user can leave the shop. When `uncompleted` is true, he can't leave yet, and `remark` is the reason. */
export const storeAccountLogOutCheck = shop.post<void, { uncompleted: boolean; remark: string }>(
  'smstore/tsm-store-account/storeAccountLogOutCheck',
)
/** Removes the signed-in user from the shop. */
export const storeAccountLogOut = shop.post('smstore/tsm-store-account/storeAccountLogOut')
export const storeAccountManage = shop.post<object, unknown>('smstore/tsm-store-account/storeAccountManage')
export const storeAccountManageCheck = shop.post<object, unknown>('smstore/tsm-store-account/storeAccountManageCheck')
export const querySmAiAssistantProduct = shop.get<void, PackProduct[]>('tsm-product/querySmAiAssistantProduct')
/** Returns the orders that one member is responsible for. */
export const pageOrderListByUserId = assumedPaths.shop.post<
  ShopOrderQuery & { userId: Id; storeId: Id },
  PageResult<Order>
>('smstore/tsm-order/pageOrderListByUserId', { shows: 'shopOrders' })
export const shopOrderDetail = shop.form<OrderId, StoreOrderDetail>('smstore/tsm-order/orderDetail', {
  shows: 'shopOrders',
})
export const orderDetailByOrderNo = assumedPaths.shop.form<{ orderNo: string }, StoreOrderDetail>(
  'smstore/tsm-order/orderDetailByOrderNo',
  { shows: 'shopOrders' },
)
export const storeModOrderDeliveryMethod = shop.post<OrderId & { buyerDeliveryMethodContact: string }>(
  '/smstore/tsm-order/modOrderDeliveryMethod',
  { changes: 'shopOrders' },
)
/**
 * The groups of unfinished orders: orders that await payment, orders that await delivery, orders with a refund, and orders with a dispute.
 */
export const UnfinishedOrderGroup = { payment: 1, delivery: 2, refund: 3, dispute: 4 } as const
/**
 * Returns how many unfinished orders a shop has in each group. `orderType` is the group, one of `UnfinishedOrderGroup`. With a user id,
 * only the orders of this member are counted.
 */
export const getOrderCountByStatus = shop.get<void | { userId: Id }, { orderType: number; orderCount: number }[]>(
  'smstore/tsm-order/getOrderCountByStatus',
  { shows: 'shopOrders' },
)

export { addCollect, addShareLog, smAddOrCancel as userAttentionAdd } from '@/api/works/works'
