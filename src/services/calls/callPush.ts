import { CallType } from '@/api/calls/call'
import { MAX_RINGING_TIME } from '@/store/call'
import { storedUser } from '@/utils/calls/token'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { hasRungSince, handleIncomingCall } from './incomingCall'

/** A call invitation that a push notification has delivered while the app was closed or in the background. */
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
/** How much later the time of a push message can be than the time when the socket has announced the same call, in ms. */
const LONGEST_DIFFERENCE = 10000

/**
 * Lets the phone ring for a call invitation from a push notification, unless it is old, is for another user, or was handled before. The
 * phone rings after `delay` ms.
 */
export function ringForPushedCall({ type, timestamp, roomId, sender, receiver }: CallPushPayload, delay = 0) {
  const key = [sender, roomId, timestamp].join()
  const { userId } = storedUser()
  // The phone returns the same push message each time the app is opened. So an invitation that was handled before is ignored.
  if (key === handledKey || !userId || (receiver && !sameId(receiver, userId))) return
  handledKey = key
  const call = { userInfo: { roomId }, receiver, sender }
  if (hasRungSince(Number(timestamp) - LONGEST_DIFFERENCE, call)) return // the socket has announced this call before, and it may be over by now
  if (Date.now() - Number(timestamp || NaN) > MAX_RINGING_TIME) return void toast('对方已经挂断')
  if (type != CallType.voice && type != CallType.video) return
  setTimeout(() => handleIncomingCall(call, Number(type)), delay)
}
