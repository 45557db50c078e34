import { billingHangup, closeRecording, hangup } from '@/api/calls/call'
import { announceToWindows, isAnnouncedByWindow } from '@/platform/native'
import { useStore } from '@/store'
import { useTrtcStore } from '@/store/call'
import { inBackground } from '@/utils/calls/request'
import { writeStorage, readStorage } from '@/utils/state/keep'
import { tryThreeTimes, repeatUntilAnswered } from '@/utils/state/timing'
import { keyOfUser, getToken, hasSignedOut } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/**
 * What the platform must be told at the end of a call. Otherwise the bill runs on, the other side stays busy for everybody, or he still
 * reads that he is recorded.
 */
const endRequests = {
  bill: (billingId: Id) => billingHangup({ billingId }, inBackground),
  call: (targetId: Id) => hangup({ targetId }, inBackground),
  recording: (targetId: Id) => closeRecording({ targetId }, inBackground),
}
type EndKind = keyof typeof endRequests

/**
 * The storage key of the notes. A note is an end that the platform hasn't confirmed yet, such as "call 12". It stays on the phone because
 * the app or the network may fail first.
 */
const notesKey = () => keyOfUser('callEnds')
const readNotes = (key: string): string[] => readStorage(key) || []
/** Stores a note, or deletes it when `isOpen` is false. */
function setNote(line: string, key = notesKey(), isOpen = true) {
  const others = readNotes(key).filter(other => other !== line)
  writeStorage(key, isOpen ? [...others, line] : others)
}
/**
 * Stores a note that a call with `peer` is running, and another one for its bill on the side that pays. If the app is closed before the
 * call has `ended`, its next start reports the end.
 */
export function noteRunningCall(peer: Id, ended: Promise<void>, billingId?: Id) {
  const lines = billingId === undefined ? [`call ${peer}`] : [`call ${peer}`, `bill ${billingId}`]
  lines.forEach(line => {
    setNote(line)
    announceToWindows(line, ended)
  })
  useTrtcStore().setRunning(lines)
}
/**
 * Deletes the notes about the last call with this person, because he has left it or calls again. If the end were reported now, it would end
 * the next call.
 */
export const deleteCallNotes = (peer: Id) =>
  [`call ${peer}`, `recording ${peer}`].forEach(line => setNote(line, notesKey(), false))

/** The code of the platform's answer when the bill was already closed. */
const ENDED_BEFORE = 1005

/**
 * Reports an end to the platform until an answer arrives, because the connection may be lost for long. Returns whether the platform has
 * accepted it.
 */
export async function reportCallEnd(end: EndKind, id: Id) {
  const line = `${end} ${id}`
  const key = notesKey()
  const token = getToken()
  setNote(line)
  /** Whether a new phone call with the same person has begun. This report would end it. */
  const isOutdated = () => end === 'call' && useTrtcStore().running.includes(line)
  // Whether a later attempt has already succeeded, so that the platform needs no further report.
  const isNotNeeded = () => isOutdated() || !readNotes(key).includes(line)
  const isAccepted = await tryThreeTimes(async () => {
    const answer = await repeatUntilAnswered(
      () => endRequests[end](id),
      () => !hasSignedOut(token) && !isNotNeeded(),
    )
    return answer?.code === 200 || answer?.code === ENDED_BEFORE || isNotNeeded()
  })
  if (isOutdated()) return isAccepted // the note now belongs to the new call
  // A bill costs money. So the phone reports it again with the next connection when the platform has refused it.
  if (isAccepted || end !== 'bill') setNote(line, key, false)
  // pages about the card load again, because it has less time or money left
  if (isAccepted && end === 'bill') useStore().setUpdateText('notice')
  return isAccepted
}

/**
 * Reports all ends that the platform hasn't confirmed. To be called whenever the platform can be reached again. Returns a promise for each.
 */
export const reportOpenCallEnds = () =>
  readNotes(notesKey()).map(async line => {
    const [end, id] = line.split(' ') as [EndKind, string]
    const isRunning = useTrtcStore().running.includes(line) || (await isAnnouncedByWindow(line))
    return isRunning || reportCallEnd(end, id)
  })

/**
 * Closes the running bill, if there is one. After a call of at least 30 s the user can rate it; the form for that opens after `rateAfter`
 * ms.
 */
export function closeCallBill(rateAfter = 0) {
  const trtc = useTrtcStore()
  const { billingId, callTime } = trtc
  trtc.setBillingId('')
  trtc.setCreateBillingQuery(null)
  if (!billingId) return
  void reportCallEnd('bill', billingId)
  if (callTime >= 30) setTimeout(() => trtc.setShowCommentPopup(true), rateAfter)
}
