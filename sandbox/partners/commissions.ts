// what was earned in the partner programme, by whom, from whose order; and how it is paid out
import { pick } from 'es-toolkit'
import { type PayoutCard, PayoutType } from '@/api/funds'
import { RatesOf, equityConfigData } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, type Account } from '../accounts'
import { answer } from '../answers'
import { ago, newestFirst, now } from '../clock'
import { onMoved, trade, type Kept as Order } from '../orders/orders'
import type { Service } from '../shopping/catalogue'
import { fen } from '../shopping/products'
import { world } from '../world'
import { CITY, INTERNAL, mayRead, memberOf, ownerOf, programme, PROMOTER } from './members'

/** The states of a commission, as the ledger's filter numbers them. */
export const FREE = 0
export const FROZEN = 1
export const ON_ITS_WAY = 2
export const PAID = 3
export const RETURNED = 6

/** What somebody who gets it has to do with the buyer. */
export const DIRECT = 1
export const INDIRECT = 2
const BY_CODE = 3

/** The kinds of commission: for goods of others, of the platform, by one's own code, for one's promoters. */
const [OTHERS, PLATFORM, OWN_CODE, TEAM] = [1, 2, 3, 4] as const

interface Business {
  orderType: number
  promotionBusinessName: string
  productType: number
}
const business = (orderType: number, promotionBusinessName: string, productType = 1): Business => ({
  orderType,
  promotionBusinessName,
  productType,
})
export const SERVICES = business(0, '专业服务', 2)
export const SHOPS = business(28, 'Drelby小店', 3)
export const VIP = business(14, '平台VIP')
export const ESSAYS = business(23, 'AI申论')
/** How the titles of the platform's own orders begin. A deposit or a partner's fee is no sale. */
const platformSells: Record<string, Business> = {
  Drelby小店: SHOPS,
  团队账号卡: business(30, '团队账户', 3),
  AI助理: business(31, 'AI助理包', 3),
  会员: VIP,
  公文包: VIP,
  积分充值: business(20, '积分充值'),
  萌宝预测: business(20, '积分充值'),
  申论批改: ESSAYS,
}

export interface Earning extends Business {
  id: number
  /** Who gets it, and who has bought. */
  owner: Id
  buyer: Id
  businessNo: string
  title: string
  price: number
  /** Percent. */
  rate: number
  commission: number
  source: typeof DIRECT | typeof INDIRECT | typeof BY_CODE
  kind: 1 | 2 | 3 | 4
  state: number
  createTime: string
  /** What was left of an entry when a part of it was withdrawn: no sale of its own. */
  isRest?: boolean
}

// --- who gets how much of a sale ---
type Rates = Record<'direct' | 'indirect' | 'code', number> & { team?: number }
/** Percent at each standing, in the order in which the app shows them. Ordinary users earn like promoters. */
const rates: Record<number, Rates> = {
  [PROMOTER]: { direct: 12, indirect: 3, code: 8 },
  [CITY]: { indirect: 4, direct: 15, team: 6, code: 10 },
  [INTERNAL]: { indirect: 5, direct: 18, team: 7, code: 11 },
}
/** What each city costs its partner, in yuan. */
export const FEE = 300
answer(equityConfigData, ({ type }) => {
  const standing = { [RatesOf.promoter]: PROMOTER, [RatesOf.city]: CITY, [RatesOf.internal]: INTERNAL }[type]
  const [acommission1, acommission2, acommission3, acommission4] = Object.values(rates[standing]!)
  return { franchiseFee: standing === CITY ? FEE : undefined, acommission1, acommission2, acommission3, acommission4 }
})
export const leads = ({ standing }: Account) => standing === INTERNAL || standing === CITY
const rateOf = ({ standing }: Account, right: keyof Rates) => rates[standing || PROMOTER]![right]!

