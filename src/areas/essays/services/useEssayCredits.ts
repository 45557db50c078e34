import { ref } from 'vue'
import { myShenLunNum } from '@/api/writing/packUses'
import { settleUses, spendUse } from '@/services/payment/spendUse'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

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
  const count = () => read()
  return {
    credits,
    refresh: () => read(silent),
    /** Reads them before an order. Without a login it asks for one, and rejects. */
    count,
    /** The same right before an order, which it refuses when the last one has begun after all. */
    async countToSpend() {
      const left = await count()
      if (left !== undefined) settleUses('essay', left)
      return left
    },
    /** Sends an order; nothing when its answer is lost, which `lost` tells. */
    async spend<Answer>(order: () => Promise<Answer>, lost: () => void) {
      return spendUse('essay', credits.value ?? 0, order).catch(({ code }) => {
        if (code !== 401) lost()
      })
    },
  }
}
