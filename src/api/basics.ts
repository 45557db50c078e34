import type { Endpoint, Flags } from '@/api/endpoint'
import { market, platform, shop, studio } from '@/api/services'
import type { MyStoreInfo } from '@/api/shop/shop'
import { silent } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'

export interface BehaviorRecord {
  /** What the user did, in Chinese. */
  actionName: string
  actionKey: string
  targetId?: string | number
  /** A second object, such as the share that led to the first. */
  subsidiaryId?: string | number
  parms?: string
}

/** A switch that the platform turns; readers look at `value` or `values`. */
export interface AuditSwitchEntry {
  id: number
  text: string
  value?: number | string
  values?: number | string
}

export interface UnreadTotals {
  noticeCount: number
  userMsgCount: number
}

/** The grant for uploads straight to the file storage. */
export interface OssPolicy {
  /** Uploads go there; every stored file's address begins with it. */
  host: string
  accessid: string
  policy: string
  signature: string
  callback: string
  /** Begins every object key. */
  dir: string
}

export interface CardAndStoreStatus {
  hasBusinessCard: boolean
  hasStore: boolean
  /** Set when the user offers consultations; filled only when the request has `queryConsult`. */
  consultService?: unknown
  businessCardName?: string
  businessCardHeadImg?: string
}

export interface PaymentRequest {
  applicationTpye: number
  openId: string
  orderId: string | number
  wayCode: 'WX_APP' | 'WX_NATIVE'
}
/** `payData`: the parameters of WeChat as JSON text; for WX_NATIVE the picture of the payment code. */
export interface PaymentData {
  payData: string
  payOrderId: string | number
}

const record = platform.post<BehaviorRecord & { fingerprintId?: string }>('record/addRecordFunction')
/** Without a login the device stands for the user. */
export const addRecordFunction: Endpoint<BehaviorRecord, null> = Object.assign(
  (body: BehaviorRecord, flags?: Flags) =>
    record(getToken() ? body : { ...body, fingerprintId: uni.getSystemInfoSync().deviceId ?? '' }, flags),
  record,
)
/** Nobody waits for a record or hears of its failure. */
export const behaviorFun1 = (body: BehaviorRecord) => void addRecordFunction(body, silent).catch(() => {})
const recordSendToMQ = platform.post<BehaviorRecord>('record/recordSendToMQ')
export const behaviorFun = Object.assign(
  (body: BehaviorRecord) => void recordSendToMQ({ parms: '', ...body }, silent).catch(() => {}),
  recordSendToMQ,
)

/** A list that the platform keeps under a name, such as "PROMOTION_ACTIVITY". */
export const getDictionaryItems = platform.get<{ dictionaryType: string }, { text: string; values: string }[]>(
  'yxvbSystem/getDictionaryItems',
)

export const getAuditSwitch = platform.get<void, AuditSwitchEntry[]>('yxvbSystem/getAuditSwitch')
/** Sent without the user's login. */
export const getTencentId = market.get<void, { sdkAppID: number | string }>('tencent/app/info', {
  header: { Authorization: ' ' },
})
export const getOpenId = shop.form<{ jscode: string; type: number }, string>('wxpay/mini/obtain/openid', {
  hideLoginModal: true,
})
export const queryCardAndStore = shop.form<void | { queryConsult: true }, CardAndStoreStatus>(
  'smstore/tsm-store/queryCardAndStore',
)
/** Nothing, or `storeStatus` -1, for a user without a shop. */
export const queryMyStore = shop.form<void, MyStoreInfo | null>('smstore/tsm-store/queryMyStore')
/** The backend reads the longitude first, under the name of the latitude. */
export const getAddressByLoc = platform.postQuery<object, unknown>(
  'marketingCenter/autoAddress?latitude={longitude},{latitude}',
)

export const getOssPolicy = shop.get<void, OssPolicy>('common/getOssPolicy')
export const isOssFileExist = shop.post<{ url: string }, boolean>('common/ossFileExist')

export const findUnReadTotal = market.post<void, UnreadTotals>('message/findUnReadTotal')
/** One notice, or all of one label. */
export const messageRead = market.post<{ msgId: string | number } | { labelId: string | number }>('message/read')
/** Marks all chat messages from that user read. */
export const readByUserId = platform.postValue<{ userId: string | number }>('userMessage/readByUserId')

/** Takes the request also as its JSON text. */
export const orderPayment = shop.post<PaymentRequest | string, PaymentData>('tsm-order-pay/pay')
export const userOrderPay = orderPayment
/** Code 200 says paid; callers show the message of any other. */
export const payOrderQuery = shop.post<{ payOrderId: string | number }>('tsm-order-pay/payOrderQuery')
export const payUserOrderQuery = payOrderQuery
export const pay = studio.post<object, unknown>('app/order/pay')
export const payOrderQuerys = studio.post<object, unknown>('app/order/payOrderQuery')
