import { CallType } from '@/api/calls/call'
import { LONGEST_RING, useTrtcStore } from '@/store/call'
import { storedUser } from '@/utils/calls/token'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { isLatestCall, handleIncomingCall } from './incomingCall'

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

let handledKey = ''

/**
 * Lets the phone ring for an invitation from a push notification, unless it is old, for another user, or was handled before. `delay` is in
 * ms.
 */
export function ringForPushedCall({ type, timestamp, roomId, sender, receiver }: CallPushPayload, delay = 0) {
  const key = [sender, roomId, timestamp].join()
  const { userId } = storedUser()
  // ignores an invitation that was handled before, because the phone returns the last push message each time
  if (key === handledKey || !userId || (receiver && !sameId(receiver, userId))) return
  handledKey = key
  const call = { userInfo: { roomId }, receiver, sender }
  // The socket has announced the same call before, and it may be over by now. The time is compared too, because a later call can have the
  // same room.
  if (isLatestCall(call) && Number(timestamp) < useTrtcStore().callInfo.since! + LONGEST_RING) return
  if (Date.now() - Number(timestamp || NaN) > LONGEST_RING) return void toast('对方已经挂断')
  if (type != CallType.voice && type != CallType.video) return
  setTimeout(() => handleIncomingCall(call, Number(type)), delay)
}
