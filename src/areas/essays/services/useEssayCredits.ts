import { ref } from 'vue'
import { myShenLunNum } from '@/api/writing/packUses'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { sendOnce } from '@/utils/state/sendOnce'
import { reasonOf } from '@/utils/text/text'

const credits = ref<number>()
let owner: unknown

/** What AI answers and expansions cost: one number for all essay pages, undefined until it is known. */
export function useEssayCredits() {
  /** Gives the number, or nothing when it cannot be read. */
  async function read(how?: typeof silent) {
    const { userId } = storedUser()
    if (owner !== userId) credits.value = undefined
    owner = userId
    if (!userId && how === silent) return
    const answer = await myShenLunNum(undefined, how).catch(failure => {
      if (failure.code === 401 && how !== silent) throw failure
      return undefined
    })
    if (answer?.code !== 200 || owner !== storedUser().userId) return
    return (credits.value = Number(answer.data) || 0)
  }
  return {
    credits,
    refresh: () => read(silent),
    /** Reads them before an order. Without a login it asks for one, and rejects. */
    count: () => read(),
    /** Sends an order; nothing when its answer is lost, which `lost` tells. */
    async spend<Answer>(order: () => Promise<Answer>, lost: () => void) {
      return sendOnce('申论订单', order).catch(failure => {
        if (reasonOf(failure)) lost()
      })
    },
  }
}
