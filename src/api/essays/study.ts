import { essay, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A Word file with a collection of model sentences. */
export interface EceHandbookFile {
  fileName: string
  url: string
  createTime: string
}
export const queryeceDataALLAndToDayCount = essay.post<ModelSentenceFilter, { toDayCount: number; allCount: number }>(
  'queryeceDataALLAndToDayCount',
)
export const handbookList = essay.post<ModelSentenceFilter & PageQuery, { records: EceHandbookFile[]; total: number }>(
  'handbookList',
)
/** Returns the topics whose names begin with the letter `keywordAZ`. Without a letter, it returns all topics. */
export const queryTopicWordData = essay.post<
  ModelSentenceFilter & PageQuery & { keywordAZ: string },
  PageResult<{ topicWord: string }>
>('queryTopicWordData')
export const myEceDataCollect = essay.post<PageQuery, PageResult<EceMaterial>>('myEceDataCollect')
/** The types of study contents. An article opens in the viewer for documents, all others open on pages of the app. */
export const StudyContentType = { article: 0, pictures: 1, video: 2, picturesWithText: 3 } as const
/** The value of the field `type` for a live broadcast. */
export const LIVE_BROADCAST_TYPE = 4
/** A live broadcast, or an entry in the list of study contents. */
export interface StudyContentItem {
  id: Id
  type: number
  contentType: (typeof StudyContentType)[keyof typeof StudyContentType]
  coverImg: string
  title: string
  /** The picture of the author. */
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
  /** The signed-in user follows the author. */
  isAttention?: boolean | number
  /** The address of the article's document or of the video, or the addresses of the pictures, joined by ",". */
  url?: string
  /** The text with its pictures as HTML, for the type `picturesWithText`. */
  content?: string
  /** The id of the previous entry in the list of study contents. */
  preId?: Id | null
  /** The id of the next entry in the list of study contents. */
  nextId?: Id | null
  /** For a live broadcast: 1 when its recording can be watched, 0 when the broadcast is only announced. */
  isPlayBack?: 0 | 1
  anchor?: string
  keynoteSpeaker?: string
  liveStreamingTime?: string
}
interface ContentQuery {
  id: Id
  commonTopicId?: Id
}
/** The subjects of the study contents. */
export const StudyContentSubject = { examNews: 0, hotTopics: 1, techniques: 2, explainedQuestions: 3 } as const
export type StudyContentSubject = (typeof StudyContentSubject)[keyof typeof StudyContentSubject]
export const homeContentList = shop.post<
  PageQuery & { isRecommend: 0 | ''; type: StudyContentSubject; keyWord?: string },
  PageResult<StudyContentItem>
>('home-content/listHomeContent')
/** Returns the study contents that the user has saved. */
export const getQOCollectData = essay.post<PageQuery, PageResult<StudyContentItem>>('getQOCollectData')
export const getContentById = essay.post<ContentQuery, StudyContentItem>('getContentById')
export const getHomeContentById = essay.post<ContentQuery, StudyContentItem>('getHomeContentById')
/** Likes an entry of the study contents, or takes the like back. */
export const praise = shop.form<{ type: 'QOWORKS'; targetId: Id }>('yxhome/tyx-topic/praise')

/** A model sentence (金句): a sentence that the user can quote in his essays. Its text is HTML. */
export interface EceMaterial {
  esId: Id
  /** The position of the model sentence in the list. */
  indexNo: Id
  contentMd5: string
  title: string
  text: string
  hot: number
  publishTime: string
  origin?: string
  eceLabelsList?: string[] | null
  /** The names of topics that are related to the model sentence. */
  similarLabelList?: string[] | null
  praise?: boolean
  praiseNum?: number
  collection?: boolean
  collectNum?: number
  /** The user has saved the text. This field replaces `collection` when the text is a composition (作文). */
  zwCollection?: boolean
}
/** The two groups of model sentences on the page of a topic: those of the topic itself, and those of related topics. */
export const ModelSentenceGroup = { topic: 0, related: 1 } as const
export type ModelSentenceGroup = (typeof ModelSentenceGroup)[keyof typeof ModelSentenceGroup]
/** The filters and the order of a list of model sentences (金句). */
export interface EceListQuery {
  /** The id of the area (`ExamArea`) whose exam the sentences are for; empty for all exams. */
  eceAreaId: Id
  keyword: string
  orderBy: 'DESC' | 'ASC' | ''
  /** The order of the model sentences: 1 by time, 2 by popularity, 3 by authority (权威性). */
  sortType: 1 | 2 | 3 | ''
  type: ModelSentenceGroup | ''
}
export interface ModelSentenceFilter extends EceListQuery {
  top?: boolean
  /**
   * The exams whose model sentences are returned: 0 all exams, 1 the national exam, 2 local exams. With 3, only model sentences that are
   * pinned to the top are returned.
   */
  examinationType?: 0 | 1 | 2 | 3 | ''
}
export const pageEceData = essay.post<ModelSentenceFilter & { page: number; keywordAZ?: '' }, PageResult<EceMaterial>>(
  'pageEceData',
)
export const eceTopicMore = essay.post<{ esId: Id; dataType?: 'ZW'; paramJson?: string }, EceMaterial>('eceTopicMore')
/** Returns the model sentence after the one at `indexNo`, or null after the last one. */
export const nextEceData = essay.post<EceListQuery & { indexNo: Id }, EceMaterial | null>('nextEceData')
/** Saves a model sentence for the user, or removes it from the saved ones. */
export const eceCollect = essay.post<{ contentMd5: string }>('eceCollect')
export const delEceData = essay.post<{ contentMd5: string }>('delEceData')
