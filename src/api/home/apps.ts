import { shop } from '@/api/services'
import type { ReactionTargetKind } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** Whether the `appUrl` of an application is a page of this app or a website. */
export const UrlType = { page: 0, web: 1 } as const
/** The value of `isUsed` for an application that the user has opened before. */
export const USED_APP_STATUS = 0
/** Whether the user subscribes to a data package. A request to subscribe or unsubscribe contains the new value. */
export const SubscriptionStatus = { subscribed: 0, none: 1 } as const

/** The fields that every list of applications shows, and that the app needs to open an application. */
export interface AppSummary {
  /** The id of the application. -91 isn't an application: it opens the page with all other functions. */
  id: Id
  title: string
  brief: string
  /** The name of a file in the folder of the app's pictures. */
  storeImgUrl: string
  /** Labels that are shown beside the title. */
  hotText?: string
  tagText?: string
  /** Empty when the application isn't available yet. */
  appUrl?: string
  /** One of `UrlType`. */
  urlType: number
  /** `USED_APP_STATUS` when the user has opened the application before. */
  isUsed?: number
}
export interface SubscribedApp extends AppSummary {
  rankValue: number
}
/** An application in a list, with the user's subscription. `subscribeId` 0: the user doesn't subscribe to it. */
export interface ListedApp extends AppSummary {
  hot: number
  subscribeId: Id
}

/**
 * A data package of the library that the user subscribes to. `infoDbNumber` is the id of the label that all documents of the package have.
 */
export interface SubscribedPackage {
  id: Id
  img: string
  hot: number
  infoDbName: string
  infoDbNumber: Id
  contentNum: number
  conName?: string
}
/** A request to subscribe to a data package, or to cancel the subscription `id`. */
interface PackageSubscription extends Pick<SubscribedPackage, 'infoDbName' | 'infoDbNumber'> {
  id?: Id
  status: (typeof SubscriptionStatus)[keyof typeof SubscriptionStatus]
}

export const addAppUserSubscribe = shop.form<{ subscribeAppId: Id }>(
  'smapp/tsm-app-user-subscribe/addAppUserSubscribe',
  { changes: 'subscriptions' },
)
export const disAppuserSubscribe = shop.form<{ subscribeAppId: Id }>(
  'smapp/tsm-app-user-subscribe/disAppUserSubscribe',
  { changes: 'subscriptions' },
)
export const pageUserSubscribeList = shop.post<PageQuery & { userId: Id }, PageResult<SubscribedApp>>(
  '/smapp/tsm-app-user-subscribe/pageUserSubscribeList',
)
export const addUsedLog = shop.post<{ target: Id; type: typeof ReactionTargetKind.app }>(
  'common/common-used/addUsedLog',
)

export const packageSubscript = shop.post<PackageSubscription>('smpackage/tsm-package-subscription/packageSubscript', {
  changes: 'subscriptions',
})
export const packageSubscriptList = shop.post<PageQuery & { userId: Id }, PageResult<SubscribedPackage>>(
  '/smpackage/tsm-package-subscription/packageSubscriptList',
)
export interface AppCategory {
  id: Id
  title: string
}

/** An application on its page in the app centre. "W" in a field such as `hotUnit` means ten thousand. */
export interface CentreApp extends AppSummary, ListedApp, SubscribedApp {
  hotUnit?: string
  /** The id of the user's like; 0 when he doesn't like the application. */
  praiseId: Id
  praiseCount: number
  praiseCountUnit?: string
  subscribeCount: number
  subscribeCountUnit?: string
  commentCount: number
  star: number
  /** The description of the application as HTML. */
  description: string
}

export const getAppTypeList = shop.get<void, AppCategory[]>('smapp/tsm-app-category/list')
/** Returns the applications of a category. `categoryId` 0 returns all categories. */
export const getAppDataList = shop.post<
  PageQuery & { sortType: 0; categoryId: Id; keyWord: string },
  PageResult<ListedApp>
>('smapp/tsm-app/list')
export const getAppDataInfo = shop.form<{ appId: Id }, CentreApp>('smapp/tsm-app/info')
