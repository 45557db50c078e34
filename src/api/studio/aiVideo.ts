import { studio } from '@/api/services'
import type { PaintCreationResult } from '@/api/studio/painting'
import type { PlazaWork, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A theme of the catalogue, in its category `pid`. */
export interface SceneTopic {
  id: Id
  pid: Id
  title: string
  content: string
  coverImg: string
  useNumber: number
}
export interface SubjectCategory {
  id: Id
  title: string
}
export interface CategoryTopics {
  hotList: SceneTopic[]
  list: SceneTopic[]
}
export interface SceneTopicHome {
  hotTopicList: SceneTopic[]
  /** Those that the user has used. */
  commonTopicList: SceneTopic[]
  subjectList: SubjectCategory[]
  /** The themes of the first category. */
  hotCreativetopicList: SceneTopic[]
}
export interface TopicTitles {
  sceneSubjectId: Id
  sceneSubjectTitle: string
  psceneSubjectId: Id
  psceneSubjectTitle: string
}
/** `imgPath` lies on the file storage. */
export interface ModelTheme {
  id: Id
  title: string
  imgPath: string
}

/** `status` is true until the user clears the move. */
export interface CameraMove {
  value: 0 | 1 | 2
  status: boolean
}
export interface VideoParams {
  prompt: string
  aspectRatio: string
  negativePrompt?: string
  seed?: string
  /** A reference picture. */
  mediaUrl?: string
  consistency?: number
  /** Frames a second. */
  frame?: number
  strengthMotion?: number
  cameraControl?: Record<'pan' | 'tilt' | 'rotate' | 'zoom', CameraMove>
}
export interface VideoWorkRequest {
  modelSubjectId: Id
  dataType: 0
  psceneSubjectId: Id
  sceneSubjectId: Id
  videoParams: VideoParams
}

/** One of the user's own videos. */
export interface VideoWork {
  id: Id
  /** The video. */
  aiResponseImgUrls: string
  paintStatus: number
  paintType: number
  isCollect: 0 | 1
  nickName: string
  createTime: string
  psceneSubjectTitle: string
  sceneSubjectTitle: string
  sceneSubjectId: Id
  modelSubjectId: Id
  modelSubject: string
  /** JSON text with `prompt` and `aspectRatio`. */
  presetWordKeywordOriginal: string
  /** JSON text with the other fields of `VideoParams`. */
  modelParameterPrompt: string
  negativeDescription: string
  pictureSize: string
  /** The reference picture. */
  mat?: string
  imgUrl?: string
}
/** Beside the finished videos: those in the making, and the minutes they will take. */
export interface VideoHistory extends PageResult<VideoWork> {
  list?: { id: Id }[]
  predictTime?: number
}

/** A work of the works square: a painting, word art or a video. */
export interface SquareWork {
  id: Id
  userId: Id
  nickName: string
  headImg: string
  /** The thumbnail. */
  aiResponseImgCompressUrls: string
  /** Addresses joined by ",". */
  referenceImg: string
  /** The prompt; for a video JSON text with `prompt`. */
  title: string
  presetWordKeywordOriginal: string
  viewCount: number
  createTime: string
  /** 0: the signed-in user follows the author. */
  follow: 0 | 1
  /** 0: the signed-in user dislikes the work. */
  dislike: 0 | 1
}
export interface SquareQuery extends PageQuery {
  subjectId: Id
  /** 0 the newest first, 1 the hottest. */
  type: 0 | 1
  keyWord: string
}
/** `pid` is the answered comment, `rootId` its thread; 0 for a new comment. */
export interface NewVideoComment {
  videoId: Id
  content: string
  imgUrl: string
  pid: Id
  rootId: Id
}

export const getVideoSceneSubjectList = studio.get<void, SceneTopicHome>(
  'app/video/sceneSubjectClass/getSceneSubjectList',
)
/** The categories below a parent; 0 for the top level. */
export const getVideoSceneSubjectClass = studio.postQuery<{ pid: Id }, SubjectCategory[]>(
  'app/video/sceneSubjectClass/getSceneSubjectClass',
)
export const getVideoSubjectType = studio.get<void, SubjectCategory[]>('app/video/sceneSubjectClass/getSubjectType')
export const getVideoMoreTopics = studio.postBoth<{ id: Id }, CategoryTopics | null>(
  'app/video/sceneSubjectClass/getMoreTopics',
)
/** An empty `id` searches all categories. */
export const getVideoSceneSonSubject = studio.post<{ id: Id; search: string }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getSceneSonSubject',
)
export const getVideoSceneSubjectSearch = studio.postQuery<{ id: Id; search: string }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getSceneSubjectSearch',
)
/** 1 the hot themes, 2 those that the user has used. */
export const getVideoCommonOrHotTopics = studio.post<{ type: 1 | 2 }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getCommonOrHotTopics',
)
export const getVideoSceneSubjectPSubject = studio.postQuery<{ id: Id }, TopicTitles>(
  'app/video/sceneSubjectClass/getSceneSubjectPSubject',
)
export const sceneSubjectVideoMapSubject = studio.post<PageQuery & { id: Id }, PageResult<ModelTheme>>(
  'app/video/sceneSubjectClass/sceneSubjectMapSubject',
)

