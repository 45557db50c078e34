import { cancel } from '@/api/calls/call'
import { useTrtcStore } from '@/store/call'
import { silent } from '@/utils/calls/request'
import { untilAnswered } from '@/utils/state/timing'
import { sameId, type Id } from '@/utils/text/id'

/** Stops the other phone, which rings for a minute; unless one calls it again meanwhile. */
export function takeBack(targetId: Id) {
  const trtc = useTrtcStore()
  const { invited } = trtc
  const end = Date.now() + 60000
  const stands = () => Date.now() < end && (trtc.invited === invited || !sameId(trtc.invited.targetId, targetId))
  return untilAnswered(() => cancel({ targetId }, silent), stands)
}
