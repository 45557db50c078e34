import { cancel } from '@/api/calls/call'
import { useCallStore } from '@/store/call'
import { inBackground } from '@/utils/calls/request'
import { repeatUntilAnswered } from '@/utils/state/timing'
import { sameId, type Id } from '@/utils/text/id'

/** How long the request is repeated, in ms. Later, it could end a call that the user has started on another device. */
const LONGEST_CANCELLING = 10000
/** How long the refusal of the cancelled call can still be on its way, in ms. */
const LATEST_REFUSAL = 3500

/**
 * Cancels a call that this user has started and nobody has answered. Otherwise, the other phone would ring for a minute. The request is
 * repeated until the platform answers, unless the user calls the same person again.
 */
export async function cancelUnansweredCall(targetId: Id) {
  const call = useCallStore()
  const { invited } = call
  if (sameId(invited.targetId, targetId)) invited.refusableFrom = Date.now() + LATEST_REFUSAL
  const deadline = Date.now() + LONGEST_CANCELLING
  const isWanted = () => Date.now() < deadline && (call.invited === invited || !sameId(call.invited.targetId, targetId))
  const answer = await repeatUntilAnswered(() => cancel({ targetId }, inBackground), isWanted)
  if (answer) uni.$emit('callEnded')
  return answer
}
