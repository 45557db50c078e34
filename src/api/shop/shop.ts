import type { ShopOrderQuery } from '@/api/jobs'
import type { Order, OrderDetail, OrderId } from '@/api/orders/order'
import { assumed, shop } from '@/api/services'
import type { PackProduct } from '@/api/shopping/platformOrder'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** 3 and 4 are the editions for companies; 4 is the highest. */
export type StoreVersion = 1 | 2 | 3 | 4

/** How a user's shop is doing. While its edition is `changing` it is in service, as with 6 and 22. */
export const StoreStatus = { none: -1, opening: 0, open: 1, changing: 4, closed: 23 } as const
/** Of an application in progress; any other than these awaits payment. */
export const ApplicationStatus = { filed: 1, paymentReported: 2 } as const
/** What the page about an application shows: that it is under review, or that it is not paid. */
export const OpeningStatus = { inReview: 1, unpaid: 2 } as const
export type OpeningStatus = (typeof OpeningStatus)[keyof typeof OpeningStatus]
/** What happens first when a buyer wants his money back. */
export const DisputeMechanism = { refund: 0, negotiation: 1 } as const
export type DisputeMechanism = (typeof DisputeMechanism)[keyof typeof DisputeMechanism]

export interface MyStoreInfo {
  storeId: Id
  name: string
  img: string
  /** 1 the owner, 0 a member account. */
  shopkeeper: 0 | 1
  /** One of `StoreStatus`. */
  storeStatus: number
  /** One of `ApplicationStatus`. */
  subStatus: number
  /** The order that still awaits payment. */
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
  /** Ids of industry categories. */
  categories: Id[]
  storeVersion: StoreVersion
  storeVersionName: string
  /** Empty when the edition does not expire. */
  endTime: string
  /** Team account cards not yet used. */
  teamAccountNum: number
}
export interface StoreSettingsForm extends StoreSettings {
  categoryIds: Id[]
  headImg: string
}

/** Of the person an `AuthenticationStatus`, of the company an `EnterpriseStatus`. */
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
  /** 1 the owner. */
  shopkeeper: 0 | 1
  /** 23 frozen. */
  status: number
  /** When the account's card expires. */
  endTime?: string
  /** Already shares the product that was asked about. */
  select?: boolean
}
export interface StoreAccountQuery extends PageQuery {
  accountStatus: 0
  /** A name or a mobile number. */
  name: string
  /** Left out of the answer. */
  neUserId: Id
  orderBy?: 'ASC' | 'DESC'
  /** 0 by everything, 1 by position, 2 by orders. */
  orderType?: 0 | 1 | 2
}
/** The ids are -1 where none was chosen. */
export interface NewStoreAccount {
  userId: Id
  userName: string
  email: string
  positionId: Id
  positionName: string
  storeGroupId: Id
}

/** What an edition can still use. */
interface EditionBenefits {
  versionAccountNum: number
  versionAiAssistantNum: number
  versionUniverseNum: number
}
export interface StoreEditionOffer extends EditionBenefits {
  /** The product specification to buy. */
  id: Id
  name: string
  /** Yuan a year; 0 is free. */
  price: number
  bgImg: string
  storeVersion: StoreVersion
}
export interface StoreEditionInfo extends EditionBenefits {
  storeVersion: StoreVersion
  storeVersionName: string
  /** Empty when the edition does not expire. */
  endTime: string
  headImg: string
  bgImg: string
  /** The edition can be renewed now, by buying `id`. */
  upper: boolean
  id: Id
  price: number
  /** 0 or none: no limit. */
  versionProductNum?: number
  /** By position: 1 the personal upgrade, 2 and 3 the editions for companies. */
  upperRenewList: StoreEditionOffer[]
  storeAccountVOs: StoreAccount[]
}
export interface StoreUpgradeRequest {
  client: 'XCX_VX'
  productSpecificationId: Id
  delUserIds: Id[]
  idleAccountNum: number
  /** Paid by bank transfer. */
  publicTransfer: boolean
}

/** An order as its seller sees it in detail. */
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
  /** Somebody carried the product: contact and remarks are not the seller's to see. */
  agentUserId?: Id
}

