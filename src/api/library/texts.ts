import type { FoundDataPackage } from '@/api/home/search'
import { platform } from '@/api/services'
import type { LibraryCategory, LibraryText, TemplateQuery } from '@/api/writing/document'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A data package: all documents with one label. */
export interface LibraryPackage extends FoundDataPackage {
  id: Id
  img: string
}

export interface TextQuery extends Pick<
  TemplateQuery,
  'page' | 'limit' | 'keyword' | 'searchField' | 'sort' | 'labelId'
> {
  field: TemplateQuery['field'] | 'authoritative'
  /** When this is set, the answer contains only texts that are pinned to the top. */
  top?: true
}

/** A book in the library. `img` is the path of its cover picture, without the beginning of the URL (`globalData.wordPath`). */
export interface BookCover {
  labelId: Id
  title: string
  img: string
}
export interface PoetryCollection {
  title: string
  img: string
  poetryType: Id
}
/** A poem of the library. `paragraphs` is JSON text: a list of lines. */
export interface Poem {
  title: string
  author: string
  paragraphs: string
}

/** News or writing material about one keyword. */
export interface HotTopicRow {
  keyword: string
  libraryName?: string
  content?: string
  hot: number
  publishTime: string
  dataType: string
  collection: boolean | number
}

/** A composition, or a piece of writing material. Title and text are HTML. */
export interface Passage {
  contentMd5: string
  title: string
  text: string
  hot: number
  publishTime: string
  origin?: string
  labels?: { label: string }[]
  esId: string
  indexNo: Id
  collect: boolean | number
}
export interface PassageQuery {
  size: number
  page: number
  type: number
  content?: string
  sortField: 0 | 1
  sort: 0 | 1
}

interface Records<Row> {
  records: Row[]
  total: number
}

export const newYxLibrary = platform.form<{ parentId: 12 }, LibraryCategory[]>('yx/information/newYxLibrary')
export const applicationPageData = platform.postBoth<{ labelId: string } & PageQuery, PageResult<LibraryPackage>>(
  'yx/information/applicationPageData',
)
export const libraryTextPage = platform.form<TextQuery, PageResult<LibraryText>>('yx/information/libraryTextPage')
export const libraryGoldTextPage = platform.form<TextQuery, PageResult<LibraryText>>('yx/information/goldTextPage')

export const pageCoverPageList = platform.get<PageQuery & { keyword: string; parentId: 0 }, PageResult<BookCover>>(
  'yx/information/books',
)
/** Returns the authors of poems, grouped by the first letter of their names. */
export const authorsList = platform.get<void, Record<string, string[]>>('common/poetry/authors')
export const poetrySearch = platform.form<PageQuery & { keyWord: string }, PageResult<Poem>>(
  'common/poetry/pageListByKey',
)
/** Returns the collections of poems of one kind. `bookType`: 1 old poems, 2 songs, 4 modern poems. */
export const poetrySortList = platform.get<PageQuery & { bookType: 1 | 2 | 4 }, PageResult<PoetryCollection>>(
  'common/poetry/pageCoverPageList',
)

export const compositionList = platform.post<PassageQuery, PageResult<Passage>>('composition/list')
export const listHotMaterial = platform.post<
  PageQuery & { keywords?: string; alphabet?: string },
  Records<HotTopicRow>
>('aigcMaterial/listHotMaterial')
export const aigcFlashListHot = platform.post<PageQuery & { keywords?: string; channel: number }, Records<HotTopicRow>>(
  'aigcFlash/listHotFlash',
)

/** Some categories of the library that are written into the app. The pages load the full list from the platform. */
export const home_nav_list = (
  [
    ['模板', 16, 'ZLmob00001'],
    ['党内法规', 9, 'WKdangnfg00001'],
    ['法律法规', 10, 'WKfalfg00001'],
    ['政策文件', 13, 'WKzhengcwj00001'],
    ['规划', 12, 'WKzhanlgh00001'],
    ['重大会议', 6, 'WKzhongdhy00001'],
    ['工作报告', 11, 'WKgongzbg00001'],
    ['标准规范', 22, 'WKbiaozgf00001'],
    ['案例案件', 23, 'WKanlaj00001'],
  ] as const
).map(([name, id, labelId]) => ({ name, id, labelId, isShow: true }))
