// what partners read of their commissions and sales, and how they withdraw them
import type { Endpoint } from '@/api/endpoint'
import * as calls from '@/api/partners/commissions'
import { getWithdrawalApplicationRecords, getWithdrawalApplicationRecordsInfo } from '@/api/partners/members'
import { allPerformancePageList } from '@/api/partners/programme'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { fen } from '../shopping/products'
import {
  type Earning,
  commissions,
  commissionsOf,
  earnedBy,
  entryOf,
  fileWithdrawal,
  FREE,
  FROZEN,
  RETURNED,
  salesOf,
  sold,
  total,
  walletOf,
} from './commissions'
import { IDENTITIES, isThisMonth, mayRead, memberOf, peopleOf, personOf } from './members'

const QUOTA = 1
const STATES = ['正常', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
const TYPES = ['会员', '服务', '小店']
answer(calls.getPromotionConfig, () =>
  [3, 1, 2].map(values => ({ text: TYPES[values - 1]!, values, code: ['vip', 'service', 'shop'][values - 1]! })),
)

/** In a ledger the buyer's inviter stands beside it, in the wallet the earner's. */
function shown(entry: Earning, inWallet = false): calls.CommissionEntry & { id: Id } {
  const { id, businessNo, commission, price, rate, owner, buyer, source, promotionBusinessName, createTime } = entry
  const [payer, receiver] = [personOf(buyer), personOf(owner)]
  const parent = memberOf((inWallet ? receiver : payer).inviter)
  return {
    id,
    businessNo,
    commission,
    promotionBusinessName,
    createTime,
    commissionTitle: STATES[entry.state],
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
    ...(entry.state === RETURNED && { refund: 2, refundCommission: commission, usableCommission: 0 }),
    ...(!inWallet && {
      incomeRelation: ['直接推荐', '间接推荐', '专属推荐码'][source - 1],
      businessRelation: ['直推', '间推', '独占'][source - 1],
      promoterUserType: source - 1,
    }),
  }
}

type Query = Pick<calls.CommissionLedgerQuery, 'startTime' | 'endTime'> &
  Partial<calls.CommissionLedgerQuery & Pick<calls.SalesPerformanceQuery, 'orderNo' | 'name'>>
function matching(entries: Earning[], query: Query) {
  const { productType, standing, orderType, commissionStatus } = query
  const { number = '', name = '', mobile = '', orderNo = '' } = query
  const rows = entries.filter(entry => {
    const [buyer, owner] = [personOf(entry.buyer), personOf(entry.owner)]
    const known = [owner, personOf(buyer.inviter)]
    return (
      (!productType || entry.productType === Number(productType)) &&
      (!standing || owner.standing === Number(standing)) &&
      known.some(member => String(member.number).includes(number)) &&
      known.some(member => member.mobile.includes(mobile)) &&
      String(buyer.number).includes(name) &&
      entry.businessNo.includes(orderNo) &&
      (orderType ?? entry.orderType) === entry.orderType &&
      (commissionStatus ?? entry.state) === entry.state &&
      (String(query.new) !== 'true' || isThisMonth(entry.createTime)) &&
      (!query.startTime || entry.createTime >= query.startTime) &&
      (!query.endTime || entry.createTime <= query.endTime)
    )
  })
  const way = query.timeSort === 1 ? 1 : -1
  return rows.sort((one, other) => way * one.createTime.localeCompare(other.createTime))
}

const denied = () => new Refusal(30001, '无权限访问', '无权限访问')
const ledgerPage = (rows: Earning[], query: PageQuery): calls.CommissionLedger => ({
  ...pageOf(rows, query),
  data: pageOf(rows, query).data.map(row => shown(row)),
  totalAmount: total(rows),
})
function salesPage(entries: Earning[], query: PageQuery): calls.SalesPerformancePage {
  const rows = salesOf(entries)
  const sumOf = (those: Earning[]) => ({ orderNumber: those.length, amount: sold(those) })
  return {
    data: pageOf(rows, query).data.map(row => ({ ...shown(row), commissionTitle: undefined })),
    productList: TYPES.map((name, at) => ({ name, ...sumOf(rows.filter(row => row.productType === at + 1)) })),
    totalOrderNumber: rows.length,
    totalAmount: sold(rows),
  }
}
const own = (user: Account) => commissionsOf(user.userId)
const ofTeam = (user: Account) => (user.standing ? earnedBy(peopleOf(user)) : undefined)
const ofAll = (user: Account) => (user.admin ? commissions.entries : undefined)
/** Or those of one member, for whoever may read of him. */
function tell<Data>(
  endpoint: unknown,
  read: (user: Account) => Earning[] | undefined,
  page: (rows: Earning[], query: PageQuery) => Data,
) {
  answer(endpoint as Endpoint<Query & PageQuery, Data>, (query, { user }) => {
    const { userId } = query
    const entries = userId ? mayRead(user, userId) && commissionsOf(userId) : read(user)
    return entries ? page(matching(entries, query), query) : denied()
  })
}
tell(calls.getCommissionManagement, own, ledgerPage)
tell(calls.getTeamCommissionManagement, ofTeam, ledgerPage)
tell(calls.getMyPerformanceManagement, own, salesPage)
tell(calls.getTeamPerformanceManagement, ofTeam, salesPage)
tell(calls.corporatePerformanceInfo, ofAll, salesPage)
tell(allPerformancePageList, ofAll, salesPage)

// --- the wallet ---
answer(calls.myPremium, (_, { user }) => {
  const wallet = walletOf(commissionsOf(user.userId))
  const noWithdrawalCommission = (fen(wallet.totalCommission) - fen(wallet.withdrawnCommission)) / 100
  return { ...wallet, noWithdrawalCommission, quota: QUOTA, msg: '' }
})
const isMine = (user: Account, { userId }: { userId: Id }) => sameId(userId, user.userId)
/** One's own, or those of one's people. */
const heldBy = (user: Account, own: boolean) => (own ? [user] : peopleOf(user).filter(member => !isMine(user, member)))
for (const [endpoint, own] of [
  [calls.myPremiumDetails, true],
  [calls.getTeamPremiumDetails, false],
] as const)
  answer(endpoint, ({ type, ...query }, { user }) =>
    pageOf(
      earnedBy(heldBy(user, own))
        .filter(({ state }) => state === (type ? FROZEN : FREE))
        .map(entry => {
          const { nickName, mobile } = personOf(entry.owner)
          return { ...shown(entry, true), nickName, mobile }
        }),
      query,
    ),
  )
for (const [endpoint, own] of [
  [calls.getWithdrawing, true],
  [calls.getTeamWithdrawing, false],
] as const)
  answer(
    endpoint as Endpoint<PageQuery & { type: 1 | 2 }, PageResult<calls.CommissionEntry & { id: Id }>>,
    (query, { user }) => {
      const members = heldBy(user, own)
      return pageOf(
        commissions.withdrawals
          .filter(row => members.some(member => isMine(member, row)) && row.orderStatus === (query.type === 1 ? 1 : 0))
          .map(({ id, businessNo, sum, userId, createTime }) => {
            const { nickName, mobile } = personOf(userId)
            return { id, businessNo, commission: sum, createTime, nickName, mobile, promotionCodeTitle: '佣金提现' }
          }),
        query,
      )
    },
  )
/** All of the entries or none, each once, and for what they are worth. */
answer(calls.withdrawalApplication, (request, { user }) => {
  if (!user.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const asked = commissionsOf(user.userId).filter(
    ({ id, state }) => state === FREE && request.ids.some(other => sameId(other, id)),
  )
  if (!asked.length || asked.length !== request.ids.length) return new Refusal(4031, '所选佣金不可提现，请刷新后重试')
  if (fen(request.withdrawalAmount) !== fen(total(asked))) return new Refusal(4032, '提现金额有误')
  if (request.withdrawalAmount < QUOTA) return new Refusal(4033, `提现金额不能小于${QUOTA}元`)
  fileWithdrawal(user.userId, asked, request)
})

// --- applications, and what they pay ---
const RESULTS = ['待审核', '已付款', '审核不通过']
answer(getWithdrawalApplicationRecords, ({ orderNo, channel, startTime, endTime }, { user }) =>
  commissions.withdrawals
    .filter(
      row =>
        isMine(user, row) &&
        row.businessNo.includes(orderNo) &&
        (!channel || row.request.channel === channel) &&
        (!startTime || row.createTime >= startTime) &&
        (!endTime || row.createTime <= endTime),
    )
    .map(({ businessNo, orderStatus, request, auditRejectReason, sum, createTime }) => ({
      businessNo,
      orderStatus,
      auditRejectReason,
      createTime,
      orderStatusName: RESULTS[orderStatus]!,
      channelName: ['支付宝', '银行卡'][request.channel - 1]!,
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
  return paidBy(row, ['提现中', '正常', '审核不通过']).map(entry => ({
    ...entry,
    nick_name,
    number: `${number}`,
    mobile,
  }))
})
