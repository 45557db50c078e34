import { library, platform } from '@/api/services'
import type { LibraryTextIds } from '@/api/writing/document'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Topic = Partial<Omit<LibraryTextIds, 'tyxTopicId'>>

/** A document of the library. `praise` says whether the user has liked it, `collection` whether he has saved it. */
export interface LibraryDocument {
  textMd5: string
  dataType: string
  tyxTopicId?: Id
  topUserType?: Id
  titleName?: string
  content?: string
  brightPoints?: string
  /** Only for a news flash: the text that the list of saved documents shows. */
  contentValidity?: string
  praise?: boolean
  praiseNum?: number
  collection?: boolean
  collectNum?: number
  /** Users can write comments on the document. */
  commentStatus?: boolean | number
  commemtNum?: number
}
/**
 * `checkStatus` says whether the signed-in user can download the document: 0 at once, 1 for points, 2 only after he has followed the
 * author, 3 never, 20 for points, or for free as a member.
 */
export interface DownloadBenefitCheck {
  checkStatus?: number
  msg?: string
  amount?: number
}
type Download = Pick<Topic, 'textMd5' | 'dataType'> & { topicId?: Id }
export interface DocumentComment {
  id?: Id
  headImg?: string
  nickName?: string
  userName?: string
  createTime: string
  content: string
  fileList?: string[]
}
/**
 * The user's settings for recommended documents: 1 is on, 0 is off. `isOpen` switches all recommendations on or off. `location`, `search`
 * and `follow` say which data the recommendations are based on.
 */
export type RecommendSettings = Record<'isOpen' | 'location' | 'search' | 'follow' | 'richness', 0 | 1>

export const yxhomeTopicContent = platform.form<Topic & { topicId?: Id }, LibraryDocument>(
  'yxhome/tyx-topic-content/topicContent',
  { changes: 'history' },
)
/** Returns the Word file of a document. The answer is the file itself, not an `ApiResponse`, so use `downloadAndOpenDocument` instead. */
export const getMD5ToWord = library.get<{ md5Label: string }>('analysis/getMD5ToWord')
export const homePraise = platform.form<{ targetId: string; type: string }>('yxhome/tyx-topic/praise')
/** Returns the comments on a document. `type` depends on the kind of document: `commentTypeOfDocument` returns the right value. */
export const findPageCommentsByTarget = platform.form<
  PageQuery & { target: string; parentId: ''; type: number | '' },
  PageResult<DocumentComment>
>('common/findPageCommentsByTarget', { shows: 'comments' })
/** Sends a comment on a document. The reason of a refusal is in `data`. */
export const commonnInsComment = platform.post<
  { target: string; parentId: ''; content: string; type: number | ''; files: string },
  string | null
>('common/insComment', { changes: ['comments', 'collection'] })

/** Makes the AI write a summary of a document. `topicAiSummaryQuery` returns the finished summary. */
export const topicAiSummary = platform.get<{ textMd5: string }>('yxhome/tyx-topic-content/aiSummary')
export const topicAiSummaryQuery = platform.get<{ textMd5: string }, string>('yxhome/tyx-topic-content/aiSummaryQuery')

export const checkDownloadBenefits = platform.form<Download, DownloadBenefitCheck>(
  'yxdownload/tyx-download-file/checkDownloadBenefits',
)
/** Pays for a download with points. */
export const downloadOrder = platform.form<Download & { amount: number }>(
  'yxdownload/tyx-download-file/downloadOrder',
  { changes: 'points' },
)
/** Records that the user has downloaded a document. */
export const downloadByMd5 = platform.form<Download & { fileName: string }>(
  'yxdownload/tyx-download-file/downloadByMd5',
  { changes: 'history' },
)

export const getUserRecommendSettings = platform.get<void, RecommendSettings>('user/getUserRecommendSettings')
export const setUserRecommendSettings = platform.form<RecommendSettings>('user/setUserRecommendSettings')
