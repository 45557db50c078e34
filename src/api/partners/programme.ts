import type { PartnerStanding } from '@/api/account/user'
import type { RegionDistrict } from '@/api/home/home'
import type { InvitationPoster, SalesPerformancePage, SalesPerformanceQuery } from '@/api/partners/commissions'
import { assembly, platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

/** The user in the partner programme; the numbers count members. */
export interface MarketingUserRecord {
  standing?: PartnerStanding
  admin: boolean
  /** 1 while the identity is frozen. */
  status: number
  headImg: string
  nickName: string
  /** Member code. */
  number: string
  mobile: string
  userTotalNumber: number
  totalDirectNumber: number
  totalIndirectNumber: number
  userTodayNumber: number
  todayDirectNumber: number
  todayIndirectNumber: number
  /** All members of the platform; for administrators. */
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
/** Members of one partner level, those bound under them and those they manage directly, with their sales and commissions. */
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

/** What a partner level earns: rates in percent. Which sale a rate is for differs by level. */
export interface EquityConfig {
  /** For one city, in yuan. */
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
  /** The host. */
  compereName: string
  /** The speaker. */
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

/** A chosen region: the names and the codes from the province down, each joined by "-". */
export interface DistrictChoice {
  text: string
  value: string
}

export const AuditResult = { pending: 0, passed: 1, refused: 2 } as const
/** `auditResult` is one of `AuditResult`. */
export interface CityApplication {
  id: Id
  /** Shown as the application's number. */
  orderNo: string
  /** The order that an online payment pays. */
  orderId?: Id
  realName: string
  nickName: string
  amount: Amount
  /** 2 a bank transfer, any other an online payment. */
  payChannel: number
  payChannelName: string
  payTypeName: string
  auditResult: 0 | 1 | 2
  auditResultName: string
  /** The payer's, for a transfer. */
  cardNumber?: string
  phoneNumber?: string
  /** The voucher of a transfer. */
  imgUrl?: string
  /** The cities, one text each. */
  address: string[]
  creteTime: string
  payTime?: string
  editTime?: string
  /** Why it was refused. */
  auditExamine?: string
}
/** One user's applications, or those of all that match. Times are texts, empty for none. */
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
export interface JoinedCity {
  id: Id
  address: string
  creteTime: string
  /** 1 while a quit application runs, 2 after quitting. */
  status?: number
  /** When set, quitting needs an account for the refund. */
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

/** What a member wrote about his superior. */
export interface SuperiorRemark {
  id: Id
  userHeadImg: string
  userNickName: string
  receiveUserHeadImg: string
  receiveUserNickName: string
  commentContent: string
  /** 0 pending, 1 approved, any other refused. */
  commentAuditStatus: number
  creteTime: string
}

/** A region with all that lies in it. */
export interface RegionNode {
  name: string
  addressCode: string
  children?: RegionNode[]
}

/** `today`: figures of today only. `key`: a name, a member code or a phone. */
export interface TeamQuery extends PageQuery {
  today: boolean
  key: string
}
/** A period is given by `type` (1 to 3) or by both times. */
export interface QuickButton {
  id: Id
  btnName: string
  btnType: string
  iconUrl: string
}

/** Code 6000: the user is not in the programme. */
export const getMarketUserInfo = shop.get<void, MarketingUserRecord>('/marketingCenter/getMarketingUserInfo')
/** Code 30001: the user may not see commissions. */
export const getUserCommission = shop.get<void, MarketingCommissionSummary>('marketingCenter/getUserCommission')
/** The standings by the numbers that the call for their rates has: the other way round than `PartnerStanding`. */
export const RatesOf = { promoter: 1, city: 2, internal: 3 } as const
export const equityConfigData = shop.postQuery<{ type: (typeof RatesOf)[keyof typeof RatesOf] }, EquityConfig>(
  '/marketingCenter/equityConfigData',
)
export const getLivePreview = shop.get<void, LivePreview[]>('/yxmarketing/live/getLivePreview')
export const corporatePerformance = shop.post<void, CompanyPerformanceFigures>('marketingCenter/corporatePerformance')
/** Promoters, city partners, internal partners. */
export const standingDataInfo = shop.post<{ page: number }, StandingGroupFigures[]>('marketingCenter/standingDataInfo')
export const ordinaryUserPageList = shop.post<PageQuery & { key: string; userId?: Id }, PageResult<PartnerTeamMember>>(
  'marketingCenter/ordinaryUserPageList',
)

/** Without a record the user is not verified. */
export const getUserRealName = shop.post<void, RealNameRecord | null>('user/getUserRealName')
/** A refusal has its reason in `data` or `message`. */
export const addMarketingRealname = assembly.post<RealNameForm, string | null>('realname/addMarketingRealname')
export const joinNowMarketingConfigData = shop.get<void, RealNameRecord & { authenticationStatus: number }>(
  '/marketingCenter/joinNowMarketingConfigData',
)
export const joinNowMarketing = shop.post('/marketingCenter/joinNowMarketing')
export const demotionStanding = shop.post('marketingCenter/demotionStanding')
/** What a partner can rise to. */
export const RiseTo = { city: 1, internal: 2 } as const
/** Whether the user may rise without paying. */
export const userRankPromotion = shop.postQuery<{ type: (typeof RiseTo)[keyof typeof RiseTo] }, { promotion: boolean }>(
  'marketingCenter/userRankPromotion',
)
export const queryFranchiseFeeProduct = shop.get<void, FranchiseFeeProduct[]>('tsm-product/queryFranchiseFeeProduct')
export const promotionSuperPartner = shop.post<void, unknown>('marketingCenter/promotionSuperPartner')

export const getCityApplicationList = shop.post<CityApplicationQuery, PageResult<CityApplication>>(
  'yxmarketing/tyx-city-partnership-application/getCityApplicationList',
)
// a refusal of these has its reason in `data` or `message`
export const auditCity = shop.post<{ id: Id[]; auditResult: 1 | 2; auditExamine: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/auditCity',
)
export const deletePartnershipApplication = shop.post<{ integers: Id[] }, string | null>(
  'yxmarketing/tyx-city-partnership-application/deletePartnershipApplication',
)
export const quitCityApplication = shop.post<QuitCityForm, string | null>(
  'yxmarketing/tyx-city-partnership-application/quitCityApplication',
)
export const quitCityPageList = shop.post<PageQuery & { userId: Id }, PageResult<QuitApplication>>(
  'yxmarketing/quitApplication/quitCityPageList',
)
export const getCityList = shop.form<PageQuery & { userId: Id }, PageResult<JoinedCity>>(
  'yxmarketing/tyx-city-partnership-application/getCityList',
)
export const myCityList = shop.get<void, PartnerCity[]>('marketingCenter/myCityList')
/** The list holds a single record, whose first city is the main one. */
export const updateMyCityList = shop.post<[{ district: (DistrictChoice & { id?: Id })[] }]>(
  'marketingCenter/updateMyCityList',
)
export const checkCity = shop.form<object, unknown>('marketingCenter/checkCity')

/** Empty codes list the provinces. */
export const finalAdministrative = shop.form<{ pCode: string; code: string }, RegionDistrict[]>(
  'smaddress/tsm-address/finalAdministrative',
)
export const getAdress = platform.form<{ pId: 0 }, RegionNode[]>('adress/allList')
/** Null while the user has no code of his own. */
export const getUserExtensionCode = shop.get<void, { code: string } | null>('/marketingCenter/getUserExtensionCode')
/** Answers the code as stored. */
export const userCustomExtensionCode = shop.postQuery<{ code: string }, string>(
  '/marketingCenter/userCustomExtensionCode',
)
/** A QR picture that leads to `url` with the user's code. */
export const myAppInvitationCode = shop.post<{ url: string; type: 1 }, InvitationPoster>(
  'marketing/myAppInvitationCode',
)
export const myInvitationWxCode = shop.post<object, unknown>('marketing/myInvitationWxCode')
export const getQuickBtnCfg = platform.get<void, QuickButton[]>('yxvbSystem/getQuickBtnCfg')
export const getTwoBusinessCard = platform.get<void, unknown>('/yx/my-business-card/getTwoBusinessCard')

/** With `type` 1 the remarks about the user, without it his own. */
export const getMyCommentSuperior = platform.get<PageQuery & { type?: 1 }, PageResult<SuperiorRemark>>(
  'yxmarketing/comment/getMyCommentSuperior',
)
export const delMyCommentSuperior = platform.get<{ id: Id }>('yxmarketing/comment/delMyCommentSuperior')
export const commentTeam = platform.post<object, unknown>('yxmarketing/comment/teamReview')

export const addMarketingTeam = shop.postBoth<{ userId: Id }, unknown>('marketingCenter/addMarketingTeam')
export const getMarketingTeamList = shop.post<object, unknown>('marketingCenter/getMarketingTeamList')
/** Members of the own team, or of the team of `userId`. */
export const getTeamMemberList = shop.post<TeamQuery & { userId?: Id }, PageResult<PartnerTeamMember>>(
  'marketingCenter/getTeamMemberList',
)
/** `type`: 1 all below the user, 2 those that he manages himself. */
export const teamPageList = shop.post<TeamQuery & { standing: Id; type: 1 | 2 }, PageResult<PartnerTeamMember>>(
  'marketingCenter/teamPageList',
)
export const userTeamPageList = shop.post<
  TeamQuery & { standing: Id; type: 1; userId: Id },
  PageResult<PartnerTeamMember>
>('marketingCenter/userTeamPageList')
/** How many members the team of a user has. */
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
/** Members of one identity level. */
export const teamPerformance = shop.post<TeamQuery & { standing: number; puserId?: Id }, PageResult<PartnerTeamMember>>(
  'marketingCenter/teamPerformance',
)
export const allPerformancePageList = shop.post<SalesPerformanceQuery, SalesPerformancePage>(
  'marketingCenter/allPerformancePageList',
)

export { yxUserInfo as userInfo } from '@/api/account/user'
