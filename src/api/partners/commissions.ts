import type { PayoutType } from '@/api/funds'
import type { DistrictChoice, PartnerCity } from '@/api/partners/programme'
import { platform, shop, studio } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface DailyCommission {
  dayTime: string
  commission?: number
}
/** The user in the partner plan. */
export interface PartnerPlanSummary {
  totalInvite: number
  monthNewInvite: number
  totalCommission: number
  monthNewCommission: number
  withdrawnCommission: number
  myCity: number
  teamManagement: number
  /** Whether the home shows the team's figures, and today's. */
  teamShow: boolean
  todayShow: boolean
  admin: boolean
  /** Empty outside the plan. D002 and G002: a city partner; D003 and G004: a consultant of one. */
  standingCode?: string
  /** The names of the three kinds of commission. */
  consumerName: string
  exploitName: string
  practiceName: string
  list: DailyCommission[]
}

type TotalName =
  | 'user'
  | 'commission'
  | 'orderAmount'
  | 'userCity'
  | 'userConsultant'
  | 'userPromoter'
  | 'userVIP'
  | 'orderTeamVipAmount'
  | 'userEssay'
  | 'orderEssayAmount'
  | 'orderCustomizedAmount'
  | 'userCustomized'
  | 'userVIPFree'
/** The totals of an agency or of one partner's team, each for today and in all. */
export type PartnerTotals = { admin?: boolean } & Partial<Record<`${TotalName}${'Today' | 'Total'}`, number>>

export interface PartnershipApplicationRecord {
  standingName: string
  phoneNumber: string
  mailbox: string
  creteTime: string
  auditUserName?: string
  editTime?: string
  /** `auditResult` is a text, "通过" for passed. */
  detailList: {
    provinceName: string
    cityName: string
    countyName?: string
    auditResult: string
    auditExamine?: string
  }[]
}

export interface NetworkShopQuery extends PageQuery {
  /** The caller's `PartnerStanding`. */
  allStanding: number | null
  /** Whether the deposit is paid; null for all. */
  isGuarantee: boolean | null
  name: string
  /** The referrer's. */
  phone: string
  status: Id | null
  storeName: string | null
  isMy: boolean | string
  isToday: boolean | string
}
export interface NetworkShopEntry {
  img: string
  storeName: string
  /** The owner. */
  name: string
  statusName: string
  /** The member code of who paid the opening, and his membership: above 1 is VIP. */
  payUserNumber: string
  memberlevel: number
  standingName: string
  /** The referrer. */
  parentNumber: string
  parentMobile: string
  storeVersionName: string
  storeAmount: number
  accountNumber: number
  aiAssistantNum: number
  teamAccountNum: number
  marginAmount: number
  createTime: string
  expirationDate: string
}

/** A tab of the ledgers: `values` goes out as `productType`. */
export interface MarketingProductType {
  text: string
  values: Id
  code: string
}
interface LedgerQuery extends PageQuery {
  /** Left out for all. */
  productType?: Id
  new: boolean
  standing: Id
  /** 0 newest first, 1 oldest first. */
  timeSort: 0 | 1 | ''
  mobile: string
  /** Whole days: the first ends in " 00:00:00", the last in " 23:59:59"; empty for none. */
  startTime?: string
  endTime?: string
  /** Somebody else's ledger. */
  userId?: Id
}
/** Whether a commission can be withdrawn; the other states come after that. */
export const CommissionStatus = { withdrawable: 0, frozen: 1 } as const
export type CommissionStatus = (typeof CommissionStatus)[keyof typeof CommissionStatus]
export interface CommissionLedgerQuery extends LedgerQuery {
  number: string
  memberlevel: Id[]
  /** A `CommissionStatus`; 2 being withdrawn, 3 withdrawn, 4 approved, 5 refused, 6 order returned. */
  commissionStatus?: number | null
  /** A kind of business. */
  orderType: number | null
  settleAccounts?: true
  all?: true
}
/** What the user's own wallet asks for. */
export type OwnCommissionQuery = PageQuery & Pick<LedgerQuery, 'new' | 'startTime' | 'endTime'>
export interface SalesPerformanceQuery extends LedgerQuery {
  orderNo: string
  /** The member code is `number`, in the company's list `name`. */
  number?: string
  name?: string
  orderType?: number | null
  memberlevel?: Id[]
  /** Instead of the two times: 7 days, a month, three months. */
  type?: 1 | 2 | 3
}

