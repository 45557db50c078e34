import { ref } from 'vue'
import { myCredit } from '@/api/studio/painting'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { storedUser } from '@/utils/calls/token'
import { reloadAfterChanges } from '@/services/pages/reloadAfterChanges'

const points = ref<number>()
let owner: unknown

/** Loads the points and returns them; undefined when that fails. */
async function refresh() {
  if (!storedUser().userId) return
  const answer = await send(myCredit).catch(ignoreFailure)
  if (answer?.code === 200) return (points.value = Number(answer.data?.usableAccount) || 0)
}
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
    const available = points.value ?? (await whileHere(refresh()))
    if (available === undefined) throw new Error('积分查询失败，请重试')
    if (available >= cost) return true
    const message = `您的可用积分为:${available},本次需要消耗积分为:${cost},是否前去充值？`
    if (await confirm({ title: '积分不足', message })) await openPage(pageUrl('/pages_draw/topUp/topUp'))
    return false
  }
  return { points, refresh, afford }
}
