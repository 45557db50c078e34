import type { PartnerStanding } from '@/api/account/user'
import type { DistrictChoice } from '@/api/partners/programme'
import { shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string
/** Each figure in all and for today. */
type WithToday<Name extends string> = Record<Name | `today${Capitalize<Name>}`, Amount>

export interface AdminOverview {
  headImg: string
  nickName: string
  number: string
  mobile: string
  totalUser: number
  todayUser: number
  totalSalesVolume: Amount
  todaySalesVolume: Amount
  totalCommission: Amount
  frozenCommission: Amount
  thawCommission: Amount
  withdrawnCommission: Amount
}

/** Members by level; "nature" are those whom nobody invited. */
export type IdentityDistribution = Record<
  | 'totalUser'
  | 'todayUser'
  | 'totalInterior'
  | 'todayInterior'
  | 'totalCity'
  | 'todayCity'
  | 'totalPromoter'
  | 'todayPromoter',
  number
> &
  Record<'noNatureUser' | 'todayNoNatureUser' | 'natureUser' | 'todayNatureUser', number>

/** Sales of the platform's own goods and of others. */
export type ProductSalesVolume = Record<'totalSalesVolume' | 'todaySalesVolume' | 'totalOrder' | 'todayOrder', Amount> &
  WithToday<'noPlatformSalesVolume' | 'noPlatformOrder' | 'platformSalesVolume' | 'platformOrder'>
export type StandingSalesVolume = WithToday<
  | 'interiorSalesVolume'
  | 'interiorOrder'
  | 'citySalesVolume'
  | 'cityOrder'
  | 'promoterNoNatureSalesVolume'
  | 'promoterNoNatureOrder'
  | 'promoterSalesVolume'
  | 'promoterOrder'
>

/** The kinds of commission 1 to 4, in this order. */
type CommissionKinds = WithToday<
  'noPlatformCommission' | 'platformCommission' | 'aloneCommission' | 'stimulateCommission'
>
export type ProductCommission = WithToday<'disburseCommission'> & CommissionKinds
export type StandingCommission = WithToday<
  'disburseCommission' | 'interiorCommission' | 'cityCommission' | 'promoterNoNatureCommission' | 'promoterCommission'
>
export type PlatformCommission = Record<'totalCommission' | 'thawCommission' | 'frozenCommission', Amount>
export type WalletSummary = CommissionKinds &
  Record<
    'totalCommission' | 'todayCommission' | 'noWithdrawalCommission' | 'withdrawnCommission' | 'frozenCommission',
    Amount
  >

/** One value for each day. */
export interface OrderTrend {
  dateTimeList: string[]
  orderNumberList: number[]
}
export interface InvitationTrend {
  direct: { dateTime: string[]; number: number[] }
  indirect: { number: number[] }
}
/** `time`: the first day, as YYYY-MM-DD. */
export interface TrendQuery {
  userId: Id
  time: string
}

export interface StandingSummary {
  totalUser: number
  totalSalesVolume: Amount
  totalCommission: Amount
}

export interface ProvinceDistribution {
  provinceId: Id
  provinceName: string
  headImg: string[]
  count: number
}
export interface ProvincePartner {
  userId: Id
  location: string
  nickName: string
  headImg: string
}
export interface CityUserQuery extends PageQuery {
  /** The search text. */
  keyWork: string
  provinceId?: Id
  cityId?: Id
  countyId?: Id
}

export interface MemberRow {
  userId: Id
  headImg: string
  nickName: string
  createTime: string
  commission: Amount
}
export interface CityUserRow extends MemberRow {
  invitationNumber: number
  salesVolume: Amount
  allLocations: string
}
export interface StandingMemberRow extends MemberRow {
  mobile: string
  cityNumber: number
  promoterNumber: number
  salesVolume: Amount
}
export interface BoundMember extends MemberRow {
  invitationNumber: number
}
export interface CommissionRow extends MemberRow {
  /** The business that it comes from. */
  businessTypeName?: string
  /** The kind, 1 to 4. */
  commissionType?: number
  /** The buyer was bound 0 directly, 1 indirectly. */
  promoterUsertype?: 0 | 1
}
export interface InvitedRow extends Omit<MemberRow, 'createTime'> {
  /** Invited directly. */
  straight: boolean
  standingName: string
  totalNumber: number
  salesVolume: Amount
}

/** Commission of one kind, 1 to 4, from users bound 0 directly, 1 indirectly. Without a user: the caller's own. */
export interface CommissionQuery extends PageQuery {
  commissionType: number
  inviteType: 0 | 1
  userId: Id | null
}
export interface CommissionPage {
  data: CommissionRow[]
  commission: Amount
  todaycCommission: Amount
}

export type CommissionSummary = Record<
  'totalCommission' | 'invitationCommission' | 'indirectCommission' | 'otherCommission',
  Amount
>
export type InviteSummary = Record<'totalNumber' | 'directNumber' | 'indirectNumber', number>
export interface MarketingUserInfo extends CommissionSummary, InviteSummary {
  userId: Id
  headImg: string
  nickName: string
  idCard: string
  standing: PartnerStanding
  standingName: string
  mobile: string
  number: string
  creteTime: string
  /** The cities of a city partner. */
  location: string[]
}
export interface MemberMarketingInfo {
  headImg: string
  nickName: string
  number: string
  standing: PartnerStanding
  standingName: string
  createTime: string
  commission: Amount
  /** Users invited directly. */
  invitationNumber: number
  indirectNumber: number
}
export type BindingSummary = Record<
  | 'invitationNumber'
  | 'invitationCommission'
  | 'monthInvitationNumber'
  | 'monthInvitationCommission'
  | 'todayInvitationNumber'
  | 'todayInvitationCommission',
  Amount
>

export interface MyCommissionSummary {
  headImg: string
  nickName: string
  number: string
  mobile: string
  totalCommission: Amount
  todayCommission: Amount
  noWithdrawalCommission: Amount
  frozenCommission: Amount
  withdrawnCommission: Amount
}
export interface PromotionFigures {
  standing: PartnerStanding
  standingName: string
  totalDirectNumber: number
  totalIndirectNumber: number
  totalDirectCommission: Amount
  totalIndirectCommission: Amount
}

export const getAdminUserInfo = shop.post<void, AdminOverview>('/smMarketing/getAdminUserInfo')
export const getIdentityDistribution = shop.get<void, IdentityDistribution>('/smMarketing/getIdentityDistribution')
export const getProductSalesVolumeInfo = shop.post<void, ProductSalesVolume>('/smMarketing/getProductSalesVolumeInfo')
export const getStandingSalesVolume = shop.post<void, StandingSalesVolume>('/smMarketing/getStandingSalesVolume')
export const getLatelyOrder = shop.form<void, OrderTrend>('smMarketing/getLatelyOrder')
export const getCommission = shop.post<void, PlatformCommission>('/smMarketing/getCommission')
export const getProductCommission = shop.post<void, ProductCommission>('/smMarketing/getProductCommission')
export const getStandingCommission = shop.post<void, StandingCommission>('/smMarketing/getStandingCommission')

export const getStandingData = shop.post<{ standing: Id; today?: boolean }, StandingSummary>(
  '/smMarketing/getStandingData',
)
export const getStandingPageList = shop.post<
  PageQuery & { standing: Id | null; today: boolean },
  { data: MemberRow[]; totalUser: number; todayUser: number }
>('smMarketing/getStandingPageList')
export const getInsidePartnerPageList = shop.post<PageQuery & { standing: Id }, PageResult<StandingMemberRow>>(
  'smMarketing/getInsidePartnerPageList',
)
export const regionalDistributionMap = shop.postQuery<{ keyWord: string }, ProvinceDistribution[]>(
  '/smMarketing/regionalDistributionMap',
)
export const findProvince = shop.postQuery<{ provinceId: Id }, ProvincePartner[]>('/smMarketing/findProvince')
export const getCityUserList = shop.post<CityUserQuery, PageResult<CityUserRow>>('/smMarketing/getCityUserList')

export const getsmMarketingInfo = shop.form<{ userId: Id }, MarketingUserInfo>('smMarketing/getMarketingUserInfo')
export const getUserMarketingInfo = shop.form<{ userId: Id }, MemberMarketingInfo>('smMarketing/getUserMarketingInfo')
export const getCommissionTrendChart = shop.form<TrendQuery, OrderTrend>('smMarketing/getCommissionTrendChart')
export const getPersonnelInvitationTrendChart = shop.form<TrendQuery, InvitationTrend>(
  'smMarketing/getPersonnelInvitationTrendChart',
)
export const getHisInvite = shop.postQuery<{ userId: Id }, InviteSummary>('/smMarketing/getHisInvite')
/** `type`: 1 all, 2 city partners, 3 promoters. */
export const getInviteDetail = shop.post<PageQuery & { userId: Id; type: 1 | 2 | 3 }, PageResult<InvitedRow>>(
  '/smMarketing/getInviteDetail',
)
export const getHisCommission = shop.postQuery<{ userId: Id }, CommissionSummary>('/smMarketing/getHisCommission')
/** `commissionType` is the source here: 0 all, 1 direct, 2 indirect, 3 other. */
export const getCommissionDetail = shop.post<
  PageQuery & { userId: Id; commissionType: 0 | 1 | 2 | 3 },
  PageResult<CommissionRow>
>('/smMarketing/getCommissionDetail')

export const getMyCommission = shop.get<void, MyCommissionSummary>('smMarketing/getMyCommission')
export const getPromotionData = shop.get<void, PromotionFigures>('smMarketing/getPromotionData')
export const myWallet = shop.form<void, WalletSummary>('smMarketing/myWallet')
export const getCommissionPageList = shop.post<CommissionQuery, CommissionPage>('smMarketing/getCommissionPageList')
export const getCommodityTypeCommissionDetail = shop.post<CommissionQuery, CommissionPage>(
  'smMarketing/getCommodityTypeCommissionDetail',
)
// `type`: bound 1 directly, 2 indirectly
export const getStraightInterLigature = shop.post<{ timeType?: Id; type: 1 | 2 }, BindingSummary>(
  'smMarketing/getStraightInterLigature',
)
export const getInvitation = shop.post<PageQuery & { type: 1 | 2; userId: Id | null }, PageResult<BoundMember>>(
  'smMarketing/getInvitation',
)

/** Answers the code as stored. */
export const userCustomExtensionCode = shop.postQuery<{ code: string }, string>(
  '/newMarketingCenter/userCustomExtensionCode',
)
/** A QR picture that opens the mini program. `wxcode`: a fresh login code of the phone. */
export const wxInvitationCode = shop.post<{ url: string; wxcode: string; platform: number }, { url: string }>(
  '/marketingCenter/wxInvitationCode',
)

// a refusal of these has its reason in `data` or `message`
/** The main city comes first. */
export const cityApplication = shop.post<{ district: DistrictChoice[]; phoneNumber: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/cityApplication',
)
/** The voucher of a transfer for the application `id`; `cardCode` is the payer's card number. */
export const uploadingImg = shop.post<{ imgUrl: string; id: Id; cardCode: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/uploadingImg',
)
export const cityPartnerAddsCity = shop.post<{ district: DistrictChoice[] }, string | null>(
  'marketingCenter/cityPartnerAddsCity',
)
