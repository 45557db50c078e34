import { market, shop } from '@/api/services'
import type { ProductId } from '@/api/shop/product'
import type { SmOrderRequest } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface CardNo {
  cardNo: string
}

/**
 * A category of professionals, such as lawyers. Only recommended categories have a `subTitle`. Their `img` is the name of a file in the
 * folder of the app's pictures.
 */
export interface ConsultCategory {
  id: Id
  title: string
  img: string
  subTitle?: string
}

/** The fields of a professional that the app shows in lists and on minutes cards. */
export interface ProfessionalProfile {
  headImg: string
  position?: string
  storeName: string
  serviceIntroduction?: string
  cardBgImg: string
  categoryImg: string
  categoryTitle: string
  /** The platform recommends this professional. */
  choiceness?: boolean | number
}

/**
 * The times at which a professional can be called: always, or only within his service time. When he can always be called, his service time
 * is only a hint.
 */
export const AnsweringHours = { always: 0, serviceTime: 1 } as const
export type AnsweringHours = (typeof AnsweringHours)[keyof typeof AnsweringHours]

export interface ConsultServiceItem extends ProfessionalProfile, ProductId {
  userId: Id
  userName: string
  /** The id of the SKU under which phone calls to this professional are billed. */
  skuId: Id
  productIsListed: boolean | number
  /** One of `AnsweringHours`. */
  businessStatus: number
  serviceTimeTxt: string
  consultfeePrice: number | string
  /** The unit of the fee, such as a minute. */
  consultfeePricingMethod: string
}
/** A user's consultation service. When `itemVO` is missing, the user offers no consultations. */
export interface ConsultServiceInfo {
  itemVO?: ConsultServiceItem | null
  consultNum: number
  responseRate: string
}

export interface StoreAndServiceStatus {
  consultService: boolean
  hasStore: boolean
  storeId?: Id
}

export interface ConsultServiceQuery extends PageQuery {
  /** The id of the category of professionals; empty for all. */
  cardRelatesId: Id
  /** How the list of professionals is sorted: 0 as the platform decides, 1 by price, 2 by time. */
  orderType: 0 | 1 | 2
  orderBy: 'ASC' | 'DESC'
  keyword?: string
  provinceCode?: string | null
  cityCode?: string | null
  areaCode?: string | null
  minPrice?: string
  maxPrice?: string
  /** Limits the list to professionals who published their service within this number of days. */
  releaseTimeType?: number | null
}

/** The platform's card for phone calls to any professional. It holds money, not minutes. */
export interface PlatformCard extends CardNo, ProductId {
  consultCardId: Id
  /** The remaining money on the platform's card, in yuan. */
  surplusTime: number
}
/** A minutes card: a user has bought minutes for phone calls to one professional. */
export interface ConsultCard extends Partial<ProfessionalProfile>, CardNo, ProductId {
  id: Id
  /** The remaining minutes on the card. */
  surplusTime: number
  /** The minutes that the card held when it was bought. */
  originalTime?: number
  skuId?: Id
  userId?: Id
  /** The name of the professional. In a professional's list of his customers' cards, it is the name of the customer. */
  name?: string
  businessStatus?: number
  serviceTimeTxt?: string
  /** The owner lets other people use this minutes card. */
  share?: boolean
  /** The picture of the card's owner. It is only set when he shares the card with the signed-in user. */
  buyUserHeadImge?: string
  buyUserUserName?: string
}
export interface CustomerCard extends ConsultCard {
  holdUserId: Id
  buyUserId: Id
  /** The amount in yuan that can be refunded for the minutes on this card. */
  rfSurplusTime: number
}
/** A minutes card in the user's list of cards. */
export interface UserMinutesCard extends ConsultCard {
  consultCardId: Id
  holdUserId: Id
  productUserId: Id
  businessCardName: string
  productName: string
  productImage: string
  expireTime: string
  /** False when another user shares this minutes card with the signed-in user. */
  isOwner: boolean
  buyUserName?: string
}

export interface RechargePackage {
  skuId: Id
  price: number | string
  discountDesc?: string
}
/**
 * An order for minutes with one professional, or for money on the platform's card. `redPacketId` is only allowed in an order for the
 * platform's card.
 */
export type ConsultOrder = Pick<SmOrderRequest, 'client' | 'skuId' | 'quantity'> &
  Partial<Pick<SmOrderRequest, 'redPacketId'>>
