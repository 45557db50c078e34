import { ref } from 'vue'
import { myShenLunNum } from '@/api/writing/packUses'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { NO_NETWORK, sendOnce } from '@/utils/state/sendOnce'
import { tell } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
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
    /**
     * Sends an order, whose result comes to `place`. Resolves with nothing when its answer is lost, which the user is told, or when he doesn't
     * want another one. `subject`: see `sendOnce`.
     */
    spend: <Answer>(name: string, order: () => Promise<Answer>, place: string, subject?: Id) =>
      sendOnce(name, order, place, subject).catch(failure => {
        if (failure === NO_NETWORK) return NO_NETWORK // for the caller it is a refusal
        if (reasonOf(failure)) tell(`网络异常，请先查看${place}`)
      }),
  }
}
