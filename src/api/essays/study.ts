import { essay, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A collection of golden sentences as a Word file. */
export interface EceHandbookFile {
  fileName: string
  url: string
  createTime: string
}
export const queryeceDataALLAndToDayCount = essay.post<EceFilter, { toDayCount: number; allCount: number }>(
  'queryeceDataALLAndToDayCount',
)
export const handbookList = essay.post<EceFilter & PageQuery, { records: EceHandbookFile[]; total: number }>(
  'handbookList',
)
/** By initial letter; an empty one finds all. */
export const queryTopicWordData = essay.post<
  EceFilter & PageQuery & { keywordAZ: string },
  PageResult<{ topicWord: string }>
>('queryTopicWordData')
export const myEceDataCollect = essay.post<PageQuery, PageResult<EceMaterial>>('myEceDataCollect')
/** Articles are documents to open; the others show in the app. */
export const ContentType = { article: 0, pictures: 1, video: 2, picturesWithText: 3 } as const
/** The `type` of a live broadcast. */
export const LIVE = 4
/** A live broadcast or a piece of the contents feed. */
export interface ContentItem {
  id: Id
  type: number
  contentType: (typeof ContentType)[keyof typeof ContentType]
  coverImg: string
  title: string
  /** The author. */
  icon?: string
  name?: string
  commonTopicId?: Id
  fansNum?: number
  isPraise: boolean | number
  praiseNum: number
  isCollection?: boolean | number
  collectionNum?: number
  commentNum?: number
  shareNum?: number
  /** The user follows the author. */
  isAttention?: boolean | number
  /** The document of an article, a video, or pictures joined by ",". */
  url?: string
  /** The markup of pictures with text. */
  content?: string
  /** Its neighbours in the feed. */
  preId?: Id | null
  nextId?: Id | null
  /** Live: 1 a replay, 0 announced. */
  isPlayBack?: 0 | 1
  anchor?: string
  keynoteSpeaker?: string
  liveStreamingTime?: string
}
interface ContentQuery {
  id: Id
  commonTopicId?: Id
}
/** What the contents feed is about. */
export const FeedSubject = { examNews: 0, hotTopics: 1, techniques: 2, explainedQuestions: 3 } as const
export type FeedSubject = (typeof FeedSubject)[keyof typeof FeedSubject]
export const homeContentList = shop.post<
  PageQuery & { isRecommend: 0 | ''; type: FeedSubject; keyWord?: string },
  PageResult<ContentItem>
>('home-content/listHomeContent')
/** What the user has collected. */
export const getQOCollectData = essay.post<PageQuery, PageResult<ContentItem>>('getQOCollectData')
export const getContentById = essay.post<ContentQuery, ContentItem>('getContentById')
export const getHomeContentById = essay.post<ContentQuery, ContentItem>('getHomeContentById')
/** Gives the praise or takes it back. */
export const praise = shop.form<{ type: 'QOWORKS'; targetId: Id }>('yxhome/tyx-topic/praise')

/** A golden sentence: a short passage to learn from. Its text is markup. */
export interface EceMaterial {
  esId: Id
  /** Its place in the list. */
  indexNo: Id
  contentMd5: string
  title: string
  text: string
  hot: number
  publishTime: string
  origin?: string
  eceLabelsList?: string[] | null
  /** Related topics. */
  similarLabelList?: string[] | null
  praise?: boolean
  praiseNum?: number
  collection?: boolean
  collectNum?: number
  /** Collected as a composition. */
  zwCollection?: boolean
}
/** Golden sentences of a topic, and related ones. */
export const SentenceType = { topic: 0, related: 1 } as const
export type SentenceType = (typeof SentenceType)[keyof typeof SentenceType]
/** What a list of golden sentences shows, and in which order. */
export interface EceListQuery {
  /** Empty for all exams. */
  eceAreaId: Id
  keyword: string
  orderBy: 'DESC' | 'ASC' | ''
  /** 1 time, 2 heat, 3 authority. */
  sortType: 1 | 2 | 3 | ''
  type: SentenceType | ''
}
export interface EceFilter extends EceListQuery {
  top?: boolean
  /** 0 all, 1 national, 2 local, 3 pinned. */
  examinationType?: 0 | 1 | 2 | 3 | ''
}
export const pageEceData = essay.post<EceFilter & { page: number; keywordAZ?: '' }, PageResult<EceMaterial>>(
  'pageEceData',
)
export const eceTopicMore = essay.post<{ esId: Id; dataType?: 'ZW'; paramJson?: string }, EceMaterial>('eceTopicMore')
/** Nothing after the last one. */
export const nextEceData = essay.post<EceListQuery & { indexNo: Id }, EceMaterial | null>('nextEceData')
/** Collects it or lets it go. */
export const eceCollect = essay.post<{ contentMd5: string }>('eceCollect')
export const delEceData = essay.post<{ contentMd5: string }>('delEceData')