/** A payment by which a user has added money or minutes to a card for phone calls. What he hasn't used of it can be refunded. */
interface RefundableRecharge {
  id: Id
  orderNo: string
  /** How much of this recharge was used: 1 nothing yet, 2 a part, 3 everything. */
  useStatus: number
  createTime: string
  payPrice: number
  /** The amount in yuan that can be refunded for this recharge. */
  rfSurplusTime: number
  /** The remaining minutes of this recharge; on the platform's card, the remaining yuan. */
  surplusTime: number
}
export interface RefundableMinutesRecharge extends RefundableRecharge {
  skuPrice: number | string
  originalTime: number
  consumeTime: number
}
/** A payment that has added money to the platform's card for phone calls. Money that the platform gave as a present isn't refunded. */
export interface RefundableMoneyRecharge extends RefundableRecharge {
  rechargeMoney: number
  giftAmount: number
  giftAmountSurplus: number
}

/**
 * The kinds of cards for phone calls. The platform's card holds money for phone calls to any professional. A personal card holds minutes
 * for phone calls to one professional.
 */
export const ConsultCardType = { platform: 0, personal: 1 } as const
/**
 * The card that a phone call was paid with, or that a user has bought. `cardType` is one of `ConsultCardType`. `skuPrice` is the price of a
 * minute.
 */
interface CardUse {
  orderNo: string
  cardType: number
  skuPrice: number | string
}
interface CardPurchase extends CardUse {
  orderPrice: number | string
  createTime: string
  originalTimeTxt: string
  surplusTimeTxt: string
}
export interface OwnPurchase extends CardPurchase {
  toUserId: Id
  toUserName: string
}
export interface CustomerPurchase extends CardPurchase {
  name: string
  headImg: string
  payType: string
}
export interface PurchaseBetweenUsers extends CardPurchase {
  userId: Id
  userName: string
  hasBusinessCard: boolean
}

interface ConsultCall extends Omit<CardUse, 'orderNo'> {
  id: Id
  name: string
  headImg: string
  startTime: string
  endTime: string
  talkTimeTxt: string
  /** There is a summary of the conversation. */
  hasServiceSummary: boolean | number
}
/** A phone call to a professional that was paid with a consultation card (咨询卡). `status` is -1 when nobody answered. */
interface PaidCall extends ConsultCall {
  status: number
  consultFeeTxt: string
}
export interface OwnCall extends PaidCall {
  buyName: string
  toUserId: Id
  saleName: string
  surplusTimeTxt: string
}
/** A paid phone call between the user and one other person. `call` is true when the user called, and false when he was called. */
export interface CallBetweenUsers extends PaidCall {
  call: boolean | number
  callTimeTxt: string
  surplusTime: number | string
}
export interface CustomerCall extends ConsultCall {
  orderNo: string
  consultFee: number | string
}

/** The result of a phone call. Any number but 1 means that the phone call was answered. */
export const CallOutcome = { missed: 1 } as const
export interface CallLogEntry {
  userId: Id
  userName: string
  headImg: string
  /** One of `CallType`. */
  type: number
  /** One of `CallOutcome`. */
  subStatus: number
  call: boolean | number
  callTimeTxt: string
  /** This person offers consultations, so the user can buy minutes for phone calls to him. */
  holdUser: boolean | number
}
/** The other person of a phone call. `productId` and the fields about the service are only set when this person offers consultations. */
export interface CallPeerInfo extends Partial<ProfessionalProfile>, Partial<ProductId> {
  userName: string
  headImg: string
  hasBusinessCard: boolean
  lastTimeTxt: string
}

export interface CustomerQuery extends PageQuery {
  orderBy: 'DESC'
  orderType: 1
}
/** The kinds of a professional's customers. A `cardHolder` has a card for phone calls, and `cardType` says which kind of card. */
export const CustomerType = { cardHolder: 0 } as const
export interface ConsultCustomerRow {
  /** The id of the customer's minutes card. */
  id: Id
  holdUserId: Id
  name: string
  headImg: string
  /** `CustomerType.cardHolder` when the customer has a consultation card (咨询卡). */
  type: number
  cardType: number
  surplusTime: number
  originalTime: number
  /**
   * The time that is left on the customer's personal card. For a customer without such a card, it is the length of his last phone call.
   */
  surplusTimeVO: { hours: number; minute: number; second: number }
  updateTime: string
}

