import { studio } from '@/api/services'
import type { PaintCreationResult } from '@/api/studio/painting'
import type { AiWorkEntry, WorkComment } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A theme that the user can choose for an AI work. `pid` is the id of the category that contains the theme. */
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
  /** The themes that the user has used. */
  commonTopicList: SceneTopic[]
  subjectList: SubjectCategory[]
  /** The themes of the first category. */
  hotCreativetopicList: SceneTopic[]
}
export interface TopicWithCategory {
  sceneSubjectId: Id
  sceneSubjectTitle: string
  psceneSubjectId: Id
  psceneSubjectTitle: string
}
/** An AI model that the user can choose for a work. `imgPath` is the path of the model's picture in the file storage. */
export interface ModelTheme {
  id: Id
  title: string
  imgPath: string
}

/**
 * A movement of the camera in a video. `value` is 0 for no movement, and 1 or 2 for its two directions. `status` is true at first, and
 * false after the user has switched the movement off.
 */
export interface CameraMove {
  value: 0 | 1 | 2
  status: boolean
}
export interface VideoParams {
  prompt: string
  aspectRatio: string
  negativePrompt?: string
  seed?: string
  /** The address of a reference picture. */
  mediaUrl?: string
  consistency?: number
  /** The number of frames per second in the video. */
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
  /** The address of the video. */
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
  /** The prompt and the aspect ratio of the video, as JSON text with `prompt` and `aspectRatio`. */
  presetWordKeywordOriginal: string
  /** The other fields of `VideoParams`, as JSON text. */
  modelParameterPrompt: string
  negativeDescription: string
  pictureSize: string
  /** The address of the reference picture for the video. */
  mat?: string
  imgUrl?: string
}
/**
 * A page of the user's finished videos. `list` contains the videos that are still being made, `predictTime` the number of minutes until
 * they are finished.
 */
export interface VideoHistory extends PageResult<VideoWork> {
  list?: { id: Id }[]
  predictTime?: number
}

/** A work that its author has published: a painting, word art or a video. */
export interface SquareWork {
  id: Id
  userId: Id
  nickName: string
  headImg: string
  /** The address of the small picture for lists. */
  aiResponseImgCompressUrls: string
  /** The addresses of the reference pictures, joined by ",". */
  referenceImg: string
  /** The prompt of the work; for a video, JSON text with `prompt`. */
  title: string
  presetWordKeywordOriginal: string
  viewCount: number
  createTime: string
  /** 0 when the signed-in user follows the author, otherwise 1. */
  follow: 0 | 1
  /** 0 when the signed-in user has disliked the work, otherwise 1. */
  dislike: 0 | 1
}
export interface SquareWorksQuery extends PageQuery {
  subjectId: Id
  /** The order of the works: 0 the newest first, 1 the most popular first. */
  type: 0 | 1
  keyWord: string
}
/**
 * A comment on a video, or an answer to a comment. For an answer, `pid` is the id of the answered comment, and `rootId` the id of the first
 * comment in the thread. For a new comment, both are 0.
 */
export interface NewVideoComment {
  videoId: Id
  content: string
  imgUrl: string
  pid: Id
  rootId: Id
}

export const getVideoSceneSubjectList = studio.get<void, SceneTopicHome>(
  'app/video/sceneSubjectClass/getSceneSubjectList',
  { shows: 'creations' },
)
/** Returns the subcategories of a category of video themes. With `pid` 0, it returns the main categories. */
export const getVideoSceneSubjectClass = studio.postQuery<{ pid: Id }, SubjectCategory[]>(
  'app/video/sceneSubjectClass/getSceneSubjectClass',
)
export const getVideoSubjectType = studio.get<void, SubjectCategory[]>('app/video/sceneSubjectClass/getSubjectType')
export const getVideoMoreTopics = studio.postBoth<{ id: Id }, CategoryTopics | null>(
  'app/video/sceneSubjectClass/getMoreTopics',
)
/** Searches for video themes in the category `id`. When `id` is empty, it searches in all categories. */
export const getVideoSceneSonSubject = studio.post<{ id: Id; search: string }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getSceneSonSubject',
)
export const getVideoSceneSubjectSearch = studio.postQuery<{ id: Id; search: string }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getSceneSubjectSearch',
)
/** Returns video themes. `type` 1: the popular themes. `type` 2: the themes that the user has used. */
export const getVideoCommonOrHotTopics = studio.post<{ type: 1 | 2 }, SceneTopic[]>(
  'app/video/sceneSubjectClass/getCommonOrHotTopics',
  { shows: 'creations' },
)
export const getVideoSceneSubjectPSubject = studio.postQuery<{ id: Id }, TopicWithCategory>(
  'app/video/sceneSubjectClass/getSceneSubjectPSubject',
)
export const sceneSubjectVideoMapSubject = studio.post<PageQuery & { id: Id }, PageResult<ModelTheme>>(
  'app/video/sceneSubjectClass/sceneSubjectMapSubject',
)