type Sale = Pick<Earning, 'businessNo' | 'title' | 'price' | 'createTime'> & {
  sellerId?: Id
  inviteCode?: string
  promoter?: Service['promoter']
}
type Share = Pick<Earning, 'rate' | 'source' | 'kind'> & { of: Account }
/** Who has promoted it, by a link of his own or by his code. */
const hostOf = ({ promoter, inviteCode }: Sale) => memberOf(promoter?.userId) ?? ownerOf(inviteCode)
/** Whoever has invited the buyer, and who has invited that one; or who has promoted it to him alone. */
function sharesOf(buyer: Account, sale: Sale): Share[] {
  const { sellerId, promoter } = sale
  const [inviter, host] = [memberOf(buyer.inviter), hostOf(sale)]
  if (host && host !== buyer && (promoter || host !== inviter))
    return [{ of: host, rate: promoter?.rate ?? rateOf(host, 'code'), source: BY_CODE, kind: OWN_CODE }]
  if (!inviter) return []
  const kind = sellerId ? OTHERS : PLATFORM
  const direct: Share = { of: inviter, rate: rateOf(inviter, 'direct'), source: DIRECT, kind }
  const above = memberOf(inviter.inviter)
  if (!above) return [direct]
  const isTeam = inviter.standing === PROMOTER && leads(above)
  const rate = rateOf(above, isTeam ? 'team' : 'indirect')
  return [direct, { of: above, rate, source: INDIRECT, kind: isTeam ? TEAM : kind }]
}
let count = 0
/** What one sale earns for all who have a share in it. */
export function earningsOf(buyer: Account, sale: Sale, state = FROZEN): Earning[] {
  const { sellerId, inviteCode: _code, promoter: _promoter, ...facts } = sale
  const kind = sellerId
    ? SERVICES
    : platformSells[Object.keys(platformSells).find(start => sale.title.startsWith(start)) ?? '']
  return (kind ? sharesOf(buyer, sale) : []).map(({ of, ...share }) => ({
    ...kind!,
    ...facts,
    ...share,
    id: 4000 + count++,
    owner: of.userId,
    buyer: buyer.userId,
    commission: Math.round((fen(sale.price) * share.rate) / 100) / 100,
    state,
  }))
}

const goods: Pick<Sale, 'title' | 'price' | 'sellerId'>[] = [
  { title: '会员 年度', price: 298 },
  { title: '劳动合同审查', price: 299, sellerId: 1003 },
  { title: 'Drelby小店 个人旗舰版', price: 365 },
  { title: '小微企业代理记账', price: 260, sellerId: 1004 },
  { title: 'AI助理 常用包', price: 29 },
  { title: '申论批改 90分冲刺', price: 128 },
]
const HOURS = 24
/** What those without an order of their own here have bought since they came; one of them by a friend's code. */
const pastSales = () =>
  programme.people.flatMap((buyer, place) =>
    [0, 1, 2].flatMap(turn => {
      const hours = 3 + place * 19 + turn * 32 * HOURS
      const createTime = ago(hours, 'hour')
      if (createTime < buyer.createTime) return []
      const businessNo = `YD${createTime.slice(0, 10).replace(/-/g, '')}${800100 + place * 3 + turn}`
      const inviteCode = buyer.userId === 3104 && turn ? 'YD1005' : undefined
      const sale = { ...goods[(place + turn) % goods.length]!, businessNo, createTime, inviteCode }
      return earningsOf(buyer, sale, sale.sellerId && hours < 7 * HOURS ? FROZEN : FREE)
    }),
  )
const [UNPAID, CANCELLED, COMPLETED, REFUNDED] = [100, 110, 230, 310]
/** What an order's end makes of its commissions, which are frozen until then. */
const atEnd: Record<number, number> = { [COMPLETED]: FREE, [REFUNDED]: RETURNED }
const saleOf = (order: Order): Sale => ({
  ...pick(order, ['sellerId', 'inviteCode', 'createTime', 'promoter']),
  businessNo: order.orderNo,
  title: order.orderDetail[0]!.productTitle,
  price: order.payPrice,
})
/** The orders of the accounts have earned something, too. */
const pastOrders = () =>
  trade.orders
    .filter(({ orderStatus }) => ![UNPAID, CANCELLED].includes(orderStatus))
    .flatMap(order => {
      const buyer = userOf(order.userId)
      return buyer ? earningsOf(buyer, saleOf(order), atEnd[order.orderStatus]) : []
    })

interface Withdrawal {
  id: number
  businessNo: string
  userId: Id
  ids: Id[]
  sum: number
  /** Where the money goes. */
  card: Pick<PayoutCard, 'type' | 'alipayAccount' | 'unitName'>
  orderStatus: 0 | 1 | 2
  auditRejectReason?: string
  createTime: string
}
function withdrawal(id: number, userId: Id, paid: Earning[], more: Partial<Withdrawal> = {}): Withdrawal {
  const card = { type: PayoutType.alipay, alipayAccount: memberOf(userId)!.mobile }
  const [ids, sum] = [paid.map(({ id }) => id), total(paid)]
  return { id, businessNo: `TX2026${id}`, userId, ids, sum, card, orderStatus: 0, createTime: now(), ...more }
}
export const commissions = world<{ entries: Earning[]; withdrawals: Withdrawal[]; next: number }>(() => {
  count = 0
  const entries = newestFirst([...pastSales(), ...pastOrders()])
  /** The oldest that are free. */
  const take = (userId: Id, count: number, state: number) => {
    const taken = entries.filter(entry => sameId(entry.owner, userId) && entry.state === FREE).slice(-count)
    taken.forEach(entry => (entry.state = state))
    return taken
  }
  const paid = take(1005, 6, PAID)
  const onItsWay = take(1005, 3, ON_ITS_WAY)
  return {
    entries,
    withdrawals: [
      withdrawal(9002, 1005, onItsWay, { createTime: ago(2) }),
      withdrawal(9001, 1005, paid, { orderStatus: 1, createTime: ago(12) }),
      withdrawal(9000, 1005, take(1005, 2, FREE), {
        orderStatus: 2,
        auditRejectReason: '收款人姓名与实名认证信息不一致',
        createTime: ago(15),
      }),
      withdrawal(8999, 1007, take(1007, 4, PAID), { orderStatus: 1, createTime: ago(20) }),
    ],
    next: 9003,
  }
})

