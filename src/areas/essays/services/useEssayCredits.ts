import { ref } from 'vue'
import { myShenLunNum } from '@/api/writing/packUses'
import { reloadAfterChanges } from '@/services/pages/reloadAfterChanges'
import { inBackground } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { NO_NETWORK, sendOnce } from '@/utils/state/sendOnce'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
import { getFailureReason } from '@/utils/text/refusals'

const credits = ref<number>()
let creditsUser: unknown
const send = reloadAfterChanges(() => read(inBackground))

/** Returns the number of credits; undefined when the request fails. */
async function read(flags?: typeof inBackground) {
  const { userId } = storedUser()
  if (creditsUser !== userId) credits.value = undefined
  creditsUser = userId
  if (!userId && flags === inBackground) return
  const answer = await send(() => myShenLunNum(undefined, flags)).catch(failure => {
    if (failure.code === 401 && flags !== inBackground) throw failure
    return undefined
  })
  if (answer?.code !== 200 || creditsUser !== storedUser().userId) return
  return (credits.value = Number(answer.data) || 0)
}

/**
 * The credits with which the user pays for AI answers and for the expansion of his essays. All essay pages share the number; it is
 * undefined until it has loaded. It loads again after each request that changes it.
 */
export function useEssayCredits() {
  return {
    credits,
    refresh: () => read(inBackground),
    /**
     * Loads the number of credits, so that the page can check it before the user spends credits. When nobody is signed in, this offers to
     * sign in and rejects.
     */
    count: () => read(),
    /**
     * Sends an order that costs credits. Returns undefined when the answer is lost or when the user doesn't want to order again. After a
     * lost answer, the user is told to look at `place`, where the result will appear.
     * @param subject Says what is ordered, such as the ids of the questions. Only an order with the same subject counts as a repetition.
     */
    spend: <Answer>(name: string, order: () => Promise<Answer>, place: string, subject?: Id) =>
      sendOnce(name, order, place, subject).catch(failure => {
        if (failure === NO_NETWORK) return NO_NETWORK // without a network, the order was never sent, so the caller must not treat this failure as a lost answer
        if (getFailureReason(failure)) tellUser(`网络异常，请先查看${place}`)
      }),
  }
}
