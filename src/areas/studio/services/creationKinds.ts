import * as video from '@/api/studio/aiVideo'
import * as painting from '@/api/studio/painting'
import * as wordArt from '@/api/studio/wordArt'
import { pageUrl } from '@/utils/pages/page'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Answer<Data> = Promise<ApiResponse<Data>>
interface OneKeyQuery {
  id: Id
  userId: Id
}
interface ThemeQuery {
  subjectId?: Id
  pId?: Id
}

/** A kind of work that users create in the studio, with its texts, requests and pages. */
export interface CreationKind {
  title: string
  /** The headings on the start page of this kind of work: above the popular themes, the often used themes, and all themes. */
  hot: string
  common: string
  themes: string
  /** The label of the button that copies another user's work of this kind. */
  oneKey: string
  /** The index of the tab with this kind of work, on the page that shows the user's own works. */
  board?: number
  /** The text on the loading cover while the app orders a work and waits for the platform's answer. */
  coverText: string
  /** The platform's number for this kind of work; it selects the sizes and the price. */
  dataType: painting.CreationType
  /** Returns a theme with its category. With an empty id, the platform chooses a theme. */
  topic: (id: Id) => Answer<video.TopicWithCategory>
  /** Returns the AI models that can create works with a theme. */
  models: (query: PageQuery & { id: Id }) => Answer<PageResult<video.ModelTheme>>
  home: () => Answer<video.SceneTopicHome>
  search: (search: string, id: Id) => Answer<video.SceneTopic[]>
  /** Searches for themes within one category only. */
  searchIn: (search: string, id: Id) => Answer<video.SceneTopic[]>
  ranked: (type: painting.ThemeListType) => Answer<video.SceneTopic[]>
  categories: () => Answer<video.SubjectCategory[]>
  themesOfCategory: (id: Id) => Answer<video.CategoryTopics | null>
  /** Returns the categories below the category `pid`; with 0 the top ones. */
  subcategoriesOf: (pid: Id) => Answer<video.SubjectCategory[]>
  works: (query: PageQuery & { id: Id; pid: Id }) => Answer<PageResult<import('@/api/works/works').AiWorkEntry>>
  recommended: (signedIn: boolean, pId: Id) => Answer<import('@/api/works/works').AiWorkEntry[]>
  formPage: (query: { title?: string; id?: Id; pId?: Id }) => string
  sortPage: (query?: { id: Id; index: number }) => string
  searchPage: (query: { key?: string; type?: painting.ThemeListType | ''; id?: Id }) => string
  worksPage: (query: ThemeQuery) => string
  oneKeyPage: (query: OneKeyQuery) => string
}

