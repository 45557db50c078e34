import { getWorkByID } from '@/api/studio/painting'
import { getGuestRecommendDataPageList, getUserRecommendDataList } from '@/api/studio/wordArt'
import { getWorkInfoById, searchWork } from '@/api/works/plaza'
import type { AiWorkEntry } from '@/api/works/works'
import { aiWorkToFeedWork, type FeedWork } from '@/services/works/feedWork'
import { getToken } from '@/utils/calls/token'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** The position of another work relative to the one on the screen: -1 is above, 1 is below. */
export type SequenceSide = -1 | 1

/**
 * Loads works one by one, up and down from a first work. Works that can't be shown are skipped. When an answer is lost, the call rejects,
 * and the next call requests the same work again.
 */
export interface WorkSequence {
  /** Starts again from the work with this `id`. Without `id`, it starts from the work that the user opened first. */
  start: (id?: Id) => Promise<FeedWork | undefined>
  /** Returns the next work above or below; undefined when there are no more works on that side. */
  next: (side: SequenceSide) => Promise<FeedWork | undefined>
  /** Returns the message for a user who has reached the last work above or below. */
  end: (side: SequenceSide) => string
}

const toShownWork = (row?: AiWorkEntry | null) => {
  const work = row && aiWorkToFeedWork(row)
  return work && (work.video || work.pictures.length) ? work : undefined
}

interface Listed {
  ids: Id[]
  index: number
  page?: number
  keyword?: string
  type?: number
  /** Whether one batch of recommended works follows the list. Otherwise, more results of the user's search follow. */
  plaza?: boolean
}
/** Goes through the list of works that the viewer was opened from. */
export function createListSequence({
  ids: initialIds,
  index,
  page = 1,
  keyword = '',
  type,
  plaza,
}: Listed): WorkSequence {
  const ids = initialIds.map(id => String(id ?? ''))
  /**
   * The indexes of the works that `next` loads: above the current work (-1) and below it (1). Each start of the sequence creates a new
   * object, so that late answers to an earlier start don't change these indexes.
   */
  let nextIndexes = { [-1]: index - 1, 1: index + 1 }
  let loadedPages = ids.length ? page : 0
  /** The number of works in the whole list. Until the platform has sent it, at least one more work is expected. */
  let total = 0
  if (ids.length) total = ids.length + 1
  else if (keyword) total = Infinity

  const add = (rows: { id: Id }[]) => {
    const more = rows.map(({ id }) => String(id)).filter(id => !ids.includes(id))
    ids.push(...more)
    return more.length > 0
  }
  /** Loads more ids of works. Returns whether the list has grown. */
  async function extend(): Promise<boolean> {
    if (ids.length >= total) return false
    if (plaza) {
      const answer = await (getToken() ? getUserRecommendDataList : getGuestRecommendDataPageList)({ limit: 10, page })
      if (answer.code !== 200) throw answer
      total = 0
      return add(answer.data ?? [])
    }
    const answer = await searchWork({
      page: loadedPages + 1,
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
    loadedPages++
    total = answer.data.total
    return add(rows) || extend()
  }

  const trail: WorkSequence = {
    async start(id) {
      if (!ids.length && !(await extend())) return
      const knownIndex = ids.indexOf(String(id))
      const firstIndex = knownIndex < 0 ? Math.min(index, ids.length - 1) : knownIndex
      const first = id ?? ids[firstIndex]
      if (!first) return void tellUser('参数错误')
      const answer = await getWorkByID({ id: first })
      nextIndexes = { [-1]: firstIndex - 1, 1: firstIndex + 1 }
      if (answer.code !== 200) tellUser(answer)
      return toShownWork(answer.data) ?? (await trail.next(1)) ?? trail.next(-1)
    },
    async next(side) {
      const indexes = nextIndexes
      for (;;) {
        if (indexes[side] >= ids.length && !(await extend())) return
        const id = ids[indexes[side]]
        if (id === undefined) return
        const work = id ? toShownWork((await getWorkByID({ id })).data) : undefined
        indexes[side] += side
        if (work) return work
      }
    },
    end: side => (side < 0 || plaza ? '' : total ? '你太厉害了，把我的数据看完了' : '当前图文已浏览完毕'),
  }
  return trail
}

/** Goes through all works of a user, beginning with one of them: newer works are above it, earlier ones below. */
export function createAuthorSequence(workId: Id, userId: Id): WorkSequence {
  const begin = () => ({ nextIds: {} as Partial<Record<SequenceSide, Id>>, seenIds: new Set<string>() })
  /**
   * How far the works above and below have loaded. Each start of the sequence creates a new object, so that late answers to an earlier
   * start don't change this one.
   */
  let progress = begin()

  async function read(id: Id, sides: SequenceSide[], { nextIds, seenIds } = progress) {
    const { data, ...answer } = await getWorkInfoById({ id, userId })
    if (answer.code !== 200) throw answer
    seenIds.add(String(id))
    for (const side of sides) nextIds[side] = side > 0 ? data?.frontId : data?.nextId
    return toShownWork(data?.workVO)
  }
  const trail: WorkSequence = {
    async start(id = workId) {
      progress = begin()
      return (await read(id, [-1, 1])) ?? (await trail.next(1)) ?? trail.next(-1)
    },
    async next(side) {
      const startProgress = progress
      for (;;) {
        const id = startProgress.nextIds[side]
        if (!id || String(id) === '0' || startProgress.seenIds.has(String(id))) return
        const work = await read(id, [side], startProgress)
        if (work) return work
      }
    },
    end: side => (side > 0 ? '往期作品已看完，可以往上看看最新作品' : '最新作品已看完，可以往下看看往期作品'),
  }
  return trail
}
