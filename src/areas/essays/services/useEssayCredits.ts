import { ref } from 'vue'
import { myShenLunNum } from '@/api/writing/packUses'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'

const credits = ref<number>()
let owner: unknown
/** The credits that were left before an order whose answer was lost. If there are fewer now, the platform has accepted it. */
let unsure: number | undefined

/** What AI answers and expansions cost: one number for all essay pages, undefined until it is known. */
export function useEssayCredits() {
  /** Gives the number, or nothing when it cannot be read. */
  async function read(how?: typeof silent) {
    const { userId } = storedUser()
    if (owner !== userId) credits.value = unsure = undefined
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
      if (left === undefined) return
      const begun = unsure !== undefined && left < unsure
      unsure = undefined
      if (begun) throw new Error('上一次已经开始，请稍后查看记录')
      return left
    },
    /** Sends an order; nothing when its answer is lost, which `lost` tells. */
    async spend<Answer>(order: () => Promise<Answer>, lost: () => void) {
      const before = credits.value
      return order().catch(({ code }) => {
        if (code === 401) return
        unsure = before
        lost()
      })
    },
  }
}
