import type { PartnerStanding } from '@/api/account/user'
import type { RegionDistrict } from '@/api/home/home'
import type { InvitationPoster, SalesPerformancePage, SalesPerformanceQuery } from '@/api/partners/commissions'
import { documentAssembly, platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

/** The signed-in user's role in the partner programme, and how many members he has. */
export interface MarketingUserRecord {
  standing?: PartnerStanding
  admin: boolean
  /** Whether the user's role is suspended: 1 when it is. */
  status: number
  headImg: string
  nickName: string
  /** The member number of the user. */
  number: string
  mobile: string
  userTotalNumber: number
  totalDirectNumber: number
  totalIndirectNumber: number
  userTodayNumber: number
  todayDirectNumber: number
  todayIndirectNumber: number
  /** The number of all members of the platform. Only administrators get it. */
  totalNumber?: number
  todayNumber?: number
}

type SalesName = 'totalSaleroom' | 'todaySaleroom' | 'totalOrderCount' | 'todayOrderCount'
type CommissionName = 'frozenCommission' | 'availableCommission' | 'todayFrozenCommission' | 'todayAvailableCommission'
export type MarketingCommissionSummary = Record<
  | SalesName
  | CommissionName
  | 'totalCommission'
  | 'todayCommission'
  | 'shopTotalSaleroom'
  | 'shopTodaySaleroom'
  | 'shopTotalOrderCount'
  | 'shopTodayOrderCount'
  | 'shopCount'
  | 'todayShopCount'
  | 'shopTotalCommission'
  | 'todayShopTotalCommission',
  Amount
>
/**
 * The figures of one level of partners. `totalStandingNumber` counts these partners, `totalNumber` all members below them, and
 * `straightTubeTotalNumber` only the members whom they manage themselves.
 */
export type StandingGroupFigures = Record<
  | SalesName
  | CommissionName
  | 'totalCommission'
  | 'todayCommission'
  | 'totalStandingNumber'
  | 'totalNumber'
  | 'straightTubeTotalNumber'
  | 'todayStandingNumber'
  | 'todayNumber'
  | 'straightTubeTodayNumber',
  Amount
>
export type CompanyPerformanceFigures = Record<SalesName | CommissionName | 'totalNumber' | 'todayNumber', Amount>

/**
 * The commission rates, in per cent, of one level of partners. The meaning of `acommission1` to `acommission4` is different for each level.
 */
export interface EquityConfig {
  /** The price in yuan that a city partner pays for one city. */
  franchiseFee?: Amount
  acommission1?: Amount
  acommission2?: Amount
  acommission3?: Amount
  acommission4?: Amount
}

export interface LivePreview {
  id: Id
  coverPictureImg: string
  posterImg: string
  title: string
  /** The name of the host of the live broadcast. */
  compereName: string
  /** The name of the speaker in the live broadcast. */
  anchorName: string
  anchorTime: string
}

export interface RealNameRecord {
  cardName: string
  idNumber: string
  mobile: string
}
export interface RealNameForm {
  realNameType: 1
  userName: string
  idCardNumber: string
  mobileNumber: string
  emailAddress: string
}

export interface FranchiseFeeProduct {
  id: Id
  productSpecifications: { id: Id; name: string; productCode: string; productPrices: Amount }[]
}

/**
 * A selected region. `text` contains the names of the province, the city and the district, `value` their codes. Both are joined by "-".
 */
export interface DistrictChoice {
  text: string
  value: string
}

export const AuditResult = { pending: 0, passed: 1, refused: 2 } as const
/** A user's application for the role of a city partner. `auditResult` is one of `AuditResult`. */
export interface CityApplication {
  id: Id
  /** The number of this application (申请单号), which the app shows. */
  orderNo: string
  /** The id of the order, when the user pays online. */
  orderId?: Id
  realName: string
  nickName: string
  amount: Amount
  /** How the user pays for the cities: 2 by bank transfer, any other number online. */
  payChannel: number
  payChannelName: string
  payTypeName: string
  auditResult: 0 | 1 | 2
  auditResultName: string
  /** The number of the bank account that the transfer comes from. */
  cardNumber?: string
  phoneNumber?: string
  /** The picture that proves the bank transfer. */
  imgUrl?: string
  /** The cities that the user applies for, each as one text. */
  address: string[]
  creteTime: string
  payTime?: string
  editTime?: string
  /** The reason why the application was refused. */
  auditExamine?: string
}
/** Selects the applications of one user, or all applications that match the filters. An empty text means no filter. */
export type CityApplicationQuery = PageQuery &
  (
    | { userId: Id }
    | { auditResult: 0 | 1 | 2 | ''; phoneNumber: string; realName: string; startTime: string; endTime: string }
  )

export interface PartnerCity {
  id: Id
  provinceId: Id
  provinceName: string
  cityId?: Id
  cityName?: string
  countyId?: Id
  countyName?: string
}
export interface CityPartnership {
  id: Id
  address: string
  creteTime: string
  /** 1 while the platform checks the user's request to give up this city, 2 after he has given it up. */
  status?: number
  /** When this field is set, the user must enter a bank account for the refund before he can give up the city. */
  year?: Id
  realName: string
}
export interface QuitCityForm {
  exitReason: string
  id: Id[]
  payeeBank: string
  payeeCardNumber: string
  payeeName: string
  year?: Id
}
export interface QuitApplication extends Omit<QuitCityForm, 'id' | 'year'> {
  refundNo: string
  auditResultName: string
  refundResultName: string
  realName: string
  nickName: string
  mobile: string
  amount: Amount
  address: string[]
  creteTime: string
  payTime?: string
  editTime?: string
  auditExamine?: string
  publicityEndTime?: string
}

export interface PartnerTeamMember {
  userId: Id
  nickName: string
  standing?: PartnerStanding
  standingName: string
  number: string
  mobile: string
  userTotal: number
  todayUserTotal: number
  commission: Amount
  todayCommission: Amount
}

/** A member's review of the leader of his team. */
export interface SuperiorRemark {
  id: Id
  userHeadImg: string
  userNickName: string
  receiveUserHeadImg: string
  receiveUserNickName: string
  commentContent: string
  /** The state of the review: 0 means that it is being checked, 1 that it was accepted, any other number that it was refused. */
  commentAuditStatus: number
  creteTime: string
}

/** A region with all regions within it. */
export interface RegionNode {
  name: string
  addressCode: string
  children?: RegionNode[]
}

/** The filters for a list of team members. `today` returns only today's figures. `key` is a name, a member number or a phone number. */
export interface TeamMemberQuery extends PageQuery {
  today: boolean
  key: string
}
export interface QuickButton {
  id: Id
  btnName: string
  btnType: string
  iconUrl: string
}

/** Returns the signed-in user's role in the partner programme. Code 6000: he doesn't take part in the programme. */
export const getMarketUserInfo = shop.get<void, MarketingUserRecord>('/marketingCenter/getMarketingUserInfo', {
  shows: 'partnership',
})
/** Returns the signed-in user's commissions. Code 30001: he isn't allowed to see them. */
export const getUserCommission = shop.get<void, MarketingCommissionSummary>('marketingCenter/getUserCommission')
/**
 * The numbers of the partner levels in requests for their commission rates. `PartnerStanding` numbers the levels in the opposite order.
 */
export const PartnerRateType = { promoter: 1, city: 2, internal: 3 } as const
export const equityConfigData = shop.postQuery<
  { type: (typeof PartnerRateType)[keyof typeof PartnerRateType] },
  EquityConfig
>('/marketingCenter/equityConfigData')
export const getLivePreview = shop.get<void, LivePreview[]>('/yxmarketing/live/getLivePreview')
export const corporatePerformance = shop.post<void, CompanyPerformanceFigures>('marketingCenter/corporatePerformance')
/** Returns the figures of promoters, city partners and internal partners, in this order. */
export const standingDataInfo = shop.post<{ page: number }, StandingGroupFigures[]>('marketingCenter/standingDataInfo')
export const ordinaryUserPageList = shop.post<PageQuery & { key: string; userId?: Id }, PageResult<PartnerTeamMember>>(
  'marketingCenter/ordinaryUserPageList',
)

/** Returns the user's real name, or null when the platform has not checked it yet. */
export const getUserRealName = shop.post<void, RealNameRecord | null>('user/getUserRealName', {
  shows: 'certification',
})
/** Sends the user's real name to be checked. When the backend refuses the name, `data` or `message` contains the reason. */
export const addMarketingRealname = documentAssembly.post<RealNameForm, string | null>(
  'realname/addMarketingRealname',
  { changes: 'certification' },
)
export const joinNowMarketingConfigData = shop.get<void, RealNameRecord & { authenticationStatus: number }>(
  '/marketingCenter/joinNowMarketingConfigData',
  { shows: 'certification' },
)
export const joinNowMarketing = shop.post('/marketingCenter/joinNowMarketing', { changes: 'partnership' })
export const demotionStanding = shop.post('marketingCenter/demotionStanding')
/** The levels that a partner can be promoted to. */
export const PartnerUpgradeLevel = { city: 1, internal: 2 } as const
/** Returns whether the user can rise to the level `type` without paying. */
export const userRankPromotion = shop.postQuery<
  { type: (typeof PartnerUpgradeLevel)[keyof typeof PartnerUpgradeLevel] },
  { promotion: boolean }
>('marketingCenter/userRankPromotion', { shows: 'partnership' })
export const queryFranchiseFeeProduct = shop.get<void, FranchiseFeeProduct[]>('tsm-product/queryFranchiseFeeProduct')
export const promotionSuperPartner = shop.post<void, unknown>('marketingCenter/promotionSuperPartner')

export const getCityApplicationList = shop.post<CityApplicationQuery, PageResult<CityApplication>>(
  'yxmarketing/tyx-city-partnership-application/getCityApplicationList',
  { shows: ['purchases', 'partnership'] },
)
// when the backend refuses one of the next three requests, the reason is in `data` or `message`
export const auditCity = shop.post<{ id: Id[]; auditResult: 1 | 2; auditExamine: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/auditCity',
  { changes: 'partnership' },
)
export const deletePartnershipApplication = shop.post<{ integers: Id[] }, string | null>(
  'yxmarketing/tyx-city-partnership-application/deletePartnershipApplication',
)
export const quitCityApplication = shop.post<QuitCityForm, string | null>(
  'yxmarketing/tyx-city-partnership-application/quitCityApplication',
  { changes: 'partnership' },
)
export const quitCityPageList = shop.post<PageQuery & { userId: Id }, PageResult<QuitApplication>>(
  'yxmarketing/quitApplication/quitCityPageList',
  { shows: 'partnership' },
)
export const getCityList = shop.form<PageQuery & { userId: Id }, PageResult<CityPartnership>>(
  'yxmarketing/tyx-city-partnership-application/getCityList',
  { shows: 'partnership' },
)
export const myCityList = shop.get<void, PartnerCity[]>('marketingCenter/myCityList', { shows: 'partnership' })
/**
 * Changes the cities of a city partner. The request must be a list with exactly one entry. The first city in the `district` of this entry
 * is the main city.
 */
export const updateMyCityList = shop.post<[{ district: (DistrictChoice & { id?: Id })[] }]>(
  'marketingCenter/updateMyCityList',
  { changes: 'partnership' },
)
export const checkCity = shop.form<object, unknown>('marketingCenter/checkCity')

/** Returns the regions within a region. Empty codes return the provinces. */
export const finalAdministrative = shop.form<{ pCode: string; code: string }, RegionDistrict[]>(
  'smaddress/tsm-address/finalAdministrative',
)
export const getAdress = platform.form<{ pId: 0 }, RegionNode[]>('adress/allList')
/** Returns the promotion code that the user has chosen, or null when he has chosen none. */
export const getUserExtensionCode = shop.get<void, { code: string } | null>('/marketingCenter/getUserExtensionCode', {
  shows: 'partnership',
})
/** Changes the user's promotion code. Returns the code as the backend has stored it. */
export const userCustomExtensionCode = shop.postQuery<{ code: string }, string>(
  '/marketingCenter/userCustomExtensionCode',
  { changes: 'partnership' },
)
/** Returns a QR code that opens `url` and contains the user's invitation code. */
export const myAppInvitationCode = shop.post<{ url: string; type: 1 }, InvitationPoster>(
  'marketing/myAppInvitationCode',
)
export const myInvitationWxCode = shop.post<object, unknown>('marketing/myInvitationWxCode')
export const getQuickBtnCfg = platform.get<void, QuickButton[]>('yxvbSystem/getQuickBtnCfg')
export const getTwoBusinessCard = platform.get<void, unknown>('/yx/my-business-card/getTwoBusinessCard')

/** Returns reviews of team leaders: with `type` 1 those that the user got from his members, without `type` those that he wrote himself. */
export const getMyCommentSuperior = platform.get<PageQuery & { type?: 1 }, PageResult<SuperiorRemark>>(
  'yxmarketing/comment/getMyCommentSuperior',
  { shows: 'partnership' },
)
export const delMyCommentSuperior = platform.get<{ id: Id }>('yxmarketing/comment/delMyCommentSuperior', {
  changes: 'partnership',
})
export const commentTeam = platform.post<object, unknown>('yxmarketing/comment/teamReview')

export const addMarketingTeam = shop.postBoth<{ userId: Id }, unknown>('marketingCenter/addMarketingTeam')
export const getMarketingTeamList = shop.post<object, unknown>('marketingCenter/getMarketingTeamList')
/** Returns the members of the team of `userId`, or of the user's own team. */
export const getTeamMemberList = shop.post<TeamMemberQuery & { userId?: Id }, PageResult<PartnerTeamMember>>(
  'marketingCenter/getTeamMemberList',
)
/** Returns the members of the user's team: with `type` 1 all members below him, with 2 only those that he manages himself. */
export const teamPageList = shop.post<TeamMemberQuery & { standing: Id; type: 1 | 2 }, PageResult<PartnerTeamMember>>(
  'marketingCenter/teamPageList',
)
export const userTeamPageList = shop.post<
  TeamMemberQuery & { standing: Id; type: 1; userId: Id },
  PageResult<PartnerTeamMember>
>('marketingCenter/userTeamPageList')
/** Returns the number of members in a user's team. */
export const getStatisticsListNumber = shop.post<PageQuery & { today: boolean; standing: number; userId: Id }, number>(
  'marketingCenter/getStatisticsListNumber',
)
export const getUserAlreadyJoinedTeam = shop.get<void, unknown>('marketingCenter/getUserAlreadyJoinedTeam')
export const getUserTeamExamine = shop.post<{ page: number; limit: 3; search: '' }, unknown>(
  'marketingCenter/getUserTeamExamine',
)
export const myMarketingTeam = shop.post<void, unknown>('marketingCenter/myMarketingTeam')
export const quitMarketingTeam = shop.postBoth<{ id: Id; type: number }, unknown>('marketingCenter/quitMarketingTeam')
export const reviewTeamApplication = shop.post<object, unknown>('marketingCenter/reviewTeamApplication')
/** Returns the team members of one partner level with their commissions. */
export const teamPerformance = shop.post<
  TeamMemberQuery & { standing: number; puserId?: Id },
  PageResult<PartnerTeamMember>
>('marketingCenter/teamPerformance')
export const allPerformancePageList = shop.post<SalesPerformanceQuery, SalesPerformancePage>(
  'marketingCenter/allPerformancePageList',
)

export { yxUserInfo as userInfo } from '@/api/account/user'
