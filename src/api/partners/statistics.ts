import type { PartnerStanding } from '@/api/account/user'
import type { DistrictChoice } from '@/api/partners/programme'
import { shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string
/** Contains two fields for each figure: one for all time, and one for today, whose name begins with "today". */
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

/** The number of members of each level. `natureUser` counts the members whom nobody invited. */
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

/** Sales of the platform's own products and of products from other sellers. */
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

/** The sums of the four kinds of commission. In the field `commissionType`, these kinds have the numbers 1 to 4, in the same order. */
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

/** The orders of a period. Each list has a value for each day. */
export interface OrderTrend {
  dateTimeList: string[]
  orderNumberList: number[]
}
export interface InvitationTrend {
  direct: { dateTime: string[]; number: number[] }
  indirect: { number: number[] }
}
/** The period of a chart. `time` is the first day, as YYYY-MM-DD. */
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
export interface CityPartnerQuery extends PageQuery {
  /** The search text for the list of city partners. */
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
  /** The kind of business that the commission comes from. */
  businessTypeName?: string
  /**
   * The kind of commission: 1 for products of other sellers, 2 for the platform's own products, 3 for a purchase with the partner's own
   * code, 4 a bonus of the platform.
   */
  commissionType?: number
  /** Who recruited the buyer: 0 the partner himself, 1 one of his members. */
  promoterUsertype?: 0 | 1
}
export interface InvitedUserRow extends Omit<MemberRow, 'createTime'> {
  /** Whether the partner invited this user himself. */
  straight: boolean
  standingName: string
  totalNumber: number
  salesVolume: Amount
}

/**
 * The filters for a list of commissions. `commissionType` is the kind of commission, from 1 to 4, as in `CommissionRow`. `inviteType` 0
 * selects buyers whom the partner recruited himself, 1 buyers whom his members recruited. Without a `userId`, the backend returns the
 * commissions of the signed-in user.
 */
export interface CommissionQuery extends PageQuery {
  commissionType: number
  inviteType: 0 | 1
  userId: Id | null
}
export interface CommissionListWithTotals {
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
  /** The names of the cities that the user is responsible for as a city partner. */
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
  /** The number of users whom this partner invited himself. */
  invitationNumber: number
  indirectNumber: number
}
export type RecruitmentSummary = Record<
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
export const getCityUserList = shop.post<CityPartnerQuery, PageResult<CityUserRow>>('/smMarketing/getCityUserList')

export const getsmMarketingInfo = shop.form<{ userId: Id }, MarketingUserInfo>('smMarketing/getMarketingUserInfo')
export const getUserMarketingInfo = shop.form<{ userId: Id }, MemberMarketingInfo>('smMarketing/getUserMarketingInfo')
export const getCommissionTrendChart = shop.form<TrendQuery, OrderTrend>('smMarketing/getCommissionTrendChart')
export const getPersonnelInvitationTrendChart = shop.form<TrendQuery, InvitationTrend>(
  'smMarketing/getPersonnelInvitationTrendChart',
)
export const getHisInvite = shop.postQuery<{ userId: Id }, InviteSummary>('/smMarketing/getHisInvite')
/** Returns the users whom a partner has invited. `type`: 1 all, 2 city partners, 3 promoters. */
export const getInviteDetail = shop.post<PageQuery & { userId: Id; type: 1 | 2 | 3 }, PageResult<InvitedUserRow>>(
  '/smMarketing/getInviteDetail',
)
export const getHisCommission = shop.postQuery<{ userId: Id }, CommissionSummary>('/smMarketing/getHisCommission')
/**
 * Returns the commissions of a partner. `commissionType` selects them by the buyer: 0 all buyers, 1 buyers whom the partner recruited
 * himself, 2 buyers whom his members recruited, 3 other buyers.
 */
export const getCommissionDetail = shop.post<
  PageQuery & { userId: Id; commissionType: 0 | 1 | 2 | 3 },
  PageResult<CommissionRow>
>('/smMarketing/getCommissionDetail')

export const getMyCommission = shop.get<void, MyCommissionSummary>('smMarketing/getMyCommission')
export const getPromotionData = shop.get<void, PromotionFigures>('smMarketing/getPromotionData')
export const myWallet = shop.form<void, WalletSummary>('smMarketing/myWallet')
export const getCommissionPageList = shop.post<CommissionQuery, CommissionListWithTotals>(
  'smMarketing/getCommissionPageList',
)
export const getCommodityTypeCommissionDetail = shop.post<CommissionQuery, CommissionListWithTotals>(
  'smMarketing/getCommodityTypeCommissionDetail',
)
// Returns the number of recruited users and the commissions on their purchases. `type` 1: the partner recruited them himself. `type` 2: his
// members recruited them.
export const getStraightInterLigature = shop.post<{ timeType?: Id; type: 1 | 2 }, RecruitmentSummary>(
  'smMarketing/getStraightInterLigature',
)
export const getInvitation = shop.post<PageQuery & { type: 1 | 2; userId: Id | null }, PageResult<BoundMember>>(
  'smMarketing/getInvitation',
)

/** Changes the user's promotion code. Returns the code as the backend has stored it. */
export const userCustomExtensionCode = shop.postQuery<{ code: string }, string>(
  '/newMarketingCenter/userCustomExtensionCode',
  { changes: 'partnership' },
)
/** Returns a QR code that opens the mini program. `wxcode` is a new login code from the phone's WeChat. */
export const wxInvitationCode = shop.post<{ url: string; wxcode: string; platform: number }, { url: string }>(
  '/marketingCenter/wxInvitationCode',
)

// when the backend refuses one of the next three requests, the reason is in `data` or `message`
/** Applies for the role of a city partner. The first region is the main city. */
export const cityApplication = shop.post<{ district: DistrictChoice[]; phoneNumber: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/cityApplication',
  { changes: 'partnership' },
)
/** Uploads the picture that proves a bank transfer. `id` is the application, `cardCode` the number of the payer's account. */
export const uploadingImg = shop.post<{ imgUrl: string; id: Id; cardCode: string }, string | null>(
  'yxmarketing/tyx-city-partnership-application/uploadingImg',
  { changes: 'partnership' },
)
export const cityPartnerAddsCity = shop.post<{ district: DistrictChoice[] }, string | null>(
  'marketingCenter/cityPartnerAddsCity',
)
