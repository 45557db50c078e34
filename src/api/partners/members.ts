import type { CommissionEntry, PartnerTotals } from '@/api/partners/commissions'
import type { DistrictChoice } from '@/api/partners/programme'
import { platform, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

/** A role that the member lists can be filtered by. To use this filter, the app sends the `id` of the role as `standing`. */
export interface StandingOption {
  id: number
  name: string
}
export interface MemberLevel {
  id: Id
  name: string
}

/** The filters of the member lists. An empty text means no filter. */
export interface MemberFilter extends PageQuery {
  /** The search text for the list of members. */
  key: string
  new: boolean | string
  /** The order of the members: 0 newest first, 1 oldest first. */
  timeSort: 0 | 1 | ''
  name: string
  mobile: string
  /** The period consists of whole days: `startTime` ends in " 00:00:00", `endTime` in " 23:59:59". */
  startTime: string
  endTime: string
  memberlevel: Id[]
  /** The member number to search for. */
  number: string
  /** The id of a user, to return the members of his team; 0 for the signed-in user's own team. */
  userId?: Id
}
interface PlanMember {
  id: Id
  nickName: string
  number: string
  mobile: string
  vip?: boolean | number
  /** 1 when the member's real name has been checked. */
  authenticationStatus: number
  standing?: number
  standingName: string
  totalCommission: number
  todayCommission: number
  /** The number of users whom this member has invited. */
  fansNumber: number
  createTime: string
}
export interface AdminUserEntry extends PlanMember {
  cardName?: string
  fansNumberToday: number
}
export interface InvitedUser extends AdminUserEntry {
  parentId?: Id
  parentMobile?: string
}
export interface TeamMemberEntry extends PlanMember {
  /** The member's real name, which the platform has checked. */
  username?: string
  todayUserTotal: number
  gradeName?: string
  /** The real name of the user who invited this member. */
  realName?: string
  parentId?: Id
  parentNumber?: string
  parentMobile?: string
  /** The id of the leader of the member's team. */
  pid?: Id
  pnumber?: string
  pmobile?: string
  /** The partner number of the city partner whose team this member belongs to. `userCode` is the member's own partner number. */
  puserCode?: string
  userCode?: string
}

export interface StatusLevelInfo {
  /** The roles that the signed-in user can give to others. */
  statusLevelResponses: { name: string; code: string }[]
  standing: number
  grade?: number
  standingCode?: string
  userCode?: string
}
export interface MemberIdentityInfo {
  id: Id
  mobile?: string
  mail?: string
  /** The member's role in the partner programme. 3 and 9 are consultants. */
  standing?: number
  puserCode?: string
  authenticationStatus?: number
  /** The member's sales grade: its position in the list that `getSalesGradeType` returns, from 1. */
  grade?: number
}
export interface SalesGrade {
  text: string
  values: string
  sort: number
}
/** The commission in per cent for one kind of business. */
export interface CommissionGradeRow {
  saleBusinessType: Id
  commissionAmount: Amount
}
export interface ClassPremiumInfo {
  userGradeList?: CommissionGradeRow[]
  teamGradeList?: CommissionGradeRow[]
  /** The highest commission rates that the signed-in user can give this member, one for each kind of business. */
  currentTeamGradeList: CommissionGradeRow[]
  consumerName: string
  exploitName: string
  practiceName: string
}
/**
 * A request that makes a member a city partner, or a consultant of the city partner with the number `userCode`. When `list` is empty, the
 * consultant gets the default commission rates.
 */
export type SetIdentityRequest = { saleConsultantUserId: Id } & (
  | { district: DistrictChoice[]; emailAddress: string; mobilePhoneNumber: string }
  | { userCode: string; list: (CommissionGradeRow & { gradeCode: string; saleConsultantUserId: Id })[] }
)

export interface ShortReport {
  content: string
}
export interface HotProduct {
  productId: Id
  productSubject: string
  orderCount: number
  orderAmount: number
}
export interface RootTeam {
  rootId: Id
  nickName: string
}
export interface NewPerformanceEntry {
  orderNo?: string
  productSubject: string
  /** The member number of the partner who promoted the product. */
  number: string
  teamName: string
  rootName: string
  promotionCodeTitle?: string
  orderTypeName?: string
  promotionBusinessName?: string
  createTime: string
  actualPrice?: number
}

interface Earning {
  price: Amount
  commission: Amount
  commissionRate: Amount
}
/**
 * The filters for products that a partner can sell. `dataType` 1 returns texts that are delivered at once, 2 services of professionals.
 */
export interface ProductSelectionQuery extends PageQuery {
  dataType: 1 | 2
  keyword: string
  /** The id of a label, to return only products with this label. Only for `dataType` 1. */
  labelId?: Id
  /** The id of a profession, to return only the services of this profession. Only for `dataType` 2. */
  practiceTypeId?: Id
  minPrice: string
  maxPrice: string
  minCommissionRate: string
  maxCommissionRate: string
  /** Only products that were sold at least this often are listed. */
  salesVolume: string
  star: number
  /** The order of the products: 1 by commission, 2 by reviews, 3 by sales. */
  sortField: 1 | 2 | 3
}
export interface PromotableService extends Earning {
  id: Id
  dataType: 1 | 2
  /** Whether the partner must select a project and a professional before he can sell the product: 1 when he must. */
  bizType: number
  labelId?: Id
  img?: string
  productName: string
  salesVolume: number
  star: number
}
export interface PromotedServiceInfo extends Earning {
  img?: string
  servicesName: string
  /** The description of the product as HTML. */
  brief: string
  projectList: { id: Id; projectName: string; labelId?: Id }[]
  /** The user who offers the product. `attention` is 1 when the signed-in user follows him. */
  userId: Id
  attention: number
  salesVolume: number
  star: number
  /** The position of the product in the list of best-selling products. */
  salesVolumeNo: number
}
export interface ServicePractitioner extends Earning {
  userId: Id
  realName: string
}

export interface PromotionCartService {
  serviceId: Id
  serviceType: 1 | 2
  bizType: number
  /** The id of the product's label; empty when the product has none. */
  labelId: Id
  /** The id of the project that the partner has selected for the product. `sonUserId` is the id of the selected professional. */
  sonServiceType?: Id
  sonUserId?: Id
}
export interface PromotionCartEntry extends Earning {
  id: Id
  serviceId: Id
  serviceType: 1 | 2
  bizType: number
  promotionCode: string
  img?: string
  name: string
  salesVolume: number
  sonServicetype?: Id
  sonUserId?: Id
}

/** The filters for a list of withdrawals. An empty text means no filter. */
export interface WithdrawalRecordQuery {
  orderNo: string
  channel: 1 | 2 | ''
  startTime: string
  endTime: string
}
export interface WithdrawalApplicationRecord {
  businessNo: string
  /** The state of the withdrawal. 2: refused. */
  orderStatus: number
  orderStatusName: string
  channelName: string
  auditRejectReason?: string
  transactionAmount: number
  createTime: string
}

export const getHotProductList = shop.get<void, HotProduct[]>('marketing/getHotProductList')
export const getShortReportList = shop.post<void, ShortReport[]>('/marketing/short-report/getShortReportList')
export const getTodayShortReportTotal = shop.post<void, ShortReport[]>(
  '/marketing/short-report/getTodayShortReportTotal',
)
export const getTeamHomeTotalData = shop.get<void, PartnerTotals>('/marketing/getTeamHomeTotalData')
export const getPlatformData = shop.get<void, PartnerTotals>('marketing/getPlatformData')
export const getStatisticsData = shop.get<void, PartnerTotals & { generalAgentEnterpriseId: Id }>(
  'marketing/getStatisticsData',
)
export const getRootIdUserInfo = shop.post<void, RootTeam[]>('/marketing/getRootIdUserInfo')
export const getRootIdSubordinateUser = shop.postQuery<{ rootId: Id }, RootTeam[]>(
  '/marketing/getRootIdSubordinateUser',
)
export const transactionDataInfo = shop.post<
  { teamId: Id; startTime: string; endTime: string; rootId: Id },
  { list: NewPerformanceEntry[]; orderNumber: number; orderAmount: number }
>('/marketing/transactionDataInfo')
export const teamDataStatistics = shop.get<void, unknown>('/marketingCenter/teamDataStatistics')

export const getMarketingStandingConfig = shop.get<void, StandingOption[]>(
  '/marketingConfig/getMarketingStandingConfig',
)
export const getMemberList = shop.postQuery<{ all: 1 }, MemberLevel[]>('/marketingConfig/getMemberList')
/**
 * Returns users whom the partner has brought to the app: with `type` 1 those whom he invited himself, with 2 those whom his members
 * invited.
 */
export const getMyFans = shop.post<MemberFilter & { type: 1 | 2; standing: Id }, PageResult<InvitedUser>>(
  'marketing/getMyFans',
)
export const getTeamManagement = shop.post<MemberFilter & { standing: Id }, PageResult<TeamMemberEntry>>(
  'marketing/getTeamManagement',
  { shows: 'partnership' },
)
export const getAllUserListByAdmin = shop.post<MemberFilter & { type: 0 }, PageResult<AdminUserEntry>>(
  'marketing/getAllUserListByAdmin',
)

export const getLoginUserStanding = shop.get<void, { userId: Id }>('/marketing/getLoginUserStanding')
export const getCurrentStatusLevel = shop.get<void, StatusLevelInfo>('marketing/getCurrentStatusLevel')
export const getFansInfo = shop.postQuery<{ userId: Id }, MemberIdentityInfo>('marketing/getFansInfo', {
  shows: 'partnership',
})
export const getSalesGradeType = shop.get<void, SalesGrade[]>('marketing/getSalesGradeType')
/** Returns the partner numbers of city partners that match the text `userCode`. */
export const getUserCityPartner = shop.postValue<{ userCode: string }, string[]>('marketing/getUserCityPartner')
/** Returns whether there is a city partner with the partner number `code`. */
export const checkoutUserCodeFun = shop.postQuery<{ code: string }, boolean>('marketing/checkoutUserCode')
export const getClassPremium = shop.post<
  { grade: number; code: string; userCode: string; userId: Id },
  ClassPremiumInfo | null
>('marketing/getClassPremium')
export const setUserldentity = shop.post<SetIdentityRequest>('marketing/setUserIdentity', { changes: 'partnership' })
export const addRealnameForOther = platform.post<{ cardName: string; idNumber: string; realnameType: 1; userId: Id }>(
  'realname/addRealnameForOther',
  { changes: 'partnership' },
)

export const productPageList = platform.post<ProductSelectionQuery, PageResult<PromotableService>>(
  'yxwriter/commission/productPageList',
)
export const servicePracticeType = platform.get<void, { id: Id; name: string }[]>(
  'yxtask/tyx-professional-services-task/practiceType',
)
/**
 * Returns a product that a partner can sell. `servicesUserId` and `servicesProjectId` are the selected professional and project, or empty
 * texts.
 */
export const getBasicInfo = platform.postQuery<
  { dataType: Id; productId: Id; servicesUserId: Id; servicesProjectId: Id },
  PromotedServiceInfo
>('yxwriter/commission/info')
export const teamList = platform.post<
  PageQuery & { commissionQuery: true; servicesId: Id; projectId: Id },
  { data: ServicePractitioner[]; toatl: number }
>('yxwriter/tyx-standard-services/teamList')

export const addToCart = shop.post<{ service: PromotionCartService[] }>('marketing/addToCart', { changes: 'products' })
export const myShoppingCart = platform.get<void, PromotionCartEntry[]>('yx/marketingCart/myShoppingCart', {
  shows: 'products',
})
export const deleteShoppingCart = platform.post<{ ids: Id[] }>('yx/marketingCart/deleteShoppingCart', {
  changes: 'products',
})
/** Returns the picture of the QR code for a product, and the address that it opens. */
export const carPromotionCode = platform.post<{ id: Id }, { url: string; link: string }>(
  'yx/marketingCart/carPromotionCode',
)
/** Returns the page of the app, with its query, that a shared link opens. `id` is the id of this link. */
export const getMarketingCartBridgeUrlById = platform.postQuery<{ id: Id }, string>(
  'yx/marketingCart/getMarketingCartBridgeUrlById',
)

export const getWithdrawalApplicationRecords = platform.post<WithdrawalRecordQuery, WithdrawalApplicationRecord[]>(
  '/yxmarketing/tyx-user-commission-apply/getWithdrawalApplicationRecords',
  { shows: 'money' },
)
export const getWithdrawalApplicationRecordsInfo = platform.postValue<{ applyOrderNo: string }, CommissionEntry[]>(
  '/yxmarketing/tyx-user-commission-apply/getWithdrawalApplicationRecordsInfo',
  { shows: 'money' },
)

export const addMarketingRealname = platform.post<object, unknown>('realname/addMarketingRealname')
export const getLivePreview = platform.get<void, unknown>('/yxmarketing/live/getLivePreview')
export const getSalesBusinessType = shop.get<void, unknown>('marketing/getSalesBusinessType')
export const getSuperPartner = shop.get<void, unknown>('marketingConfig/getSuperPartner')
export const getUserRankList = platform.post<void, unknown>('user/getUserRankList')
