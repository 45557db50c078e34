import { studio } from '@/api/services'
import type { SquareWorksQuery, SquareWork } from '@/api/studio/aiVideo'
import type { AiWorkEntry } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export const SquareWorkType = { painting: 0, wordArt: 1 } as const
export type SquareWorkType = (typeof SquareWorkType)[keyof typeof SquareWorkType]
export const paintingPiazza = studio.post<SquareWorksQuery & { dataType: SquareWorkType }, PageResult<SquareWork>>(
  'app/paintingWorks/paintingScenePiazza',
)
export const paintingDetail = studio.post<{ id: Id; dataTyepe?: number }, SquareWork>(
  'app/paintingWorks/paintingDetail?id={id}',
  { changes: 'history' },
)
export const paintingPageSlide = studio.post<PageQuery & { id: Id; dataType: SquareWorkType }, PageResult<SquareWork>>(
  'app/paintingWorks/paintingPageSlide',
)
/** Dislikes a work, or takes the dislike back. */
export const paintingTrample = studio.post<{ id: Id; dataType?: number }>(
  'app/userDislikePainting/paintingTrample?id={id}',
)
/** The space at the end of the path must stay, because the backend's address also ends with a space. */
export const addPaintingReport = studio.post<{ paintingId: number; content: string; imgUrl: '' }>(
  'app/paintingWorks/addPaintingReport ',
)

/** A user in the results of a search. */
export interface SearchUserEntry {
  id: Id
  headImg: string
  nickName: string
  painterRating?: number
  workNumber?: number
  /** How many likes this user's works have. */
  praised?: number
  /** The number of this user's followers. */
  vermicelli?: number
  /** 0 when the signed-in user follows this user, otherwise 1. */
  follow: 0 | 1
}
/** A text that many users have searched for. When it is especially popular, the mark "<TPS>" follows the text in `searchTerm`. */
export interface HotSearchEntry {
  searchTerm: string
  count: number
}
export interface RankEntry {
  userId: Id
  headImg: string
  nickName: string
  /** The number by which the ranking is sorted, for example the number of the user's followers. */
  total: number
}

/**
 * Returns one work of an author, so that the user can page through the author's works. `frontId` is the id of the next older work, `nextId`
 * the id of the next newer one; 0 or missing when there is none. When `workVO` is missing, the work can't be shown.
 */
export const getWorkInfoById = studio.postQuery<
  { id: Id; userId: Id },
  { workVO?: AiWorkEntry; frontId?: Id; nextId?: Id }
>('app/works/getWorkInfoById')
/** Changes who can see a work. `status` 1: everybody. 0: only the author. */
export const updateWorkStatus = studio.postBoth<{ id: Id; status: 0 | 1 }>('app/home/updateWorkStatus')
export const getWorkToday = studio.post<PageQuery & { type: 1 }, AiWorkEntry[] | null>('app/common/getWorkToday')
export const getHistoryWorkToday = studio.post<object, unknown>('app/common/getHistoryWorkToday')
export const getGuestTodayRecommendData = studio.post<void, AiWorkEntry[] | null>(
  'app/recommend/getGuestTodayRecommendData',
)
export const getGuestHistoryRecommendData = studio.post<object, unknown>('app/recommend/getGuestHistoryRecommendData')
/**
 * Searches for works. `type` is their order: 0 recommended works first, 2 the newest first, 3 the most liked first. With `type` 1, it
 * searches for users instead.
 */
export const searchWork = studio.post<
  PageQuery & { searchContent: string; type?: number },
  PageResult<AiWorkEntry | SearchUserEntry>
>('app/common/searchWork')
export const searchRankSave = studio.post<object, unknown>('app/common/searchRankSave')
export const getUserSearchHistory = studio.postBoth<{ userId: Id; size: number }, string[]>(
  'app/common/getUserSearchHistory',
)
export const deleteSearchRankByUserId = studio.postBoth<{ userId: Id; searchTerm: string }>(
  'app/common/deleteSearchRankByUserId',
)
export const topSearchLeaderboard = studio.postBoth<{ number: number }, HotSearchEntry[]>(
  'app/common/topSearchLeaderboard',
)
/**
 * Returns a ranking of users. `type` 1: by how often their works were copied. `type` 2: by the number of their works. `type` 3: by the
 * number of their followers.
 */
export const universalList = studio.postBoth<{ type: number }, RankEntry[]>('app/common/universalList')
