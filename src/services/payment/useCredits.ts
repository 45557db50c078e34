import { ref } from 'vue'
import { myCredit } from '@/api/studio/painting'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { storedUser } from '@/utils/calls/token'
import { reloadAfterChanges } from '@/services/pages/reloadAfterChanges'

const points = ref<number>()
let owner: unknown

/** Loads the points for an action of the user, and returns them. */
async function load() {
  const account = await accepted(send(myCredit)).catch(failWith('积分查询失败，请重试'))
  return (points.value = Number(account?.usableAccount) || 0)
}
/** Loads the points of a signed-in user in the background, and returns them; undefined when that fails. */
const refresh = async () => (storedUser().userId ? load().catch(ignoreFailure) : undefined)
const send = reloadAfterChanges(refresh)

/**
 * The points that the signed-in user can spend. All pages share this number, which is undefined until it is loaded. It loads again
 * after each request that `changes` the points. When a page gets a newer number from the platform, it must store it in `points`.
 */
export function useCredits() {
  const { userId } = storedUser()
  if (owner !== userId) points.value = undefined
  owner = userId

  /** Whether the user has enough points. If not, he is asked whether he wants to buy more. */
  async function afford(cost: number) {
    const available = points.value ?? (await whileHere(load()))
    if (available >= cost) return true
    const message = `您的可用积分为:${available},本次需要消耗积分为:${cost},是否前去充值？`
    if (await confirm({ title: '积分不足', message })) await openPage(pageUrl('/pages_draw/topUp/topUp'))
    return false
  }
  return { points, load, refresh, afford }
}
