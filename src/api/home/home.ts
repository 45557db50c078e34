import { createRegionRequest } from '@/api/account/address'
import type { Profession } from '@/api/card'
import type { ProfessionalProfile, ConsultServiceItem } from '@/api/consult'
import { assumedPaths, market, shop } from '@/api/services'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface RegionDistrict {
  code: string
  name: string
  /** The code of the region that contains this one. In the answers to some requests, this field is called `pidCode` instead. */
  pcode?: string
  pidCode?: string
  /** Another partner already has this region, so the user can't select it. */
  select?: boolean | number
}
export interface City extends RegionDistrict {
  id: Id
}

/** The fields of a user's business card that lists show. */
export interface NetworkCardRow {
  userId: Id
  userName: string
  headImg: string
  position?: string
  labels?: string[]
  introduction?: string
  bgimg?: string
  /** `DARK_BACKGROUND_STYLE` when the background of the business card is dark, so that the text must be white. */
  bgimgStyle?: number
  authenticationStatus?: number
  marginStatus?: number
  enterpriseAuthenticationStatus?: boolean | number
  storeId?: Id
  storeName?: string
  /** The credit score of the card's owner. */
  rank?: number
  /** The business card is the signed-in user's own. */
  loginUser?: boolean
}
export interface ServiceSummary extends Omit<RecommendedProduct, 'type' | 'shareId'> {
  bookmarked: boolean
}
export type ConsultServiceSummary = ProfessionalProfile &
  Pick<ConsultServiceItem, 'userId' | 'userName' | 'consultfeePrice' | 'consultfeePricingMethod'>
export interface JobSummary {
  productId: Id
  productName: string
  productImage: string
  salaryNegotiable?: boolean
  minSalaryK?: number | string
  maxSalaryK?: number | string
  /** The names of the job's benefits, joined by ",". */
  benefitsName?: string
  /** The picture of the user who is responsible for the job. */
  headImg: string
  /** The fee (推荐费) that an applicant pays to be recommended for this job, in yuan. */
  price?: number | string
}
/** The kinds of entries in the mixed list of the home page. */
export const FeedKind = { person: 0, service: 1, consultation: 2, job: 3 } as const
/**
 * An entry in the mixed list of the home page. After an entry with `more`, the page can show a link to more entries of this kind.
 * `customType` selects the colours of a business card.
 */
export type FeedRow = { more?: boolean } & (
  | (NetworkCardRow & { businessType: typeof FeedKind.person; workUnit?: string; customType?: number })
  | (ServiceSummary & { businessType: typeof FeedKind.service })
  | (ConsultServiceSummary & { businessType: typeof FeedKind.consultation })
  | (JobSummary & { businessType: typeof FeedKind.job })
)

export interface ServiceListQuery extends PageQuery {
  minPrice?: string
  maxPrice?: string
  /** Limits the list to services that were published within this number of days. */
  publishTime?: number | null
  latitude?: number
  longitude?: number
  /** The largest distance from the user, in metres. */
  searchScope?: number
  /** The code of the region to search in. */
  city?: string
  sidx?: 'price'
  order?: 'asc' | 'desc'
  newlyReleasedProduct?: true
  hotProduct?: true
  categoryId?: Id
  /** The id of a shop, to find only the services of this shop. */
  storeId?: Id
  /** The user id of the owner of the shop `storeId`. */
  userId?: Id
  keyword?: string
}

export interface NetworkListQuery extends PageQuery {
  cityCode?: string
  /** The id of the profession to search for. */
  cardRelatesId?: Id
  /** The order of the business cards: 0 the default order, 1 by time, 2 by credit score. */
  orderType: 0 | 1 | 2
  orderBy: 'ASC' | 'DESC'
}

export interface ServiceCategory {
  id: Id
  title: string
  img?: string
}

/**
 * Says whether the user is new and can still get the gifts for new users. `usableAmount` is the sum of all red packets that he can use.
 */
export interface NewUserOffer {
  newUser: boolean
  usableAmount: number
}
export interface NewUserRedPacket {
  name: string
  transactionAmount: number | string
  /** The smallest amount of an order that the red packet can be used for. */
  useOrderAmount: number | string
  createTime: string
  expirationDate: string
}

/** Returns the regions within a region. An empty code returns the provinces. */
export const administrativeRegion = shop.form<{ code: string; pCode?: string }, RegionDistrict[]>(
  'smaddress/tsm-address/getAdministrative',
)
/** Returns the province, the city and the district that contain the given coordinates. */
export const autoAddressCode = createRegionRequest('smaddress/tsm-address/autoAddressCode')
/**
 * Returns all cities, grouped by their first letter. The group "1" contains popular cities. With `key`, it returns a list of the cities
 * that match this text.
 */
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
/** Returns the recommendations of the home page. This request doesn't contain the user's login. */
export const homeRecommend = market.form<object, unknown>('categories/homeRecommend', {
  header: { Authorization: ' ' },
})
export const userNetworkList = shop.post<NetworkListQuery, PageResult<NetworkCardRow>>('smHome/userNetworkList')
export const recommendUserNetworkList = shop.post<PageQuery, PageResult<NetworkCardRow>>(
  'smHome/recommendUserNetworkList',
)
export const userNetworkProfessionTop = shop.get<void, Profession[]>('smHome/userNetworkProfessionTop')
export const newUserActivity = shop.get<void, NewUserOffer>('smactivity/activity/newUserActivity', { shows: 'money' })
/** Gives a new user his red packets and returns them. */
export const getNewUserActivity = shop.get<void, NewUserRedPacket[]>('smactivity/activity/getNewUserActivity', {
  changes: 'money',
})
/**
 * Returns short texts about what other users have just done, such as opening a shop. The user's own page shows these texts one after
 * another.
 */
export const getQuitCityUser = assumedPaths.shop.post<void, string[]>('marketingCenter/getQuitCityUser')