export const createUserVideoWorks = studio.post<VideoWorkRequest, PaintCreationResult | null>(
  'app/videoWorks/createUserVideoWorks',
)
export const createOneClickAuthoringVideo = studio.post<{ id: Id }, PaintCreationResult | null>(
  'app/videoWorks/createOneClickAuthoringVideo',
)
export const mineVideoPageList = studio.post<PageQuery & { type: 'DSP' }, VideoHistory>(
  'app/videoWorks/mineVideoPageList',
)
export const getVideoById = studio.get<{ id: Id }, VideoWork>('app/videoWorks/getVideoById/{id}')
/** Toggles the collection. */
export const myVideoCollect = studio.postBoth<{ id: Id }>('app/videoWorks/myVideoCollect')
/** `ids` joined by ","; answers whether they are gone. */
export const deleteMyVideoBatch = studio.form<{ ids: string }, boolean>('app/videoWorks/deleteMyVideoBatch')

export const getVideoSceneSubjectWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<PlazaWork>>(
  'app/video/sceneSubjectClass/getSceneSubjectWork',
)
export const getUserRecommendVideoDataList = studio.post<{ id: Id; limit: number }, PlazaWork[]>(
  'app/common/getUserRecommendVideoDataList',
)
export const getGuestRecommendVideoDataPageList = studio.post<{ id: Id; limit: number }, PlazaWork[]>(
  'app/recommend/getGuestRecommendVideoDataPageList',
)

export const videoPiazza = studio.post<SquareQuery, PageResult<SquareWork>>('app/videoWorks/videoScenePiazza')
export const videoDetail = studio.postQuery<{ id: Id }, SquareWork>('app/videoWorks/videoDetail')
/** Videos like the given one. */
export const videoPageSlide = studio.post<PageQuery & { id: Id }, PageResult<SquareWork>>(
  'app/videoWorks/videoPageSlide',
)
/** Toggles the dislike. */
export const videoTrample = studio.postQuery<{ id: Id }>('app/userDislikeVideo/videoTrample')

export const videoCommentByIdForPage = studio.post<PageQuery & { videoId: Id }, PageResult<WorkComment>>(
  'app/videoComment/videoCommentByIdForPage',
)
export const videoCommentSubmit = studio.post<NewVideoComment>('app/videoComment/videoCommentSubmit')
// the backend knows these two with a blank at the end
export const videoCommentByCommentPIdForPage = studio.post<
  { rootId: Id; videoId: Id; page: number; pageSize: number },
  PageResult<WorkComment>
>('app/videoComment/videoCommentByCommentPIdForPage ')
export const addVideoReport = studio.post<{ videoId: Id; content: string; imgUrl: '' }>(
  'app/videoWorks/addVideoReport ',
)