export const createUserVideoWorks = studio.post<VideoWorkRequest, PaintCreationResult | null>(
  'app/videoWorks/createUserVideoWorks',
  { changes: ['points', 'creations'] },
)
export const createOneClickAuthoringVideo = studio.post<{ id: Id }, PaintCreationResult | null>(
  'app/videoWorks/createOneClickAuthoringVideo',
  { changes: ['points', 'creations'] },
)
export const mineVideoPageList = studio.post<PageQuery & { type: 'DSP' }, VideoHistory>(
  'app/videoWorks/mineVideoPageList',
  { shows: 'creations' },
)
export const getVideoById = studio.get<{ id: Id }, VideoWork>('app/videoWorks/getVideoById/{id}')
/** Saves a video for the user, or removes it from his saved videos. */
export const myVideoCollect = studio.postBoth<{ id: Id }>('app/videoWorks/myVideoCollect')
/** Deletes videos of the user. `ids` are joined by ",". Returns whether the videos were deleted. */
export const deleteMyVideoBatch = studio.form<{ ids: string }, boolean>('app/videoWorks/deleteMyVideoBatch', {
  changes: 'creations',
})

export const getVideoSceneSubjectWork = studio.post<PageQuery & { id: Id; pid: Id }, PageResult<AiWorkEntry>>(
  'app/video/sceneSubjectClass/getSceneSubjectWork',
)
export const getUserRecommendVideoDataList = studio.post<{ id: Id; limit: number }, AiWorkEntry[]>(
  'app/common/getUserRecommendVideoDataList',
)
export const getGuestRecommendVideoDataPageList = studio.post<{ id: Id; limit: number }, AiWorkEntry[]>(
  'app/recommend/getGuestRecommendVideoDataPageList',
)

export const videoPiazza = studio.post<SquareWorksQuery, PageResult<SquareWork>>('app/videoWorks/videoScenePiazza')
export const videoDetail = studio.postQuery<{ id: Id }, SquareWork>('app/videoWorks/videoDetail')
/** Returns videos that are similar to the given one. */
export const videoPageSlide = studio.post<PageQuery & { id: Id }, PageResult<SquareWork>>(
  'app/videoWorks/videoPageSlide',
)
/** Dislikes a video, or takes the dislike back. */
export const videoTrample = studio.postQuery<{ id: Id }>('app/userDislikeVideo/videoTrample')

export const videoCommentByIdForPage = studio.post<PageQuery & { videoId: Id }, PageResult<WorkComment>>(
  'app/videoComment/videoCommentByIdForPage',
)
export const videoCommentSubmit = studio.post<NewVideoComment>('app/videoComment/videoCommentSubmit')
// The space at the end of the path must stay, because the backend's address also ends with a space.
export const videoCommentByCommentPIdForPage = studio.post<
  { rootId: Id; videoId: Id; page: number; pageSize: number },
  PageResult<WorkComment>
>('app/videoComment/videoCommentByCommentPIdForPage ')
/** The space at the end of the path must stay, because the backend's address also ends with a space. */
export const addVideoReport = studio.post<{ videoId: Id; content: string; imgUrl: '' }>(
  'app/videoWorks/addVideoReport ',
)
