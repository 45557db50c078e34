import { onHide, onShow } from '@dcloudio/uni-app'
import { onUnmounted, ref } from 'vue'
import { type DailyCommission, getMyUrban, getTeamData, partnershipPlan } from '@/api/partners/commissions'
import { getPlatformData, getStatisticsData, getTeamHomeTotalData } from '@/api/partners/members'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { useRecord } from '@/services/pages/useRecord'
import { usePartnerNews } from './usePartnerNews'

/** Returns the data for a chart of daily commissions. */
export const toCommissionChart = (days?: DailyCommission[]) => ({
  categories: (days ?? []).map(({ dayTime }) => dayTime ?? ''),
  series: [
    {
      name: '最近佣金',
      data: (days ?? []).map(({ commission }) => Number(commission) || 0),
      color: '#FAC858',
      smooth: true,
    },
  ],
})

/**
 * Loads the figures on the home page of the partner plan, and loads them again at each visit. The first answer says which of the other
 * figures this user may see.
 * @param onNotInPlan Called when the user doesn't take part in the plan.
 */
export function usePartnerPlan(onNotInPlan: () => void) {
  const plan = useRecord(() => partnershipPlan())
  const cities = useRecord(() => getMyUrban())
  const team = useRecord(async (): Promise<ApiResponse<{ list: DailyCommission[] }>> => {
    const answer = await getTeamData()
    return { ...answer, data: answer.data ?? team.record.value ?? { list: [] } }
  })
  const today = useRecord(() => getTeamHomeTotalData())
  const statistics = useRecord(() => getStatisticsData(undefined, inBackground))
  const platform = useRecord(() => getPlatformData(undefined, inBackground))
  const news = usePartnerNews()

  const isShown = ref(true)
  async function load() {
    news.stop()
    const answer = await plan.reload()
    if (answer?.code !== 200 || !answer.data) return
    const { teamShow, todayShow, admin, standingCode } = answer.data
    cities.reload()
    if (isShown.value) news.start()
    if (teamShow) team.reload()
    if (admin) {
      statistics.reload()
      platform.reload()
    }
    if (todayShow) today.reload()
    if (!standingCode && !admin && isShown.value) onNotInPlan()
  }
  onShow(() => {
    isShown.value = true
    load()
  })
  const onLeave = () => {
    isShown.value = false
    news.stop()
  }
  onHide(onLeave)
  onUnmounted(onLeave)
  return {
    plan: { ...plan, reload: load },
    cities,
    team,
    today,
    statistics,
    platform,
    news,
    isShown,
    record: plan.record,
  }
}