export interface SalesPerformanceEntry {
  businessNo?: string
  actualAmount?: number
  /** The buyer. */
  payNumber?: string
  vip?: boolean | number
  standingName?: string
  /** Who gets the commission, and his relation to the sale. */
  receiptorId?: Id
  receiptorNumber?: string
  receiptorMobile?: string
  incomeRelation?: string
  businessName?: string
  promotionBusinessName?: string
  businessRelation?: string
  /** The colour of `businessRelation`. */
  promoterUserType?: number
  createTime?: string
}
export interface SalesPerformancePage {
  data: SalesPerformanceEntry[]
  productList?: { name: string; orderNumber: number; amount: number }[]
  totalOrderNumber: number
  totalAmount: number
}
export interface CommissionEntry extends SalesPerformanceEntry {
  id?: Id
  /** The state, as a text. */
  commissionTitle?: string
  /** Below 0 for a returned order. */
  commission?: number
  /** Percent. */
  rebateRatio?: number
  receiptorStanding?: string
  /** The referrer; in the wallet the superior in the team. */
  parentId?: Id
  parentNumber?: string
  parentMobile?: string
  standing?: string
  /** The superior of the sale's team. */
  teamId?: Id
  teamNumber?: string
  teamMobile?: string
  /** 0 while the sale stands, 2 void. */
  refund?: number
  /** What a refund left, and what it took. */
  usableCommission?: number
  refundCommission?: number
}
export type CommissionLedger = PageResult<CommissionEntry> & { totalAmount: number }

export interface CommissionWalletSummary {
  availableCommission: number
  withdrawnCommission: number
  frozenCommission: number
  totalCommission: number
  noWithdrawalCommission: number
  /** The least sum of one withdrawal, and what to say below it. */
  quota: number
  msg: string
}
/** An entry of the wallet, or a withdrawal. */
export interface WalletEntry extends CommissionEntry {
  id: Id
  transactionAmount?: number
  promotionCodeTitle?: string
  /** The member of the team that it belongs to. */
  nickName?: string
  mobile?: string
}
/** Names the member who withdraws. */
export interface WithdrawnEntry extends CommissionEntry {
  nick_name?: string
  number?: string
  mobile?: string
}
export type CommissionWithdrawalRequest = { ids: Id[]; userName: string; withdrawalAmount: number } & (
  | { channel: typeof PayoutType.alipay; alipayAccount: string }
  | { channel: typeof PayoutType.bankCard; bankAccountNumber: string; bankName: string; subBranchName: string }
)

export interface InvitationPoster {
  /** The picture with the QR code. */
  url: string
  /** Where the code leads. */
  link: string
  inviteCode: string
}
export interface AssistRecord {
  id: Id
  headImg: string
  name?: string
  nickName?: string
  createTime: string
}
export interface InviteRedPacket {
  id: Id
  name?: string
  nickName?: string
  createTime: string
  /** From a friend's help. */
  transactionAmount?: number
  /** From an opened shop, and its edition. */
  amount?: number
  storeVersionName?: string
}

export const partnershipPlan = shop.get<void, PartnerPlanSummary>('marketing/partnershipPlan')
export const getMyUrban = shop.get<void, PartnerCity[]>('marketing/getMyUrban')
export const getTeamData = shop.get<void, { list: DailyCommission[] } | null>('marketing/getTeamData')
export const getTeamUrban = shop.get<void, unknown>('marketing/getTeamUrban')
export const checkoutTeamManagement = shop.get<void, unknown>('marketing/checkoutTeamManagement')
export const getGeneralAgentTotalByManager = shop.postQuery<{ enterpriseId: Id }, PartnerTotals>(
  'marketing/getGeneralAgentTotalByManager',
)
/** The totals of an internal partner's team. */
export const detailsApi = shop.postQuery<{ userId: Id }, PartnerTotals>('/marketing/getSuperPartnerTotalByManager')
export const getStorePageList = shop.post<NetworkShopQuery, PageResult<NetworkShopEntry>>(
  '/marketingCenter/getStorePageList',
)
export const getStoreStatusList = shop.post<void, { id: Id; name: string }[]>('/smstore/tsm-store/getStoreStatusList')

/** With regions an application as city partner, without them one as consultant. */
export const partnershipApplication = shop.post<{
  emailAddress: string
  mobilePhoneNumber: string
  district?: DistrictChoice[]
}>('marketing/partnershipApplication')
export const getUrbanManagement = shop.post<PageQuery, PageResult<PartnershipApplicationRecord>>(
  'marketing/getUrbanManagement',
)
export const getUrbanManagementInfo = shop.form<object, unknown>('marketing/getUrbanManagementInfo')
export const addRealnameForSignatureImg = platform.post<{
  signatureImg: string
  cardName: string
  realnameType: 1
  idNumber: string
}>('realname/addRealnameForSignatureImg')
/** For a user who is verified already. */
export const fillSignatureImg = platform.post<{ realnameType: 1; signatureImg: string }>('realname/fillSignatureImg')
/** Code 6000 is as good as 200. */
export const activationPromotion = shop.post<{ isConsentPromotion: 1 }>('marketing/activationPromotion')

