import { studio } from '@/api/services'
import type { SquareQuery, SquareWork } from '@/api/studio/aiVideo'
import type { PlazaWork } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The caller hides the cover. */
const covered = { showLoading: true }

// the square
export const SquareType = { painting: 0, wordArt: 1 } as const
export type SquareType = (typeof SquareType)[keyof typeof SquareType]
export const paintingPiazza = studio.post<SquareQuery & { dataType: SquareType }, PageResult<SquareWork>>(
  'app/paintingWorks/paintingScenePiazza',
)
export const paintingDetail = studio.post<{ id: Id; dataTyepe?: number }, SquareWork>(
  'app/paintingWorks/paintingDetail?id={id}',
)
export const paintingPageSlide = studio.post<PageQuery & { id: Id; dataType: SquareType }, PageResult<SquareWork>>(
  'app/paintingWorks/paintingPageSlide',
)
/** Toggles the dislike. */
export const paintingTrample = studio.post<{ id: Id; dataType?: number }>(
  'app/userDislikePainting/paintingTrample?id={id}',
)
export const addPaintingReport = studio.post<{ paintingId: number; content: string; imgUrl: '' }>(
  'app/paintingWorks/addPaintingReport ',
)

/** A user that the works search finds. */
export interface SearchUserEntry {
  /** The user. */
  id: Id
  headImg: string
  nickName: string
  painterRating?: number
  workNumber?: number
  /** Likes received. */
  praised?: number
  /** Followers. */
  vermicelli?: number
  /** 0 when the signed-in user follows this one, else 1. */
  follow: 0 | 1
}
/** A hot term has "<TPS>" after its text. */
export interface HotSearchEntry {
  searchTerm: string
  count: number
}
export interface RankEntry {
  userId: Id
  headImg: string
  nickName: string
  /** What the ranking counts. */
  total: number
}

/** A work among all of its author's: the next earlier one is `frontId`, the next newer one `nextId`; 0 or nothing at an end. No `workVO`: it can't be shown. */
export const getWorkInfoById = studio.postQuery<
  { id: Id; userId: Id },
  { workVO?: PlazaWork; frontId?: Id; nextId?: Id }
>('app/works/getWorkInfoById')
/** 1 for everybody, 0 for the author alone. */
export const updateWorkStatus = studio.postBoth<{ id: Id; status: 0 | 1 }>('app/home/updateWorkStatus', covered)
export const getWorkToday = studio.post<PageQuery & { type: 1 }, PlazaWork[] | null>('app/common/getWorkToday')
export const getHistoryWorkToday = studio.post<object, unknown>('app/common/getHistoryWorkToday')
export const getGuestTodayRecommendData = studio.post<void, PlazaWork[] | null>(
  'app/recommend/getGuestTodayRecommendData',
)
export const getGuestHistoryRecommendData = studio.post<object, unknown>('app/recommend/getGuestHistoryRecommendData')
/** `type`: works as recommended (0), the newest (2) or the most liked (3) first; users are 1. */
export const searchWork = studio.post<
  PageQuery & { searchContent: string; type?: number },
  PageResult<PlazaWork | SearchUserEntry>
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
/** Users by same-style copies (1), works (2) or followers (3). */
export const universalList = studio.postBoth<{ type: number }, RankEntry[]>('app/common/universalList')
