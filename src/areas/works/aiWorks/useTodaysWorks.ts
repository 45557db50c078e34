import { ref, watch } from 'vue'
import { getWorkByID } from '@/api/studio/painting'
import { getGuestTodayRecommendData, getWorkToday } from '@/api/works/plaza'
import { aiWorkToFeedWork, type FeedWork } from '@/services/works/feedWork'
import { useRecommendations } from '@/services/works/useBatches'
import { getToken } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import { writeStorage } from '@/platform/phoneStorage'

/** An endless list of today's works. With `workId`, the list begins with that work. */
export function useTodaysWorks(workId?: string | number) {
  const current = ref(0)
  const list = useRecommendations<FeedWork>({
    key: ({ id }) => id,
    async fetch(begins) {
      if (begins && workId) {
        const answer = await getWorkByID({ id: workId })
        return { ...answer, code: 200, data: answer.data ? [aiWorkToFeedWork(answer.data)] : [] }
      }
      const answer = getToken()
        ? await getWorkToday({ type: 1, page: 1, limit: 10 })
        : await getGuestTodayRecommendData()
      const token = answer.data?.[0]?.userToken
      if (token) writeStorage('touristToken', token)
      return { ...answer, data: answer.data?.map(aiWorkToFeedWork) ?? [] }
    },
  })
  const { rows, state } = list
  watch(
    () => state.value === 'ended' && rows.value.length > 10 && current.value === rows.value.length - 1,
    atEnd => {
      if (atEnd) tellUser('你太厉害了，把我的数据看完了')
    },
  )
  return {
    ...list,
    current,
    reach() {
      if (state.value === 'failed') list.more()
    },
  }
}
