import { market, shop } from '@/api/services'
import type { ProductId } from '@/api/shop/product'
import type { SmOrderRequest } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface CardNo {
  cardNo: string
}

/** `subTitle` only among the recommended ones, where `img` is a file name in the folder of the app's pictures. */
export interface ConsultCategory {
  id: Id
  title: string
  img: string
  subTitle?: string
}

/** A professional as cards and lists show him. */
export interface ConsultFace {
  headImg: string
  position?: string
  storeName: string
  serviceIntroduction?: string
  cardBgImg: string
  categoryImg: string
  categoryTitle: string
  /** A featured professional. */
  choiceness?: boolean | number
}

/** When a professional takes calls: the service time can be a hint only, or a rule. */
export const AnsweringHours = { always: 0, serviceTime: 1 } as const
export type AnsweringHours = (typeof AnsweringHours)[keyof typeof AnsweringHours]

export interface ConsultServiceItem extends ConsultFace, ProductId {
  userId: Id
  userName: string
  /** Calls are billed under it. */
  skuId: Id
  productIsListed: boolean | number
  /** One of `AnsweringHours`. */
  businessStatus: number
  serviceTimeTxt: string
  consultfeePrice: number | string
  /** The unit of the fee. */
  consultfeePricingMethod: string
}
/** Without `itemVO` the user offers no consultations. */
export interface ConsultServiceInfo {
  itemVO?: ConsultServiceItem | null
  consultNum: number
  responseRate: string
}

export interface StoreAndService {
  consultService: boolean
  hasStore: boolean
  storeId?: Id
}

export interface ConsultServiceQuery extends PageQuery {
  /** A category; empty for all. */
  cardRelatesId: Id
  /** 0 by everything, 1 by price, 2 by time. */
  orderType: 0 | 1 | 2
  orderBy: 'ASC' | 'DESC'
  keyword?: string
  provinceCode?: string | null
  cityCode?: string | null
  areaCode?: string | null
  minPrice?: string
  maxPrice?: string
  /** Published within so many days. */
  releaseTimeType?: number | null
}

/** Holds money for calls to any professional. */
export interface PlatformCard extends CardNo, ProductId {
  consultCardId: Id
  /** Yuan. */
  surplusTime: number
}
/** Holds minutes with one professional. */
export interface ConsultCard extends Partial<ConsultFace>, CardNo, ProductId {
  id: Id
  /** Minutes left. */
  surplusTime: number
  /** Minutes bought. */
  originalTime?: number
  skuId?: Id
  userId?: Id
  /** The professional; on a customer's card the customer. */
  name?: string
  businessStatus?: number
  serviceTimeTxt?: string
  /** The owner lets others use it. */
  share?: boolean
  /** The owner of a card shared with the user. */
  buyUserHeadImge?: string
  buyUserUserName?: string
}
export interface CustomerCard extends ConsultCard {
  holdUserId: Id
  buyUserId: Id
  /** Yuan that can be paid back. */
  rfSurplusTime: number
}
/** A card as the card bag shows it. */
export interface HeldCard extends ConsultCard {
  consultCardId: Id
  holdUserId: Id
  productUserId: Id
  businessCardName: string
  productName: string
  productImage: string
  expireTime: string
  /** False: a friend shares the card. */
  isOwner: boolean
  buyUserName?: string
}

export interface RechargePackage {
  skuId: Id
  price: number | string
  discountDesc?: string
}
/** The red packet only with a recharge of the platform card. */
export type ConsultOrder = Pick<SmOrderRequest, 'client' | 'skuId' | 'quantity'> &
  Partial<Pick<SmOrderRequest, 'redPacketId'>>
/** A recharge with what is left of it. */
interface RefundPart {
  id: Id
  orderNo: string
  /** 1 untouched, 2 partly used, 3 used up. */
  useStatus: number
  createTime: string
  payPrice: number
  /** Yuan that can be paid back. */
  rfSurplusTime: number
  /** Minutes, on the platform card yuan. */
  surplusTime: number
}
export interface CardRefundPart extends RefundPart {
  skuPrice: number | string
  originalTime: number
  consumeTime: number
}
/** Gift money is never paid back. */
export interface PlatformRefundPart extends RefundPart {
  rechargeMoney: number
  giftAmount: number
  giftAmountSurplus: number
}