export interface CardShareSettings extends CardNo {
  buyUserId: Id
  uuid: string
  /** The time when the user shares the card, in ms. */
  checkCode: number
  /** The part of the minutes card that other people can use: 0 everything, 1 at most `customTime` minutes. */
  consumeType: number
  customTime: number
  /** The number of days until the link to the shared card expires; 0 for never. */
  expireDays: number
}
/** A person with whom a minutes card is shared. `lastTimeTxt` says when this person last used the card. */
export interface CardShareRecipient {
  userId: Id
  headImg: string
  userName: string
  lastTimeTxt: string
}
export interface SharedConsultCard extends ProfessionalProfile {
  buyHeadImg: string
  buyUserName: string
  userId: Id
  userName: string
  surplusTime: number
}

export interface ServiceDayGroup {
  /** The weekdays on which the professional takes phone calls: 1 is Monday, 7 Sunday. */
  dayOfWeeks: number[]
  /** The times at which the professional takes phone calls, in the form "HH:mm". A whole day is 00:00 to 23:59. */
  businessHours: { openTime: string; closeTime: string }[]
  timeStr?: string
}
export interface ConsultServiceForm {
  detailedDescription: string
  categoryId: Id
  categoryName: string
  executorId: Id
  userName: string
  /** The price of the consultation in yuan per minute. */
  price: number | string
  businessStatus: AnsweringHours
  businessDays: ServiceDayGroup[]
  publishAddress: string
  publishLongitude: number | string
  publishLatitude: number | string
  publishProvince?: string
  publishCity?: string
  publishDistrict?: string
}

export const consultCategory = shop.get<void | object, ConsultCategory[]>('yxorder/tsm-consult-card/consultCategory')
export const consultCategoryMore = shop.get<
  void,
  {
    dataList: ConsultCategory[]
    classifyVOList: { classifyTitle: string; dataList: ConsultCategory[] }[]
  }
>('yxorder/tsm-consult-card/consultCategoryMore')
export const consultHomeCategory = shop.get<
  void,
  {
    categoryVOs: ConsultCategory[]
    recommendCategoryVOs: ConsultCategory[]
  }
>('yxorder/tsm-consult-card/consultHomeCategory')
export const pageConsultService = shop.post<ConsultServiceQuery, PageResult<ConsultServiceItem>>(
  'yxorder/tsm-consult-card/pageConsultService',
)
export const queryStoreAndConsultService = shop.form<void, StoreAndServiceStatus>(
  'smstore/tsm-store/queryStoreAndConsultService',
  { shows: 'products' },
)

export const getMyPlatformCard = shop.post<void, PlatformCard>('yxorder/tsm-consult-card/getMyPlatformCard', {
  shows: 'consultCards',
})
export const myBuyConsultCardPersonal = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/myBuyConsultCardPersonal',
  { shows: 'consultCards' },
)
export const ShareToMeconsultCardList = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/ShareToMeconsultCardList',
  { shows: 'consultCards' },
)
export const myConsultCardPersonal = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/myConsultCardPersonal',
  { shows: 'consultCards' },
)

export const consultancySkus = market.postQuery<ProductId, RechargePackage[]>('consultancy/skus')
export const rechargeDetail = shop.form<CardNo, { records: RefundableMinutesRecharge[]; total: number } | null>(
  'yxorder/tsm-consult-card-recharge/rechargeDetail',
  { shows: 'consultCards' },
)
export const getPlatformCardRetBalance = shop.form<CardNo, RefundableMoneyRecharge[]>(
  'yxorder/tsm-consult-card-recharge/getPlatformCardRetBalance',
  { shows: 'consultCards' },
)
/** Refunds what is left on a card to its owner, `userId`: the minutes or, on the platform's card, the money. */
export const retBalance = shop.form<{ userId: Id; cardId: Id }>('yxorder/tsm-consult-card/retBalance', {
  changes: 'consultCards',
})
/** Refunds the minutes cards of all customers of the user. */
export const batchRetBalance = shop.form('yxorder/tsm-consult-card/batchRetBalance', { changes: 'consultCards' })
export const myTotalRefund = shop.form<void, number | string>('yxorder/tsm-consult-card/myTotalRefund', {
  shows: 'consultCards',
})
export const myRefundConsultCustomer = shop.post<CustomerQuery, PageResult<CustomerCard>>(
  'yxorder/tsm-consult-card/myRefundConsultCustomer',
  { shows: 'consultCards' },
)

