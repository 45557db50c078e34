import { studio } from '@/api/services'
import type { ModelTheme, SceneTopic, SceneTopicHome } from '@/api/studio/aiVideo'
import type { PaintCreationResult, STUDIO_ORDER_TYPE } from '@/api/studio/painting'
import type { PlazaWork, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** This makes the request show a loading cover, which the caller must hide. */
const covered = { showLoading: true }

/** An order for a work of word art. The first theme is "free style": only there can the user choose shapes and a font. */
export interface WordArtOrder {
  /** "scene" changes the shape of the letters, "material" their surface. */
  textureStyle: 'scene' | 'material'
  /** The ratio of the picture's width to its height, for example "16:9"; empty when the work starts from a picture. */
  outputImageRatio: string
  /** The prompt. For the theme "free style": the shapes, then "|", then the surfaces. */
  prompt: string
  textContent: string
  /** Whether the picture has a transparent background. */
  alphaChannel: boolean
  /** The font of the letters. Only for the theme "free style". */
  fontName: string
  /** The id of the theme and of the theme that contains it. */
  sceneSubjectId: Id
  psceneSubjectId: Id
  modelSubjectId: Id
  /** The address of the picture that the work starts from; empty when it starts from text. */
  imageUrl: string
  /** The price of the work in points. */
  price: number | string
  actualPaymentAmount: number
  rechargeAmount: number
  discountAmount: 0
  discountType: 0
  orderType: typeof STUDIO_ORDER_TYPE
  rechargeMethod: 1
}

export interface OneKeyWorkInfo {
  /** The work that the user can copy. `img` contains addresses, joined by ",", often with another "," at the end. */
  workVO: { id: Id; img: string; videoUrl?: string }
  /** The points that the author of the work gets, and the full price in points. */
  bonusPoints: number
  totalPoints: number
}

export interface PaintUserProfile {
  headImg: string
  nickName: string
  workTotal: number
  /** How many likes this user's works have. */
  praised: number
  /** The number of users who follow this one. */
  vermicelli: number
  /** 0 when the signed-in user follows this one, else 1. */
  attention: 0 | 1
  /** Whether the user has agreed to skip the page that appears before he copies a work: 0 until he has. */
  isFirst: number
}

export const Behavior = {
  collect: 2,
  create: 3,
  pay: 4,
  comment: 5,
  like: 6,
  share: 7,
  search: 8,
  stay: 9,
  view: 10,
  end: 11,
  uncollect: 12,
  unlike: 13,
} as const
export interface WorkBehavior {
  /** The action of the user on the work: one of `Behavior`. */
  type: number
  userId: Id
  worksId?: Id
  /** How long the user has looked at the work, in milliseconds; sent with `stay`. */
  stayTime?: number
  /** Sent with `end`: whether the user watched the work to its end. */
  playEnd?: number | boolean
}

export interface NewWorkComment {
  workId: Id
  userId: Id
  content: string
  /** The id of the comment that this one answers, and of the first comment above it. */
  pid: Id
  rootId: Id
  imgUrl: string
}

export const getUserRecommendData = studio.get<void, PlazaWork[]>('app/common/getUserRecommendData')
export const getGuestRecommendData = studio.post<void, PlazaWork[]>('app/recommend/getGuestRecommendData')
export const getUserRecommendDataList = studio.post<{ limit: number; page?: number }, PlazaWork[]>(
  'app/common/getUserRecommendDataList',
)
export const getGuestRecommendDataPageList = studio.post<{ limit: number; page?: number }, PlazaWork[]>(
  'app/recommend/getGuestRecommendDataPageList',
)
/** Returns works of the authors whom the user follows, or null when he follows nobody. */
export const recommendationFollow = studio.get<void, PlazaWork[] | null>('app/common/recommendationFollow')
/** Returns other works of the same author. */
export const getBrotherWork = studio.post<{ id: Id; userId: Id }, { workVOS: PlazaWork[]; count: number }>(
  'app/common/getBrotherWork',
)

/**
 * Records what the user does with a work. `type` 2 saves the work or removes it from the saved ones, 6 likes it or takes the like back, 7
 * counts a share.
 */
export const commonWorkDataSave = studio.post<{ type: 2 | 6 | 7; worksId: Id }>('app/common/commonWorkDataSave')
export const commonBehaviorSave = studio.post<WorkBehavior>('app/comment/commonBehaviorSave')
export const createUserDislikeWorks = studio.postBoth<{ workId: Id }>('app/dislikeWorks/createUserDislikeWorks')
export const saveWorkReport = studio.post<{ describe: string; imgUrl: ''; workId: Id }>('app/workReport/saveWorkReport')
/** Follows the author, or stops following him. */
export const recordUserAttention = studio.postBoth<{ userId: Id }>('app/common/recordUserAttention')
export const getPaintUserInfo = studio.postBoth<{ userId: Id }, PaintUserProfile>('app/home/getPaintUserInfo')

export const getWorkCommentById = studio.post<
  { workId: Id; page: number; limit: number; childPage: number; childLimit: number },
  PageResult<WorkComment>
>('app/comment/getWorkCommentById')
export const getWorkCommentSon = studio.post<
  { rootId: Id; workId: Id; page: number; limit: number },
  PageResult<WorkComment>
>('app/comment/getWorkCommentSon')
export const createWorkComment = studio.post<NewWorkComment>('app/comment/createWorkComment')

/** Returns the work that the user wants to copy. The answer can contain the work even when the code isn't 200. */
export const getClickCreationWorkInfo = studio.postQuery<{ id: Id }, OneKeyWorkInfo>(
  '/app/works/getClickCreationWorkInfo',
)
export const generateAIArtWord = studio.post<WordArtOrder, PaintCreationResult | null>(
  'app/paintingWorks/generateAIArtWord',
)
/** Stores that the user wants to skip the page that appears before he copies a work. */
export const updateIsFirst = studio.postBoth<{ id: Id }>('app/home/updateIsFirst')

export const createPicturePaintWorks = studio.post<object, unknown>(
  'app/paintingWorks/createPicturePaintWorks',
  covered,
)
/** Returns the fonts for word art. */
export const getWordArtNames = studio.get<void, { value: string; text: string }[]>('app/paintingWorks/getWordArtNames')
export const getWordArtSceneSubjectList = studio.get<void, SceneTopicHome>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectList',
)
export const getWordArtSceneSubjectSearch = studio.postBoth<{ id: Id; search: string }, SceneTopic[]>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectSearch',
)
/** Returns the themes for word art. The first entry is "free style". */
export const sceneSubjectWordArtMapSubject = studio.post<PageQuery & { id: Id }, PageResult<ModelTheme>>(
  'app/sceneSubjectClass/sceneSubjectWordArtMapSubject',
)
export const getSceneSubjectWordArtWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<PlazaWork>>(
  'app/sceneSubjectClass/getSceneSubjectWordArtWork',
)
export const paintingPiazzaFont = studio.post<object, unknown>('app/wordArtWorks/paintingScenePiazza')
export const getModelSubjectById = studio.postBoth<{ id: Id }, unknown>('app/common/getModelSubjectById')
export const appAIMagnifyCallback = studio.post<object, unknown>('app/paintingWorks/appAIMagnifyCallback')
export const oneClickAuthoringPaintAIMasterCallback = studio.post<object, unknown>(
  'app/paintingWorks/oneClickAuthoringPaintAIMasterCallback',
)
export const picturePaintAIMasterCallback = studio.post<object, unknown>(
  'app/paintingWorks/picturePaintAIMasterCallback',
)
export const userPaintAIMasterCallback = studio.post<object, unknown>('app/paintingWorks/userPaintAIMasterCallback')

