import { studio } from '@/api/services'
import type { ModelTheme, SceneTopic, SceneTopicHome } from '@/api/studio/aiVideo'
import type { PaintCreationResult, STUDIO_ORDER } from '@/api/studio/painting'
import type { PlazaWork, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The caller hides the cover. */
const covered = { showLoading: true }

/** One word-art work to make. "Free style" is the first model theme; the others take no shapes and no font. */
export interface WordArtOrder {
  /** "scene" changes the letters' shape. */
  textureStyle: 'scene' | 'material'
  /** Such as "16:9"; empty for a picture. */
  outputImageRatio: string
  /** Free style: the shapes, "|" and the textures. */
  prompt: string
  textContent: string
  /** A transparent background. */
  alphaChannel: boolean
  /** Free style only. */
  fontName: string
  /** The theme and its parent. */
  sceneSubjectId: Id
  psceneSubjectId: Id
  modelSubjectId: Id
  /** The picture to start from; empty for text. */
  imageUrl: string
  /** What it costs, in points. */
  price: number | string
  actualPaymentAmount: number
  rechargeAmount: number
  discountAmount: 0
  discountType: 0
  orderType: typeof STUDIO_ORDER
  rechargeMethod: 1
}

export interface OneKeyWorkInfo {
  /** `img`: joined by ",", often with one more at the end. */
  workVO: { id: Id; img: string; videoUrl?: string }
  /** Points that go to the author, and what the copy costs in all. */
  bonusPoints: number
  totalPoints: number
}

export interface PaintUserProfile {
  headImg: string
  nickName: string
  workTotal: number
  /** Likes received. */
  praised: number
  /** Followers. */
  vermicelli: number
  /** 0 when the signed-in user follows this one, else 1. */
  attention: 0 | 1
  /** 0 until the first-use question is answered. */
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
  /** One of `Behavior`. */
  type: number
  userId: Id
  worksId?: Id
  /** Milliseconds, with `stay`. */
  stayTime?: number
  /** With `end`: whether the work was seen to its end. */
  playEnd?: number | boolean
}

export interface NewWorkComment {
  workId: Id
  userId: Id
  content: string
  /** The answered comment and its thread. */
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
/** Nothing when the user follows nobody. */
export const recommendationFollow = studio.get<void, PlazaWork[] | null>('app/common/recommendationFollow')
/** The author's other works. */
export const getBrotherWork = studio.post<{ id: Id; userId: Id }, { workVOS: PlazaWork[]; count: number }>(
  'app/common/getBrotherWork',
)

/** 2 toggles the collection, 6 the like, 7 counts a share. */
export const commonWorkDataSave = studio.post<{ type: 2 | 6 | 7; worksId: Id }>('app/common/commonWorkDataSave')
export const commonBehaviorSave = studio.post<WorkBehavior>('app/comment/commonBehaviorSave')
export const createUserDislikeWorks = studio.postBoth<{ workId: Id }>('app/dislikeWorks/createUserDislikeWorks')
export const saveWorkReport = studio.post<{ describe: string; imgUrl: ''; workId: Id }>('app/workReport/saveWorkReport')
/** Toggles whether the user follows that author. */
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

/** May carry its work even with a code other than 200. */
export const getClickCreationWorkInfo = studio.postQuery<{ id: Id }, OneKeyWorkInfo>(
  '/app/works/getClickCreationWorkInfo',
)
export const generateAIArtWord = studio.post<WordArtOrder, PaintCreationResult | null>(
  'app/paintingWorks/generateAIArtWord',
)
/** The first-use question is answered. */
export const updateIsFirst = studio.postBoth<{ id: Id }>('app/home/updateIsFirst')

export const createPicturePaintWorks = studio.post<object, unknown>(
  'app/paintingWorks/createPicturePaintWorks',
  covered,
)
/** The fonts. */
export const getWordArtNames = studio.get<void, { value: string; text: string }[]>('app/paintingWorks/getWordArtNames')
export const getWordArtSceneSubjectList = studio.get<void, SceneTopicHome>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectList',
)
export const getWordArtSceneSubjectSearch = studio.postBoth<{ id: Id; search: string }, SceneTopic[]>(
  '/app/sceneSubjectClass/getWordArtSceneSubjectSearch',
)
/** The first one is "free style". */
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