// --- sums ---
/** What was returned counts for nothing. */
export function total(entries: Earning[]) {
  return entries.reduce((sum, { commission, state }) => sum + (state === RETURNED ? 0 : fen(commission)), 0) / 100
}
export const commissionsOf = (userId: Id) => commissions.entries.filter(({ owner }) => sameId(owner, userId))
export function earnedBy(members: Account[]) {
  const ids = new Set(members.map(({ userId }) => String(userId)))
  return commissions.entries.filter(({ owner }) => ids.has(String(owner)))
}
/** A sale is that of its first earner, however many have a share in it; a returned one is none. */
export const salesOf = (entries: Earning[]) =>
  entries.filter(({ source, state, isRest }) => source !== INDIRECT && state !== RETURNED && !isRest)
export const sold = (entries: Earning[]) => salesOf(entries).reduce((sum, { price }) => sum + fen(price), 0) / 100

// --- what happens to them ---
/** What an order has earned, while a refund still takes it back. */
export const openOf = (orderNo: string) =>
  commissions.entries.filter(({ businessNo, state }) => businessNo === orderNo && [FREE, FROZEN].includes(state))
/** An order earns once it is paid for. Completed, it sets that free; a refund takes it back. */
onMoved((order, from) => {
  const buyer = userOf(order.userId)
  if (buyer && from === UNPAID && order.orderStatus !== CANCELLED && order.payPrice) {
    const sale = { ...saleOf(order), createTime: now() }
    const host = hostOf(sale)
    // his first purchase by a code or a link binds him to its owner, unless that is one of his own people
    if (!buyer.inviter && host && !mayRead(buyer, host.userId)) buyer.inviter = host.userId
    commissions.entries.unshift(...earningsOf(buyer, sale))
  }
  const state = atEnd[order.orderStatus]
  if (state !== undefined) for (const entry of openOf(order.orderNo)) entry.state = state
})
/** A part of what was paid for an order goes back, and as much of what it has earned. */
export function giveBack(orderNo: string, share: number) {
  const rest = (yuan: number) => Math.round(fen(yuan) * (1 - share)) / 100
  for (const entry of openOf(orderNo))
    Object.assign(entry, { price: rest(entry.price), commission: rest(entry.commission) })
}
export const entryOf = (id: Id) => commissions.entries.find(entry => sameId(entry.id, id))!
export function fileWithdrawal(userId: Id, asked: Earning[], card: Withdrawal['card']) {
  commissions.withdrawals.unshift(withdrawal(commissions.next++, userId, asked, { card }))
  asked.forEach(entry => (entry.state = ON_ITS_WAY))
}
/** So many fen of these entries; the last of them is divided where it is worth more. */
export function takeFrom(entries: Earning[], amount: number) {
  return entries.filter(entry => {
    const rest = fen(entry.commission) - amount
    if (amount > 0 && rest > 0) {
      const left = { ...entry, id: 4000 + count++, commission: rest / 100, isRest: true }
      commissions.entries.splice(commissions.entries.indexOf(entry) + 1, 0, left)
      entry.commission = amount / 100
    }
    const isTaken = amount > 0
    amount = Math.max(-rest, 0)
    return isTaken
  })
}
function settle(id: Id, state: number, change: Partial<Withdrawal>) {
  const row = commissions.withdrawals.find(other => sameId(other.id, id))!
  Object.assign(row, change)
  row.ids.forEach(id => (entryOf(id).state = state))
}
export const payOut = (id: Id) => settle(id, PAID, { orderStatus: 1 })
export const rejectPayout = (id: Id, auditRejectReason: string) =>
  settle(id, FREE, { orderStatus: 2, auditRejectReason })