export const myConsultBuyRecord = shop.post<PageQuery, PageResult<OwnPurchase>>(
  'yxorder/tsm-consult-card/myConsultBuyRecord',
  { shows: 'consultCards' },
)
export const myConsultCallRecord = shop.post<PageQuery, PageResult<OwnCall>>(
  'yxorder/tsm-consult-card/myConsultCallRecord',
  { shows: 'calls' },
)
export const myConsultCustomer = shop.post<CustomerQuery, PageResult<ConsultCustomerRow>>(
  'yxorder/tsm-consult-card/myConsultCustomer',
  { shows: 'consultCards' },
)
export const myConsultCustomerBuyRecord = shop.post<PageQuery, PageResult<CustomerPurchase>>(
  'yxorder/tsm-consult-card/myConsultCustomerBuyRecord',
  { shows: 'consultCards' },
)
/** Returns the phone calls of the user's customers. With an empty `userId`, these are the phone calls of all customers. */
export const myConsultCustomerCallRecord = shop.post<PageQuery & { userId: Id }, PageResult<CustomerCall>>(
  'yxorder/tsm-consult-card/myConsultCustomerCallRecord',
  { shows: 'calls' },
)
export const consultCardIncome = shop.get<void, { amount: number | string }>(
  'yxorder/tsm-consult-card/consultCardIncome',
)

/** Returns the user's phone calls, grouped by person. `type`: 0 all, 1 missed ones. */
export const callRecordList = shop.post<PageQuery & { type: 0 | 1 }, PageResult<CallLogEntry>>(
  'yxorder/tsm-consult-card/callRecordList',
  { shows: 'calls' },
)
export const callUserDetailInfo = shop.post<{ userId: Id }, CallPeerInfo>(
  'yxorder/tsm-consult-card/callUserDetailInfo',
  { shows: 'consultCards' },
)
/** Returns the phone calls between the user and one person. `type`: 0 all, 1 incoming, 2 outgoing. */
export const callRecordDetailList = shop.post<
  PageQuery & { type: 0 | 1 | 2; userId: Id },
  PageResult<CallBetweenUsers>
>('yxorder/tsm-consult-card/callRecordDetailList', { shows: 'calls' })
export const consultBuyRecordList = shop.post<PageQuery & { userId: Id }, PageResult<PurchaseBetweenUsers>>(
  'yxorder/tsm-consult-card/consultBuyRecordList',
  { shows: 'consultCards' },
)

/**
 * Returns a key for sharing a minutes card. The link to the shared card contains this key. When a user opens the link, `shareToFriend`
 * gives him the card.
 */
export const setShareParam = shop.post<CardShareSettings, string>('yxorder/tsm-consult-card/setShareParam')
export const shareToFriend = shop.form<{ key: string }>('yxorder/tsm-consult-card/shareToFriend', {
  changes: 'consultCards',
})
export const consultCardShareInfo = shop.get<{ id: Id }, SharedConsultCard>(
  'yxorder/tsm-consult-card/consultCardShareInfo/{id}',
  { shows: 'consultCards' },
)
/** Returns the cover picture for the link to a shared card with prepaid minutes for phone calls. */
export const shareConsultCard = shop.form<CardNo, string>('yxorder/tsm-consult-card/shareConsultCard')
/**
 * Returns a poster with which the user shares a card with prepaid minutes for phone calls. The QR code on the poster contains
 * `qrCodeParam`.
 */
export const shareConsultPlacard = shop.post<CardNo & { qrCodeParam: string }, string>(
  'yxorder/tsm-consult-card/shareConsultPlacard',
)
/** Switches the sharing of a minutes card on or off. Switching it off takes the card from everybody with whom it was shared. */
export const consultCardShareSwitch = shop.post<CardNo & { shareSwitch: boolean }>(
  'yxorder/tsm-consult-card/consultCardShareSwitch',
  { changes: 'consultCards' },
)
export const consultCardShareList = shop.post<PageQuery & CardNo, PageResult<CardShareRecipient>>(
  'yxorder/tsm-consult-card/consultCardShareList',
  { shows: 'consultCards' },
)
export const consultCardShareCancel = shop.post<CardNo & { userId: Id }>(
  'yxorder/tsm-consult-card/consultCardShareCancel',
  { changes: 'consultCards' },
)

export const consultancyAdd = market.post<ConsultServiceForm>('consultancy/add', { changes: 'products' })
export const consultancyEdit = market.form<ProductId, ConsultServiceForm & ProductId>('consultancy/edit')
export const consultancyUpdate = market.post<ConsultServiceForm & ProductId>('consultancy/update', {
  changes: 'products',
})
export const consultancyOnSale = market.form<ProductId>('consultancy/onSale', { changes: 'products' })
export const consultancyOffSale = market.form<ProductId>('consultancy/offSale', { changes: 'products' })
