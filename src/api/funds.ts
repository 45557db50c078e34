import { assumedPaths, shop, whilePaying } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

/** The money that a shop has earned, in yuan. The money from goods (`physical`) and from services (`virtual`) is counted separately. */
export interface StoreFinanceSummary {
  storeId: Id
  amountTotal: Amount
  virtualUsableAmount: Amount
  /** The money from services that can't be withdrawn yet, because the orders aren't settled. */
  virtualUnusableAmount: Amount
  physicalUsableAmount: Amount
  physicalUnusableAmount: Amount
  /** The smallest amount that can be withdrawn. */
  minAccount: number
}
/** The deposit that the platform holds for the shop, and the name of the account that withdrawals go to. */
export interface StoreOtherInfo {
  marginAmount: Amount
  bankNameAndTailNumber: string | null
}

/** The kinds of accounts that money can be withdrawn to. */
export const PayoutType = { wechat: 0, alipay: 1, bankCard: 2 } as const
export type PayoutType = (typeof PayoutType)[keyof typeof PayoutType]
export interface PayoutCard {
  id: Id
  type: PayoutType
  isDefault: 0 | 1
  /** The legal name of the account's owner. */
  userName: string
  openId?: string
  alipayAccount?: string
  /** The number of the bank card. `desensitizationUnitAccount` shows only some of its digits. */
  unitAccount?: string
  desensitizationUnitAccount?: string
  /** The name of the bank. */
  unitName?: string
  /** The name of the bank's branch. */
  openingBankName?: string
  mobile?: string
}
/** The user's accounts for withdrawals, by their kind. For WeChat and Alipay, only the first entry is used. */
export type CardPack = Partial<Record<'wxCard' | 'alCard' | 'bankCard', PayoutCard[]>>

