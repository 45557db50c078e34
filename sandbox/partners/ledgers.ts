// what partners read of their commissions and sales, and how they withdraw them
import * as calls from '@/api/partners/commissions'
import { getWithdrawalApplicationRecords, getWithdrawalApplicationRecordsInfo } from '@/api/partners/members'
import { allPerformancePageList } from '@/api/partners/programme'
import type { PageQuery } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, pageOf, Refusal, says } from '../answers'
import { between } from '../clock'
import { fen } from '../shopping/products'
import * as book from './commissions'
import { walletOf } from './figures'
import { IDENTITIES, mayRead, memberOf, personOf } from './members'
import { denied, ofPeriod, type Period, scope, tell, type View } from './views'

const { commissions, commissionsOf, earnedBy, entryOf, FREE, FROZEN, RETURNED, salesOf, sold, total } = book
type Earning = book.Earning

const QUOTA = 1
const STATES = ['正常', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
const TYPES = ['会员', '服务', '小店']
answer(calls.getPromotionConfig, () =>
  [3, 1, 2].map(values => ({ text: TYPES[values - 1]!, values, code: ['vip', 'service', 'shop'][values - 1]! })),
)

/** In a ledger the buyer's inviter stands beside it, in the wallet the earner's. */
function shown(entry: Earning, inWallet = false) {
  const { commission, price, rate, owner, buyer, source, state } = entry
  const [payer, receiver] = [personOf(buyer), personOf(owner)]
  const parent = memberOf((inWallet ? receiver : payer).inviter)
  return {
    ...entry,
    commissionTitle: STATES[state],
    actualAmount: price,
    rebateRatio: rate,
    payNumber: String(payer.number),
    vip: !!Number(payer.memberlevel),
    standingName: IDENTITIES[payer.standing],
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
    ...(!inWallet && {
      incomeRelation: ['直接推荐', '间接推荐', '专属推荐码'][source - 1],
      businessRelation: ['直推', '间推', '独占'][source - 1],
      promoterUserType: source - 1,
    }),
  }
}

type Query = Period & Partial<Omit<calls.CommissionLedgerQuery & calls.SalesPerformanceQuery, keyof Period>>
function matching(entries: Earning[], query: Query) {
  const { productType, standing, orderType, commissionStatus, number, name, mobile, orderNo } = query
  return ofPeriod(entries, query).filter(entry => {
    const [buyer, owner] = [personOf(entry.buyer), personOf(entry.owner)]
    const known = [owner, personOf(buyer.inviter)]
    return (
      (!productType || entry.productType === Number(productType)) &&
      (!standing || owner.standing === Number(standing)) &&
      known.some(member => says(number, member.number)) &&
      known.some(member => says(mobile, member.mobile)) &&
      says(name, buyer.number) &&
      says(orderNo, entry.businessNo) &&
      (orderType ?? entry.orderType) === entry.orderType &&
      (commissionStatus ?? entry.state) === entry.state
    )
  })
}
function ledgerPage({ entries }: View, query: PageQuery & Query): calls.CommissionLedger {
  const rows = matching(entries, query)
  const { data, total: count } = pageOf(rows, query)
  return { data: data.map(row => shown(row)), total: count, totalAmount: total(rows) }
}
function salesPage({ entries }: View, query: PageQuery & Query): calls.SalesPerformancePage {
  const rows = salesOf(matching(entries, query))
  const sumOf = (those: Earning[]) => ({ orderNumber: those.length, amount: sold(those) })
  return {
    data: pageOf(rows, query).data.map(row => ({ ...shown(row), commissionTitle: undefined })),
    productList: TYPES.map((name, at) => ({ name, ...sumOf(rows.filter(row => row.productType === at + 1)) })),
    totalOrderNumber: rows.length,
    totalAmount: sold(rows),
  }
}
tell(calls.getCommissionManagement, scope.own, ledgerPage)
tell(calls.getTeamCommissionManagement, scope.partners, ledgerPage)
tell(calls.getMyPerformanceManagement, scope.own, salesPage)
tell(calls.getTeamPerformanceManagement, scope.partners, salesPage)
tell(calls.corporatePerformanceInfo, scope.natural, salesPage)
tell(allPerformancePageList, scope.all, salesPage)

// --- the wallet ---
answer(calls.myPremium, (_, { user }) => {
  const wallet = walletOf(commissionsOf(user.userId))
  const noWithdrawalCommission = (fen(wallet.totalCommission) - fen(wallet.withdrawnCommission)) / 100
  return { ...wallet, noWithdrawalCommission, quota: QUOTA, msg: '' }
})
const isMine = (user: Account, { userId }: { userId: Id }) => sameId(userId, user.userId)
/** One's own, or those of one's people. */
const wallets = [
  [calls.myPremiumDetails, calls.getWithdrawing, (user: Account) => [user]],
  [
    calls.getTeamPremiumDetails,
    calls.getTeamWithdrawing,
    (user: Account) => scope.team(user).people.filter(member => !isMine(user, member)),
  ],
] as const
for (const [earned, withdrawn, holders] of wallets) {
  answerPage(earned, ({ type }, { user }) =>
    earnedBy(holders(user))
      .filter(({ state }) => state === (type ? FROZEN : FREE))
      .map(entry => {
        const { nickName, mobile } = personOf(entry.owner)
        return { ...shown(entry, true), nickName, mobile }
      }),
  )
  answerPage(withdrawn, ({ type }, { user }) =>
    commissions.withdrawals
      .filter(row => holders(user).some(member => isMine(member, row)) && row.orderStatus === (type === 1 ? 1 : 0))
      .map(({ id, businessNo, sum, userId, createTime }) => {
        const { nickName, mobile } = personOf(userId)
        return { id, businessNo, commission: sum, createTime, nickName, mobile, promotionCodeTitle: '佣金提现' }
      }),
  )
}
/** All of the entries or none, each once, and for what they are worth. */
answer(calls.withdrawalApplication, (request, { user }) => {
  if (!user.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const asked = commissionsOf(user.userId).filter(
    ({ id, state }) => state === FREE && request.ids.some(other => sameId(other, id)),
  )
  if (!asked.length || asked.length !== request.ids.length) return new Refusal(4031, '所选佣金不可提现，请刷新后重试')
  if (fen(request.withdrawalAmount) !== fen(total(asked))) return new Refusal(4032, '提现金额有误')
  if (request.withdrawalAmount < QUOTA) return new Refusal(4033, `提现金额不能小于${QUOTA}元`)
  const target = 'bankName' in request ? { unitName: request.bankName } : { alipayAccount: request.alipayAccount }
  book.fileWithdrawal(user.userId, asked, { type: request.channel, ...target })
})

// --- applications, and what they pay ---
const RESULTS = ['待审核', '已付款', '审核不通过']
answer(getWithdrawalApplicationRecords, ({ orderNo, channel, startTime, endTime }, { user }) =>
  commissions.withdrawals
    .filter(between(startTime, endTime))
    .filter(row => isMine(user, row) && says(orderNo, row.businessNo) && (!channel || row.card.type === channel))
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
const paidBy = ({ ids, orderStatus }: (typeof commissions.withdrawals)[number], titles: string[]) =>
  ids.map(id => ({ ...shown(entryOf(id), true), commissionTitle: titles[orderStatus] }))
answer(getWithdrawalApplicationRecordsInfo, ({ applyOrderNo }, { user }) => {
  const row = commissions.withdrawals.find(({ businessNo }) => businessNo === applyOrderNo)
  return row && isMine(user, row) ? paidBy(row, RESULTS) : denied()
})
answer(calls.getWithdrawingInfo, ({ id }, { user }) => {
  const row = commissions.withdrawals.find(other => sameId(other.id, id))
  if (!row || !mayRead(user, row.userId)) return denied()
  const { nickName: nick_name, number, mobile } = personOf(row.userId)
  const whose = { nick_name, number: `${number}`, mobile }
  return paidBy(row, ['提现中', '正常', '审核不通过']).map(entry => ({ ...entry, ...whose }))
})
