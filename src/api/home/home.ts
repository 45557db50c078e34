import { regionsAt } from '@/api/account/address'
import type { Profession } from '@/api/card'
import type { ConsultFace, ConsultServiceItem } from '@/api/consult'
import { assumed, market, shop } from '@/api/services'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface RegionDistrict {
  code: string
  name: string
  /** The code of the region above it, which the calls for partner cities name `pidCode`. */
  pcode?: string
  pidCode?: string
  /** Taken by somebody else: cannot be picked. */
  select?: boolean | number
}
export interface City extends RegionDistrict {
  id: Id
}

/** A summary of somebody's business card. */
export interface NetworkCardRow {
  userId: Id
  userName: string
  headImg: string
  position?: string
  labels?: string[]
  introduction?: string
  bgimg?: string
  /** `DARK`, where the text on the background is white. */
  bgimgStyle?: number
  authenticationStatus?: number
  marginStatus?: number
  enterpriseAuthenticationStatus?: boolean | number
  storeId?: Id
  storeName?: string
  /** Credit score. */
  rank?: number
  /** The signed-in user's own. */
  loginUser?: boolean
}
export interface ServiceSummary extends Omit<RecommendedProduct, 'type' | 'shareId'> {
  bookmarked: boolean
}
export type ConsultSummary = ConsultFace &
  Pick<ConsultServiceItem, 'userId' | 'userName' | 'consultfeePrice' | 'consultfeePricingMethod'>
export interface JobSummary {
  productId: Id
  productName: string
  productImage: string
  salaryNegotiable?: boolean
  minSalaryK?: number | string
  maxSalaryK?: number | string
  /** Joined by ",". */
  benefitsName?: string
  /** Who recommends the job, and the fee for a recommendation. */
  headImg: string
  price?: number | string
}
/** What a card of the mixed feed shows. */
export const FeedKind = { person: 0, service: 1, consultation: 2, job: 3 } as const
/** One card of the mixed feed. After a row with `more` a link to further rows of its kind may follow. */
export type FeedRow = { more?: boolean } &
  /** `customType` is the colour theme. */
  (
    | (NetworkCardRow & { businessType: typeof FeedKind.person; workUnit?: string; customType?: number })
    | (ServiceSummary & { businessType: typeof FeedKind.service })
    | (ConsultSummary & { businessType: typeof FeedKind.consultation })
    | (JobSummary & { businessType: typeof FeedKind.job })
  )

export interface ServiceListQuery extends PageQuery {
  minPrice?: string
  maxPrice?: string
  /** Published within so many days. */
  publishTime?: number | null
  latitude?: number
  longitude?: number
  /** Metres. */
  searchScope?: number
  /** A region's code. */
  city?: string
  sidx?: 'price'
  order?: 'asc' | 'desc'
  newlyReleasedProduct?: true
  hotProduct?: true
  categoryId?: Id
  /** Only the services of one shop, and its owner. */
  storeId?: Id
  userId?: Id
  keyword?: string
}

export interface NetworkListQuery extends PageQuery {
  cityCode?: string
  /** A profession. */
  cardRelatesId?: Id
  /** 0 by everything, 1 by time, 2 by credit score. */
  orderType: 0 | 1 | 2
  orderBy: 'ASC' | 'DESC'
}

export interface ServiceCategory {
  id: Id
  title: string
  img?: string
}

/** `usableAmount`: the sum of the red packets that the user can spend. */
export interface NewUserActivity {
  newUser: boolean
  usableAmount: number
}
export interface NewUserGift {
  name: string
  transactionAmount: number | string
  /** The smallest order that it can be spent on. */
  useOrderAmount: number | string
  createTime: string
  expirationDate: string
}

/** The children of a region; an empty code gives the provinces. */
export const administrativeRegion = shop.form<{ code: string; pCode?: string }, RegionDistrict[]>(
  'smaddress/tsm-address/getAdministrative',
)
/** Down to the district. */
export const autoAddressCode = regionsAt('smaddress/tsm-address/autoAddressCode')
/** All cities by initial letter, the hot ones under "1"; with `key` the list of those that match. */
export const getAllCity = shop.form<void | { key: string }, Record<string, City[]> | City[]>(
  'smaddress/tsm-address/getAllCity',
)

export const homeIndexList = shop.post<PageQuery & { cityCode?: string }, PageResult<FeedRow>>('smHome/indexList')
export const smHomeFindProducts = shop.post<ServiceListQuery, PageResult<FeedRow>>('smHome/findProducts')
export const homeRecommendProducts = market.post<PageQuery & { type: 1 }, PageResult<{ productName: string }>>(
  'products/recommendProducts',
)
export const topLevelAll = market.form<void, ServiceCategory[]>('categories/topLevelAll')
export const findProducts = market.post<object, unknown>('products/findProducts')
/** Sent without the user's login. */
export const homeRecommend = market.form<object, unknown>('categories/homeRecommend', {
  header: { Authorization: ' ' },
})
export const userNetworkList = shop.post<NetworkListQuery, PageResult<NetworkCardRow>>('smHome/userNetworkList')
export const recommendUserNetworkList = shop.post<PageQuery, PageResult<NetworkCardRow>>(
  'smHome/recommendUserNetworkList',
)
export const userNetworkProfessionTop = shop.get<void, Profession[]>('smHome/userNetworkProfessionTop')
export const newUserActivity = shop.get<void, NewUserActivity>('smactivity/activity/newUserActivity')
/** Claims the gifts. */
export const getNewUserActivity = shop.get<void, NewUserGift[]>('smactivity/activity/getNewUserActivity')
/** Short notices, shown one after another. */
export const getQuitCityUser = assumed.shop.post<void, string[]>('marketingCenter/getQuitCityUser')
