// The lists of commissions and sales that partners read, and the withdrawal of commissions.
import * as calls from '@/api/partners/commissions'
import { getWithdrawalApplicationRecords, getWithdrawalApplicationRecordsInfo } from '@/api/partners/members'
import { allPerformancePageList } from '@/api/partners/programme'
import type { PageQuery } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, pageOf, Refusal, matchesSearch } from '../answers'
import { createdBetween } from '../clock'
import { toFen } from '../shopping/products'
import * as book from './commissions'
import { walletFiguresOf } from './figures'
import { STANDING_NAMES, canReadMember, memberOf, personOf } from './members'
import {
  createAccessRefusal,
  filterByPeriod,
  type Period,
  dataSelectors,
  answerFromReadableData,
  type ReadablePartnerData,
} from './readableData'

const {
  commissions,
  commissionsOf,
  commissionsEarnedBy: earnedBy,
  commissionById: entryOf,
  COMMISSION_WITHDRAWABLE: FREE,
  COMMISSION_FROZEN: FROZEN,
  COMMISSION_LOST: RETURNED,
  salesOf,
  sumSales,
  sumCommissions: total,
} = book
type Earning = book.Commission

const QUOTA = 1
const STATES = ['正常', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
const TYPES = ['会员', '服务', '小店']
answer(calls.getPromotionConfig, () =>
  [3, 1, 2].map(values => ({ text: TYPES[values - 1]!, values, code: ['vip', 'service', 'shop'][values - 1]! })),
)

/**
 * A commission as a row of a list. The fields that begin with `parent` describe the member who invited the buyer. In the wallet, they
 * describe the member who invited the earner of the commission.
 */
function rowOf(entry: Earning, isInWallet = false) {
  const { commission, price, rate, owner, buyer, source, state } = entry
  const [payer, receiver] = [personOf(buyer), personOf(owner)]
  const parent = memberOf((isInWallet ? receiver : payer).inviter)
  return {
    ...entry,
    commissionTitle: STATES[state],
    actualAmount: price,
    rebateRatio: rate,
    payNumber: String(payer.number),
    vip: !!Number(payer.memberlevel),
    standingName: STANDING_NAMES[payer.standing],
    receiptorId: owner,
    receiptorNumber: String(receiver.number),
    receiptorMobile: receiver.mobile,
    receiptorStanding: String(receiver.standing),
    parentId: parent?.userId,
    parentNumber: parent && String(parent.number),
    parentMobile: parent?.mobile,
    standing: parent && String(parent.standing),
    businessName: '商品推广',
    ...(state === RETURNED && { refund: 2, refundCommission: commission, usableCommission: 0 }),
    ...(!isInWallet && {
      incomeRelation: ['直接推荐', '间接推荐', '专属推荐码'][source - 1],
      businessRelation: ['直推', '间推', '独占'][source - 1],
      promoterUserType: source - 1,
    }),
  }
}

type Query = Period & Partial<Omit<calls.CommissionLedgerQuery & calls.SalesPerformanceQuery, keyof Period>>
function matching(entries: Earning[], query: Query) {
  const { productType, standing, orderType, commissionStatus, number, name, mobile, orderNo } = query
  return filterByPeriod(entries, query).filter(entry => {
    const [buyer, owner] = [personOf(entry.buyer), personOf(entry.owner)]
    const searchedMembers = [owner, personOf(buyer.inviter)]
    return (
      (!productType || entry.productType === Number(productType)) &&
      (!standing || owner.standing === Number(standing)) &&
      searchedMembers.some(member => matchesSearch(number, member.number)) &&
      searchedMembers.some(member => matchesSearch(mobile, member.mobile)) &&
      matchesSearch(name, buyer.number) &&
      matchesSearch(orderNo, entry.businessNo) &&
      (orderType ?? entry.orderType) === entry.orderType &&
      (commissionStatus ?? entry.state) === entry.state
    )
  })
}
function ledgerPage({ entries }: ReadablePartnerData, query: PageQuery & Query): calls.CommissionLedger {
  const rows = matching(entries, query)
  const { data, total: count } = pageOf(rows, query)
  return { data: data.map(row => rowOf(row)), total: count, totalAmount: total(rows) }
}
function salesPage({ entries }: ReadablePartnerData, query: PageQuery & Query): calls.SalesPerformancePage {
  const rows = salesOf(matching(entries, query))
  const sumOf = (sales: Earning[]) => ({ orderNumber: sales.length, amount: sumSales(sales) })
  return {
    data: pageOf(rows, query).data.map(row => ({ ...rowOf(row), commissionTitle: undefined })),
    productList: TYPES.map((name, index) => ({ name, ...sumOf(rows.filter(row => row.productType === index + 1)) })),
    totalOrderNumber: rows.length,
    totalAmount: sumSales(rows),
  }
}
answerFromReadableData(calls.getCommissionManagement, dataSelectors.own, ledgerPage)
answerFromReadableData(calls.getTeamCommissionManagement, dataSelectors.partners, ledgerPage)
answerFromReadableData(calls.getMyPerformanceManagement, dataSelectors.own, salesPage)
answerFromReadableData(calls.getTeamPerformanceManagement, dataSelectors.partners, salesPage)
answerFromReadableData(calls.corporatePerformanceInfo, dataSelectors.withoutStanding, salesPage)
answerFromReadableData(allPerformancePageList, dataSelectors.all, salesPage)

// --- the wallet ---
answer(calls.myPremium, (_, { user }) => {
  const wallet = walletFiguresOf(commissionsOf(user.userId))
  const noWithdrawalCommission = (toFen(wallet.totalCommission) - toFen(wallet.withdrawnCommission)) / 100
  return { ...wallet, noWithdrawalCommission, quota: QUOTA, msg: '' }
})
const belongsTo = (user: Account, { userId }: { userId: Id }) => sameId(userId, user.userId)
/** The endpoints for the user's own wallet, and the endpoints for the wallets of his team. */
const wallets = [
  [calls.myPremiumDetails, calls.getWithdrawing, (user: Account) => [user]],
  [
    calls.getTeamPremiumDetails,
    calls.getTeamWithdrawing,
    (user: Account) => dataSelectors.team(user).people.filter(member => !belongsTo(user, member)),
  ],
] as const
for (const [commissionList, withdrawalList, holders] of wallets) {
  answerPage(commissionList, ({ type }, { user }) =>
    earnedBy(holders(user))
      .filter(({ state }) => state === (type ? FROZEN : FREE))
      .map(entry => {
        const { nickName, mobile } = personOf(entry.owner)
        return { ...rowOf(entry, true), nickName, mobile }
      }),
  )
  answerPage(withdrawalList, ({ type }, { user }) =>
    commissions.withdrawals
      .filter(row => holders(user).some(member => belongsTo(member, row)) && row.orderStatus === (type === 1 ? 1 : 0))
      .map(({ id, businessNo, sum, userId, createTime }) => {
        const { nickName, mobile } = personOf(userId)
        return { id, businessNo, commission: sum, createTime, nickName, mobile, promotionCodeTitle: '佣金提现' }
      }),
  )
}
/** Withdraws either all of the requested commissions or none. Each may be listed only once, and the amount must be their exact sum. */
answer(calls.withdrawalApplication, (request, { user }) => {
  if (!user.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const requested = commissionsOf(user.userId).filter(
    ({ id, state }) => state === FREE && request.ids.some(other => sameId(other, id)),
  )
  if (!requested.length || requested.length !== request.ids.length)
    return new Refusal(4031, '所选佣金不可提现，请刷新后重试')
  if (toFen(request.withdrawalAmount) !== toFen(total(requested))) return new Refusal(4032, '提现金额有误')
  if (request.withdrawalAmount < QUOTA) return new Refusal(4033, `提现金额不能小于${QUOTA}元`)
  const target = 'bankName' in request ? { unitName: request.bankName } : { alipayAccount: request.alipayAccount }
  book.requestWithdrawal(user.userId, requested, { type: request.channel, ...target })
})

// --- applications for a withdrawal, and the commissions in them ---
const RESULTS = ['待审核', '已付款', '审核不通过']
answer(getWithdrawalApplicationRecords, ({ orderNo, channel, startTime, endTime }, { user }) =>
  commissions.withdrawals
    .filter(createdBetween(startTime, endTime))
    .filter(
      row => belongsTo(user, row) && matchesSearch(orderNo, row.businessNo) && (!channel || row.card.type === channel),
    )
    .map(({ businessNo, orderStatus, card, auditRejectReason, sum, createTime }) => ({
      businessNo,
      orderStatus,
      auditRejectReason,
      createTime,
      orderStatusName: RESULTS[orderStatus]!,
      channelName: ['微信', '支付宝', '银行卡'][card.type]!,
      transactionAmount: sum,
    })),
)
const commissionsIn = ({ ids, orderStatus }: (typeof commissions.withdrawals)[number], titles: string[]) =>
  ids.map(id => ({ ...rowOf(entryOf(id), true), commissionTitle: titles[orderStatus] }))
answer(getWithdrawalApplicationRecordsInfo, ({ applyOrderNo }, { user }) => {
  const row = commissions.withdrawals.find(({ businessNo }) => businessNo === applyOrderNo)
  return row && belongsTo(user, row) ? commissionsIn(row, RESULTS) : createAccessRefusal()
})
answer(calls.getWithdrawingInfo, ({ id }, { user }) => {
  const row = commissions.withdrawals.find(other => sameId(other.id, id))
  if (!row || !canReadMember(user, row.userId)) return createAccessRefusal()
  const { nickName: nick_name, number, mobile } = personOf(row.userId)
  const holder = { nick_name, number: `${number}`, mobile }
  return commissionsIn(row, ['提现中', '正常', '审核不通过']).map(entry => ({ ...entry, ...holder }))
})
