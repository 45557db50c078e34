import { billingHangup, closeRecording, hangup } from '@/api/calls/call'
import { announce, isAnnounced } from '@/platform/native'
import { useStore } from '@/store'
import { useTrtcStore } from '@/store/call'
import { silent } from '@/utils/calls/request'
import { keep, kept } from '@/utils/state/keep'
import { insist, untilAnswered } from '@/utils/state/timing'
import { draftKey, getToken, hasLeft } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/** What the platform has to hear of at the end: until then the bill runs, and the other side sits in an empty room, busy for everybody, or shows that it is recorded. */
const ends = {
  bill: (billingId: Id) => billingHangup({ billingId }, silent),
  call: (targetId: Id) => hangup({ targetId }, silent),
  recording: (targetId: Id) => closeRecording({ targetId }, silent),
}
type End = keyof typeof ends

/** Where the phone notes each until it has been heard: the app or the network may end before. */
const notes = () => draftKey('callEnds')
const noted = (key: string): string[] => kept(key) || []
function note(line: string, key = notes(), isOpen = true) {
  const others = noted(key).filter(other => other !== line)
  keep(key, isOpen ? [...others, line] : others)
}
/** Notes the call with `peer`, and its bill on the side that pays: if the app is closed before the call has `ended`, the next start ends it. */
export function noteCall(peer: Id, ended: Promise<void>, billingId?: Id) {
  const lines = billingId === undefined ? [`call ${peer}`] : [`call ${peer}`, `bill ${billingId}`]
  lines.forEach(line => {
    note(line)
    announce(line, ended)
  })
  useTrtcStore().setRunning(lines)
}
/** The other side has left the call. Told of its end only now, he would take that for the end of the next one. */
export const dropEnds = (peer: Id) => [`call ${peer}`, `recording ${peer}`].forEach(line => note(line, notes(), false))

/** What the platform answers when the bill was closed before. */
const ENDED_BEFORE = 1005

/** Tells it until it is answered: a line may be gone for longer than a few tries. Gives whether the platform has taken it. */
export async function tellEnd(end: End, id: Id) {
  const line = `${end} ${id}`
  const key = notes()
  const token = getToken()
  note(line)
  /** A new call with the same person has begun, and this message would end it. */
  const isOutdated = () => end === 'call' && useTrtcStore().running.includes(line)
  const isTold = () => isOutdated() || !noted(key).includes(line) // by a later attempt, which has come through first
  const heard = await insist(async () => {
    const answer = await untilAnswered(
      () => ends[end](id),
      () => !hasLeft(token) && !isTold(),
    )
    return answer?.code === 200 || answer?.code === ENDED_BEFORE || isTold()
  })
  if (isOutdated()) return heard // the note is now that of the new call
  // a bill costs money: one that is refused is tried again with the next connection
  if (heard || end !== 'bill') note(line, key, false)
  if (heard && end === 'bill') useStore().setUpdateText('notice') // less is left on the card
  return heard
}

/** Tells what an earlier call has left open, each by itself; asked whenever the platform can be reached again. */
export const tellLeftEnds = () =>
  noted(notes()).map(async line => {
    const [end, id] = line.split(' ') as [End, string]
    const runs = useTrtcStore().running.includes(line) || (await isAnnounced(line))
    return runs || tellEnd(end, id)
  })

/** Ends the running bill, once; a call of at least 30 s may be rated. */
export function closeBill(rateAfter = 0) {
  const trtc = useTrtcStore()
  const { billingId, callTime } = trtc
  trtc.setBillingId('')
  trtc.setCreateBillingQuery(null)
  if (!billingId) return
  void tellEnd('bill', billingId)
  if (callTime >= 30) setTimeout(() => trtc.setShowCommentPopup(true), rateAfter)
}
