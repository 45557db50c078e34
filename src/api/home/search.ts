import type { ListedApp } from '@/api/home/apps'
import type { ConsultServiceSummary, NetworkCardRow, ServiceSummary } from '@/api/home/home'
import { courses, platform, shop } from '@/api/services'
import type { WorkFeedItem } from '@/api/works/works'
import type { LibraryText } from '@/api/writing/document'
import type { PageQuery } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The kinds of things that the user can search for. */
export const SearchTab = { all: 0, documents: 10, services: 11, works: 12, people: 14, apps: 15 } as const
/** A search request. `type` is one of `SearchTab`. */
export interface SearchQuery extends PageQuery {
  keyWord: string
  type: number
}
/** A data package that a search has found. `subscriptionStatus`: one of `SubscriptionStatus`. */
export interface FoundDataPackage {
  labelId: Id
  conName: string
  hot?: number
  contentNum?: number
  subscriptionStatus: number
}
/** The results of a search by their kind. A kind without results can be missing. */
export interface SearchResult {
  yxUserNetworkDataResult?: NetworkCardRow[]
  /** The services and consultations that were found. `showType` 1 is a consultation, any other number a service. */
  yxServiceData?: { showType: number; entityVO: ConsultServiceSummary | ServiceSummary }[]
  yxAppDataResult?: ListedApp[]
  yxPackageData?: FoundDataPackage[]
  /** The texts that were found. The app shows only those with `showType` 9. */
  yxSynthesizeDataResult?: (LibraryText & { showType: number; content?: string })[]
  yxPictureDataResult?: WorkFeedItem[]
}

export const yxFullTextSearch = shop.post<SearchQuery, SearchResult>('yxsearch/yxFullTextSearch')
export const yxFullTextSearchV2 = platform.post<object, unknown>('yxsearch/keyword/yxFullTextSearchV2')
/** Returns frequent search texts. `hot` is the number of users who have searched for the text. */
export const keywordList2 = shop.get<void, { keyword: string; hot?: number }[]>('yxsearch/keywordList')
export const keywordList = platform.get<object, unknown>('yxsearch/keyword/keywordList')

/** Returns the industries that a shop can belong to. */
export const listCategory = shop.form<void | { pid: 0 }, { id: Id; title: string }[]>('smstore/tsm-store/listCategory')
export const listStore = shop.post<object, unknown>('smstore/tsm-store/listStore')
export const useListStore = shop.post<object, unknown>('smstore/tsm-in-common-use/listInCommonUseCard')
export const addOrCancelCommonCard = shop.form<object, unknown>('smstore/tsm-in-common-use/addOrCancelCommonCard')
export const smCardAttentionList = shop.post<object, unknown>('userAttention/smCardAttentionList')
export const drawCardQrCode = shop.post<object, unknown>('yx/my-business-card/drawCardQrCode')
export const getOnlineList = courses.post<object, unknown>('course/list', { showLoading: true })
