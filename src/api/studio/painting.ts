import { assumedPaths, studio } from '@/api/services'
import type {
  CategoryTopics,
  ModelTheme,
  SceneTopic,
  SceneTopicHome,
  SubjectCategory,
  TopicWithCategory,
} from '@/api/studio/aiVideo'
import type { AiWorkEntry, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The codes of the kinds of works in requests for themes: TW is a painting, YSZ is word art. */
type Painting = 'TW' | 'YSZ'

/** The kinds of works, as numbers. Requests for sizes and prices contain these numbers. */
export const CreationType = { painting: 0, video: 1, wordArt: 2 } as const
export type CreationType = (typeof CreationType)[keyof typeof CreationType]
/** The two lists of themes: themes that are popular with all users (`hot`), and themes that this user has often chosen (`common`). */
export const ThemeListType = { hot: 1, common: 2 } as const
export type ThemeListType = (typeof ThemeListType)[keyof typeof ThemeListType]
/** The value of `orderType` for works that the AI makes. */
export const STUDIO_ORDER_TYPE = 12

/**
 * How a work was made: as a painting, as a mixture of two pictures (`blended`), as word art from a picture of the words (`fromPicture`), or
 * as a video. 0 also means a painting. Any other number means word art from typed words.
 */
export const PaintType = { painting: 1, blended: 3, fromPicture: 4, video: 5 } as const
/** The value of `paintStatus` when a work couldn't be made. */
export const PaintStatus = { failed: 3 } as const

/** A painting or a piece of word art that the signed-in user has made. */
export interface PaintWork {
  id: Id
  sceneSubjectId: Id
  psceneSubjectId?: Id
  sceneSubjectTitle?: string
  psceneSubjectTitle?: string
  modelSubjectId: Id
  modelSubject?: string
  /** The ids of the painting's styles, joined by ",". */
  styleId: string
  /** The prompt as the user has typed it. */
  presetWordKeywordOriginal: string
  negativeDescription: string
  /** The size of the picture: one of the values of `PictureSizeOption.code`. */
  pictureSize: string
  imgNumber: number
  /** Whether the painting cost something: 1 free, 2 paid, 3 for members. */
  type: number
  /** The address of the reference picture for the painting. */
  imgUrl: string
  mat?: string
  /** The addresses of the pictures, each followed by ",". */
  aiResponseImgUrls: string
  aiResponseImgCompressUrls?: string
  /** The state of the work. When it is `PaintStatus.failed`, `statusText` contains the reason. */
  paintStatus: number
  statusText?: string
  /** How the work was made: one of `PaintType`. */
  paintType?: number
  isCollect: 0 | 1
  nickName?: string
  createTime: string
}
/**
 * A page of the user's finished works. `list` contains the works that are still being made, `predictTime` the number of minutes until they
 * are finished.
 */
export interface PaintHistoryPage extends PageResult<PaintWork> {
  list: { id: Id }[]
  predictTime: number
}

export interface PictureSizeOption {
  code: string
  img: string
  /** The ratio of the picture's width to its height, for example "9:16". */
  remark: string
  explain: string
}
/** `price` is the price of a picture in points. `points` is the number of points that the user has. */
export interface PaintingIndexInfo {
  screenSize: PictureSizeOption[]
  price?: number
  points?: number
}

export interface PaintingOrder {
  dataType: 0
  /** The address of the reference picture for the painting. */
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
  /** The ids of the painting's styles, joined by ",". */
  styleId: string
  price: number | string
  actualPaymentAmount: number
  rechargeAmount: number
  discountAmount: 0
  discountType: 0
  /** The position of the picture's size in the list of sizes, from 1. */
  imgRatio: number
  orderType: typeof STUDIO_ORDER_TYPE
  rechargeMethod: 1
}
/**
 * The answer to an order for a painting, word art or a video. When both `orderId` and `orderNo` are set, the user must pay before the work
 * is made.
 */
export interface PaintCreationResult {
  id?: Id
  imgNumber?: number
  orderId?: Id
  orderNo?: string
  /**
   * Only set when the user copies word art: the settings of the original work, a `WordArtOrder` as JSON text. Its field `outputImageRatio`
   * contains a size such as "1280x720".
   */
  data?: { data: string }
}
export interface PointsPayment {
  applicationTpye: number
  openId: string
  orderId: Id
  orderNo: string
  orderType: typeof STUDIO_ORDER_TYPE
  wayCode: 'WX_LITE'
}

/** Prompts that the AI has derived from a picture. `promptOriginal` contains them in English. */
export interface LexiconRecord {
  id: Id
  uploadImgUrl: string
  responsePromptCn: string[]
  promptOriginal?: string[]
  createTime: string
}
export interface BlendedPicture {
  id: Id
  responseImg: string
  wordKeyword: string
}

export interface WorkPublication {
  id: Id
  description: string
  /** Who can see the work: 1 everybody, 0 only the author. */
  status: 0 | 1
  topic: string
  /** The content of the work: 1 a video, 2 pictures. */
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
  /** The id of the package of points. */
  id: Id
  productId: Id
  price: number
  credit: number
  creditGive: number
  totalCredit: number
  /** Whether the package is selected when the page opens: 1 when it is. */
  isCheck: 0 | 1
}
export interface CreditRecord {
  businessCodeTitle: string
  account: number
  createTime: string
}
/**
 * Selects the records of the user's points by month and by `type`: 0 for points that he has received, 1 for points that he has spent, 2 for
 * points that are blocked at the moment.
 */
export interface CreditRecordQuery extends PageQuery {
  type: 0 | 1 | 2
  year: number
  month: number
}

export interface BabyPictureOption {
  code: Id
  explain: string
  remark: string
  price: number | string
  count: number
  number: number
}
export interface BabyPredictionOffer {
  modelConfigVO: { id: Id; title: string; imgUrl?: string }[]
  type: BabyPictureOption[]
  /** The id of the package for pictures of a future baby. */
  id: Id
  productId: Id
  discount: number | string
  amountReceivable: number | string
  originalPrice: number | string
}
export interface BabyPredictionOrder {
  orderId: Id
  actualPaymentAmount: number | string
  coverType: Id
  /** The addresses of the photos of a mother and a father, joined by ",". From these photos, the AI draws their future baby. */
  imgUrl: string
  pictureSize: string
  customInviteCode: string
  /** The sex of the future baby: 0 a girl, 1 a boy. */
  sex: 0 | 1
  type: Id
  client: 'iOS' | 'Android'
}
/** The value of `isExamine` when the platform has refused the parents' photos. */
export const BabyPhotoReviewStatus = { refused: 2 } as const
export interface BabyAlbumEntry {
  id: Id
  /** The address of the baby's picture. Empty until the picture is finished. */
  coverImgUrl: string
  /** The state of the picture. When it is `PaintStatus.failed` or a higher number, `statusText` contains the reason. */
  paintStatus: number
  statusText?: string
  /** The result of checking the parents' photos. When it is `BabyPhotoReviewStatus.refused`, `refundReason` contains the reason. */
  isExamine: number
  refundReason?: string
  /** The progress in per cent. Below 100, the picture is still being made. */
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

// --- making a picture ---
/** Returns a list. Its first entry contains the sizes and the price of a work; the app ignores the other entries. */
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
/** Returns longer versions of a prompt, from which the user can choose one. */
export const mjCallWord = studio.post<{ presetWordKeywordOriginal: string }, string[]>('app/paintingWorks/mjCallWord', {
  changes: 'points',
})
/** Checks a prompt for forbidden words. When the code of the answer isn't 200, `message` says what is wrong with the prompt. */
export const sensitive = studio.post<{ presetWordKeywordOriginal: string }>('app/common/sensitive')
export const createUserPaintingWorks = studio.post<PaintingOrder, PaintCreationResult>(
  'app/paintingWorks/createUserPaintingWorks',
  { changes: ['points', 'creations'] },
)
export const createOneClickAuthoringPaint = studio.post<{ id: Id }, PaintCreationResult>(
  'app/paintingWorks/createOneClickAuthoringPaint',
  { changes: 'points' },
)
export const pointsPay = studio.post<PointsPayment>('app/order/pointsPay', { changes: ['points', 'creations'] })
/** Returns the sizes for pictures that are made from two others. */
export const dropDownSelection = studio.get<void, { id: Id; nameCn: string }[]>('app/paintingWorks/dropDownSelection')
export const paintingMixedlmage = studio.post<{
  imgUrl: string[]
  id: Id
  psceneSubjectId: Id
  sceneSubjectId: Id
  isHistory: 0
}>('app/paintingWorks/paintingMixedImage', { changes: ['points', 'creations'] })
export const paintingMixedImageHistory = studio.post<PageQuery & { subjectId: Id }, PageResult<BlendedPicture>>(
  'app/paintingWorks/paintingMixedImageHistory',
  { shows: 'creations' },
)

// --- the user's own works ---
export const getPaintById = studio.get<{ id: Id }, PaintWork>('app/paintingWorks/getPaintById/{id}')
/**
 * Returns the user's own works. `type` is "TW" for paintings or "YSZ" for word art. With `isCollect`, it returns the works that he has
 * saved.
 */
export const minePaintPageList = studio.post<PageQuery & { type?: string; isCollect?: 1 }, PaintHistoryPage>(
  'app/paintingWorks/minePaintPageList',
  { shows: 'creations' },
)
/** Deletes works of the user. `ids` are joined by ",". Returns whether the works were deleted. */
export const deleteMyPaintBatch = studio.form<{ ids: string }, boolean>('app/paintingWorks/deleteMyPaintBatch', {
  changes: 'creations',
})
/** Saves a work for the user, or removes it from his saved works. */
export const myPaintCollect = studio.postBoth<{ id: Id }>('app/paintingWorks/myPaintCollect')
/** Returns a work. When the `status` of the answer is 500, the work has been deleted. */
export const getWorkByID = studio.postQuery<{ id: Id }, AiWorkEntry, { status?: number }>(
  'app/paintingWorks/getWorkByID',
)

/** Returns the address for downloading one picture of a work. Pictures are counted from 1. */
export const downloadForPainting = assumedPaths.studio.postQuery<
  { paintingId: Id; paintingPicIndex: number },
  string | null
>('app/common/downloadForPainting')
export const downloadWork = studio.postQuery<{ workId: Id; workPicIndex: number }, string | null>('app/common/download')

// --- prompts that the AI derives from a picture ---
export const paintingLexicon = studio.post<{ imgUrl: string }, { id: Id }>('app/paintingImgPrompt/paintingLexicon', {
  changes: ['points', 'creations'],
})
export const paintingLexiconHistory = studio.post<PageQuery, PageResult<LexiconRecord>>(
  '/app/paintingImgPrompt/paintingLexiconHistory',
  { shows: 'creations' },
)
export const paintingLexiconHistoryInfo = studio.postQuery<
  { id: Id },
  Pick<LexiconRecord, 'responsePromptCn' | 'promptOriginal'>
>('app/paintingImgPrompt/paintingLexiconHistoryInfo')
export const delPaintingLexiconHistory = studio.postQuery<{ id: Id }>(
  'app/paintingImgPrompt/delPaintingLexiconHistory',
  { changes: 'creations' },
)

// --- themes ---
export const getSceneSubjectList = studio.get<void, SceneTopicHome>('app/sceneSubjectClass/getSceneSubjectList', {
  shows: 'creations',
})
/** Returns the subcategories of a category of themes. With `pid` 0, it returns the main categories. */
export const getSceneSubjectClass = studio.postQuery<{ pid: Id }, SubjectCategory[]>(
  'app/sceneSubjectClass/getSceneSubjectClass',
)
/** Searches for themes in the category `id`. When `id` is empty, it searches in all categories. */
export const getSceneSonSubject = studio.post<{ id: Id; search: string; type: Painting }, SceneTopic[]>(
  '/app/sceneSubjectClass/getSceneSonSubject',
)
export const getSceneSubjectPSubject = studio.postQuery<{ id: Id }, TopicWithCategory>(
  'app/sceneSubjectClass/getSceneSubjectPSubject',
)
export const getSceneSubjectSearch = studio.postQuery<{ id: Id; search: string }, SceneTopic[]>(
  'app/sceneSubjectClass/getSceneSubjectSearch',
)
export const getSubjectType = studio.get<{ type: Painting }, SubjectCategory[]>('/app/sceneSubjectClass/getSubjectType')
export const getMoreTopics = studio.postBoth<{ id: Id; type: Painting }, CategoryTopics | null>(
  '/app/sceneSubjectClass/getMoreTopics',
)
/** Returns themes. `type` 1: the popular themes. `type` 2: the themes that the user has used. */
export const getCommonOrHotTopics = studio.post<{ type: ThemeListType; dataType: Painting }, SceneTopic[]>(
  '/app/sceneSubjectClass/getCommonOrHotTopics',
  { shows: 'creations' },
)
export const getSceneSubjectWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<AiWorkEntry>>(
  'app/sceneSubjectClass/getSceneSubjectWork',
)
export const getGoodWorkBySubjectId = studio.post<object, unknown>('app/works/getGoodWorkBySubjectId')
export const getWordArtSceneSubjectClass = studio.postValue<{ pid: Id }, SubjectCategory[]>(
  'app/wordArtBackground/getWordArtSceneSubjectClass',
)

// --- publishing ---
/** Returns the layouts with which the user can publish a picture together with a title and a text. */
export const getFontStyleList = studio.get<void, { id: Id; title: string; imgUrl?: string }[]>(
  '/app/font/getFontStyleList',
)
export const topicRecommendationPage = studio.post<
  PageQuery & { id: Id },
  PageResult<{ topic: string; useNumber: number }>
>('app/topic/topicRecommendationPage')
export const publishWork = studio.post<WorkPublication>('app/works/publishWork', { changes: ['works', 'points'] })

export const paintingCommentByIdForPage = studio.post<PageQuery & { paintingId: Id }, PageResult<WorkComment>>(
  'app/paintingComment/paintingCommentByIdForPage',
)
export const paintingCommentSubmit = studio.post<NewPaintingComment>('app/paintingComment/paintingCommentSubmit')
// The space at the end of the path must stay, because the backend's address also ends with a space.
export const paintingCommentByCommentPIdForPage = studio.post<
  { rootId: Id; paintingId: Id; page: number; pageSize: number },
  PageResult<WorkComment>
>('app/paintingComment/paintingCommentByCommentPIdForPage ')
// --- points ---
export const myCredit = studio.post<void, CreditAccount>('app/paint/ai-user-credits/myCredit', { shows: 'points' })
export const myCreditPage = studio.post<
  void,
  { myCredit: CreditAccount; creditBusiness: CreditTask[]; newHandBusiness: CreditTask[] }
>('app/paint/ai-user-credits/myCreditPage', { shows: 'points' })
export const creditsRecord = studio.post<CreditRecordQuery, PageResult<CreditRecord>>(
  'app/paint/ai-user-credits/creditsRecord',
  { shows: 'points' },
)
export const creditRecharge = studio.post<void, CreditPackage[]>('app/paint/ai-user-credits/creditRecharge')

// --- pictures of a future baby ---
export const paintingInfantIndex = studio.get<void, BabyPredictionOffer>('app/infant/paintingInfantIndex')
export const foundPaintingInfantOrder = studio.post<BabyPredictionOrder>('app/infant/foundPaintingInfantOrder')
export const getHomePhotoAlbum = studio.post<PageQuery & { isCollect?: 1 }, BabyAlbumPage>(
  'app/infant/getHomePhotoAlbum',
  { shows: 'creations' },
)
export const getpaintingInfantById = studio.postBoth<{ id: Id }, { list: { title: string; imgUrl: string }[] }>(
  'app/infant/getpaintingInfantById',
)
export const deleteOrderPainting = studio.post<Id[]>('/app/infant/deleteOrderPainting', { changes: 'creations' })
