import { market, platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** Counts one play of a topic's video. */
export const clickContentPlay = platform.form<{ topUserType: Id; id: Id }>('yxhome/tyx-topic-content/clickPlay')

/** A published work of the discover feed; the flags tell what the signed-in user has done. */
export interface WorkFeedItem {
  id: Id
  /** The author. */
  userId: Id
  userName: string
  headImg: string
  /** The user's own lists name the author so. */
  tyxTopicId?: Id
  tyxTopicName?: string
  /** A title, in lists of one author's works. */
  fileName?: string
  content: string
  /** Topics, each after a "#". */
  label?: string
  fileType: WorkFile
  /** The video. */
  fileUrl?: string
  /** The cover. */
  masterImgUrl: string
  /** The pictures, joined by ",". */
  img?: string
  isAttention: boolean
  isPraise: boolean
  praiseNum: number
  commentNum: number
  isCollection: boolean
  collectNum: number
  shareNum: number
  /** The product mounted on the work; above 0 when there is one. */
  tsmProductId?: Id
  productImage?: string
  productName?: string
  price?: number | string
}

/** A work of the AI works plaza. Its three flags are 0 when the signed-in user has done the thing, else 1. */
export interface PlazaWork {
  id: Id
  userId: Id
  nickName: string
  headImg: string
  title: string
  /** Joined by ",", often with one more at the end. */
  img: string
  coverImg: string
  videoUrl?: string
  musicUrl?: string
  /** Each after a "#". */
  topic?: string
  /** 0 a picture, else word art or a video. */
  type?: number
  privilege?: Privilege
  giveLike: 0 | 1
  isCollect: 0 | 1
  follow: 0 | 1
  /** Likes. */
  upvote: number
  comment: number
  collect: number
  /** Shares. */
  transpond: number
  /** On the first row of an answer to a visitor. */
  userToken?: string
}

/** A comment or a reply. Works of the discover feed have plain text, `files` and `parentId`; AI works have HTML, `imgUrl` and `pid`. */
export interface WorkComment {
  id: Id
  userId: Id
  nickName: string
  /** Shown when `nickName` is empty. */
  recoverName?: string
  headImg: string
  content: string
  /** The content as it came, where it has pictures among its words. */
  html?: string
  /** One picture. */
  files?: string
  imgUrl?: string
  createTime: string
  /** The top of the thread. */
  rootId?: Id
  /** The comment that this one answers, and its author. */
  parentId?: Id
  pid?: Id
  parentNickName?: string
  parentUserId?: Id
  /** Replies in the thread. */
  childNum?: number
  childList?: WorkComment[]
  /** On the first row of an answer about an AI work: all comments of that work. */
  comment?: number
}

/** Who sees a work: its author alone, or everybody. */
export const Privilege = { author: 0, everybody: 1 } as const
export type Privilege = (typeof Privilege)[keyof typeof Privilege]
/** What a work of the discover feed consists of. */
export const WorkFile = { pictures: 2, video: 3 } as const
export type WorkFile = (typeof WorkFile)[keyof typeof WorkFile]
/** Whether a work of one's own is published yet. */
export const ShelfStatus = { published: 0, draft: 5 } as const
/** The `toUserType` of an author whom one follows. */
export const AUTHOR = 4

/** The kinds of things that people like, collect, share and comment on. */
export const TargetKind = { content: 16, app: 17, work: 19, service: 21, task: 23, job: 24 } as const
export interface Target {
  /** One of `TargetKind`. */
  type: number
  target: Id
}

export interface NewComment extends Target {
  content: string
  /** Pictures, joined by ",". */
  files?: string
  /** The answered comment and its thread; empty for a new comment. */
  parentId?: Id
  rootId?: Id
  /** For a review, with the order in `relation`. */
  star?: number
  relation?: Id
}

export interface DiscoverQuery extends PageQuery {
  firstLevelTab: number
  secondLevelTab: number
  queryContent: ''
  /** The work that the feed opens on. */
  id?: Id
}

export interface WorkDraft {
  /** When an existing work is edited. */
  id?: Id
  content: string
  /** "image" or "video"; some works have their title there. */
  fileName: string
  fileType: WorkFile
  masterImgUrl: string
  privilege: Privilege
  tsmProductId: Id
  upAndDownShelfStatus: (typeof ShelfStatus)[keyof typeof ShelfStatus]
  /** The video. */
  fileUrl?: string
  /** The pictures, joined by ",". */
  img?: string
  /** JSON text of a `WorkState`. */
  paramJson: string
}
/** A picture or the video of a saved work; works from elsewhere give only `src`. */
interface SavedMedia {
  src?: string
  path?: string
  name?: string
  /** The video's address. */
  tempFilePath?: string
  /** The video's cover, where it is no frame of it. */
  thumbTempFilePath?: string
}
/** All that opens a saved work again, as it is kept with the work. */
export interface WorkState {
  data: Partial<Omit<WorkDraft, 'paramJson'>>
  viewData: SavedMedia[] | SavedMedia
  proItem?: MountableProduct | null
}

export interface MountableProduct {
  id: Id
  productImage: string
  productName: string
  salesVolume: number
  price: number | string
}

export const discoveryPageWorksList = shop.post<DiscoverQuery, PageResult<WorkFeedItem>>(
  'tsm-original-works/discoveryPageWorksList',
)
export const originalWorksList = shop.post<
  PageQuery & { id?: Id; userId: Id; isManagePage?: 1 },
  PageResult<WorkFeedItem>
>('tsm-original-works/originalWorksList')
export const originalWorksDetail = shop.post<{ id: Id }, WorkFeedItem>('tsm-original-works/originalWorksDetail')

/** Toggles the like. `status` is the present state: 1 liked, 0 not. */
export const addLike = shop.post<Target & { status?: 0 | 1 }>('common/praise-log/praise')
export const praise = addLike
/** Toggles the collection. */
export const addCollect = shop.post<Target & { status?: 0 | 1; subsidiaryId?: Id | null }>(
  'common/common-collect/collect',
)
/** Follows or unfollows; answers the text to show. */
export const smAddOrCancel = shop.post<{ toUserId: Id; toUserType: typeof AUTHOR }, string>(
  'userAttention/smAddOrCancel',
)
export const addShareLog = shop.post<Target & { pageUrl: string }>('common/common-share/addShareLog')
export const shareWorksAddShareNum = shop.form<object, unknown>('tsm-original-works/shareWorksAddShareNum')

export const getWorkCommentByTargetId = shop.post<Target & PageQuery, PageResult<WorkComment>>(
  'qoComment/getWorkCommentByTargetId',
)
export const getWorkCommentSonByRootId = shop.post<Target & PageQuery & { rootId: Id }, PageResult<WorkComment>>(
  'qoComment/getWorkCommentSonByRootId',
)
/** A refusal has its reason in `data`. */
export const createWorkComment = shop.post<NewComment, string | null>('common/insComment')

/** A refusal has its reason in `data`. */
export const uploadOriginalWorks = shop.post<WorkDraft, string | null>('tsm-original-works/uploadOriginalWorks')
export const recommendHotLabels = shop.form<void, { id: Id; labelName: string }[]>(
  'tsm-original-works/recommendHotLabels',
)
export const queryMountedProductsList = market.post<PageQuery & { productsName: string }, PageResult<MountableProduct>>(
  'products/queryMountedProductsList',
)
/** Removes an uploaded file from the storage. */
export const deleteUrl = shop.form<{ fileUrl: string }>('tsm-original-works/deleteUrl')
export const myOriginalWorksPageList = shop.post<PageQuery & { id?: Id }, PageResult<WorkFeedItem>>(
  'tsm-original-works/myOriginalWorksPageList',
)
