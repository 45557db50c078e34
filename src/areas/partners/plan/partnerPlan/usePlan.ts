import { onHide, onShow } from '@dcloudio/uni-app'
import { onUnmounted, ref } from 'vue'
import { type DailyCommission, getMyUrban, getTeamData, partnershipPlan } from '@/api/partners/commissions'
import { getPlatformData, getStatisticsData, getTeamHomeTotalData } from '@/api/partners/members'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { useRecord } from '@/services/pages/useRecord'
import { useGoodNews } from './useGoodNews'

/** Days with their commissions, as a curve. */
export const curve = (days?: DailyCommission[]) => ({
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

/** All that the home of the plan shows; the plan itself says which parts there are. It loads at every visit. `outside` runs when the user is not in the plan. */
export function usePlan(outside: () => void) {
  const plan = useRecord(() => partnershipPlan())
  const cities = useRecord(() => getMyUrban())
  const team = useRecord(async (): Promise<ApiResponse<{ list: DailyCommission[] }>> => {
    const answer = await getTeamData()
    return { ...answer, data: answer.data ?? team.record.value ?? { list: [] } }
  })
  const today = useRecord(() => getTeamHomeTotalData())
  const statistics = useRecord(() => getStatisticsData(undefined, silent))
  const platform = useRecord(() => getPlatformData(undefined, silent))
  const news = useGoodNews()

  const seen = ref(true)
  async function load() {
    news.stop()
    const answer = await plan.reload()
    if (answer?.code !== 200 || !answer.data) return
    const { teamShow, todayShow, admin, standingCode } = answer.data
    cities.reload()
    if (seen.value) news.start()
    if (teamShow) team.reload()
    if (admin) {
      statistics.reload()
      platform.reload()
    }
    if (todayShow) today.reload()
    if (!standingCode && !admin && seen.value) outside()
  }
  load()
  onShow(() => {
    seen.value = true
    if (plan.state.value !== 'loading') load()
  })
  const leave = () => {
    seen.value = false
    news.stop()
  }
  onHide(leave)
  onUnmounted(leave)
  return {
    plan: { ...plan, reload: load },
    cities,
    team,
    today,
    statistics,
    platform,
    news,
    seen,
    record: plan.record,
  }
}