export const pageList = studio.post<object, unknown>('app/paintingWorks/pageList')
export const workGivelikeById = studio.postBoth<{ id: Id }, unknown>('app/paintingWorks/workGivelikeById')
export const getUserRecommendAIWordArtDataList = studio.post<{ limit: number }, PlazaWork[]>(
  'app/common/getUserRecommendWordArtDataList',
)
export const getFollowWork = studio.get<{ page: number; limit: number }, unknown>('app/home/getFollowWork', covered)
export const getPaintWorkInfo = studio.postBoth<{ type: number; userId: Id }, unknown>('app/home/getPaintWorkInfo')
export const getMyselfWorkByTypeForUserCenter = studio.postBoth<{ type: number; userId: Id }, unknown>(
  'app/home/getMyselfWorkByTypeForUserCenter',
)
export const getOtherWorkByTypeForUserCenter = studio.postBoth<{ type: number; userId: Id }, unknown>(
  'app/home/getOtherWorkByTypeForUserCenter',
)
export const subjectRecommendList = studio.postBoth<{ userId: Id; limit: number }, unknown>(
  'app/common/subjectRecommendList',
)
export const subjectPainterCount = studio.postBoth<{ subjectId: Id }, unknown>(
  'app/painterPractice/subjectPainterCount',
)
export const userPainterService = studio.post<object, unknown>('app/painterPractice/userPainterService')

export const buyCreditRecharge = studio.post<object, unknown>('app/paint/ai-user-credits/buyCreditRecharge')
export const addPaintPaymentOrder = studio.post<object, unknown>('app/paintPayment/addPaintPaymentOrder')
export const repayment = studio.post<object, unknown>('app/order/repayment')

export const paintingInfant = studio.post<object, unknown>('app/infant/paintingInfant')
export const modelSubjectInfantConfig = studio.post<object, unknown>(
  'paint/ai-model-subject-infant-config/modelSubjectInfantConfig',
)
export const getpaintingInfantPage = studio.post<object, unknown>('app/infant/getpaintingInfantPage')
