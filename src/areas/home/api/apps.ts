import type { AppSummary, ListedApp, SubscribedApp } from '@/api/appCentre'
import { shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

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