export const queryStoreInfo = shop.form<void, StoreInfo>('smstore/tsm-store/queryStoreInfo')
export const modifyStoreInfo = assumed.shop.post<StoreSettingsForm>('smstore/tsm-store/modifyStoreInfo')
export const myMerchantEnterprise = assumed.shop.post<void, MerchantCertification>(
  'smstore/tsm-store/myMerchantEnterprise',
)
/** The switches of what the user's card shows. */
export const getCardConfigData = assumed.shop.post<void, { code: string; value: string }[]>(
  'smstore/tsm-store/getCardConfigData',
)
export const addStoreCard = assumed.shop.post<{ itemKey: string; itemValue: string; typeCode: 'card' }[]>(
  'smstore/tsm-store/addStoreCard',
)
export const storeUpperRenewInfoV2 = shop.form<void, StoreEditionInfo>('smstore/tsm-store/storeUpperRenewInfoV2')
export const storeUpperRenewInfo = shop.form<object, unknown>('smstore/tsm-store/storeUpperRenewInfo')
/** Code 6000: an earlier order, the one answered, is still open. Callers show the message of a refusal. */
export const storeUpperRenew = shop.post<StoreUpgradeRequest, { orderId: Id; storeId: Id; goPay: boolean }>(
  'smstore/tsm-store/storeUpperRenew',
)
/** Reports a payment by bank transfer. */
export const storeTransferred = shop.form<{ storeId: Id }>('smstore/tsm-store/storeTransferred')

export const pageStoreAccountV2 = assumed.shop.post<StoreAccountQuery, PageResult<StoreAccount>>(
  'smstore/tsm-store-account/pageStoreAccountV2',
)
/** `account` is a mobile number. It may be added with code 200 or 1005; else `data` has the reason. */
export const checkAccount = assumed.shop.post<{ account: string }, { userId: Id; userName: string }>(
  'smstore/tsm-store-account/checkAccount',
)
export const addStoreAccountV2 = assumed.shop.post<NewStoreAccount>('smstore/tsm-store-account/addStoreAccountV2')
/** Orders team account cards; answers the order's id. */
export const buyStoreAccount = assumed.shop.post<{ client: 'XCX_VX'; customInviteCode: ''; quantity: number }, Id>(
  'smstore/tsm-store-account/buyStoreAccount',
)
/** `remark` says why the user cannot leave while something is `uncompleted`. */
export const storeAccountLogOutCheck = shop.post<void, { uncompleted: boolean; remark: string }>(
  'smstore/tsm-store-account/storeAccountLogOutCheck',
)
/** The user leaves the shop. */
export const storeAccountLogOut = shop.post('smstore/tsm-store-account/storeAccountLogOut')
export const storeAccountManage = shop.post<object, unknown>('smstore/tsm-store-account/storeAccountManage')
export const storeAccountManageCheck = shop.post<object, unknown>('smstore/tsm-store-account/storeAccountManageCheck')
export const querySmAiAssistantProduct = shop.get<void, PackProduct[]>('tsm-product/querySmAiAssistantProduct')
/** The orders of one member. */
export const pageOrderListByUserId = assumed.shop.post<ShopOrderQuery & { userId: Id; storeId: Id }, PageResult<Order>>(
  'smstore/tsm-order/pageOrderListByUserId',
)
export const shopOrderDetail = shop.form<OrderId, StoreOrderDetail>('smstore/tsm-order/orderDetail')
export const orderDetailByOrderNo = assumed.shop.form<{ orderNo: string }, StoreOrderDetail>(
  'smstore/tsm-order/orderDetailByOrderNo',
)
export const storeModOrderDeliveryMethod = shop.post<OrderId & { buyerDeliveryMethodContact: string }>(
  '/smstore/tsm-order/modOrderDeliveryMethod',
)
/** What the orders that wait for a shop are counted by. */
export const WaitingFor = { payment: 1, delivery: 2, refund: 3, dispute: 4 } as const
/** `orderType` is a `WaitingFor`. Without a user all orders of the shop. */
export const getOrderCountByStatus = shop.get<void | { userId: Id }, { orderType: number; orderCount: number }[]>(
  'smstore/tsm-order/getOrderCountByStatus',
)

export { addCollect, addShareLog, smAddOrCancel as userAttentionAdd } from '@/api/works/works'
