import { onShow } from '@dcloudio/uni-app'
import { getLivePreview, getMarketUserInfo, getUserCommission } from '@/api/partners/programme'
import { onNotice } from '@/services/pages/reloadAfterChanges'
import { goBackAfter, openHome, rememberCurrentPage } from '@/utils/pages/page'
import { inBackground } from '@/utils/calls/request'
import { getFailureReason } from '@/utils/text/refusals'
import { toast, showLoadFailure } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

const NOT_IN_PROGRAMME = 6000
const FORBIDDEN = 30001

/**
 * Loads the user's role in the partner programme and his commissions. A user who doesn't take part is sent back, unless he has left the
 * page meanwhile.
 * @param onLoaded Called each time the role has loaded.
 */
export function useMarketingFigures(onLoaded: () => void) {
  let isHere = rememberCurrentPage()
  let isShown = isHere

  const user = useRecord(() => getMarketUserInfo().catch(leaveAfterFailure))
  const commission = useRecord(() => showLoadFailure(getUserCommission(), '获取用户佣金失败，请稍后再试'))
  const { record: live, reload: loadLive } = useRecord(() => getLivePreview(undefined, inBackground))

  function leaveAfterFailure(failure: { code?: number }): never {
    if (failure.code !== 401 && isHere() && !user.record.value) {
      openHome()
      toast('网络异常，请稍后再试', { mask: true })
    }
    throw failure
  }
  async function load() {
    const answer = await user.reload()
    if (!answer) return
    if (answer.code === NOT_IN_PROGRAMME) goBackAfter(1000, isHere)
    if (answer.code !== 200) return toast(getFailureReason(answer), { mask: true })
    onLoaded()
    loadLive()
    const earned = await commission.reload()
    if (earned?.code === FORBIDDEN || earned?.message === '无权限访问') goBackAfter(1000, isHere)
  }
  load()
  // Loads the figures again each time the user comes back to this page. `isHere` is set again, because the login page may have been on top
  // when it was last set.
  onShow(() => {
    isHere = isShown = rememberCurrentPage()
    if (user.state.value !== 'loading') load()
  })
  onNotice(() => {
    if (user.state.value === 'loading' || !isShown()) return
    isHere = () => false // the user has not asked for this request: if it fails, he must stay on the page
    load()
  })
  return { user: { ...user, reload: load }, commission, live }
}
