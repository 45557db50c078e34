import { ref } from 'vue'
import { UserActionType, commonBehaviorSave } from '@/api/studio/wordArt'
import { type SearchUserEntry, searchWork } from '@/api/works/plaza'
import type { AiWorkEntry } from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import { aiWorkToFeedWork, type FeedWork } from '@/services/works/feedWork'
import { marksOfWork } from '@/services/works/workMarks'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { convertPageRows } from '@/utils/text/records'
import { inBackground } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { showMarks } from '@/utils/state/marks'
import { tellUser } from '@/utils/state/toast'

export const searchSortOrders = [
  { id: 0, value: '综合推荐' },
  { id: 2, value: '最新分享' },
  { id: 3, value: '最多点赞' },
]
const USERS = 1

/**
 * A user in the search results. The row has an `author` field like a work, because `useWorkActions` finds the user to follow in this field.
 */
function toUserRow({ id, nickName, headImg, follow, ...figures }: SearchUserEntry) {
  const row = {
    id: `user${id}`,
    author: { id, name: nickName ?? '', avatar: headImg ?? '' },
    isAttention: String(follow) === '0',
    ...figures,
  }
  return showMarks(row, marksOfWork(row))
}

interface Search {
  text: string
  type: number
}

/**
 * The works and the users that a search finds. `onRefused` is called one second after the platform has refused the first page of the newest
 * search.
 */
export function useWorkSearch(onRefused: () => void) {
  /** The text that the user has searched for, without spaces around it. */
  const searchedText = ref('')
  const order = ref(0)
  let newest: Search
  const search = (type: number) => (newest = { text: searchedText.value, type })

  async function find<Item>(page: number, limit: number, request: Search, toItem: (row: never) => Item) {
    const answer = await convertPageRows(
      searchWork({ page, limit, searchContent: request.text, type: request.type }),
      toItem as (row: AiWorkEntry | SearchUserEntry) => Item,
    )
    if (answer.code !== 200) {
      tellUser(answer)
      if (page === 1) setTimeout(() => request === newest && onRefused(), 1000)
      return answer
    }
    const { userId } = storedUser()
    if (userId) commonBehaviorSave({ type: UserActionType.search, userId }, inBackground).catch(ignoreFailure)
    return answer
  }
  const works = usePagedList<FeedWork, Search>({
    key: ({ id }) => id,
    query: () => search(order.value),
    load: (page, limit, request) => find(page, limit, request, aiWorkToFeedWork),
  })
  const users = usePagedList<ReturnType<typeof toUserRow>, Search>({
    key: ({ id }) => id,
    query: () => search(USERS),
    load: (page, limit, request) => find(page, limit, request, toUserRow),
  })
  return { searchedText, order, works, users }
}
