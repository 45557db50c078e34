import { ref } from 'vue'
import { Behavior, commonBehaviorSave } from '@/api/studio/wordArt'
import { type SearchUserEntry, searchWork } from '@/api/works/plaza'
import type { PlazaWork } from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import { fromPainting, type FeedWork } from '@/services/works/feedWork'
import { pageAs } from '@/utils/text/records'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { tell } from '@/utils/state/toast'

export const orders = [
  { id: 0, value: '综合推荐' },
  { id: 2, value: '最新分享' },
  { id: 3, value: '最多点赞' },
]
const USERS = 1

/** A user as the search shows him. With an `author`, as works have one, the news of who is followed reaches him, too. */
const personOf = ({ id, nickName, headImg, follow, ...figures }: SearchUserEntry) => ({
  id: `user${id}`,
  author: { id, name: nickName ?? '', avatar: headImg ?? '' },
  isAttention: String(follow) === '0',
  ...figures,
})

interface Search {
  text: string
  type: number
}

/** The works and the users that a search finds. `refused` is called a second after the first page of the newest search was refused. */
export function useFound(refused: () => void) {
  /** What is searched for, trimmed. */
  const searched = ref('')
  const order = ref(0)
  let newest: Search
  const search = (type: number) => (newest = { text: searched.value, type })

  async function find<Item>(page: number, limit: number, asked: Search, toItem: (row: never) => Item) {
    const answer = await pageAs(
      searchWork({ page, limit, searchContent: asked.text, type: asked.type }),
      toItem as (row: PlazaWork | SearchUserEntry) => Item,
    )
    if (answer.code !== 200) {
      tell(answer)
      if (page === 1) setTimeout(() => asked === newest && refused(), 1000)
      return answer
    }
    const { userId } = storedUser()
    if (userId) commonBehaviorSave({ type: Behavior.search, userId }, silent).catch(() => {})
    return answer
  }
  const works = usePagedList<FeedWork, Search>({
    key: ({ id }) => id,
    query: () => search(order.value),
    load: (page, limit, asked) => find(page, limit, asked, fromPainting),
  })
  const users = usePagedList<ReturnType<typeof personOf>, Search>({
    key: ({ id }) => id,
    query: () => search(USERS),
    load: (page, limit, asked) => find(page, limit, asked, personOf),
  })
  return { searched, order, works, users }
}
