import { CallType } from '@/api/calls/call'
import { storedUser } from '@/utils/calls/token'
import { toast } from '@/utils/state/useBusy'
import { sameId } from '@/utils/text/id'
import { peerOnScreen, ringFor } from './incomingCall'

/** A call invitation that a push notification delivered while the app was away. */
export interface CallPushPayload {
  type?: number | string
  timestamp?: number | string
  name?: string
  icon?: string
  roomId?: string | number
  sender?: string | number
  receiver?: string | number
}

let handled = ''

/** Rings for an invitation out of a push notification, unless it is old, somebody else's, or has been dealt with. */
export function takeInvitation({ type, timestamp, roomId, sender, receiver }: CallPushPayload, delay = 0) {
  const key = [sender, roomId, timestamp].join()
  const { userId } = storedUser()
  // the phone hands out the last push message again and again
  if (key === handled || !userId || (receiver && !sameId(receiver, userId))) return
  handled = key
  if (Date.now() - Number(timestamp || NaN) > 60000) return void toast('对方已经挂断')
  if (type != CallType.voice && type != CallType.video) return
  setTimeout(() => {
    if (sameId(peerOnScreen(), sender)) return // it has been accepted already
    ringFor({ userInfo: { roomId }, receiver, sender }, Number(type))
  }, delay)
}
