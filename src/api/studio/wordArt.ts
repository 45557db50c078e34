import { studio } from '@/api/services'
import type { ModelTheme, SceneTopic, SceneTopicHome } from '@/api/studio/aiVideo'
import type { PaintCreationResult, STUDIO_ORDER_TYPE } from '@/api/studio/painting'
import type { AiWorkEntry, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/**
 * With this option, a loading cover appears during the request. When the answer arrives, the code that sent the request must hide the
 * cover.
 */
const covered = { showLoading: true }

/** An order for a work of word art. */
export interface WordArtOrder {
  /** "scene" changes the shape of the letters, "material" their surface. */
  textureStyle: 'scene' | 'material'
  /** The ratio of the picture's width to its height, for example "16:9". Empty when the user has uploaded a picture of the words. */
  outputImageRatio: string
  /** The shapes and the materials for the letters, with "|" between the two. Empty for all AI models except the first one in the list. */
  prompt: string
  /** The words that the work shows. */
  textContent: string
  /** Whether the picture has a transparent background. */
  alphaChannel: boolean
  /** The font of the letters. Empty for all AI models except the first one in the list. */
  fontName: string
  /** The id of the theme. `psceneSubjectId` is the id of the category that contains the theme. */
  sceneSubjectId: Id
  psceneSubjectId: Id
  modelSubjectId: Id
  /** The address of the user's picture of the words. Empty when he has typed the words. */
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
  /** The points that the author of the work gets when a user copies it. `totalPoints` is the full price of the copy, in points. */
  bonusPoints: number
  totalPoints: number
}

export interface PaintUserProfile {
  headImg: string
  nickName: string
  workTotal: number
  /** How many likes this user's works have. */
  praised: number
  /** The number of this user's followers. */
  vermicelli: number
  /** 0 when the signed-in user follows this user, otherwise 1. */
  attention: 0 | 1
  /** 0 until the user has chosen to skip the page that the app shows before it copies a work. */
  isFirst: number
}

export const UserActionType = {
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
export interface UserActionReport {
  /** The kind of action, for example 6 when the user likes a work. */
  type: number
  userId: Id
  worksId?: Id
  /** How long the user has looked at the work, in milliseconds. Only sent after he has left the work. */
  stayTime?: number
  /** Whether the user has seen the work to its end. Only sent with the action `end`. */
  playEnd?: number | boolean
}

export interface NewWorkComment {
  workId: Id
  userId: Id
  content: string
  /** The id of the comment that this one answers. `rootId` is the id of the first comment in the thread. For a new comment, both are 0. */
  pid: Id
  rootId: Id
  imgUrl: string
}

export const getUserRecommendData = studio.get<void, AiWorkEntry[]>('app/common/getUserRecommendData')
export const getGuestRecommendData = studio.post<void, AiWorkEntry[]>('app/recommend/getGuestRecommendData')
export const getUserRecommendDataList = studio.post<{ limit: number; page?: number }, AiWorkEntry[]>(
  'app/common/getUserRecommendDataList',
)
export const getGuestRecommendDataPageList = studio.post<{ limit: number; page?: number }, AiWorkEntry[]>(
  'app/recommend/getGuestRecommendDataPageList',
)
/** Returns works by the authors whom the signed-in user follows. The answer is null if he follows no author. */
export const recommendationFollow = studio.get<void, AiWorkEntry[] | null>('app/common/recommendationFollow', {
  shows: 'follows',
})
/** Returns other works of the same author. */
export const getBrotherWork = studio.post<{ id: Id; userId: Id }, { workVOS: AiWorkEntry[]; count: number }>(
  'app/common/getBrotherWork',
)

/**
 * Records what the user does with a work. `type` 2: he saves the work, or removes it from his saved works. `type` 6: he likes the work, or
 * takes the like back. `type` 7: he shares the work.
 */
export const commonWorkDataSave = studio.post<{ type: 2 | 6 | 7; worksId: Id }>('app/common/commonWorkDataSave')
export const commonBehaviorSave = studio.post<UserActionReport>('app/comment/commonBehaviorSave', {
  changes: 'history',
})
export const createUserDislikeWorks = studio.postBoth<{ workId: Id }>('app/dislikeWorks/createUserDislikeWorks')
export const saveWorkReport = studio.post<{ describe: string; imgUrl: ''; workId: Id }>('app/workReport/saveWorkReport')
/** Follows the author, or stops following him. */
export const recordUserAttention = studio.postBoth<{ userId: Id }>('app/common/recordUserAttention', {
  changes: 'follows',
})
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

/** Returns the work that the user wants to copy, and the price of the copy. */
export const getClickCreationWorkInfo = studio.postQuery<{ id: Id }, OneKeyWorkInfo>(
  '/app/works/getClickCreationWorkInfo',
)
export const generateAIArtWord = studio.post<WordArtOrder, PaintCreationResult | null>(
  'app/paintingWorks/generateAIArtWord',
  { changes: ['points', 'creations'] },
)
/** Stores that the user wants to skip the page that the app shows before it copies a work. */
export const updateIsFirst = studio.postBoth<{ id: Id }>('app/home/updateIsFirst')

export const createPicturePaintWorks = studio.post<object, unknown>(
  'app/paintingWorks/createPicturePaintWorks',
  covered,
)
/** Returns the fonts for word art. */
export const getWordArtNames = studio.get<void, { value: string; text: string }[]>('app/paintingWorks/getWordArtNames')
export const getWordArtSceneSubjectList = studio.get<void, SceneTopicHome>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectList',
  { shows: 'creations' },
)
export const getWordArtSceneSubjectSearch = studio.postBoth<{ id: Id; search: string }, SceneTopic[]>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectSearch',
)
/** Returns the AI models for word art. The user can choose shapes, materials and a font only for the first model. */
export const sceneSubjectWordArtMapSubject = studio.post<PageQuery & { id: Id }, PageResult<ModelTheme>>(
  'app/sceneSubjectClass/sceneSubjectWordArtMapSubject',
)
export const getSceneSubjectWordArtWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<AiWorkEntry>>(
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
export const getUserRecommendAIWordArtDataList = studio.post<{ limit: number }, AiWorkEntry[]>(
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
