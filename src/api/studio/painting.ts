import { assumed, studio } from '@/api/services'
import type {
  CategoryTopics,
  ModelTheme,
  SceneTopic,
  SceneTopicHome,
  SubjectCategory,
  TopicTitles,
} from '@/api/studio/aiVideo'
import type { PlazaWork, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** How the theme calls name painting and word art. */
type Painting = 'TW' | 'YSZ'

/** How the platform calls its sizes and prices. */
export const CreationType = { painting: 0, video: 1, wordArt: 2 } as const
export type CreationType = (typeof CreationType)[keyof typeof CreationType]
/** The themes that many use, and those that the user has used. */
export const ThemeRank = { hot: 1, common: 2 } as const
export type ThemeRank = (typeof ThemeRank)[keyof typeof ThemeRank]
/** The `orderType` of what the studio makes. */
export const STUDIO_ORDER = 12

/** How a work was made. 0 is a painting, too; all other numbers are word art, `fromPicture` after a picture of the words. */
export const PaintType = { painting: 1, blended: 3, fromPicture: 4, video: 5 } as const
/** How far a work has come. */
export const PaintStatus = { failed: 3 } as const

/** One of the user's own paintings. */
export interface PaintWork {
  id: Id
  sceneSubjectId: Id
  psceneSubjectId?: Id
  sceneSubjectTitle?: string
  psceneSubjectTitle?: string
  modelSubjectId: Id
  modelSubject?: string
  /** Joined by ",". */
  styleId: string
  /** The prompt as it was typed. */
  presetWordKeywordOriginal: string
  negativeDescription: string
  /** A `PictureSizeOption.code`. */
  pictureSize: string
  imgNumber: number
  /** 1 free, 2 paid, 3 for members. */
  type: number
  /** The reference picture. */
  imgUrl: string
  mat?: string
  /** The pictures, each followed by ",". */
  aiResponseImgUrls: string
  aiResponseImgCompressUrls?: string
  /** One of `PaintStatus`. `statusText` says why it failed. */
  paintStatus: number
  statusText?: string
  /** One of `PaintType`. */
  paintType?: number
  isCollect: 0 | 1
  nickName?: string
  createTime: string
}
/** Beside the finished works: those in the making, and the minutes they will take. */
export interface PaintHistoryPage extends PageResult<PaintWork> {
  list: { id: Id }[]
  predictTime: number
}

export interface PictureSizeOption {
  code: string
  img: string
  /** Such as "9:16". */ remark: string
  explain: string
}
/** `price` is what one picture costs, `points` what the user has. */
export interface PaintingIndexInfo {
  screenSize: PictureSizeOption[]
  price?: number
  points?: number
}

export interface PaintingOrder {
  dataType: 0
  /** The reference picture. */
  imgUrl?: string
  psceneSubjectId: Id
  sceneSubjectId: Id
  isHistory: 0
  modelSubjectId: Id
  negativeDescription: string
  pictureSize: string
  presetWordKeyword: ''
  presetWordKeywordOriginal: string
  remark: ''
  /** Joined by ",". */
  styleId: string
  price: number | string
  actualPaymentAmount: number
  rechargeAmount: number
  discountAmount: 0
  discountType: 0
  /** The place of the size in its list, from 1. */
  imgRatio: number
  orderType: typeof STUDIO_ORDER
  rechargeMethod: 1
}
/** With both `orderId` and `orderNo` the work waits for its payment. */
export interface PaintCreationResult {
  id?: Id
  imgNumber?: number
  orderId?: Id
  orderNo?: string
  /** Of word art: the `WordArtOrder` of the source as JSON text; its ratio is a size such as "1280x720". */
  data?: { data: string }
}
export interface PointsPayment {
  applicationTpye: number
  openId: string
  orderId: Id
  orderNo: string
  orderType: typeof STUDIO_ORDER
  wayCode: 'WX_LITE'
}

/** The prompts of a picture; `promptOriginal` has the English of each. */
export interface LexiconRecord {
  id: Id
  uploadImgUrl: string
  responsePromptCn: string[]
  promptOriginal?: string[]
  createTime: string
}
export interface BlendRecord {
  id: Id
  responseImg: string
  wordKeyword: string
}

export interface Publication {
  id: Id
  description: string
  /** 1 for everybody, 0 for the author alone. */
  status: 0 | 1
  topic: string
  /** 1 a video, 2 pictures. */
  type: 1 | 2
  publishType: 0
  fontStyleId?: Id
  imageTextTitle?: string
  imageTextSubheading?: string
  imageTextAssist?: string
}

export interface CreditAccount {
  totalAccount: number
  usableAccount: number
  unusableAccount: number
}
export interface CreditTask {
  code: string
  title: string
  imgUrl: string
  introduceText: string
  finished: boolean
}
export interface CreditPackage {
  /** The SKU. */
  id: Id
  productId: Id
  price: number
  credit: number
  creditGive: number
  totalCredit: number
  /** 1: chosen when the page opens. */
  isCheck: 0 | 1
}
export interface CreditRecord {
  businessCodeTitle: string
  account: number
  createTime: string
}
/** `type`: 0 received, 1 spent, 2 frozen. */
export interface CreditRecordQuery extends PageQuery {
  type: 0 | 1 | 2
  year: number
  month: number
}

export interface BabyPurchase {
  code: Id
  explain: string
  remark: string
  price: number | string
  count: number
  number: number
}
export interface BabyPredictionOffer {
  modelConfigVO: { id: Id; title: string; imgUrl?: string }[]
  type: BabyPurchase[]
  /** The SKU. */
  id: Id
  productId: Id
  discount: number | string
  amountReceivable: number | string
  originalPrice: number | string
}
export interface BabyPrediction {
  orderId: Id
  actualPaymentAmount: number | string
  coverType: Id
  /** Joined by ",". */
  imgUrl: string
  pictureSize: string
  customInviteCode: string
  /** 0 a girl, 1 a boy. */
  sex: 0 | 1
  type: Id
  client: 'iOS' | 'Android'
}
/** What the reviewer of a prediction's photos said. */
export const BabyReview = { refused: 2 } as const
export interface BabyAlbumEntry {
  id: Id
  /** Empty until there is a result. */
  coverImgUrl: string
  /** One of `PaintStatus`; from `failed` on `statusText` says more. */
  paintStatus: number
  statusText?: string
  /** One of `BabyReview`. `refundReason` says why the photos were refused. */
  isExamine: number
  refundReason?: string
  /** Below 100 it is still being made. */
  percent: number
}
export interface BabyAlbumPage extends PageResult<BabyAlbumEntry> {
  list: { id: Id; examineName: string }[] | null
}

export interface NewPaintingComment {
  paintingId: Id
  content: string
  imgUrl: string
  pid: Id
  rootId: Id
}

// creating
/** The first entry holds it all. */
export const getIndexData = studio.get<{ dataType: CreationType } | void, PaintingIndexInfo[]>(
  'app/paintingWorks/getIndexData',
)
export const dimensionPageList = studio.post<
  PageQuery & { createTimeArea: never[]; nickName: ''; ids: ''; title: '' },
  PageResult<{ id: Id; titleCn: string }>
>('app/paintingWorks/dimensionPageList')
export const sceneSubjectMapSubject = studio.post<PageQuery & { id: Id }, PageResult<ModelTheme>>(
  'app/sceneSubjectClass/sceneSubjectMapSubject',
)
/** Longer prompts for the typed keywords. */
export const mjCallWord = studio.post<{ presetWordKeywordOriginal: string }, string[]>('app/paintingWorks/mjCallWord')
/** Any code but 200 tells in `message` what is wrong with the text. */
export const sensitive = studio.post<{ presetWordKeywordOriginal: string }>('app/common/sensitive')
export const createUserPaintingWorks = studio.post<PaintingOrder, PaintCreationResult>(
  'app/paintingWorks/createUserPaintingWorks',
)
export const createOneClickAuthoringPaint = studio.post<{ id: Id }, PaintCreationResult>(
  'app/paintingWorks/createOneClickAuthoringPaint',
)
export const pointsPay = studio.post<PointsPayment>('app/order/pointsPay')
/** The picture sizes of blending. */
export const dropDownSelection = studio.get<void, { id: Id; nameCn: string }[]>('app/paintingWorks/dropDownSelection')
export const paintingMixedlmage = studio.post<{
  imgUrl: string[]
  id: Id
  psceneSubjectId: Id
  sceneSubjectId: Id
  isHistory: 0
}>('app/paintingWorks/paintingMixedImage')
export const paintingMixedImageHistory = studio.post<PageQuery & { subjectId: Id }, PageResult<BlendRecord>>(
  'app/paintingWorks/paintingMixedImageHistory',
)

// the user's own works
export const getPaintById = studio.get<{ id: Id }, PaintWork>('app/paintingWorks/getPaintById/{id}')
/** `type` is the board's tab. */
export const minePaintPageList = studio.post<PageQuery & { type?: string; isCollect?: 1 }, PaintHistoryPage>(
  'app/paintingWorks/minePaintPageList',
)
/** `ids` joined by ","; answers whether they are gone. */
export const deleteMyPaintBatch = studio.form<{ ids: string }, boolean>('app/paintingWorks/deleteMyPaintBatch')
/** Toggles the collection. */
export const myPaintCollect = studio.postBoth<{ id: Id }>('app/paintingWorks/myPaintCollect')
/** `status` 500 beside the code: the work is gone. */
export const getWorkByID = studio.postQuery<{ id: Id }, PlazaWork, { status?: number }>('app/paintingWorks/getWorkByID')

/** The address of one picture, counted from 1, to be saved. */
export const downloadForPainting = assumed.studio.postQuery<
  { paintingId: Id; paintingPicIndex: number },
  string | null
>('app/common/downloadForPainting')
export const downloadWork = studio.postQuery<{ workId: Id; workPicIndex: number }, string | null>('app/common/download')

// prompts of a picture
export const paintingLexicon = studio.post<{ imgUrl: string }, { id: Id }>('app/paintingImgPrompt/paintingLexicon')
export const paintingLexiconHistory = studio.post<PageQuery, PageResult<LexiconRecord>>(
  '/app/paintingImgPrompt/paintingLexiconHistory',
)
export const paintingLexiconHistoryInfo = studio.postQuery<
  { id: Id },
  Pick<LexiconRecord, 'responsePromptCn' | 'promptOriginal'>
>('app/paintingImgPrompt/paintingLexiconHistoryInfo')
export const delPaintingLexiconHistory = studio.postQuery<{ id: Id }>('app/paintingImgPrompt/delPaintingLexiconHistory')

// themes
export const getSceneSubjectList = studio.get<void, SceneTopicHome>('app/sceneSubjectClass/getSceneSubjectList')
/** The themes below a parent; 0 for the top level. */
export const getSceneSubjectClass = studio.postQuery<{ pid: Id }, SubjectCategory[]>(
  'app/sceneSubjectClass/getSceneSubjectClass',
)
/** An empty `id` searches all themes. */
export const getSceneSonSubject = studio.post<{ id: Id; search: string; type: Painting }, SceneTopic[]>(
  '/app/sceneSubjectClass/getSceneSonSubject',
)
export const getSceneSubjectPSubject = studio.postQuery<{ id: Id }, TopicTitles>(
  'app/sceneSubjectClass/getSceneSubjectPSubject',
)
export const getSceneSubjectSearch = studio.postQuery<{ id: Id; search: string }, SceneTopic[]>(
  'app/sceneSubjectClass/getSceneSubjectSearch',
)
export const getSubjectType = studio.get<{ type: Painting }, SubjectCategory[]>('/app/sceneSubjectClass/getSubjectType')
export const getMoreTopics = studio.postBoth<{ id: Id; type: Painting }, CategoryTopics | null>(
  '/app/sceneSubjectClass/getMoreTopics',
)
/** 1 the hot themes, 2 those that the user has used. */
export const getCommonOrHotTopics = studio.post<{ type: ThemeRank; dataType: Painting }, SceneTopic[]>(
  '/app/sceneSubjectClass/getCommonOrHotTopics',
)
export const getSceneSubjectWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<PlazaWork>>(
  'app/sceneSubjectClass/getSceneSubjectWork',
)
export const getGoodWorkBySubjectId = studio.post<object, unknown>('app/works/getGoodWorkBySubjectId')
export const getWordArtSceneSubjectClass = studio.postValue<{ pid: Id }, SubjectCategory[]>(
  'app/wordArtBackground/getWordArtSceneSubjectClass',
)

// publishing
/** How a picture and its words are laid out. */
export const getFontStyleList = studio.get<void, { id: Id; title: string; imgUrl?: string }[]>(
  '/app/font/getFontStyleList',
)
export const topicRecommendationPage = studio.post<
  PageQuery & { id: Id },
  PageResult<{ topic: string; useNumber: number }>
>('app/topic/topicRecommendationPage')
export const publishWork = studio.post<Publication>('app/works/publishWork')

export const paintingCommentByIdForPage = studio.post<PageQuery & { paintingId: Id }, PageResult<WorkComment>>(
  'app/paintingComment/paintingCommentByIdForPage',
)
export const paintingCommentSubmit = studio.post<NewPaintingComment>('app/paintingComment/paintingCommentSubmit')
// the backend knows these two with a blank at the end
export const paintingCommentByCommentPIdForPage = studio.post<
  { rootId: Id; paintingId: Id; page: number; pageSize: number },
  PageResult<WorkComment>
>('app/paintingComment/paintingCommentByCommentPIdForPage ')
// credits
export const myCredit = studio.post<void, CreditAccount>('app/paint/ai-user-credits/myCredit')
export const myCreditPage = studio.post<
  void,
  { myCredit: CreditAccount; creditBusiness: CreditTask[]; newHandBusiness: CreditTask[] }
>('app/paint/ai-user-credits/myCreditPage')
export const creditsRecord = studio.post<CreditRecordQuery, PageResult<CreditRecord>>(
  'app/paint/ai-user-credits/creditsRecord',
)
export const creditRecharge = studio.post<void, CreditPackage[]>('app/paint/ai-user-credits/creditRecharge')

// what a baby may look like
export const paintingInfantIndex = studio.get<void, BabyPredictionOffer>('app/infant/paintingInfantIndex')
export const foundPaintingInfantOrder = studio.post<BabyPrediction>('app/infant/foundPaintingInfantOrder')
export const getHomePhotoAlbum = studio.post<PageQuery & { isCollect?: 1 }, BabyAlbumPage>(
  'app/infant/getHomePhotoAlbum',
)
export const getpaintingInfantById = studio.postBoth<{ id: Id }, { list: { title: string; imgUrl: string }[] }>(
  'app/infant/getpaintingInfantById',
)
export const deleteOrderPainting = studio.post<Id[]>('/app/infant/deleteOrderPainting')
