import { getWorkByID } from '@/api/painting'
import { getGuestRecommendDataPageList, getUserRecommendDataList, getWorkInfoById, searchWork } from '@/api/wordArt'
import type { PlazaWork } from '@/api/works'
import { fromPainting, type FeedWork } from '@/services/works/feedWork'
import { getToken } from '@/utils/calls/token'
import { tell } from '@/utils/state/useBusy'
import type { Id } from '@/utils/text/id'

/** Above the work on screen, or below it. */
export type Side = -1 | 1

/** A way through works, both ways from one of them. What cannot be shown is passed by; a lost answer rejects, and the same work is asked for again. */
export interface Trail {
  /** Begins anew, at this work or where it began at first. */
  start: (id?: Id) => Promise<FeedWork | undefined>
  /** The next work on that side; nothing at the end. */
  next: (side: Side) => Promise<FeedWork | undefined>
  /** What one hears there. */
  end: (side: Side) => string
}

const shownOf = (row?: PlazaWork | null) => {
  const work = row && fromPainting(row)
  return work && (work.video || work.pictures.length) ? work : undefined
}

interface Listed {
  ids: Id[]
  index: number
  page?: number
  keyword?: string
  type?: number
  /** One batch of recommended works follows; else more of the search. */
  plaza?: boolean
}
/** Through the list that one came from. */
export function listTrail({ ids: given, index, page = 1, keyword = '', type, plaza }: Listed): Trail {
  const ids = given.map(id => String(id ?? ''))
  /** Where the next works stand in the list. Each start has its own: a late answer to a former one moves nothing. */
  let at = { [-1]: index - 1, 1: index + 1 }
  let asked = ids.length ? page : 0
  let total = ids.length ? ids.length + 1 : keyword ? Infinity : 0

  const add = (rows: { id: Id }[]) => {
    const more = rows.map(({ id }) => String(id)).filter(id => !ids.includes(id))
    ids.push(...more)
    return more.length > 0
  }
  /** Makes the list longer; tells whether it has. */
  async function extend(): Promise<boolean> {
    if (ids.length >= total) return false
    if (plaza) {
      const answer = await (getToken() ? getUserRecommendDataList : getGuestRecommendDataPageList)({ limit: 10, page })
      if (answer.code !== 200) throw answer
      total = 0
      return add(answer.data ?? [])
    }
    const answer = await searchWork({
      page: asked + 1,
      limit: 10,
      searchContent: keyword,
      ...(type !== undefined && { type }),
    })
    if (answer.code !== 200) throw answer
    const rows = answer.data?.data ?? []
    if (!rows.length) {
      total = 0
      tell('当前图文已浏览完毕')
      return false
    }
    asked++
    total = answer.data.total
    return add(rows) || extend()
  }

  const trail: Trail = {
    async start(id) {
      if (!ids.length && !(await extend())) return
      const known = ids.indexOf(String(id))
      const place = known < 0 ? Math.min(index, ids.length - 1) : known
      const first = id ?? ids[place]
      if (!first) return void tell('参数错误')
      const answer = await getWorkByID({ id: first })
      at = { [-1]: place - 1, 1: place + 1 }
      if (answer.code !== 200) tell(answer)
      return shownOf(answer.data) ?? (await trail.next(1)) ?? trail.next(-1)
    },
    async next(side) {
      const mine = at
      for (;;) {
        if (mine[side] >= ids.length && !(await extend())) return
        const id = ids[mine[side]]
        if (id === undefined) return
        const work = id ? shownOf((await getWorkByID({ id })).data) : undefined
        mine[side] += side
        if (work) return work
      }
    },
    end: side => (side > 0 && total && !plaza ? '你太厉害了，把我的数据看完了' : ''),
  }
  return trail
}

/** Through all works of a user, from one of them: newer ones above, earlier ones below. */
export function authorTrail(workId: Id, userId: Id): Trail {
  const begin = () => ({ ends: {} as Partial<Record<Side, Id>>, known: new Set<string>() })
  /** Each start has its own: a late answer to a former one changes nothing. */
  let way = begin()

  async function read(id: Id, sides: Side[], { ends, known } = way) {
    const { data, ...answer } = await getWorkInfoById({ id, userId })
    if (answer.code !== 200) throw answer
    known.add(String(id))
    for (const side of sides) ends[side] = side > 0 ? data?.frontId : data?.nextId
    return shownOf(data?.workVO)
  }
  const trail: Trail = {
    async start(id = workId) {
      way = begin()
      return (await read(id, [-1, 1])) ?? (await trail.next(1)) ?? trail.next(-1)
    },
    async next(side) {
      const mine = way
      for (;;) {
        const id = mine.ends[side]
        if (!id || String(id) === '0' || mine.known.has(String(id))) return
        const work = await read(id, [side], mine)
        if (work) return work
      }
    },
    end: side => (side > 0 ? '往期作品已看完，可以往上看看最新作品' : '最新作品已看完，可以往下看看往期作品'),
  }
  return trail
}
