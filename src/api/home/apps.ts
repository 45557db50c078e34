import { shop } from '@/api/services'
import type { TargetKind } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** Where the `appUrl` of an application leads: to a page of this app, or into the web. */
export const UrlType = { page: 0, web: 1 } as const
/** The `isUsed` of an application that the user has opened before. */
export const USED = 0
/** Whether the user has a data package; also what a request makes of it. */
export const SubscriptionStatus = { subscribed: 0, none: 1 } as const

/** What every list of applications shows, and what opening one needs. */
export interface AppSummary {
  /** -91 stands for the page with more functions. */
  id: Id
  title: string
  brief: string
  /** Lies in the app's picture folder. */
  storeImgUrl: string
  /** Badges behind the title. */
  hotText?: string
  tagText?: string
  /** Empty: not available yet. */
  appUrl?: string
  /** One of `UrlType`. */
  urlType: number
  /** `USED`, or not yet. */
  isUsed?: number
}
export interface SubscribedApp extends AppSummary {
  rankValue: number
}
/** `subscribeId` 0: not subscribed. */
export interface ListedApp extends AppSummary {
  hot: number
  subscribeId: Id
}

/** A data package of the library that the user subscribed to. `infoDbNumber` is its label. */
export interface SubscribedPackage {
  id: Id
  img: string
  hot: number
  infoDbName: string
  infoDbNumber: Id
  contentNum: number
  conName?: string
}
/** `id`: the subscription that ends. */
interface PackageSubscription extends Pick<SubscribedPackage, 'infoDbName' | 'infoDbNumber'> {
  id?: Id
  status: (typeof SubscriptionStatus)[keyof typeof SubscriptionStatus]
}

export const addAppUserSubscribe = shop.form<{ subscribeAppId: Id }>('smapp/tsm-app-user-subscribe/addAppUserSubscribe')
export const disAppuserSubscribe = shop.form<{ subscribeAppId: Id }>('smapp/tsm-app-user-subscribe/disAppUserSubscribe')
export const pageUserSubscribeList = shop.post<PageQuery & { userId: Id }, PageResult<SubscribedApp>>(
  '/smapp/tsm-app-user-subscribe/pageUserSubscribeList',
)
export const addUsedLog = shop.post<{ target: Id; type: typeof TargetKind.app }>('common/common-used/addUsedLog')

export const packageSubscript = shop.post<PackageSubscription>('smpackage/tsm-package-subscription/packageSubscript')
export const packageSubscriptList = shop.post<PageQuery & { userId: Id }, PageResult<SubscribedPackage>>(
  '/smpackage/tsm-package-subscription/packageSubscriptList',
)
export interface AppCategory {
  id: Id
  title: string
}

/** In units "W" stands for ten thousand. */
export interface CentreApp extends AppSummary, ListedApp, SubscribedApp {
  hotUnit?: string
  /** Above 0: the user likes it. */
  praiseId: Id
  praiseCount: number
  praiseCountUnit?: string
  subscribeCount: number
  subscribeCountUnit?: string
  commentCount: number
  star: number
  /** HTML. */
  description: string
}

export const getAppTypeList = shop.get<void, AppCategory[]>('smapp/tsm-app-category/list')
/** `categoryId` 0: all. */
export const getAppDataList = shop.post<
  PageQuery & { sortType: 0; categoryId: Id; keyWord: string },
  PageResult<ListedApp>
>('smapp/tsm-app/list')
export const getAppDataInfo = shop.form<{ appId: Id }, CentreApp>('smapp/tsm-app/info')
