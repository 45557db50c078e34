import type { PayoutType } from '@/api/funds'
import type { DistrictChoice, PartnerCity } from '@/api/partners/programme'
import { platform, shop, studio } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface DailyCommission {
  dayTime: string
  commission?: number
}
/** The signed-in user's role and figures in the partner plan. */
export interface PartnerPlanSummary {
  totalInvite: number
  monthNewInvite: number
  totalCommission: number
  monthNewCommission: number
  withdrawnCommission: number
  myCity: number
  teamManagement: number
  /**
   * Whether the home page of the partner plan shows the commissions of the user's team (`teamShow`) and the figures of today (`todayShow`).
   */
  teamShow: boolean
  todayShow: boolean
  admin: boolean
  /**
   * The code of the user's role in the partner plan; empty if he isn't a partner. D002 and G002 are city partners, D003 and G004
   * consultants of a city partner.
   */
  standingCode?: string
  /** The names of the three kinds of commission: `consumerName`, `exploitName` and `practiceName`. */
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
/** The number of users, the commissions and the sales of an agency or of a partner's team, each for today and for all time. */
export type PartnerTotals = { admin?: boolean } & Partial<Record<`${TotalName}${'Today' | 'Total'}`, number>>

export interface PartnershipApplicationRecord {
  standingName: string
  phoneNumber: string
  mailbox: string
  creteTime: string
  auditUserName?: string
  editTime?: string
  /** The regions that the user has applied for. `auditResult` is the platform's decision as text: "通过" means accepted. */
  detailList: {
    provinceName: string
    cityName: string
    countyName?: string
    auditResult: string
    auditExamine?: string
  }[]
}

export interface NetworkShopQuery extends PageQuery {
  /** The signed-in user's own role, one of `PartnerStanding`. */
  allStanding: number | null
  /** Filters the shops by their deposit: true returns the shops that have paid it, false the shops that haven't, null all shops. */
  isGuarantee: boolean | null
  name: string
  /** The phone number of the user who recommended the shop. */
  phone: string
  status: Id | null
  storeName: string | null
  isMy: boolean | string
  isToday: boolean | string
}
export interface NetworkShopEntry {
  img: string
  storeName: string
  /** The name of the shop's owner. */
  name: string
  statusName: string
  /** The member number of the user who paid for opening the shop. `memberlevel` is the level of his membership: above 1, he is a VIP. */
  payUserNumber: string
  memberlevel: number
  standingName: string
  /** The member number of the user who recommended the shop. */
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

/** A tab of the commission lists. To load the commissions of the tab, the app sends its `values` as `productType`. */
export interface MarketingProductType {
  text: string
  values: Id
  code: string
}
interface LedgerQuery extends PageQuery {
  /** The type of products whose commissions are returned; missing for all types. */
  productType?: Id
  new: boolean
  standing: Id
  /** The order of the commissions: 0 newest first, 1 oldest first. */
  timeSort: 0 | 1 | ''
  mobile: string
  /** The period consists of whole days: `startTime` ends in " 00:00:00", `endTime` in " 23:59:59". Both are empty for all time. */
  startTime?: string
  endTime?: string
  /** The id of a member whose commissions are returned instead of the signed-in user's. */
  userId?: Id
}
/**
 * The state of a commission: it can be withdrawn, or it is still frozen. The platform also sends the numbers 2 to 6, which
 * `CommissionLedgerQuery` explains.
 */
export const CommissionStatus = { withdrawable: 0, frozen: 1 } as const
export type CommissionStatus = (typeof CommissionStatus)[keyof typeof CommissionStatus]
export interface CommissionLedgerQuery extends LedgerQuery {
  number: string
  memberlevel: Id[]
  /**
   * The state of the commission: one of `CommissionStatus`, or 2 being withdrawn, 3 withdrawn, 4 accepted, 5 refused, 6 order returned.
   */
  commissionStatus?: number | null
  /** The kind of business that the commission comes from. */
  orderType: number | null
  settleAccounts?: true
  all?: true
}
/** The filters of the user's own commissions. */
export type OwnCommissionQuery = PageQuery & Pick<LedgerQuery, 'new' | 'startTime' | 'endTime'>
export interface SalesPerformanceQuery extends LedgerQuery {
  orderNo: string
  /** The member number to search for. In the list of the whole company, the request must contain it as `name` instead of `number`. */
  number?: string
  name?: string
  orderType?: number | null
  memberlevel?: Id[]
  /** The length of the period, instead of `startTime` and `endTime`: 1 for 7 days, 2 for a month, 3 for three months. */
  type?: 1 | 2 | 3
}

export interface SalesPerformanceEntry {
  businessNo?: string
  actualAmount?: number
  /** The member number of the buyer. */
  payNumber?: string
  vip?: boolean | number
  standingName?: string
  /** The id of the user who gets the commission. `businessRelation` says how he was involved in the sale. */
  receiptorId?: Id
  receiptorNumber?: string
  receiptorMobile?: string
  incomeRelation?: string
  businessName?: string
  promotionBusinessName?: string
  businessRelation?: string
  /** The kind of relation that `businessRelation` names, as a number. The app uses this number to choose the colour of the text. */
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
  /** The state of the commission as text. */
  commissionTitle?: string
  /** The amount of the commission. It is negative when the order was returned. */
  commission?: number
  /** The part of the price that is paid as commission, in per cent. */
  rebateRatio?: number
  receiptorStanding?: string
  /** The id of the user who recommended the buyer. In the wallet, it is the id of the team's leader. */
  parentId?: Id
  parentNumber?: string
  parentMobile?: string
  standing?: string
  /** The id of the leader of the team that made the sale. */
  teamId?: Id
  teamNumber?: string
  teamMobile?: string
  /** Whether the sale is valid: 0 while it is, 2 when the sale was cancelled. */
  refund?: number
  /** The part of the commission that is left after a refund. `refundCommission` is the part that was taken back. */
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
  /** The smallest amount that can be withdrawn. `msg` is the message that the app shows for a smaller amount. */
  quota: number
  msg: string
}
/** A commission in the wallet, or a withdrawal. */
export interface WalletEntry extends CommissionEntry {
  id: Id
  transactionAmount?: number
  promotionCodeTitle?: string
  /** The name of the team member who has earned the commission. */
  nickName?: string
  mobile?: string
}
/** A commission that is part of a withdrawal, with the name of the member who made the withdrawal. */
export interface WithdrawnCommission extends CommissionEntry {
  nick_name?: string
  number?: string
  mobile?: string
}
export type CommissionWithdrawalRequest = { ids: Id[]; userName: string; withdrawalAmount: number } & (
  | { channel: typeof PayoutType.alipay; alipayAccount: string }
  | { channel: typeof PayoutType.bankCard; bankAccountNumber: string; bankName: string; subBranchName: string }
)

export interface InvitationPoster {
  /** The address of the picture with the QR code. */
  url: string
  /** The address that the QR code opens. */
  link: string
  inviteCode: string
}
export interface FriendHelpRecord {
  id: Id
  headImg: string
  name?: string
  nickName?: string
  createTime: string
}
export interface InvitationRedPacket {
  id: Id
  name?: string
  nickName?: string
  createTime: string
  /** The amount of the red packet that a friend has helped the user to get. */
  transactionAmount?: number
  /**
   * The amount of the red packet that the user got because an invited friend has opened a shop. `storeVersionName` is the edition of that
   * shop.
   */
  amount?: number
  storeVersionName?: string
}

export const partnershipPlan = shop.get<void, PartnerPlanSummary>('marketing/partnershipPlan', { shows: 'partnership' })
export const getMyUrban = shop.get<void, PartnerCity[]>('marketing/getMyUrban', { shows: 'partnership' })
export const getTeamData = shop.get<void, { list: DailyCommission[] } | null>('marketing/getTeamData')
export const getTeamUrban = shop.get<void, unknown>('marketing/getTeamUrban')
export const checkoutTeamManagement = shop.get<void, unknown>('marketing/checkoutTeamManagement')
export const getGeneralAgentTotalByManager = shop.postQuery<{ enterpriseId: Id }, PartnerTotals>(
  'marketing/getGeneralAgentTotalByManager',
)
/** Returns the number of users, the commissions and the sales of an internal partner's team. */
export const detailsApi = shop.postQuery<{ userId: Id }, PartnerTotals>('/marketing/getSuperPartnerTotalByManager')
export const getStorePageList = shop.post<NetworkShopQuery, PageResult<NetworkShopEntry>>(
  '/marketingCenter/getStorePageList',
)
export const getStoreStatusList = shop.post<void, { id: Id; name: string }[]>('/smstore/tsm-store/getStoreStatusList')

/**
 * Applies for a role in the partner plan. With `district`, the user applies for the role of a city partner, otherwise for that of a
 * consultant.
 */
export const partnershipApplication = shop.post<{
  emailAddress: string
  mobilePhoneNumber: string
  district?: DistrictChoice[]
}>('marketing/partnershipApplication', { changes: 'partnership' })
export const getUrbanManagement = shop.post<PageQuery, PageResult<PartnershipApplicationRecord>>(
  'marketing/getUrbanManagement',
  { shows: 'partnership' },
)
export const getUrbanManagementInfo = shop.form<object, unknown>('marketing/getUrbanManagementInfo')
export const addRealnameForSignatureImg = platform.post<{
  signatureImg: string
  cardName: string
  realnameType: 1
  idNumber: string
}>('realname/addRealnameForSignatureImg', { changes: ['certification', 'partnership'] })
/** Saves the picture of the user's signature. Only for a user whose real name has been checked. */
export const fillSignatureImg = platform.post<{ realnameType: 1; signatureImg: string }>('realname/fillSignatureImg')
/** Makes the signed-in user a promoter. Code 6000 is a success, like 200. */
export const activationPromotion = shop.post<{ isConsentPromotion: 1 }>('marketing/activationPromotion', {
  changes: 'partnership',
})

export const getPromotionConfig = shop.get<void, MarketingProductType[]>('marketing/getMarketingProductTypeList')
export const getCommissionManagement = shop.post<CommissionLedgerQuery | OwnCommissionQuery, CommissionLedger>(
  'marketing/getCommissionManagement',
  { shows: 'money' },
)
export const getTeamCommissionManagement = shop.post<CommissionLedgerQuery, CommissionLedger>(
  'marketing/getTeamCommissionManagement',
  { shows: 'money' },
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

export const myPremium = shop.get<void, CommissionWalletSummary>('marketing/myPremium', { shows: 'money' })
/**
 * The lists of the wallet: commissions that can be withdrawn, paid withdrawals, withdrawals that are being checked, commissions that can't
 * be withdrawn yet.
 */
export const WalletListType = { free: 0, paid: 1, onItsWay: 2, frozen: 3 } as const
type Earned = PageQuery & { type: typeof WalletListType.free | typeof WalletListType.frozen }
type Withdrawn = PageQuery & { type: typeof WalletListType.paid | typeof WalletListType.onItsWay }
export const myPremiumDetails = shop.post<Earned, PageResult<WalletEntry>>('marketing/myPremiumDetails', {
  shows: 'money',
})
export const getTeamPremiumDetails = shop.post<Earned, PageResult<WalletEntry>>('marketing/getTeamPremiumDetails', {
  shows: 'money',
})
export const getWithdrawing = platform.post<Withdrawn, PageResult<WalletEntry>>(
  'yxmarketing/tyx-user-commission-apply/getWithdrawing',
  { shows: 'money' },
)
export const getTeamWithdrawing = platform.post<Withdrawn, PageResult<WalletEntry>>(
  'yxmarketing/tyx-user-commission-apply/getTeamWithdrawing',
  { shows: 'money' },
)
export const getWithdrawingInfo = platform.postQuery<{ id: Id }, WithdrawnCommission[]>(
  'yxmarketing/tyx-user-commission-apply/getWithdrawingInfo',
  { shows: 'money' },
)
export const checkBindBankCard = platform.get<void, boolean>('user/checkBindBankCard')
export const withdrawalApplication = shop.post<CommissionWithdrawalRequest>('marketing/withdrawalApplication', {
  changes: 'money',
})

/** The kinds of posters that invite friends. `help` asks a friend to help the user to get a red packet, `shop` asks him to open a shop. */
export const PosterType = { help: 5, shop: 6 } as const
export type PosterType = (typeof PosterType)[keyof typeof PosterType]
export const newAppInvitationCode = shop.post<{ type: PosterType; url: '' }, InvitationPoster>(
  'marketingCenter/newAppInvitationCode',
)
/** Returns the number of friends who have helped the user to get red packets, and the sum of these red packets. */
export const getInviteAndRedPacket = shop.post<void, { inviteNumber: number; redPacketAmount: number }>(
  '/smactivity/activityAssist/getInviteAndRedPacket',
)
export const getActivityAssistDetail = shop.postBoth<PageQuery, PageResult<FriendHelpRecord>>(
  '/smactivity/activityAssist/getActivityAssistDetail',
)
/**
 * Returns the red packets that the user got for inviting friends: with `type` 2 for friends who have helped him, with `type` 3 for friends
 * who have opened a shop.
 */
export const getInviteRedEnvelope = shop.postBoth<PageQuery & { type: 2 | 3 }, PageResult<InvitationRedPacket>>(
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

/**
 * Returns the labels that are shown as tabs above the products that partners can sell. `parentId` 0 returns the labels of the highest
 * level.
 */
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
