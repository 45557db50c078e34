import { market, platform, shop, phoneCalls } from '@/api/services'
import type { Id } from '@/utils/text/id'
import { readStorage } from '@/platform/phoneStorage'

export const CallType = { voice: 1, video: 2 } as const
export type CallType = (typeof CallType)[keyof typeof CallType]

/** The other person of a phone call. `targetId` is his user id. */
export interface CallPeer {
  targetId: Id
}
export interface CallInvitation extends CallPeer {
  name: string
  icon: string
  roomId: Id
}
/**
 * A push message that announces a phone call. `type` is one of `CallType`. A phone ignores the message when its `timestamp` (ms) is more
 * than a minute old.
 */
export interface CallPushMessage extends CallInvitation {
  type: number
  timestamp: number
}

export interface NewCallBill {
  cardNo: string
  cardId: Id
  skuId: Id
  type: number
  roomId?: Id
}
export interface BillId {
  billingId: Id
}

/** The settings for recording a phone call. The backend passes them on to the recording service, which defines the names of the fields. */
export interface CloudRecording {
  UserId: string
  RecordParams: { MaxIdleTime: number; RecordMode: number }
  RoomIdType: number
  SdkAppId: number
  RoomId: Id
}

export interface CallReview {
  star: number
  content: string
  typeList: string[]
  /** The reasons that the user has chosen for his rating: the values of `typeList`, joined by ",". */
  reasonType: string
  /** The id of the bill of the phone call. */
  relation: string
}

export const join = phoneCalls.form<{ uid: Id }, null, { token: string }>('user/join')

// The header with the token for phone calls. It is a getter, because each phone call needs a new token.
const callToken = {
  header: {
    get 'access-token'(): string {
      return readStorage('accessToken')
    },
  },
}
const signalling = <Body extends CallPeer = CallPeer>(path: string) => phoneCalls.form<Body>(path, callToken)
/**
 * Sends the platform's web editor what it has requested from the app. `content` is the text on the clipboard or the address of a photo.
 */
export const sendSignal = phoneCalls.form<{ receiver: string; sender: string; action: 0; content: string }>(
  'api/message/send',
)

export const webrtcVoice = signalling<CallInvitation>('webrtc/voice')
export const webrtcVideo = signalling<CallInvitation>('webrtc/video')
export const accept = signalling('webrtc/accept')
export const reject = signalling('webrtc/reject')
export const busy = signalling('webrtc/busy')
export const cancel = signalling('webrtc/cancel')
export const hangup = signalling('webrtc/hangup')
export const recording = signalling('webrtc/recording')
export const agreeRecording = signalling('webrtc/agreeRecording')
export const refuseRecording = signalling('webrtc/refuseRecording')
export const closeRecording = signalling('webrtc/closeRecording')
export const mobilePush = platform.post<CallPushMessage>('common-msg/mobilePush')

export const selectConsultServiceStatus = shop.form<{ userId: Id }, { status: boolean }>(
  'yxorder/tsm-consult-card/selectConsultServiceStatus',
)
export const checkServiceBusy = shop.form<{ serviceUserId: Id } | { userId: Id }>(
  'yxorder/tsm-consult-card-billing/checkServiceBusy',
)
/** Creates the bill for a phone call and returns its id. When the backend refuses, the reason is in `data`. */
export const createBilling = shop.form<NewCallBill, Id>('/yxorder/tsm-consult-card-billing/createBilling')
export const getThrough = shop.form<BillId>('/yxorder/tsm-consult-card-billing/getThrough')
/**
 * Charges the user for the phone call. The app sends this request every 10 seconds during the call. Code 1006 is only a warning: the user's
 * card is nearly empty, but the call goes on.
 */
export const billing = shop.form<BillId>('/yxorder/tsm-consult-card-billing/billing')
/** Closes the bill of a phone call. Code 1005 means, like 200, that the bill is closed. */
export const billingHangup = shop.form<BillId>('/yxorder/tsm-consult-card-billing/hangup')
export const informationCardComment = shop.post<CallReview>('common/informationCardComment')

export const getRoomInfo = market.get<{ userId: Id }, Id>('tencent/trtc/room/getRoomInfo')
export const generateUserSig = market.post<{ userId: Id }, string>('tencent/app/generateUserSig')
export const createCloudRecording = market.post<CloudRecording, string>('tencent/trtc/recording/createCloudRecording')
export const deleteCloudRecording = market.post<{ SdkAppId: number; TaskId: string }>(
  'tencent/trtc/recording/deleteCloudRecording',
)
