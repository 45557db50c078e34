import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { type LivePreview, getLivePreview, getMarketUserInfo, getUserCommission } from '@/api/partners/programme'
import { onChanged } from '@/store/changes'
import { leaveAfter, openHome, stillHere } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { reasonOf } from '@/utils/text/text'
import { toast, toldLoad } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

const NOT_IN_PROGRAMME = 6000
const FORBIDDEN = 30001

/** Who the user is in the programme, and what he has earned. A user outside the programme is led back, unless he has left the page by then. `loaded` hears of each new record. */
export function useCentre(loaded: () => void) {
  let isHere = stillHere()

  const user = useRecord(() => getMarketUserInfo().catch(lost))
  const commission = useRecord(() => toldLoad(getUserCommission(), '获取用户佣金失败，请稍后再试'))
  const live = ref<LivePreview[]>([])

  function lost(failure: { code?: number }): never {
    if (failure.code !== 401 && isHere()) {
      openHome()
      toast('网络异常，请稍后再试', { mask: true })
    }
    throw failure
  }
  async function load() {
    const answer = await user.reload()
    if (!answer) return
    if (answer.code === NOT_IN_PROGRAMME) leaveAfter(1000, isHere)
    if (answer.code !== 200) return toast(reasonOf(answer), { mask: true })
    loaded()
    getLivePreview(undefined, silent).then(
      ({ code, data }) => {
        if (code === 200) live.value = data ?? []
      },
      () => {},
    )
    const earned = await commission.reload()
    if (earned?.code === FORBIDDEN || earned?.message === '无权限访问') leaveAfter(1000, isHere)
  }
  load()
  // the figures are new each time one comes back; the login page may have been on top until now
  onShow(() => {
    isHere = stillHere()
    if (user.state.value !== 'loading') load()
  })
  onChanged('notice', () => {
    if (user.state.value === 'loading') return
    isHere = () => false // nobody has asked for it: a failure moves nobody
    load()
  })
  return { user: { ...user, reload: load }, commission, live }
}