/** The source of the withdrawn money: the shop's income from services or from goods, commissions, or the shop's deposit. */
export const WithdrawalSource = { services: 0, goods: 1, commission: 2, bond: 3 } as const
export type WithdrawalSource = (typeof WithdrawalSource)[keyof typeof WithdrawalSource]
export interface StoreWithdrawalRequest {
  /** The id of the shop; null for commissions, which belong to no shop. */
  storeId: Id | null
  amount: Amount
  cardId: Id
  businessType: WithdrawalSource
}
/** The period that a list of payments covers; empty for all periods. */
export const PeriodFilter = { month: 0, halfYear: 1, year: 2 } as const
export type PeriodFilter = '' | (typeof PeriodFilter)[keyof typeof PeriodFilter]
interface PeriodQuery extends PageQuery {
  dayType: PeriodFilter
  /** The id of the shop; missing for commissions, which belong to no shop. */
  storeId?: Id
}
export const WithdrawalStatus = { paid: 1, refused: 2 } as const
export interface WithdrawalRecord {
  id: Id
  withdrawCashNo: string
  amount: Amount
  taxFee?: Amount
  /**
   * The state of the withdrawal: one of `WithdrawalStatus`; any other number means that the withdrawal is being checked. `remark` is the
   * reason of a refusal.
   */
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

/** The filters for the payments in a shop's account. An empty text means no filter. */
export interface FundDetailQuery extends PageQuery {
  storeId: Id
  beginDay: string
  endDay: string
  transactionType: number | string
  type: number | string
}
/** The cause of a payment in the shop's account: an order, a statement of several orders, a withdrawal, or the bill of a phone call. */
export const PaymentCause = { order: 0, statement: 1, withdrawal: 2, callBill: 3 } as const
export const FundMovementType = { income: 0, expense: 1, frozen: 2, released: 3, withdrawal: 4 } as const
export interface FundDetailEntry {
  /** The number of the order or bill that caused the payment. For the bill of a phone call it is "HD" and the bill's id. */
  businessNo: string
  /** The cause of the payment, such as an order or a withdrawal. */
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
/** An option of a filter for payments. `key` is sent to the backend, `value` is shown to the user. */
export interface FundFilterOption {
  id: number
  key: number | string
  value: string
}
export interface ConsultCallBill {
  /** The kind of card that has paid for the phone call. Any number but `ConsultCardType.platform` is a personal card. */
  cardType: number
  /** The average price of a minute of the phone call, in yuan. */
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
  /** The state of the statements to return: 0 being checked, 1 settled, 2 refused; empty for all. */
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
  /** The change of the deposit: 0 paid in, 1 spent, 2 frozen, 3 released. */
  transactionType: number
  createTime: string
  remark?: string
}

/** The time until an activity ends, such as inviting friends to win red packets. */
interface Countdown {
  day: Amount
  hour: Amount
  minutes: Amount
}
export interface RedPacketActivity extends Countdown {
  /** The number of friends that the user must invite to win the next red packet; 0 when he has won all of them. */
  phase?: number
  /** The number of friends whom the user has invited. */
  number: number
  redPackets: { number: number; amount: Amount }[]
  headImg: string[]
}
/**
 * An invitation, as the invited friend sees it. The user who has sent it wins a red packet when enough friends help him. `help` is true
 * when this friend has already helped.
 */
export interface ActivityAssistInfo extends Countdown {
  help: boolean
  headImg: string
  nickName: string
}
export interface OpenStoreActivity extends Countdown {
  totalAmount: Amount
  totalRedPacketAmount: Amount
  totalNumber: number
  /**
   * One entry for each edition of shops, such as 个人基础版. `number` is the number of invited people who have opened such a shop. `amount` is
   * the reward for these people that the user can withdraw. `button` is true when he can upgrade his own shop.
   */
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
/** The groups of the user's red packets: those that he can still use, and all others. */
export const RedPacketFilter = { usable: 1, unusable: 2 } as const
export type RedPacketFilter = (typeof RedPacketFilter)[keyof typeof RedPacketFilter]
interface RedPacket {
  /** One of `RedPacketStatus`. */
  status: number
  /** The name of the status. The app shows this name when `RedPacketStatus` doesn't contain the status. */
  statusName?: string
  name: string
  /** The condition for using the red packet. */
  title: string
  transactionAmount: Amount
  /** The red packet can only be used for orders of this category. */
  useCategoryId: Id
}
export interface RedPacketEntry extends RedPacket {
  id: Id
  statusName: string
  /** The smallest amount of an order that the red packet can be used for. */
  useOrderAmount: Amount
  expirationDate: string
}
/** A red packet with its history. `updateTime` is the time when the red packet was used. */
export interface RedPacketDetail extends RedPacket {
  createTime: string
  expirationTime: string
  updateTime?: string
}
/** A request to withdraw the money of a red packet. `openId` contains a login code that the app has just received from WeChat. */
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

export const getStoreFinanceById = assumedPaths.shop.post<{ storeId: Id }, StoreFinanceSummary>(
  'smfinance/tsm-store-finance-account/getStoreFinanceById',
  { shows: 'money' },
)
export const getStoreOtherInfo = assumedPaths.shop.post<void, StoreOtherInfo>(
  'smfinance/tsm-store-finance-account/getStoreOtherInfo',
  { shows: 'money' },
)
export const usableAmountCashOut = shop.post<StoreWithdrawalRequest>(
  'smfinance/tsm-store-finance-account/usableAmountCashOut',
  { changes: 'money' },
)
export const pageWithdrawCashStore = shop.post<
  PeriodQuery & { withdrawCashNo?: string; status?: number },
  PageResult<WithdrawalRecord>
>('smfinance/tsm-withdraw-cash/pageWithdrawCashStore', { shows: 'money' })
export const pageUserFundDetail = shop.post<PeriodQuery & { type?: number }, PageResult<TopUpRecord>>(
  'smfinance/tsm-user-fund-detail/pageUserFundDetail',
  { shows: 'money' },
)

/** Whether the user has signed the agreement that withdrawals require. Any number but 1 means no. */
export const WithdrawalAgreementStatus = { signed: 1 } as const
/** Returns 1 when the user has signed the agreement that withdrawals require. */
export const getUserSignStatus = assumedPaths.shop.post<void, number>('smyzh/tsm-yzh-proxy/getUserSignStatus', {
  shows: 'money',
})
export const getUserSignContract = assumedPaths.shop.post<void, { url: string }>(
  'smyzh/tsm-yzh-proxy/getUserSignContract',
)
export const userSign = shop.get('smyzh/tsm-yzh-proxy/userSign', { changes: 'money' })
export const getUserAllBankCard = assumedPaths.shop.post<void, CardPack>('smfinance/bank-card/getUserAllBankCard', {
  shows: 'money',
})
export const getUserBankCard = assumedPaths.shop.post<PageQuery & { type: PayoutType }, PageResult<PayoutCard>>(
  'smfinance/bank-card/getUserBankCard',
  { shows: 'money' },
)
export const getUserBankCardInfo = assumedPaths.shop.post<{ id: Id }, PayoutCard>(
  'smfinance/bank-card/getUserBankCardInfo',
  { shows: 'money' },
)
export const addUserBankCard = assumedPaths.shop.post<Omit<PayoutCard, 'id'>>('smfinance/bank-card/addUserBankCard', {
  changes: 'money',
})
export const updateUserBankCard = shop.post<Partial<PayoutCard> & { id: Id }>(
  'smfinance/bank-card/updateUserBankCard',
  { changes: 'money' },
)
export const unbindUserBankCard = shop.form<{ id: Id }>('smfinance/bank-card/unbindUserBankCard', { changes: 'money' })

export const getFinanceAccountDetail = assumedPaths.shop.post<FundDetailQuery, PageResult<FundDetailEntry>>(
  'smfinance/tsm-store-finance-account/getFinanceAccountDetail',
  { shows: 'money' },
)
export const getQueryAccountDetailFields = assumedPaths.shop.post<
  void,
  {
    transactionTypelist: FundFilterOption[]
    typeList: FundFilterOption[]
  }
>('smfinance/tsm-store-finance-account/getQueryAccountDetailFields')
/** Returns the phone call that a bill belongs to. `billingId` is the number of the bill without "HD". */
export const consultCardBillingTalkInfo = assumedPaths.shop.post<{ billingId: Id }, ConsultCallBill>(
  'yxorder/tsm-consult-card-billing/consultCardBillingTalkInfo',
)
export const pageStoreFinanceStatement = assumedPaths.shop.post<
  PageQuery & StatementFilter,
  PageResult<SettlementStatement>
>('smfinance/tsm-store-finance-statement/pageStoreFinanceStatement')
export const getFinanceStatementCount = assumedPaths.shop.post<StatementFilter, { totalAmount: Amount; count: number }>(
  'smfinance/tsm-store-finance-statement/getFinanceStatementCount',
)
export const getFinanceStatementDetailById = assumedPaths.shop.post<
  PageQuery & { statementNo: string },
  PageResult<StatementOrderLine>
>('smfinance/tsm-store-finance-statement/getFinanceStatementDetailById')

/** Creates an order for paying a shop's deposit of `payEnsureMoney` yuan, and returns the id of the order. */
export const payEnsureMoney = shop.post<{ client: 'XCX_VX'; payEnsureMoney: number; quantity: 1 }, Id>(
  'smstore/tsm-store/payEnsureMoney',
  { changes: 'purchases', ...whilePaying },
)
export const pageUserMarginFundDetail = shop.post<PageQuery, PageResult<MarginFundEntry>>(
  'smfinance/admin/tsm-user-fund-detail/pageUserMarginFundDetail',
  { shows: 'money' },
)

export const getActivityRedPacketConfigData = assumedPaths.shop.post<void, RedPacketActivity>(
  'smactivity/activity/getActivityRedPacketConfigData',
  { shows: 'money' },
)
/** Returns the invitation that a friend has opened. `code` is the invitation code of the user who has sent it. */
export const userActivityHelp = shop.postQuery<{ code: string }, ActivityAssistInfo>(
  '/smactivity/activity/userActivityHelp',
  { shows: 'money' },
)
/** Helps another user to win a red packet. `code` is the invitation code of this user. */
export const checkoutActivityAssist = assumedPaths.shop.postQuery<{ code: string }, ActivityAssistInfo>(
  'smactivity/activity/checkoutActivityAssist',
  { changes: 'money' },
)
export const getActivityOpenStoreData = assumedPaths.shop.post<void, OpenStoreActivity>(
  'smactivity/activity/getActivityOpenStoreData',
  { shows: 'money' },
)
export const getOpenStoreInvitationRecord = assumedPaths.shop.post<
  PageQuery & { search?: string },
  PageResult<OpenStoreInvitee>
>('smactivity/activity/getOpenStoreInvitationRecord', { shows: 'money' })
export const getActivityRedEnvelope = assumedPaths.shop.post<
  PageQuery & { type: RedPacketFilter },
  PageResult<RedPacketEntry>
>('smfinance/tsm-user-red-record/getActivityRedEnvelope', { shows: 'money' })
export const getRedPacketInfo = assumedPaths.shop.post<{ id: Id }, RedPacketDetail>(
  'smfinance/tsm-user-red-record/getRedPacketInfo',
  { shows: 'money' },
)
export const queryOrderRedEnvelope = shop.post<object, unknown>('/smfinance/tsm-user-red-record/queryOrderRedEnvelope')
/** Withdraws the money of one red packet. */
export const withdrawalApplication = shop.post<RedPacketCashOutRequest>(
  '/smfinance/tsm-withdraw-cash/withdrawCashRedPacket',
  { changes: 'money' },
)
export interface WalletFigures {
  /** 1: the user's real name has been checked. */
  authenticationStatus: number
  realName?: string
  balance?: Amount
  /** The sum of all red packets. */
  income?: Amount
  /** The sum of all commissions. */
  commission?: Amount
}

export const myWallet = shop.get<void, WalletFigures>('user/myWallet', { shows: 'money' })
/** Returns the list of the user's red packets. `yearMonth` has the form "2024-02"; without it, all months are returned. */
export const getRedPacketDetail = shop.post<PageQuery & { yearMonth?: string }, PageResult<RedPacketEntry>>(
  'smfinance/tsm-user-red-record/getRedPacketDetail',
  { shows: 'money' },
)
