import { market, platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** Reports that the user has played a video, so that the platform can count how often it was played. */
export const clickContentPlay = platform.form<{ topUserType: Id; id: Id }>('yxhome/tyx-topic-content/clickPlay')

/**
 * A published work. `isAttention`, `isPraise` and `isCollection` say whether the signed-in user follows its author, likes the work and has
 * saved it.
 */
export interface WorkFeedItem {
  id: Id
  /** The id of the work's author. */
  userId: Id
  userName: string
  headImg: string
  /** The id of the work's author, in lists that don't contain `userId`. */
  tyxTopicId?: Id
  tyxTopicName?: string
  /** The title of the work. Only set in lists of one author's works. */
  fileName?: string
  content: string
  /** The topics of the work, each after a "#". */
  label?: string
  fileType: WorkFileType
  /** The address of the work's video. */
  fileUrl?: string
  /** The address of the work's cover. */
  masterImgUrl: string
  /** The addresses of the work's pictures, joined by ",". */
  img?: string
  isAttention: boolean
  isPraise: boolean
  praiseNum: number
  commentNum: number
  isCollection: boolean
  collectNum: number
  shareNum: number
  /** The id of the product that the work advertises; 0 or missing when there is none. */
  tsmProductId?: Id
  productImage?: string
  productName?: string
  price?: number | string
}

/**
 * A work that was made with AI. `giveLike`, `isCollect` and `follow` are 0 when the signed-in user likes the work, has saved it or follows
 * its author. Otherwise they are 1.
 */
export interface AiWorkEntry {
  id: Id
  userId: Id
  nickName: string
  headImg: string
  title: string
  /** The addresses of the work's pictures, joined by ",", often with another "," at the end. */
  img: string
  coverImg: string
  videoUrl?: string
  musicUrl?: string
  /** The topics of the work, each after a "#". */
  topic?: string
  /** The kind of the work: 0 is a picture. Any other number is word art or a video. */
  type?: number
  privilege?: WorkVisibility
  giveLike: 0 | 1
  isCollect: 0 | 1
  follow: 0 | 1
  /** The number of likes. */
  upvote: number
  comment: number
  collect: number
  /** The number of shares. */
  transpond: number
  /** The token that the platform gives to a visitor who isn't signed in. Only the first work of a list contains it. */
  userToken?: string
}

/**
 * A comment, or an answer to a comment. Comments on AI works contain HTML, `imgUrl` and `pid`. Comments on other works contain plain text,
 * `files` and `parentId`.
 */
export interface WorkComment {
  id: Id
  userId: Id
  nickName: string
  /** The name of the comment's author when `nickName` is empty. */
  recoverName?: string
  headImg: string
  content: string
  /** The original HTML of the comment, when there are pictures among the words. */
  html?: string
  /** The address of the picture in the comment. */
  files?: string
  imgUrl?: string
  createTime: string
  /** The id of the first comment in the thread. */
  rootId?: Id
  /** The id of the comment that this one answers. Comments on AI works contain it as `pid`. */
  parentId?: Id
  pid?: Id
  /** The name of the user whose comment this one answers. `parentUserId` is his id. */
  parentNickName?: string
  parentUserId?: Id
  /** The number of answers to the comment. */
  childNum?: number
  childList?: WorkComment[]
  /** The number of all comments on the work. Only set for AI works, and only in the first comment of the list. */
  comment?: number
}

/** The users who can see a work: only its author, or everybody. */
export const WorkVisibility = { author: 0, everybody: 1 } as const
export type WorkVisibility = (typeof WorkVisibility)[keyof typeof WorkVisibility]
/** Whether a published work consists of pictures or of a video. */
export const WorkFileType = { pictures: 2, video: 3 } as const
export type WorkFileType = (typeof WorkFileType)[keyof typeof WorkFileType]
/** Whether a work is published or saved as a draft. */
export const WorkPublicationStatus = { published: 0, draft: 5 } as const
/** The value of `toUserType` for following an author. */
export const AUTHOR_USER_TYPE = 4

/** The kinds of things that users can like, save, share and comment on, with the numbers that the backend uses. */
export const ReactionTargetKind = { content: 16, app: 17, work: 19, service: 21, task: 23, job: 24 } as const
export interface ReactionTarget {
  /** One of `ReactionTargetKind`. */
  type: number
  target: Id
}

export interface NewComment extends ReactionTarget {
  content: string
  /** The addresses of pictures, joined by ",". */
  files?: string
  /**
   * The id of the comment that this one answers. `rootId` is the id of the first comment in the thread. For a new comment, both are empty.
   */
  parentId?: Id
  rootId?: Id
  /** The number of stars, when the comment is a review of an order. `relation` is the id of that order. */
  star?: number
  relation?: Id
}

export interface DiscoverFeedQuery extends PageQuery {
  firstLevelTab: number
  secondLevelTab: number
  queryContent: ''
  /** The id of the work that is shown first. */
  id?: Id
}

export interface WorkDraft {
  /** The id of the work. Only set to change an existing work. */
  id?: Id
  content: string
  /**
   * "image" or "video". A work that was not published with the publishing form, for example one from the AI studio, has its title here.
   */
  fileName: string
  fileType: WorkFileType
  masterImgUrl: string
  privilege: WorkVisibility
  tsmProductId: Id
  upAndDownShelfStatus: (typeof WorkPublicationStatus)[keyof typeof WorkPublicationStatus]
  /** The address of the work's video. */
  fileUrl?: string
  /** The addresses of the work's pictures, joined by ",". */
  img?: string
  /** The content of the publishing form as JSON text, so that the author can edit the work later. */
  paramJson: string
}
/**
 * A picture or the video of a saved work. For a picture that was not published with the publishing form, only `src` and `name` are set.
 */
interface SavedMedia {
  src?: string
  path?: string
  name?: string
  /** The address of the video. */
  tempFilePath?: string
  /** The address of the cover that the author has chosen for the video. Missing when the cover is the first frame of the video. */
  thumbTempFilePath?: string
}
/** The content of the publishing form. It is stored with the work, so that the author can edit the work later. */
export interface PublishingFormState {
  data: Partial<Omit<WorkDraft, 'paramJson'>>
  viewData: SavedMedia[] | SavedMedia
  proItem?: AdvertisedProduct | null
}

export interface AdvertisedProduct {
  id: Id
  productImage: string
  productName: string
  salesVolume: number
  price: number | string
}

export const discoveryPageWorksList = shop.post<DiscoverFeedQuery, PageResult<WorkFeedItem>>(
  'tsm-original-works/discoveryPageWorksList',
  { shows: 'works' },
)
export const originalWorksList = shop.post<
  PageQuery & { id?: Id; userId: Id; isManagePage?: 1 },
  PageResult<WorkFeedItem>
>('tsm-original-works/originalWorksList', { shows: 'works' })
export const originalWorksDetail = shop.post<{ id: Id }, WorkFeedItem>('tsm-original-works/originalWorksDetail')

/**
 * Likes a work or another thing, or takes the like back. `status` is the state before the request: 1 when the user likes it, otherwise 0.
 */
export const addLike = shop.post<ReactionTarget & { status?: 0 | 1 }>('common/praise-log/praise')
export const praise = addLike
/** Saves a work or another thing for the user, or removes it from his saved things. */
export const addCollect = shop.post<ReactionTarget & { status?: 0 | 1; subsidiaryId?: Id | null }>(
  'common/common-collect/collect',
  { changes: 'collection' },
)
/** Follows an author, or stops following him. Returns the message to show. */
export const smAddOrCancel = shop.post<{ toUserId: Id; toUserType: typeof AUTHOR_USER_TYPE }, string>(
  'userAttention/smAddOrCancel',
  { changes: 'follows' },
)
export const addShareLog = shop.post<ReactionTarget & { pageUrl: string }>('common/common-share/addShareLog')
export const shareWorksAddShareNum = shop.form<object, unknown>('tsm-original-works/shareWorksAddShareNum')

export const getWorkCommentByTargetId = shop.post<ReactionTarget & PageQuery, PageResult<WorkComment>>(
  'qoComment/getWorkCommentByTargetId',
)
export const getWorkCommentSonByRootId = shop.post<
  ReactionTarget & PageQuery & { rootId: Id },
  PageResult<WorkComment>
>('qoComment/getWorkCommentSonByRootId')
/** Sends a comment or a review. When the platform refuses it, `data` contains the reason. */
export const createWorkComment = shop.post<NewComment, string | null>('common/insComment', { changes: 'comments' })

/** Publishes a work, or saves it as a draft. When the platform refuses the work, `data` contains the reason. */
export const uploadOriginalWorks = shop.post<WorkDraft, string | null>('tsm-original-works/uploadOriginalWorks', {
  changes: 'works',
})
export const recommendHotLabels = shop.form<void, { id: Id; labelName: string }[]>(
  'tsm-original-works/recommendHotLabels',
)
export const queryMountedProductsList = market.post<
  PageQuery & { productsName: string },
  PageResult<AdvertisedProduct>
>('products/queryMountedProductsList', { shows: 'products' })
/** Deletes an uploaded file from the file storage. */
export const deleteUrl = shop.form<{ fileUrl: string }>('tsm-original-works/deleteUrl')
export const myOriginalWorksPageList = shop.post<PageQuery & { id?: Id }, PageResult<WorkFeedItem>>(
  'tsm-original-works/myOriginalWorksPageList',
  { shows: 'works' },
)
