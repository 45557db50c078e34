import { ref } from 'vue'
import { deleteSearchRankByUserId, getUserSearchHistory, topSearchLeaderboard, universalList } from '@/api/works/plaza'
import { accepted } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'

/** The most frequent searches, and three rankings of users. `unit` says what a ranking counts. */
export const rankingTabs = [
  { label: '热搜榜', unit: '' },
  { label: '同款榜', unit: '同款' },
  { label: '作画榜', unit: '作品' },
  { label: '粉丝榜', unit: '粉丝' },
]
interface BoardRow {
  text: string
  count: number
  isHot?: boolean
  /** The id of the user, only in the rankings of users. */
  userId?: string | number
  headImg?: string
}

export function useRankings() {
  const rankingIndex = ref(0)
  const ranking = useRecord<BoardRow[]>(async () => {
    if (!rankingIndex.value) {
      const { data, ...answer } = await topSearchLeaderboard({ number: 50 })
      const rows = (data ?? []).map(({ searchTerm, count }) => {
        const [text = '', mark] = (searchTerm ?? '').split('<TPS>')
        return { text, count, isHot: mark !== undefined }
      })
      return { ...answer, data: rows }
    }
    const { data, ...answer } = await universalList({ type: rankingIndex.value })
    const rows = (data ?? []).map(({ nickName, total, ...user }) => ({ ...user, text: nickName, count: total }))
    return { ...answer, data: rows }
  })
  function choose(place: number) {
    if (place !== rankingIndex.value) ranking.record.value = undefined
    rankingIndex.value = place
    return ranking.reload()
  }
  return { rankingIndex, ranking, choose }
}

/** The user's earlier searches, which the platform stores. */
export function useSearchHistory() {
  const terms = ref<string[]>([])
  async function load() {
    const { userId } = storedUser()
    const answer = userId ? await getUserSearchHistory({ userId, size: 10 }).catch(ignoreFailure) : undefined
    if (!userId) terms.value = []
    else if (answer?.code === 200) terms.value = answer.data ?? []
  }
  async function remove(searchTerm: string) {
    terms.value = terms.value.filter(term => term !== searchTerm)
    try {
      await accepted(deleteSearchRankByUserId({ userId: storedUser().userId ?? '', searchTerm }))
    } catch (failure) {
      tellUser(failure)
      load()
    }
  }
  return { terms, load, remove }
}
