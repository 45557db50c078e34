import { assumed, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

/** Yuan. Goods and services are kept apart: `physical` and `virtual`. */
export interface StoreFinanceSummary {
  storeId: Id
  amountTotal: Amount
  virtualUsableAmount: Amount
  /** Frozen until settled. */
  virtualUnusableAmount: Amount
  physicalUsableAmount: Amount
  physicalUnusableAmount: Amount
  /** The smallest amount that can be withdrawn. */
  minAccount: number
}
/** The deposit that the shop holds, and the name of the default payout target. */
export interface StoreOtherInfo {
  marginAmount: Amount
  bankNameAndTailNumber: string | null
}

/** Where money can be paid out to. */
export const PayoutType = { wechat: 0, alipay: 1, bankCard: 2 } as const
export type PayoutType = (typeof PayoutType)[keyof typeof PayoutType]
export interface PayoutCard {
  id: Id
  type: PayoutType
  isDefault: 0 | 1
  /** The holder's legal name. */
  userName: string
  openId?: string
  alipayAccount?: string
  /** The card's number; masked in `desensitizationUnitAccount`. */
  unitAccount?: string
  desensitizationUnitAccount?: string
  /** The bank. */
  unitName?: string
  /** The branch. */
  openingBankName?: string
  mobile?: string
}
/** Of WeChat and Alipay only the first entry counts. */
export type CardPack = Partial<Record<'wxCard' | 'alCard' | 'bankCard', PayoutCard[]>>

/** What a withdrawal takes money from; services and goods are the shop's funds. */
export const WithdrawalSource = { services: 0, goods: 1, commission: 2, bond: 3 } as const
export type WithdrawalSource = (typeof WithdrawalSource)[keyof typeof WithdrawalSource]
export interface StoreWithdrawalRequest {
  /** None for commissions. */
  storeId: Id | null
  amount: Amount
  cardId: Id
  businessType: WithdrawalSource
}
/** How far back a list of money goes; empty for all time. */
export const DayType = { month: 0, halfYear: 1, year: 2 } as const
export type DayType = '' | (typeof DayType)[keyof typeof DayType]
interface PeriodQuery extends PageQuery {
  dayType: DayType
  /** None: commissions have no shop. */
  storeId?: Id
}
export const WithdrawalStatus = { paid: 1, refused: 2 } as const
export interface WithdrawalRecord {
  id: Id
  withdrawCashNo: string
  amount: Amount
  taxFee?: Amount
  /** One of `WithdrawalStatus`, else pending; `remark` says why it was refused. */
  status: number
  statusText: string
  remark?: string
  businessTypeText: string
  createTime: string
  type: PayoutType
  alipayAccount?: string
  unitName?: string
}
export interface TopUpRecord {
  businessType: string
  businessNo: string
  amount: Amount
  createTime: string
}

/** An empty text means no filter. */
export interface FundDetailQuery extends PageQuery {
  storeId: Id
  beginDay: string
  endDay: string
  transactionType: number | string
  type: number | string
}
/** The record behind a movement of funds. */
export const FundRecord = { order: 0, statement: 1, withdrawal: 2, callBill: 3 } as const
export const FundMovementType = { income: 0, expense: 1, frozen: 2, released: 3, withdrawal: 4 } as const
export interface FundDetailEntry {
  /** Of a call bill: "HD" and the bill's id. */
  businessNo: string
  /** One of `FundRecord`. */
  businessNoType: number
  storeId: Id
  /** One of `FundMovementType`. */
  transactionType: number
  transactionTypeText: string
  typeText: string
  businessTypeText: string
  transactionAmount: Amount
  taxFee?: Amount
  sellerActualReceiverAmount?: Amount
  remark?: string
  createTime: string
}
/** `key` is sent, `value` shown. */
export interface FundFilterOption {
  id: number
  key: number | string
  value: string
}
export interface ConsultCallBill {
  /** `CardType.platform`, any other a personal one. */
  cardType: number
  /** Yuan a minute. */
  avgPrice: Amount
  startTime: string
  endTime: string
  talkTime: string
  talkFee: Amount
  avgPlatformCommission: string
  talkIncome: Amount
}

export interface StatementFilter {
  startTime: string
  endTime: string
  statementNo: string
  orderNo: string
  /** 0 pending, 1 settled, 2 refused; empty for all. */
  auditStatus: '' | 0 | 1 | 2
}
export interface SettlementStatement extends Record<
  | 'totalOriginalPrice'
  | 'totalOrderPrice'
  | 'totalDiscountAmount'
  | 'totalRedPacketAmount'
  | 'totalVipDiscountAmount'
  | 'totalCustomInviteDiscountAmount'
  | 'totalPayPrice'
  | 'sellerReceivableTotalAmount'
  | 'platformCommissionTotalAmount'
  | 'totalBusinessCommissionAmount'
  | 'productCommissionTotalAmount'
  | 'orderLogisticsFreightTotalAmount'
  | 'totalRefundAmount',
  Amount
> {
  statementNo: string
  createTime: string
  auditTime?: string
}
export interface StatementOrderLine extends Record<
  | 'originalPrice'
  | 'sellerReceivableStatementAmount'
  | 'discountAmount'
  | 'redPacketAmount'
  | 'vipDiscountAmount'
  | 'customInviteDiscountAmount'
  | 'orderPrice'
  | 'payPrice'
  | 'refundAmount'
  | 'platformCommissionAmount'
  | 'productCommissionAmount'
  | 'businessCommissionAmount'
  | 'orderLogisticsFreightAmount',
  Amount
> {
  orderNo: string
  createTime: string
  orderRemark?: string
}

export interface MarginFundEntry {
  orderNo: string
  amount: Amount
  /** 0 paid in, 1 spent, 2 frozen, 3 released. */
  transactionType: number
  createTime: string
  remark?: string
}

/** What is left until an activity ends. */
interface Countdown {
  day: Amount
  hour: Amount
  minutes: Amount
}
export interface RedPacketActivity extends Countdown {
  /** How many friends the present stage needs; 0 when there is none. */
  phase?: number
  /** How many the user has invited. */
  number: number
  redPackets: { number: number; amount: Amount }[]
  headImg: string[]
}
/** `help`: the user had already helped. */
export interface ActivityAssistInfo extends Countdown {
  help: boolean
  headImg: string
  nickName: string
}
export interface OpenStoreActivity extends Countdown {
  totalAmount: Amount
  totalRedPacketAmount: Amount
  totalNumber: number
  /** By edition; `button` offers the upgrade of the user's own shop. */
  detailVO: { storeVersion: number; storeVersionName: string; number: number; amount: Amount; button?: boolean }[]
}
export interface OpenStoreInvitee {
  id: Id
  name: string
  headImg?: string
  storeVersion: number
  storeVersionName: string
  createTime: string
  amount: Amount
}

export const RedPacketStatus = { usable: 0, used: 1, expired: 2 } as const
/** The two lists of red packets: those that can be spent, and the others. */
export const RedPacketList = { usable: 1, unusable: 2 } as const
export type RedPacketList = (typeof RedPacketList)[keyof typeof RedPacketList]
interface RedPacket {
  /** One of `RedPacketStatus`. */
  status: number
  /** Names those that have no place in `RedPacketStatus`. */
  statusName?: string
  name: string
  /** The rule of use. */
  title: string
  transactionAmount: Amount
  /** The category that it can be spent on. */
  useCategoryId: Id
}
export interface RedPacketEntry extends RedPacket {
  id: Id
  statusName: string
  /** The smallest order that it can be spent on. */
  useOrderAmount: Amount
  expirationDate: string
}
/** `updateTime`: when it was used. */
export interface RedPacketDetail extends RedPacket {
  createTime: string
  expirationTime: string
  updateTime?: string
}
/** `openId` is a fresh login code of WeChat. */
export type RedPacketCashOutRequest = { redPacketId: Id } & (
  | { type: typeof PayoutType.wechat; openId: string }
  | { type: typeof PayoutType.alipay; alipayAccount: string; name: string; amount: Amount }
  | {
      type: typeof PayoutType.bankCard
      unitAccount: string
      openingBankName: string
      subBranchName: string
      name: string
      amount: Amount
    }
)

export const getStoreFinanceById = assumed.shop.post<{ storeId: Id }, StoreFinanceSummary>(
  'smfinance/tsm-store-finance-account/getStoreFinanceById',
)
export const getStoreOtherInfo = assumed.shop.post<void, StoreOtherInfo>(
  'smfinance/tsm-store-finance-account/getStoreOtherInfo',
)
export const usableAmountCashOut = shop.post<StoreWithdrawalRequest>(
  'smfinance/tsm-store-finance-account/usableAmountCashOut',
)
export const pageWithdrawCashStore = shop.post<
  PeriodQuery & { withdrawCashNo?: string; status?: number },
  PageResult<WithdrawalRecord>
>('smfinance/tsm-withdraw-cash/pageWithdrawCashStore')
export const pageUserFundDetail = shop.post<PeriodQuery & { type?: number }, PageResult<TopUpRecord>>(
  'smfinance/tsm-user-fund-detail/pageUserFundDetail',
)

/** Of the agreement that withdrawals need; any other number: not yet. */
export const SignStatus = { signed: 1 } as const
/** Answers a `SignStatus`. */
export const getUserSignStatus = assumed.shop.post<void, number>('smyzh/tsm-yzh-proxy/getUserSignStatus')
export const getUserSignContract = assumed.shop.post<void, { url: string }>('smyzh/tsm-yzh-proxy/getUserSignContract')
export const userSign = shop.get('smyzh/tsm-yzh-proxy/userSign')
export const getUserAllBankCard = assumed.shop.post<void, CardPack>('smfinance/bank-card/getUserAllBankCard')
export const getUserBankCard = assumed.shop.post<PageQuery & { type: PayoutType }, PageResult<PayoutCard>>(
  'smfinance/bank-card/getUserBankCard',
)
export const getUserBankCardInfo = assumed.shop.post<{ id: Id }, PayoutCard>('smfinance/bank-card/getUserBankCardInfo')
export const addUserBankCard = assumed.shop.post<Omit<PayoutCard, 'id'>>('smfinance/bank-card/addUserBankCard')
export const updateUserBankCard = shop.post<Partial<PayoutCard> & { id: Id }>('smfinance/bank-card/updateUserBankCard')
export const unbindUserBankCard = shop.form<{ id: Id }>('smfinance/bank-card/unbindUserBankCard')

export const getFinanceAccountDetail = assumed.shop.post<FundDetailQuery, PageResult<FundDetailEntry>>(
  'smfinance/tsm-store-finance-account/getFinanceAccountDetail',
)
export const getQueryAccountDetailFields = assumed.shop.post<
  void,
  {
    transactionTypelist: FundFilterOption[]
    typeList: FundFilterOption[]
  }
>('smfinance/tsm-store-finance-account/getQueryAccountDetailFields')
/** The number of a call bill without its "HD". */
export const consultCardBillingTalkInfo = assumed.shop.post<{ billingId: Id }, ConsultCallBill>(
  'yxorder/tsm-consult-card-billing/consultCardBillingTalkInfo',
)
export const pageStoreFinanceStatement = assumed.shop.post<
  PageQuery & StatementFilter,
  PageResult<SettlementStatement>
>('smfinance/tsm-store-finance-statement/pageStoreFinanceStatement')
export const getFinanceStatementCount = assumed.shop.post<StatementFilter, { totalAmount: Amount; count: number }>(
  'smfinance/tsm-store-finance-statement/getFinanceStatementCount',
)
export const getFinanceStatementDetailById = assumed.shop.post<
  PageQuery & { statementNo: string },
  PageResult<StatementOrderLine>
>('smfinance/tsm-store-finance-statement/getFinanceStatementDetailById')

/** Orders a deposit of `payEnsureMoney` yuan; answers the order's id. */
export const payEnsureMoney = shop.post<{ client: 'XCX_VX'; payEnsureMoney: number; quantity: 1 }, Id>(
  'smstore/tsm-store/payEnsureMoney',
)
export const pageUserMarginFundDetail = shop.post<PageQuery, PageResult<MarginFundEntry>>(
  'smfinance/admin/tsm-user-fund-detail/pageUserMarginFundDetail',
)

export const getActivityRedPacketConfigData = assumed.shop.post<void, RedPacketActivity>(
  'smactivity/activity/getActivityRedPacketConfigData',
)
/** What the helper of an inviter sees; `checkoutActivityAssist` is the help itself. Both take the inviter's code. */
export const userActivityHelp = shop.postQuery<{ code: string }, ActivityAssistInfo>(
  '/smactivity/activity/userActivityHelp',
)
export const checkoutActivityAssist = assumed.shop.postQuery<{ code: string }, ActivityAssistInfo>(
  'smactivity/activity/checkoutActivityAssist',
)
export const getActivityOpenStoreData = assumed.shop.post<void, OpenStoreActivity>(
  'smactivity/activity/getActivityOpenStoreData',
)
export const getOpenStoreInvitationRecord = assumed.shop.post<
  PageQuery & { search?: string },
  PageResult<OpenStoreInvitee>
>('smactivity/activity/getOpenStoreInvitationRecord')
export const getActivityRedEnvelope = assumed.shop.post<
  PageQuery & { type: RedPacketList },
  PageResult<RedPacketEntry>
>('smfinance/tsm-user-red-record/getActivityRedEnvelope')
export const getRedPacketInfo = assumed.shop.post<{ id: Id }, RedPacketDetail>(
  'smfinance/tsm-user-red-record/getRedPacketInfo',
)
export const queryOrderRedEnvelope = shop.post<object, unknown>('/smfinance/tsm-user-red-record/queryOrderRedEnvelope')
/** Cashes out one red packet. */
export const withdrawalApplication = shop.post<RedPacketCashOutRequest>(
  '/smfinance/tsm-withdraw-cash/withdrawCashRedPacket',
)
export interface WalletFigures {
  /** 1 certified. */
  authenticationStatus: number
  realName?: string
  balance?: Amount
  /** All red packets. */
  income?: Amount
  /** All commissions. */
  commission?: Amount
}

export const myWallet = shop.get<void, WalletFigures>('user/myWallet')
/** `yearMonth` as "2024-02"; without it all. */
export const getRedPacketDetail = shop.post<PageQuery & { yearMonth?: string }, PageResult<RedPacketEntry>>(
  'smfinance/tsm-user-red-record/getRedPacketDetail',
)