export const getPromotionConfig = shop.get<void, MarketingProductType[]>('marketing/getMarketingProductTypeList')
export const getCommissionManagement = shop.post<CommissionLedgerQuery | OwnCommissionQuery, CommissionLedger>(
  'marketing/getCommissionManagement',
)
export const getTeamCommissionManagement = shop.post<CommissionLedgerQuery, CommissionLedger>(
  'marketing/getTeamCommissionManagement',
)
export const getMyPerformanceManagement = shop.post<SalesPerformanceQuery, SalesPerformancePage>(
  'marketing/getMyPerformanceManagement',
)
export const getTeamPerformanceManagement = shop.post<SalesPerformanceQuery, SalesPerformancePage>(
  'marketing/getTeamPerformanceManagement',
)
export const corporatePerformanceInfo = shop.post<SalesPerformanceQuery, SalesPerformancePage>(
  'marketingCenter/corporatePerformanceInfo',
)

export const myPremium = shop.get<void, CommissionWalletSummary>('marketing/myPremium')
/** Commissions that can be withdrawn or are frozen, and withdrawals that are paid or on their way. */
export const WalletPart = { free: 0, paid: 1, onItsWay: 2, frozen: 3 } as const
type Earned = PageQuery & { type: typeof WalletPart.free | typeof WalletPart.frozen }
type Withdrawn = PageQuery & { type: typeof WalletPart.paid | typeof WalletPart.onItsWay }
export const myPremiumDetails = shop.post<Earned, PageResult<WalletEntry>>('marketing/myPremiumDetails')
export const getTeamPremiumDetails = shop.post<Earned, PageResult<WalletEntry>>('marketing/getTeamPremiumDetails')
export const getWithdrawing = platform.post<Withdrawn, PageResult<WalletEntry>>(
  'yxmarketing/tyx-user-commission-apply/getWithdrawing',
)
export const getTeamWithdrawing = platform.post<Withdrawn, PageResult<WalletEntry>>(
  'yxmarketing/tyx-user-commission-apply/getTeamWithdrawing',
)
export const getWithdrawingInfo = platform.postQuery<{ id: Id }, WithdrawnEntry[]>(
  'yxmarketing/tyx-user-commission-apply/getWithdrawingInfo',
)
export const checkBindBankCard = platform.get<void, boolean>('user/checkBindBankCard')
export const withdrawalApplication = shop.post<CommissionWithdrawalRequest>('marketing/withdrawalApplication')

/** What a poster invites to: to help the user, or to open a shop. */
export const PosterType = { help: 5, shop: 6 } as const
export type PosterType = (typeof PosterType)[keyof typeof PosterType]
export const newAppInvitationCode = shop.post<{ type: PosterType; url: '' }, InvitationPoster>(
  'marketingCenter/newAppInvitationCode',
)
/** What friends' help has brought. */
export const getInviteAndRedPacket = shop.post<void, { inviteNumber: number; redPacketAmount: number }>(
  '/smactivity/activityAssist/getInviteAndRedPacket',
)
export const getActivityAssistDetail = shop.postBoth<PageQuery, PageResult<AssistRecord>>(
  '/smactivity/activityAssist/getActivityAssistDetail',
)
/** `type`: 2 for friends' help, 3 for opened shops. */
export const getInviteRedEnvelope = shop.postBoth<PageQuery & { type: 2 | 3 }, PageResult<InviteRedPacket>>(
  '/smfinance/tsm-user-red-record/getInviteRedEnvelope',
)
export const invitationListPage = shop.get<object, unknown>('marketing/invitationListPage')
export const inviteBasicInformation = shop.get<object, unknown>('marketing/inviteBasicInformation')
export const inviteRewardsListPage = shop.get<object, unknown>('marketing/inviteRewardsListPage')
export const myEssayWxCode = shop.post<object, unknown>('marketing/myEssayWxCode')
export const myInvitationCode = shop.post<object, unknown>('marketing/myInvitationCode')
export const myServicesExtensionCode = shop.post<object, unknown>('marketing/myServicesExtensionCode')
export const myServicesExtensionWxCode = shop.post<object, unknown>('marketing/myServicesExtensionWxCode')
export const obtainOpenId = shop.get<object, unknown>('marketing/getOpIdByCode')

/** The labels of the product selection centre; parent 0 is the top. */
export const getStorageBookmark = platform.get<{ type: 2; parentId: Id }, { title: string; labelId: Id }[]>(
  'user-storage-bookmark/getStorageBookmark',
)
export const cancelOrderPaintingInfant = studio.postQuery<{ orderNo: string }, unknown>(
  'app/infant/cancelOrderPaintingInfant',
)
export const getWordArtDrawingScale = studio.get<object, unknown>('app/paintingWorks/getWordArtDrawingScale')
export const aiPaintingAIGCDefaultGen = platform.form<object, unknown>('aigclist/aiPaintingAIGCDefaultGen')
export const aiPaintingAIGCDescribeGen = platform.post<object, unknown>('aigclist/aiPaintingAIGCDescribeGen')
export const aiPaintingDefaultGen = platform.form<object, unknown>('aigclist/aiPaintingDefaultGen')
export const aiPaintingDescribeGen = platform.post<object, unknown>('aigclist/aiPaintingDescribeGen')
