// what partners earn, from the sale to the money on their account
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import {
  type CommissionEntry,
  type CommissionLedger,
  type CommissionLedgerQuery,
  type CommissionWithdrawalRequest,
  type SalesPerformancePage,
  type SalesPerformanceQuery,
  checkBindBankCard,
  corporatePerformanceInfo,
  getCommissionManagement,
  getMyPerformanceManagement,
  getPromotionConfig,
  getTeamCommissionManagement,
  getTeamPerformanceManagement,
  getTeamPremiumDetails,
  getTeamWithdrawing,
  getWithdrawing,
  getWithdrawingInfo,
  myPremium,
  myPremiumDetails,
  withdrawalApplication,
} from '@/api/partners/commissions'
import { getWithdrawalApplicationRecords, getWithdrawalApplicationRecordsInfo } from '@/api/partners/members'
import { allPerformancePageList } from '@/api/partners/programme'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import { userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { ownerOf } from './marketing'
import { IDENTITIES, isToday, team, teamOf } from './members'
import { onMoved, type Kept as Order } from '../orders/orders'
import { fen } from '../shopping/products'
import { world } from '../world'
import { ago, now } from '../clock'

/** As the ledger's filter numbers them. */
const FREE = 0
const FROZEN = 1
const ON_ITS_WAY = 2
const PAID = 3
const RETURNED = 6
const STATES = ['正常', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
const QUOTA = 1

/** Kind of business, what it is called, type of product. */
const businesses = [
  [28, 'Drelby小店', 3],
  [14, '平台VIP', 1],
  [0, '专业服务', 2],
  [31, 'AI助理包', 1],
] as const
const TYPES = ['会员', '服务', '小店']
answer(getPromotionConfig, () =>
  [3, 1, 2].map(values => ({ text: TYPES[values - 1]!, values, code: ['vip', 'service', 'shop'][values - 1]! })),
)

interface Kept extends CommissionEntry {
  id: number
  /** Who gets it. */
  owner: Id
  state: number
  orderType: number
  productType: number
}
interface Withdrawal {
  id: number
  businessNo: string
  userId: Id
  ids: Id[]
  sum: number
  request: CommissionWithdrawalRequest
  orderStatus: 0 | 1 | 2
  auditRejectReason?: string
  createTime: string
}

const memberOf = (id: Id) => {
  const user = userOf(id)
  return user
    ? { number: String(user.number), mobile: user.mobile, nickName: user.nickName, standing: user.standing }
    : team.find(({ userId }) => sameId(userId, id))!
}
function entry(id: number, owner: Id, commission: number, state: number, more: Partial<Kept> = {}): Kept {
  const [orderType, promotionBusinessName, productType] = businesses[id % businesses.length]!
  const buyer = team[id % team.length]!
  const { number, mobile, standing } = memberOf(owner)
  return {
    id,
    owner,
    state,
    orderType,
    productType,
    businessNo: `YJ2026${100000 + id}`,
    commission,
    actualAmount: Math.abs(Math.round(commission * 1000)) / 100,
    rebateRatio: 10,
    payNumber: buyer.number,
    vip: id % 3 === 0,
    standingName: IDENTITIES[buyer.standing],
    receiptorId: owner,
    receiptorNumber: number,
    receiptorMobile: mobile,
    receiptorStanding: String(standing),
    incomeRelation: ['直接推荐', '间接推荐'][id % 2],
    parentId: 1008,
    parentNumber: '80261008',
    parentMobile: '13800000008',
    standing: '1',
    businessName: '商品推广',
    promotionBusinessName,
    businessRelation: ['直推', '间推', '团队'][id % 3],
    promoterUserType: id % 3,
    refund: 0,
    createTime: ago(id % 40),
    ...more,
  }
}

const CITY_PARTNER = 1005
/** Every state; small amounts, a return, one that is void. */
const partnerEntries = () =>
  Array.from({ length: 45 }, (_, place) => {
    const id = 4000 + place
    const createTime = ago(Math.floor(place / 3))
    if (place === 2) return entry(id, CITY_PARTNER, -5, FREE, { createTime, refund: 1, refundCommission: 5 })
    if (place === 5)
      return entry(id, CITY_PARTNER, 18, RETURNED, { createTime, refund: 2, refundCommission: 18, usableCommission: 0 })
    const state = place < 26 ? FREE : place < 32 ? FROZEN : place < 36 ? ON_ITS_WAY : PAID
    return entry(id, CITY_PARTNER, [0.1, 0.2, 0, 29.9, 12.5][place] ?? 3 + (place % 7) * 4.5, state, { createTime })
  })
/** As much as the lists of members say; some of it today. */
const teamEntries = () =>
  team.flatMap(({ userId, commission, todayCommission }, place) => {
    const rest = (commission - todayCommission) / 2
    return [todayCommission, rest, rest]
      .map((amount, part) =>
        entry(5000 + place * 3 + part, userId, amount, part === 2 ? PAID : part, {
          createTime: ago(part && part * 3 + (place % 9)),
        }),
      )
      .filter(({ commission }) => commission)
  })
/** The buyer recommends a little, over three months. */
const buyerEntries = () =>
  Array.from({ length: 13 }, (_, place) =>
    entry(880 - place, 1002, [12.5, 29.9, 3][place % 3]!, place % 2, {
      createTime: dayjs()
        .subtract(Math.floor(place / 5), 'month')
        .date(Math.max(dayjs().date() - (place % 5) * 4, 1))
        .format('YYYY-MM-DD HH:mm:ss'),
    }),
  )

function withdrawal(id: number, userId: Id, paid: Kept[], more: Partial<Withdrawal> = {}): Withdrawal {
  const sum = total(paid)
  return {
    id,
    businessNo: `TX2026${id}`,
    userId,
    ids: paid.map(({ id }) => id),
    sum,
    request: {
      channel: 1,
      ids: [],
      userName: memberOf(userId).nickName,
      alipayAccount: memberOf(userId).mobile,
      withdrawalAmount: sum,
    },
    orderStatus: 0,
    createTime: ago(2),
    ...more,
  }
}
/** What was returned counts for nothing. */
export function total(entries: CommissionEntry[]) {
  return (
    entries.reduce((sum, { commission = 0, usableCommission = commission }) => sum + fen(usableCommission), 0) / 100
  )
}

export const commissions = world<{ entries: Kept[]; withdrawals: Withdrawal[]; next: number }>({
  full() {
    const own = partnerEntries()
    const others = teamEntries()
    const part = (state: number) => own.filter(entry => entry.state === state)
    const paid = (userId: Id) => others.filter(({ owner, state }) => sameId(owner, userId) && state === PAID)
    return {
      entries: [...own, ...others, ...buyerEntries()],
      withdrawals: [
        withdrawal(9002, CITY_PARTNER, part(ON_ITS_WAY)),
        withdrawal(9001, CITY_PARTNER, part(PAID), { orderStatus: 1, createTime: ago(12) }),
        withdrawal(9000, CITY_PARTNER, part(FREE).slice(3, 5), {
          orderStatus: 2,
          auditRejectReason: '收款人姓名与实名认证信息不一致',
          createTime: ago(15),
        }),
        ...[1, 2, 3].map(place => {
          const { userId } = team[place]!
          return withdrawal(8900 + place, userId, paid(userId), { orderStatus: 1, createTime: ago(place * 4) })
        }),
      ],
      next: 9003,
    }
  },
  empty: () => ({ entries: [], withdrawals: [], next: 9003 }),
})
export const commissionsOf = (userId: Id) => commissions.entries.filter(({ owner }) => sameId(owner, userId))
export const earnedBy = (members: { userId: Id }[]) => {
  const ids = members.map(({ userId }) => String(userId))
  return commissions.entries.filter(({ owner }) => ids.includes(String(owner)))
}
export const teamEntriesOf = ({ userId }: Pick<Account, 'userId'>) => earnedBy(teamOf(userId))
const shown = ({ owner: _owner, state, orderType: _type, productType: _product, ...row }: Kept): CommissionEntry => ({
  ...row,
  commissionTitle: STATES[state],
})

// --- what happens to them outside the app ---
const RATE = 10
const PROMOTER = 3
/** What somebody buys earns something for whoever invited him, and for the city partner of a promoter. */
function earnOn(order: Order) {
  const buyer = userOf(order.userId)!
  const inviter = ownerOf(buyer.invitedWith || order.inviteCode)
  if (!inviter || inviter === buyer) return
  if (!buyer.invitedWith)
    Object.assign(buyer, { invitedWith: order.inviteCode, joined: buyer.joined ?? order.createTime })
  const title = order.orderDetail[0]!.productTitle
  const [orderType, promotionBusinessName, productType] =
    businesses[order.sellerId ? 2 : title.startsWith('Drelby小店') ? 0 : title.startsWith('AI助理') ? 3 : 1]
  const earners = inviter.standing === PROMOTER ? [inviter.userId, CITY_PARTNER] : [inviter.userId]
  earners.forEach((owner, distance) => {
    const commission = Math.round(fen(order.payPrice) / RATE) / 100
    commissions.entries.unshift(
      entry(6000 + commissions.next++, owner, commission, FROZEN, {
        orderType,
        promotionBusinessName,
        productType,
        businessNo: order.orderNo,
        actualAmount: order.payPrice,
        payNumber: String(buyer.number),
        vip: !!Number(buyer.memberlevel),
        standingName: '普通用户',
        incomeRelation: ['直接推荐', '间接推荐'][distance],
        businessRelation: ['直推', '间推'][distance],
        createTime: now(),
      }),
    )
  })
}
/** Completed, an order sets them free; a refund takes them back. */
onMoved((order, from) => {
  const { orderNo, orderStatus } = order
  if (from === 100 && orderStatus === 200) earnOn(order)
  for (const { id, state } of commissions.entries.filter(({ businessNo }) => businessNo === orderNo)) {
    if (orderStatus === 230 && state === FROZEN) release(id)
    if (orderStatus === 310) returnCommission(id)
  }
})
const entryOf = (id: Id) => commissions.entries.find(entry => sameId(entry.id, id))!
export const release = (id: Id) => (entryOf(id).state = FREE)
export function returnCommission(id: Id) {
  const entry = entryOf(id)
  Object.assign(entry, { state: RETURNED, refund: 2, refundCommission: entry.commission, usableCommission: 0 })
}
function settle(id: Id, state: number, change: Partial<Withdrawal>) {
  const row = commissions.withdrawals.find(other => sameId(other.id, id))!
  Object.assign(row, change)
  row.ids.forEach(id => (entryOf(id).state = state))
}
export const payOut = (id: Id) => settle(id, PAID, { orderStatus: 1 })
export const rejectPayout = (id: Id, auditRejectReason: string) =>
  settle(id, FREE, { orderStatus: 2, auditRejectReason })

// --- ledgers and sales ---
type Query = Pick<CommissionLedgerQuery, 'startTime' | 'endTime'> &
  Partial<CommissionLedgerQuery & Pick<SalesPerformanceQuery, 'orderNo' | 'name'>>
function matching(entries: Kept[], query: Query) {
  const { productType, userId, standing, number, name, mobile = '', orderNo = '', orderType, commissionStatus } = query
  const rows = entries.filter(
    row =>
      (!productType || row.productType === Number(productType)) &&
      (!userId || sameId(row.owner, userId)) &&
      (!standing || row.receiptorStanding === String(standing)) &&
      `${row.receiptorNumber} ${row.parentNumber}`.includes(number ?? '') &&
      row.payNumber!.includes(name ?? '') &&
      `${row.receiptorMobile} ${row.parentMobile}`.includes(mobile) &&
      row.businessNo!.includes(orderNo) &&
      (orderType ?? row.orderType) === row.orderType &&
      (commissionStatus ?? row.state) === row.state &&
      (!query.startTime || row.createTime! >= query.startTime) &&
      (!query.endTime || row.createTime! <= query.endTime),
  )
  const way = query.timeSort === 1 ? 1 : -1
  return rows.sort((one, other) => way * one.createTime!.localeCompare(other.createTime!))
}
const denied = () => new Refusal(30001, '无权限访问', '无权限访问')
/** His own, or those of somebody in his team. */
const readable = (user: Account, userId?: Id) =>
  userId && !sameId(userId, user.userId) ? (user.standing ? teamEntriesOf(user) : []) : commissionsOf(user.userId)

const ledgerOf = (rows: Kept[], query: PageQuery): CommissionLedger => ({
  ...pageOf(rows.map(shown), query),
  totalAmount: total(rows),
})
answer(getCommissionManagement, (query, { user }) =>
  ledgerOf(matching(readable(user, (query as Query).userId), query as Query), query),
)
answer(getTeamCommissionManagement, (query, { user }) =>
  user.standing ? ledgerOf(matching(teamEntriesOf(user), query), query) : denied(),
)
const sold = (entries: Kept[]) => entries.reduce((sum, { actualAmount = 0 }) => sum + fen(actualAmount), 0) / 100
const salesOf = (rows: Kept[], query: PageQuery): SalesPerformancePage => {
  return {
    data: pageOf(
      rows.map(row => ({ ...shown(row), commissionTitle: undefined, refund: undefined })),
      query,
    ).data,
    productList: TYPES.map((name, place) => {
      const those = rows.filter(({ productType }) => productType === place + 1)
      return { name, orderNumber: those.length, amount: sold(those) }
    }),
    totalOrderNumber: rows.length,
    totalAmount: sold(rows),
  }
}
answer(getMyPerformanceManagement, (query, { user }) => salesOf(matching(readable(user, query.userId), query), query))
answer(getTeamPerformanceManagement, (query, { user }) =>
  user.standing ? salesOf(matching(teamEntriesOf(user), query), query) : denied(),
)
for (const endpoint of [allPerformancePageList, corporatePerformanceInfo])
  answer(endpoint, (query, { user }) =>
    user.admin ? salesOf(matching([...commissions.entries], query), query) : denied(),
  )

// --- the wallet: every figure about commissions and their sales is read here ---
function sumsOf(entries: Kept[]) {
  const sum = (state: number) => total(entries.filter(entry => entry.state === state))
  return {
    totalSaleroom: sold(entries),
    totalOrderCount: entries.length,
    totalCommission: total(entries),
    availableCommission: sum(FREE),
    withdrawnCommission: sum(PAID),
    frozenCommission: sum(FROZEN),
  }
}
export function walletOf(entries: Kept[]) {
  const today = sumsOf(entries.filter(({ createTime }) => isToday(createTime)))
  return {
    ...sumsOf(entries),
    todaySaleroom: today.totalSaleroom,
    todayOrderCount: today.totalOrderCount,
    todayCommission: today.totalCommission,
    todayAvailableCommission: today.availableCommission,
    todayFrozenCommission: today.frozenCommission,
  }
}
answer(myPremium, (_, { user }) => {
  const wallet = walletOf(commissionsOf(user.userId))
  const noWithdrawalCommission = sumYuan([wallet.availableCommission, wallet.frozenCommission])
  return { ...wallet, noWithdrawalCommission, quota: QUOTA, msg: '' }
})
answer(checkBindBankCard, () => true)
const wallets = [
  [myPremiumDetails, ({ userId }: Account) => commissionsOf(userId)],
  [getTeamPremiumDetails, teamEntriesOf],
] as const
wallets.forEach(([endpoint, entriesOf]) =>
  answer(endpoint, ({ type, ...query }, { user }) =>
    pageOf(
      entriesOf(user)
        .filter(({ state }) => state === (type ? FROZEN : FREE))
        .map(({ incomeRelation: _relation, businessRelation: _tag, refund: _refund, ...row }) => {
          const { nickName, mobile } = memberOf(row.owner)
          return { ...row, nickName, mobile }
        }),
      query,
    ),
  ),
)
const isMine = (user: Account, { userId }: Withdrawal) => sameId(userId, user.userId)
const payouts = [
  [getWithdrawing, true],
  [getTeamWithdrawing, false],
] as const
payouts.forEach(([endpoint, own]) =>
  answer(
    endpoint as Endpoint<PageQuery & { type: 1 | 2 }, PageResult<CommissionEntry & { id: Id }>>,
    (query, { user }) =>
      pageOf(
        commissions.withdrawals
          .filter(row => isMine(user, row) === own && row.orderStatus === (query.type === 1 ? 1 : 0))
          .map(({ id, businessNo, sum, userId, createTime }) => {
            const { nickName, mobile } = memberOf(userId)
            return { id, businessNo, commission: sum, createTime, nickName, mobile, promotionCodeTitle: '佣金提现' }
          }),
        query,
      ),
  ),
)
/** All of the entries or none, each once, and for what they are worth. */
answer(withdrawalApplication, (request, { user }) => {
  if (!user.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const asked = commissionsOf(user.userId).filter(
    ({ id, state }) => state === FREE && request.ids.some(other => sameId(other, id)),
  )
  if (!asked.length || asked.length !== request.ids.length) return new Refusal(4031, '所选佣金不可提现，请刷新后重试')
  if (fen(request.withdrawalAmount) !== fen(total(asked))) return new Refusal(4032, '提现金额有误')
  if (request.withdrawalAmount < QUOTA) return new Refusal(4033, `提现金额不能小于${QUOTA}元`)
  const createTime = now()
  commissions.withdrawals.unshift(withdrawal(commissions.next++, user.userId, asked, { request, createTime }))
  asked.forEach(entry => (entry.state = ON_ITS_WAY))
  return null
})

// --- applications, and what they pay ---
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
      orderStatusName: ['待审核', '已付款', '审核不通过'][orderStatus]!,
      channelName: ['支付宝', '银行卡'][request.channel - 1]!,
      auditRejectReason,
      transactionAmount: sum,
      createTime,
    })),
)
const paidBy = (row: Withdrawal, titles: string[]) =>
  row.ids.map(id => ({ ...shown(entryOf(id)), commissionTitle: titles[row.orderStatus]! }))
answer(getWithdrawalApplicationRecordsInfo, ({ applyOrderNo }, { user }) => {
  const row = commissions.withdrawals.find(({ businessNo }) => businessNo === applyOrderNo)
  return row && isMine(user, row) ? paidBy(row, ['待审核', '已付款', '审核不通过']) : denied()
})
answer(getWithdrawingInfo, ({ id }, { user }) => {
  const row = commissions.withdrawals.find(other => sameId(other.id, id))
  if (!row || (!isMine(user, row) && !user.standing)) return denied()
  const { nickName: nick_name, number, mobile } = memberOf(row.userId)
  return paidBy(row, ['提现中', '正常', '审核不通过']).map(entry => ({ ...entry, nick_name, number, mobile }))
})