const LIMIT = 10
export const creationKinds = {
  painting: {
    title: 'AI绘画',
    hot: '热门功能/绘画',
    common: '常用主题/绘画',
    themes: '选择主题/绘画',
    oneKey: '一键绘图',
    coverText: '绘画生成中',
    dataType: painting.CreationType.painting,
    topic: id => painting.getSceneSubjectPSubject({ id }),
    models: query => painting.sceneSubjectMapSubject(query),
    home: () => painting.getSceneSubjectList(),
    search: (search, id) => painting.getSceneSonSubject({ search, id, type: 'TW' }),
    searchIn: (search, id) => painting.getSceneSubjectSearch({ search, id }),
    ranked: type => painting.getCommonOrHotTopics({ type, dataType: 'TW' }),
    categories: () => painting.getSubjectType({ type: 'TW' }),
    themesOfCategory: id => painting.getMoreTopics({ id, type: 'TW' }),
    subcategoriesOf: pid => painting.getSceneSubjectClass({ pid }),
    works: query => painting.getSceneSubjectWork(query),
    recommended: signedIn =>
      (signedIn ? wordArt.getUserRecommendDataList : wordArt.getGuestRecommendDataPageList)({ limit: LIMIT }),
    formPage: query => pageUrl('/pages_draw/AIDraw/aiPaint/aiPaint', query),
    sortPage: query => pageUrl('/pages_draw/AIDraw/sort', query),
    searchPage: query => pageUrl('/pages_draw/AIDraw/searchPage', query),
    worksPage: query => pageUrl('/pages_draw/AIDraw/aiPaint/components/moreWorks', query),
    oneKeyPage: query => pageUrl('/pages_draw/firstOneKeyCreate/firstOneKeyCreate', query),
  },
  font: {
    title: 'AI艺术字',
    hot: '热门主题',
    common: '常用主题',
    themes: '选择主题',
    oneKey: '一键创作',
    board: 1,
    coverText: '作品生成中',
    dataType: painting.CreationType.wordArt,
    topic: id => painting.getSceneSubjectPSubject({ id }),
    models: query => wordArt.sceneSubjectWordArtMapSubject(query),
    home: () => wordArt.getWordArtSceneSubjectList(),
    search: (search, id) => painting.getSceneSonSubject({ search, id, type: 'YSZ' }),
    searchIn: (search, id) => wordArt.getWordArtSceneSubjectSearch({ search, id }),
    ranked: type => painting.getCommonOrHotTopics({ type, dataType: 'YSZ' }),
    categories: () => painting.getSubjectType({ type: 'YSZ' }),
    themesOfCategory: id => painting.getMoreTopics({ id, type: 'YSZ' }),
    subcategoriesOf: pid => painting.getWordArtSceneSubjectClass({ pid }),
    works: query => wordArt.getSceneSubjectWordArtWork(query),
    recommended: signedIn =>
      (signedIn ? wordArt.getUserRecommendAIWordArtDataList : wordArt.getGuestRecommendDataPageList)({ limit: LIMIT }),
    formPage: query => pageUrl('/pages_AIfont/AIFont/aiPaint/aiPaint', query),
    sortPage: () => pageUrl('/pages_AIfont/AIFont/sort'),
    searchPage: query => pageUrl('/pages_AIfont/AIFont/searchPage', query),
    worksPage: query => pageUrl('/pages_AIfont/AIFont/aiPaint/components/moreWorks', query),
    oneKeyPage: query => pageUrl('/pages_AIfont/firstOneKeyCreate/firstOneKeyCreate', query),
  },
  video: {
    title: 'AI短视频',
    hot: '热门功能/视频',
    common: '常用主题/视频',
    themes: '选择主题/视频',
    oneKey: '一键创作',
    board: 2,
    coverText: '作品生成中',
    dataType: painting.CreationType.video,
    topic: id => video.getVideoSceneSubjectPSubject({ id }),
    models: query => video.sceneSubjectVideoMapSubject(query),
    home: () => video.getVideoSceneSubjectList(),
    search: (search, id) => video.getVideoSceneSonSubject({ search, id }),
    searchIn: (search, id) => video.getVideoSceneSubjectSearch({ search, id }),
    ranked: type => video.getVideoCommonOrHotTopics({ type }),
    categories: () => video.getVideoSubjectType(),
    themesOfCategory: id => video.getVideoMoreTopics({ id }),
    subcategoriesOf: pid => video.getVideoSceneSubjectClass({ pid }),
    works: query => video.getVideoSceneSubjectWork(query),
    recommended: (signedIn, id) =>
      (signedIn ? video.getUserRecommendVideoDataList : video.getGuestRecommendVideoDataPageList)({ id, limit: LIMIT }),
    formPage: query => pageUrl('/pages_video/addVideo/addVideo', query),
    sortPage: query => pageUrl('/pages_video/sort/sort', query),
    searchPage: query => pageUrl('/pages_video/searchPage/searchPage', query),
    worksPage: query => pageUrl('/pages_video/addVideo/components/moreWorks', query),
    oneKeyPage: query => pageUrl('/pages_video/firstOneKeyCreate/firstOneKeyCreate', query),
  },
} satisfies Record<string, CreationKind>
export type CreationName = keyof typeof creationKinds
/** Returns a kind of work as a `CreationKind`, the type that all kinds share. */
export const getCreationKind = (kind: CreationName): CreationKind => creationKinds[kind]
