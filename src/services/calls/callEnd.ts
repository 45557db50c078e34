import { billingHangup, closeRecording, hangup } from '@/api/calls/call'
import { announceRunningCall, isCallRunningInAnyWindow } from '@/platform/calls'
import { useCallStore } from '@/store/call'
import { inBackground } from '@/utils/calls/request'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { tryThreeTimes, repeatUntilAnswered } from '@/utils/state/timing'
import { getUserStorageKey, getToken, hasSignedOut } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/**
 * The requests that tell the platform that a bill, a call or a recording has ended. Without them, the user would go on paying, nobody could
 * call the other party, or the other party's screen would still say that the call is recorded.
 */
const endRequests = {
  bill: (billingId: Id) => billingHangup({ billingId }, inBackground),
  call: (targetId: Id) => hangup({ targetId }, inBackground),
  recording: (targetId: Id) => closeRecording({ targetId }, inBackground),
}
type EndKind = keyof typeof endRequests

/**
 * The storage key for the list of calls, bills and recordings whose end the platform hasn't confirmed yet. An entry such as "call 12"
 * means: the platform doesn't know yet that the call with user 12 has ended. The list is stored on the phone, so that the end can still be
 * reported after the app was closed or had no network.
 */
const unconfirmedEndsKey = () => getUserStorageKey('callEnds')
const readUnconfirmedEnds = (key: string): string[] => readStorage(key) || []
/**
 * Stores an entry such as "call 12" until the platform has confirmed the end of this call. When `isOpen` is false, the entry is removed.
 */
function setUnconfirmedEnd(line: string, key = unconfirmedEndsKey(), isOpen = true) {
  const others = readUnconfirmedEnds(key).filter(other => other !== line)
  writeStorage(key, isOpen ? [...others, line] : others)
}
/**
 * Stores on the phone that a call with the user `peer` is running. If the signed-in user pays for the call, its bill is stored too. If the
 * app is closed before `ended` resolves, it reports the end of the call at its next start.
 */
export function rememberRunningCall(peer: Id, ended: Promise<void>, billingId?: Id) {
  const lines = billingId === undefined ? [`call ${peer}`] : [`call ${peer}`, `bill ${billingId}`]
  lines.forEach(line => {
    setUnconfirmedEnd(line)
    announceRunningCall(line, ended)
  })
}
/** Whether an entry such as "call 12" belongs to the call that is running now. */
function belongsToRunningCall(line: string) {
  const { isRunning, peerId, billingId } = useCallStore()
  return isRunning && [`call ${peerId}`, `bill ${billingId}`].includes(line)
}
/**
 * Makes the phone forget that the end of the last call with this person must still be reported. To be called when he has left that call or
 * calls again. If the end of the old call were reported now, it would end the new one.
 */
export const forgetRunningCall = (peer: Id) =>
  [`call ${peer}`, `recording ${peer}`].forEach(line => setUnconfirmedEnd(line, unconfirmedEndsKey(), false))

/** The code of the platform's answer when the bill was already closed. */
const ENDED_BEFORE = 1005

/**
 * Tells the platform that a phone call, its billing or its recording has ended. The request is repeated until the platform answers, because
 * the connection may be lost for long. Returns whether the platform has accepted the report.
 */
export async function reportCallEnd(end: EndKind, id: Id) {
  const line = `${end} ${id}`
  const key = unconfirmedEndsKey()
  const token = getToken()
  setUnconfirmedEnd(line)
  /** Whether a new phone call with the same person has begun. Reporting the end of the old call would end the new one. */
  const isOutdated = () => end === 'call' && belongsToRunningCall(line)
  // Whether the app can stop reporting this end: another request has already reported it, or a new call with the same person has begun.
  const isNotNeeded = () => isOutdated() || !readUnconfirmedEnds(key).includes(line)
  const isAccepted = await tryThreeTimes(async () => {
    const answer = await repeatUntilAnswered(
      () => endRequests[end](id),
      () => !hasSignedOut(token) && !isNotNeeded(),
    )
    return answer?.code === 200 || answer?.code === ENDED_BEFORE || isNotNeeded()
  })
  if (isOutdated()) return isAccepted // a new call with the same person has begun, so the stored entry belongs to the new call and must stay
  // Removes the entry from the stored list. Only a bill stays there when the platform has refused the report: bills cost money, so the
  // phone reports the end again with the next connection.
  if (isAccepted || end !== 'bill') setUnconfirmedEnd(line, key, false)
  // The request doesn't report the change itself, because without a connection it is repeated for long.
  if (isAccepted && end !== 'recording') uni.$emit('callEnded')
  return isAccepted
}

/**
 * Reports all ends of calls, bills and recordings that the platform hasn't confirmed. To be called whenever the platform can be reached
 * again. Returns a promise for each report.
 */
export const reportUnconfirmedCallEnds = () =>
  readUnconfirmedEnds(unconfirmedEndsKey()).map(async line => {
    const [end, id] = line.split(' ') as [EndKind, string]
    return belongsToRunningCall(line) || (await isCallRunningInAnyWindow(line)) || reportCallEnd(end, id)
  })

/**
 * Closes the running bill, if there is one. After a call of at least 30 s the user can rate it; the form for that opens after `rateAfter`
 * ms.
 */
export function closeCallBill(rateAfter = 0) {
  const call = useCallStore()
  const { billingId, callTime } = call
  call.setBillingId('')
  if (!billingId) return
  void reportCallEnd('bill', billingId)
  if (callTime >= 30) setTimeout(() => call.setShowCommentPopup(true), rateAfter)
}