/** The platform's card holds money for any professional, a personal one minutes with one of them. */
export const CardType = { platform: 0, personal: 1 } as const
/** `cardType` is a `CardType`; `skuPrice` counts per minute. */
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
export interface PeerPurchase extends CardPurchase {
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
  /** There is a summary of the transcript. */
  hasServiceSummary: boolean | number
}
/** `status` -1: nobody answered. */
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
/** `call`: the user rang, not the other. */
export interface PeerCall extends PaidCall {
  call: boolean | number
  callTimeTxt: string
  surplusTime: number | string
}
export interface CustomerCall extends ConsultCall {
  orderNo: string
  consultFee: number | string
}

/** How a call ended; all else is a call that was answered. */
export const CallOutcome = { missed: 1 } as const
export interface CallLogEntry {
  userId: Id
  userName: string
  headImg: string
  /** One of `CallType`. */
  type: number
  /** See `CallOutcome`. */
  subStatus: number
  call: boolean | number
  callTimeTxt: string
  /** The user holds a card with the other party. */
  holdUser: boolean | number
}
/** The face is there when the user offers consultations, as `productId` tells. */
export interface CallPeerInfo extends Partial<ConsultFace>, Partial<ProductId> {
  userName: string
  headImg: string
  hasBusinessCard: boolean
  lastTimeTxt: string
}

export interface CustomerQuery extends PageQuery {
  orderBy: 'DESC'
  orderType: 1
}
/** Only together with `CardType.personal` does a holder have an exclusive card. */
export const CustomerType = { cardHolder: 0 } as const
export interface ConsultCustomerRow {
  /** The customer's card. */
  id: Id
  holdUserId: Id
  name: string
  headImg: string
  /** See `CustomerType`. */
  type: number
  cardType: number
  surplusTime: number
  originalTime: number
  /** Time left on the exclusive card, else the length of the last call. */
  surplusTimeVO: { hours: number; minute: number; second: number }
  updateTime: string
}

export interface CardShare extends CardNo {
  buyUserId: Id
  uuid: string
  /** The present time in ms. */
  checkCode: number
  /** 0 lets them use up the card, 1 at most `customTime` minutes. */
  consumeType: number
  customTime: number
  /** 0 for ever. */
  expireDays: number
}
/** `lastTimeTxt`: when he used the card last. */
export interface CardSharer {
  userId: Id
  headImg: string
  userName: string
  lastTimeTxt: string
}
export interface SharedCardInfo extends ConsultFace {
  buyHeadImg: string
  buyUserName: string
  userId: Id
  userName: string
  surplusTime: number
}

export interface ServiceDayGroup {
  /** 1 is Monday. */
  dayOfWeeks: number[]
  /** "HH:mm"; the whole day is 00:00 to 23:59. */
  businessHours: { openTime: string; closeTime: string }[]
  timeStr?: string
}
export interface ConsultServiceForm {
  detailedDescription: string
  categoryId: Id
  categoryName: string
  executorId: Id
  userName: string
  /** Yuan per minute. */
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
export const queryStoreAndConsultService = shop.form<void, StoreAndService>(
  'smstore/tsm-store/queryStoreAndConsultService',
)

export const getMyPlatformCard = shop.post<void, PlatformCard>('yxorder/tsm-consult-card/getMyPlatformCard')
export const myBuyConsultCardPersonal = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/myBuyConsultCardPersonal',
)
export const ShareToMeconsultCardList = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/ShareToMeconsultCardList',
)
export const myConsultCardPersonal = shop.post<PageQuery, PageResult<ConsultCard>>(
  'yxorder/tsm-consult-card/myConsultCardPersonal',
)

export const consultancySkus = market.postQuery<ProductId, RechargePackage[]>('consultancy/skus')
export const rechargeDetail = shop.form<CardNo, { records: CardRefundPart[]; total: number } | null>(
  'yxorder/tsm-consult-card-recharge/rechargeDetail',
)
export const getPlatformCardRetBalance = shop.form<CardNo, PlatformRefundPart[]>(
  'yxorder/tsm-consult-card-recharge/getPlatformCardRetBalance',
)
/** Pays back what is left on a card to its holder, `userId`. */
export const retBalance = shop.form<{ userId: Id; cardId: Id }>('yxorder/tsm-consult-card/retBalance')
/** Pays back the cards of all the user's customers. */
export const batchRetBalance = shop.form('yxorder/tsm-consult-card/batchRetBalance')
export const myTotalRefund = shop.form<void, number | string>('yxorder/tsm-consult-card/myTotalRefund')
export const myRefundConsultCustomer = shop.post<CustomerQuery, PageResult<CustomerCard>>(
  'yxorder/tsm-consult-card/myRefundConsultCustomer',
)

