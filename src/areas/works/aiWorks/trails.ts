import { getWorkByID } from '@/api/studio/painting'
import { getGuestRecommendDataPageList, getUserRecommendDataList } from '@/api/studio/wordArt'
import { getWorkInfoById, searchWork } from '@/api/works/plaza'
import type { PlazaWork } from '@/api/works/works'
import { fromPainting, type FeedWork } from '@/services/works/feedWork'
import { getToken } from '@/utils/calls/token'
import { tell } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** Above the work on screen, or below it. */
export type Side = -1 | 1

/** Goes through works one by one, up and down from a first one. Works that cannot be shown are left out. When an answer is lost the call rejects, and the next call asks for the same work again. */
export interface Trail {
  /** Begins anew, at this work or where it began at first. */
  start: (id?: Id) => Promise<FeedWork | undefined>
  /** The next work on that side; nothing at the end. */
  next: (side: Side) => Promise<FeedWork | undefined>
  /** What the user is told at that end. */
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
  /** After the list comes one batch of recommended works; without it, more of the search. */
  plaza?: boolean
}
/** Goes through the list that the viewer was opened from. */
export function listTrail({ ids: given, index, page = 1, keyword = '', type, plaza }: Listed): Trail {
  const ids = given.map(id => String(id ?? ''))
  /** The places of the next works in the list. Each start makes a new record, so that late answers to an earlier start do not move these. */
  let at = { [-1]: index - 1, 1: index + 1 }
  let asked = ids.length ? page : 0
  /** Of the whole list. Until an answer tells, there is at least one more. */
  let total = 0
  if (ids.length) total = ids.length + 1
  else if (keyword) total = Infinity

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
    end: side => (side < 0 || plaza ? '' : total ? '你太厉害了，把我的数据看完了' : '当前图文已浏览完毕'),
  }
  return trail
}

/** Goes through all works of a user from one of them: newer ones above, earlier ones below. */
export function authorTrail(workId: Id, userId: Id): Trail {
  const begin = () => ({ ends: {} as Partial<Record<Side, Id>>, known: new Set<string>() })
  /** Each start makes a new record, so that late answers to an earlier start do not change this one. */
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
