import { CallType } from '@/api/calls/call'
import { useTrtcStore } from '@/store/call'
import { storedUser } from '@/utils/calls/token'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { rangLast, ringFor } from './incomingCall'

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
  const call = { userInfo: { roomId }, receiver, sender }
  // it rang by the socket, and may be over by now; a later call can have the same room
  if (rangLast(call) && Number(timestamp) < useTrtcStore().callInfo.since! + 60000) return
  if (Date.now() - Number(timestamp || NaN) > 60000) return void toast('对方已经挂断')
  if (type != CallType.voice && type != CallType.video) return
  setTimeout(() => ringFor(call, Number(type)), delay)
}