export const myConsultBuyRecord = shop.post<PageQuery, PageResult<OwnPurchase>>(
  'yxorder/tsm-consult-card/myConsultBuyRecord',
)
export const myConsultCallRecord = shop.post<PageQuery, PageResult<OwnCall>>(
  'yxorder/tsm-consult-card/myConsultCallRecord',
)
export const myConsultCustomer = shop.post<CustomerQuery, PageResult<ConsultCustomerRow>>(
  'yxorder/tsm-consult-card/myConsultCustomer',
)
export const myConsultCustomerBuyRecord = shop.post<PageQuery, PageResult<CustomerPurchase>>(
  'yxorder/tsm-consult-card/myConsultCustomerBuyRecord',
)
/** An empty `userId` stands for all customers. */
export const myConsultCustomerCallRecord = shop.post<PageQuery & { userId: Id }, PageResult<CustomerCall>>(
  'yxorder/tsm-consult-card/myConsultCustomerCallRecord',
)
export const consultCardIncome = shop.get<void, { amount: number | string }>(
  'yxorder/tsm-consult-card/consultCardIncome',
)

/** `type`: 0 all calls, 1 missed ones. */
export const callRecordList = shop.post<PageQuery & { type: 0 | 1 }, PageResult<CallLogEntry>>(
  'yxorder/tsm-consult-card/callRecordList',
)
export const callUserDetailInfo = shop.post<{ userId: Id }, CallPeerInfo>('yxorder/tsm-consult-card/callUserDetailInfo')
/** `type`: 0 all calls, 1 incoming, 2 outgoing. */
export const callRecordDetailList = shop.post<PageQuery & { type: 0 | 1 | 2; userId: Id }, PageResult<PeerCall>>(
  'yxorder/tsm-consult-card/callRecordDetailList',
)
export const consultBuyRecordList = shop.post<PageQuery & { userId: Id }, PageResult<PeerPurchase>>(
  'yxorder/tsm-consult-card/consultBuyRecordList',
)

/** Answers the key under which `shareToFriend` claims the card. */
export const setShareParam = shop.post<CardShare, string>('yxorder/tsm-consult-card/setShareParam')
export const shareToFriend = shop.form<{ key: string }>('yxorder/tsm-consult-card/shareToFriend')
export const consultCardShareInfo = shop.get<{ id: Id }, SharedCardInfo>(
  'yxorder/tsm-consult-card/consultCardShareInfo/{id}',
)
/** The picture of a shared link. */
export const shareConsultCard = shop.form<CardNo, string>('yxorder/tsm-consult-card/shareConsultCard')
/** A poster whose code carries `qrCodeParam`. */
export const shareConsultPlacard = shop.post<CardNo & { qrCodeParam: string }, string>(
  'yxorder/tsm-consult-card/shareConsultPlacard',
)
/** Switching off removes everybody who shares the card. */
export const consultCardShareSwitch = shop.post<CardNo & { shareSwitch: boolean }>(
  'yxorder/tsm-consult-card/consultCardShareSwitch',
)
export const consultCardShareList = shop.post<PageQuery & CardNo, PageResult<CardSharer>>(
  'yxorder/tsm-consult-card/consultCardShareList',
)
export const consultCardShareCancel = shop.post<CardNo & { userId: Id }>(
  'yxorder/tsm-consult-card/consultCardShareCancel',
)

export const consultancyAdd = market.post<ConsultServiceForm>('consultancy/add')
export const consultancyEdit = market.form<ProductId, ConsultServiceForm & ProductId>('consultancy/edit')
export const consultancyUpdate = market.post<ConsultServiceForm & ProductId>('consultancy/update')
export const consultancyOnSale = market.form<ProductId>('consultancy/onSale')
export const consultancyOffSale = market.form<ProductId>('consultancy/offSale')
