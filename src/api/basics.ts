import type { Endpoint, EndpointOptions } from '@/api/endpoint'
import { market, platform, shop, studio, whilePaying } from '@/api/services'
import type { MyStoreInfo } from '@/api/shop/shop'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { getToken } from '@/utils/calls/token'

export interface BehaviorRecord {
  /** A description of what the user did, in Chinese. */
  actionName: string
  actionKey: string
  targetId?: string | number
  /**
   * The id of a second object that belongs to the action, such as the share link through which the user has found the object `targetId`.
   */
  subsidiaryId?: string | number
  parms?: string
}

/** A setting that the platform's staff can change. Its value is in `value` or in `values`. */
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

/** The permission to upload files directly to the file storage. */
export interface OssPolicy {
  /** The address that files are uploaded to. The URL of every stored file begins with this address. */
  host: string
  accessid: string
  policy: string
  signature: string
  callback: string
  /** The folder of the uploaded files. The name of every stored file begins with this text. */
  dir: string
}

export interface CardAndStoreStatus {
  hasBusinessCard: boolean
  hasStore: boolean
  /**
   * The user's consultation service; empty when he offers no consultations. The backend only returns this field when the request contains
   * `queryConsult`.
   */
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
/**
 * `payData` contains the payment parameters for WeChat as JSON text. For a request with the `wayCode` WX_NATIVE, it is the address of a
 * picture instead: the QR code for the payment.
 */
export interface PreparedPayment {
  payData: string
  payOrderId: string | number
}

const record = platform.post<BehaviorRecord & { fingerprintId?: string }>('record/addRecordFunction')
/** Records what the user did. When he isn't signed in, the backend stores the record under the id of the device. */
export const addRecordFunction: Endpoint<BehaviorRecord, null> = Object.assign(
  (body: BehaviorRecord, flags?: EndpointOptions) =>
    record(getToken() ? body : { ...body, fingerprintId: uni.getSystemInfoSync().deviceId ?? '' }, flags),
  record,
)
/** Records what the user did. It doesn't wait for the answer and ignores errors. */
export const behaviorFun1 = (body: BehaviorRecord, flags?: EndpointOptions) =>
  void addRecordFunction(body, { ...inBackground, ...flags }).catch(ignoreFailure)
const recordSendToMQ = platform.post<BehaviorRecord>('record/recordSendToMQ')
export const behaviorFun = Object.assign(
  (body: BehaviorRecord) => void recordSendToMQ({ parms: '', ...body }, inBackground).catch(ignoreFailure),
  recordSendToMQ,
)

/**
 * Returns a list of texts and values that the platform's staff can change. `dictionaryType` is the name of the list, such as
 * "PROMOTION_ACTIVITY".
 */
export const getDictionaryItems = platform.get<{ dictionaryType: string }, { text: string; values: string }[]>(
  'yxvbSystem/getDictionaryItems',
)

export const getAuditSwitch = platform.get<void, AuditSwitchEntry[]>('yxvbSystem/getAuditSwitch')
/** Returns the app's id for the services of Tencent. This request doesn't contain the user's login. */
export const getTencentId = market.get<void, { sdkAppID: number | string }>('tencent/app/info', {
  header: { Authorization: ' ' },
})
export const getOpenId = shop.form<{ jscode: string; type: number }, string>('wxpay/mini/obtain/openid', {
  hideLoginModal: true,
})
export const queryCardAndStore = shop.form<void | { queryConsult: true }, CardAndStoreStatus>(
  'smstore/tsm-store/queryCardAndStore',
  { shows: ['shop', 'cards'] },
)
/** Returns the shop that the user owns or works in. Without a shop, the answer is null or has the `storeStatus` -1. */
export const queryMyStore = shop.form<void, MyStoreInfo | null>('smstore/tsm-store/queryMyStore', { shows: 'shop' })
/** Returns the address at a position. The query field `latitude` contains both coordinates, the longitude first. */
export const getAddressByLoc = platform.postQuery<object, unknown>(
  'marketingCenter/autoAddress?latitude={longitude},{latitude}',
)

export const getOssPolicy = shop.get<void, OssPolicy>('common/getOssPolicy')
export const isOssFileExist = shop.post<{ url: string }, boolean>('common/ossFileExist')

export const findUnReadTotal = market.post<void, UnreadTotals>('message/findUnReadTotal')
/** Marks one notice as read, or all notices of the kind `labelId`. */
export const messageRead = market.post<{ msgId: string | number } | { labelId: string | number }>('message/read')
/** Marks all chat messages from the user `userId` as read. */
export const readByUserId = platform.postValue<{ userId: string | number }>('userMessage/readByUserId')

/** Requests the data for paying an order. The body can also be sent as JSON text. */
export const orderPayment = shop.post<PaymentRequest | string, PreparedPayment>('tsm-order-pay/pay', whilePaying)
export const userOrderPay = orderPayment
/** Checks whether a payment has succeeded. Only code 200 means that the order is paid. */
export const payOrderQuery = shop.post<{ payOrderId: string | number }>('tsm-order-pay/payOrderQuery')
export const payUserOrderQuery = payOrderQuery
export const pay = studio.post<object, unknown>('app/order/pay')
export const payOrderQuerys = studio.post<object, unknown>('app/order/payOrderQuery')
