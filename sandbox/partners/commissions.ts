// The commissions of the partner programme: who earns how much from which order, and how it is paid out.
import { pick } from 'es-toolkit'
import { type PayoutCard, PayoutType } from '@/api/funds'
import { PartnerRateType, equityConfigData } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, type Account } from '../accounts'
import { answer } from '../answers'
import { ago, newestFirst, now } from '../clock'
import { onOrderStateChanged, orderData, type StoredOrder as Order } from '../orders/orders'
import type { Service } from '../shopping/catalogue'
import { toFen } from '../shopping/products'
import { createSandboxData } from '../sandboxData'
import {
  STANDING_CITY_PARTNER,
  STANDING_INTERNAL_PARTNER,
  canReadMember,
  memberOf,
  ownerOfReferralCode,
  partnerProgramme,
  STANDING_PROMOTER,
} from './members'

/**
 * The states of a commission, with the numbers that the filter of the app's list uses. A commission can only be withdrawn in the state 0.
 * In the state 6 it is lost, because the buyer got a refund.
 */
export const COMMISSION_WITHDRAWABLE = 0
export const COMMISSION_FROZEN = 1
export const COMMISSION_WITHDRAWING = 2
export const COMMISSION_PAID_OUT = 3
export const COMMISSION_LOST = 6

/**
 * The reason why a member earns a commission: 1 he has invited the buyer, 2 he has invited the buyer's inviter, 3 the buyer has used his
 * code or link.
 */
export const SOURCE_DIRECT_INVITATION = 1
export const SOURCE_INDIRECT_INVITATION = 2
const BY_CODE = 3

/**
 * The kinds of commission: for products of shops, for products of the platform, for sales by the earner's own code, and for sales to people
 * whom his promoters have invited.
 */
const [SHOP_PRODUCTS, PLATFORM_PRODUCTS, OWN_CODE, TEAM] = [1, 2, 3, 4] as const

interface ProductLineFields {
  orderType: number
  promotionBusinessName: string
  productType: number
}
const productLine = (orderType: number, promotionBusinessName: string, productType = 1): ProductLineFields => ({
  orderType,
  promotionBusinessName,
  productType,
})
export const SERVICE_PRODUCT_LINE = productLine(0, '专业服务', 2)
export const SHOP_PRODUCT_LINE = productLine(28, 'Drelby小店', 3)
export const VIP_PRODUCT_LINE = productLine(14, '平台VIP')
export const ESSAY_PRODUCT_LINE = productLine(23, 'AI申论')
/**
 * The platform's own products that earn a commission, by the first words of an order's title. Deposits and the fees of partners earn none.
 */
const businessByTitle: Record<string, ProductLineFields> = {
  Drelby小店: SHOP_PRODUCT_LINE,
  团队账号卡: productLine(30, '团队账户', 3),
  AI助理: productLine(31, 'AI助理包', 3),
  会员: VIP_PRODUCT_LINE,
  公文包: VIP_PRODUCT_LINE,
  积分充值: productLine(20, '积分充值'),
  萌宝预测: productLine(20, '积分充值'),
  申论批改: ESSAY_PRODUCT_LINE,
}

/** The commission that one member gets for one sale. */
export interface Commission extends ProductLineFields {
  id: number
  /** The user who gets the commission. */
  owner: Id
  /** The user who has bought the product. */
  buyer: Id
  businessNo: string
  title: string
  price: number
  /** The commission in percent of the product's price. */
  rate: number
  commission: number
  source: typeof SOURCE_DIRECT_INVITATION | typeof SOURCE_INDIRECT_INVITATION | typeof BY_CODE
  kind: 1 | 2 | 3 | 4
  state: number
  createTime: string
  /** Set on the remaining part of a commission from which the user has withdrawn a part. It must not count as another sale. */
  isRest?: boolean
}

// --- the members' shares of a sale ---
type Rates = Record<'direct' | 'indirect' | 'code', number> & { team?: number }
/**
 * The commissions in percent, by the standing (rank) of the member who earns them. The app shows the rates of a standing in the order in
 * which they are written here. Ordinary users earn as much as promoters.
 */
const rates: Record<number, Rates> = {
  [STANDING_PROMOTER]: { direct: 12, indirect: 3, code: 8 },
  [STANDING_CITY_PARTNER]: { indirect: 4, direct: 15, team: 6, code: 10 },
  [STANDING_INTERNAL_PARTNER]: { indirect: 5, direct: 18, team: 7, code: 11 },
}
/** The fee that a partner pays for each city, in yuan. */
export const PARTNERSHIP_PRICE_PER_CITY = 300
answer(equityConfigData, ({ type }) => {
  const standing = {
    [PartnerRateType.promoter]: STANDING_PROMOTER,
    [PartnerRateType.city]: STANDING_CITY_PARTNER,
    [PartnerRateType.internal]: STANDING_INTERNAL_PARTNER,
  }[type]
  const [acommission1, acommission2, acommission3, acommission4] = Object.values(rates[standing]!)
  return {
    franchiseFee: standing === STANDING_CITY_PARTNER ? PARTNERSHIP_PRICE_PER_CITY : undefined,
    acommission1,
    acommission2,
    acommission3,
    acommission4,
  }
})
export const isInternalOrCityPartner = ({ standing }: Account) =>
  standing === STANDING_INTERNAL_PARTNER || standing === STANDING_CITY_PARTNER
const rateOf = ({ standing }: Account, share: keyof Rates) => rates[standing || STANDING_PROMOTER]![share]!

type Sale = Pick<Commission, 'businessNo' | 'title' | 'price' | 'createTime'> & {
  sellerId?: Id
  inviteCode?: string
  promoter?: Service['promoter']
}
type Share = Pick<Commission, 'rate' | 'source' | 'kind'> & { of: Account }
/** The member who has recommended the product to the buyer, by his own link or by his code. */
const recommenderOf = ({ promoter, inviteCode }: Sale) => memberOf(promoter?.userId) ?? ownerOfReferralCode(inviteCode)
/**
 * Returns the members who earn a commission from a sale, each with his share in percent. If a member has recommended the product by a link
 * or a code, only this member earns a commission. Otherwise the member who invited the buyer earns one, and so does the member who invited
 * that inviter. Both also earn one if the buyer has typed the code of his own inviter.
 */
function sharesOf(buyer: Account, sale: Sale): Share[] {
  const { sellerId, promoter } = sale
  const [inviter, recommender] = [memberOf(buyer.inviter), recommenderOf(sale)]
  if (recommender && recommender !== buyer && (promoter || recommender !== inviter))
    return [{ of: recommender, rate: promoter?.rate ?? rateOf(recommender, 'code'), source: BY_CODE, kind: OWN_CODE }]
  if (!inviter) return []
  const kind = sellerId ? SHOP_PRODUCTS : PLATFORM_PRODUCTS
  const direct: Share = { of: inviter, rate: rateOf(inviter, 'direct'), source: SOURCE_DIRECT_INVITATION, kind }
  const upperInviter = memberOf(inviter.inviter)
  if (!upperInviter) return [direct]
  const isTeam = inviter.standing === STANDING_PROMOTER && isInternalOrCityPartner(upperInviter)
  const rate = rateOf(upperInviter, isTeam ? 'team' : 'indirect')
  return [direct, { of: upperInviter, rate, source: SOURCE_INDIRECT_INVITATION, kind: isTeam ? TEAM : kind }]
}
let count = 0
/** The commissions that one sale brings to all members who have a share in it. */
export function commissionsFromSale(buyer: Account, sale: Sale, state = COMMISSION_FROZEN): Commission[] {
  const { sellerId, inviteCode: _code, promoter: _promoter, ...facts } = sale
  const kind = sellerId
    ? SERVICE_PRODUCT_LINE
    : businessByTitle[Object.keys(businessByTitle).find(start => sale.title.startsWith(start)) ?? '']
  return (kind ? sharesOf(buyer, sale) : []).map(({ of, ...share }) => ({
    ...kind!,
    ...facts,
    ...share,
    id: 4000 + count++,
    owner: of.userId,
    buyer: buyer.userId,
    commission: Math.round((toFen(sale.price) * share.rate) / 100) / 100,
    state,
  }))
}

const sampleProducts: Pick<Sale, 'title' | 'price' | 'sellerId'>[] = [
  { title: '会员 年度', price: 298 },
  { title: '劳动合同审查', price: 299, sellerId: 1003 },
  { title: 'Drelby小店 个人旗舰版', price: 365 },
  { title: '小微企业代理记账', price: 260, sellerId: 1004 },
  { title: 'AI助理 常用包', price: 29 },
  { title: '申论批改 90分冲刺', price: 128 },
]
const HOURS_A_DAY = 24
/** The commissions for sample sales to members who have no orders in the sandbox. One of these buyers used a friend's code. */
const sampleCommissions = () =>
  partnerProgramme.people.flatMap((buyer, index) =>
    [0, 1, 2].flatMap(saleIndex => {
      const hours = 3 + index * 19 + saleIndex * 32 * HOURS_A_DAY
      const createTime = ago(hours, 'hour')
      if (createTime < buyer.createTime) return []
      const businessNo = `YD${createTime.slice(0, 10).replace(/-/g, '')}${800100 + index * 3 + saleIndex}`
      const inviteCode = buyer.userId === 3104 && saleIndex ? 'YD1005' : undefined
      const sale = {
        ...sampleProducts[(index + saleIndex) % sampleProducts.length]!,
        businessNo,
        createTime,
        inviteCode,
      }
      return commissionsFromSale(
        buyer,
        sale,
        sale.sellerId && hours < 7 * HOURS_A_DAY ? COMMISSION_FROZEN : COMMISSION_WITHDRAWABLE,
      )
    }),
  )
const [UNPAID, CANCELLED, COMPLETED, REFUNDED] = [100, 110, 230, 310]
/** The state that a commission gets when its order is completed or refunded. Until then the commission is frozen. */
const stateAfterOrder: Record<number, number> = { [COMPLETED]: COMMISSION_WITHDRAWABLE, [REFUNDED]: COMMISSION_LOST }
const saleOf = (order: Order): Sale => ({
  ...pick(order, ['sellerId', 'inviteCode', 'createTime', 'promoter']),
  businessNo: order.orderNo,
  title: order.orderDetail[0]!.productTitle,
  price: order.payPrice,
})
/** The commissions for the sample orders of the demo accounts. */
const orderCommissions = () =>
  orderData.orders
    .filter(({ orderStatus }) => ![UNPAID, CANCELLED].includes(orderStatus))
    .flatMap(order => {
      const buyer = userOf(order.userId)
      return buyer ? commissionsFromSale(buyer, saleOf(order), stateAfterOrder[order.orderStatus]) : []
    })

interface Withdrawal {
  id: number
  businessNo: string
  userId: Id
  ids: Id[]
  sum: number
  /** The account to which the commissions are paid out. */
  card: Pick<PayoutCard, 'type' | 'alipayAccount' | 'unitName'>
  orderStatus: 0 | 1 | 2
  auditRejectReason?: string
  createTime: string
}
function withdrawal(id: number, userId: Id, paid: Commission[], more: Partial<Withdrawal> = {}): Withdrawal {
  const card = { type: PayoutType.alipay, alipayAccount: memberOf(userId)!.mobile }
  const [ids, sum] = [paid.map(({ id }) => id), sumCommissions(paid)]
  return { id, businessNo: `TX2026${id}`, userId, ids, sum, card, orderStatus: 0, createTime: now(), ...more }
}
export const commissions = createSandboxData<{ entries: Commission[]; withdrawals: Withdrawal[]; next: number }>(() => {
  count = 0
  const entries = newestFirst([...sampleCommissions(), ...orderCommissions()])
  /** Changes the state of a member's oldest withdrawable commissions, and returns these commissions. */
  const changeOldest = (userId: Id, count: number, state: number) => {
    const changed = entries
      .filter(entry => sameId(entry.owner, userId) && entry.state === COMMISSION_WITHDRAWABLE)
      .slice(-count)
    changed.forEach(entry => (entry.state = state))
    return changed
  }
  const paid = changeOldest(1005, 6, COMMISSION_PAID_OUT)
  const beingPaid = changeOldest(1005, 3, COMMISSION_WITHDRAWING)
  return {
    entries,
    withdrawals: [
      withdrawal(9002, 1005, beingPaid, { createTime: ago(2) }),
      withdrawal(9001, 1005, paid, { orderStatus: 1, createTime: ago(12) }),
      withdrawal(9000, 1005, changeOldest(1005, 2, COMMISSION_WITHDRAWABLE), {
        orderStatus: 2,
        auditRejectReason: '收款人姓名与实名认证信息不一致',
        createTime: ago(15),
      }),
      withdrawal(8999, 1007, changeOldest(1007, 4, COMMISSION_PAID_OUT), { orderStatus: 1, createTime: ago(20) }),
    ],
    next: 9003,
  }
})

// --- sums of commissions ---
/** The sum of commissions in yuan, without those that were lost by a refund. */
export function sumCommissions(entries: Commission[]) {
  return (
    entries.reduce((sum, { commission, state }) => sum + (state === COMMISSION_LOST ? 0 : toFen(commission)), 0) / 100
  )
}
export const commissionsOf = (userId: Id) => commissions.entries.filter(({ owner }) => sameId(owner, userId))
export function commissionsEarnedBy(members: Account[]) {
  const ids = new Set(members.map(({ userId }) => String(userId)))
  return commissions.entries.filter(({ owner }) => ids.has(String(owner)))
}
/**
 * The sales that brought these commissions, without refunded sales. When two members have earned from the same sale, it is counted only for
 * the buyer's inviter.
 */
export const salesOf = (entries: Commission[]) =>
  entries.filter(
    ({ source, state, isRest }) => source !== SOURCE_INDIRECT_INVITATION && state !== COMMISSION_LOST && !isRest,
  )
/** The sum of what the buyers have paid, in yuan. */
export const sumSales = (entries: Commission[]) =>
  salesOf(entries).reduce((sum, { price }) => sum + toFen(price), 0) / 100

// --- changes of commissions ---
/** The commissions of an order that are lost if the buyer gets a refund. */
export const cancellableCommissionsOf = (orderNo: string) =>
  commissions.entries.filter(
    ({ businessNo, state }) => businessNo === orderNo && [COMMISSION_WITHDRAWABLE, COMMISSION_FROZEN].includes(state),
  )
/**
 * Members earn commissions when an order is paid. They can withdraw them when the order is completed. They lose them if the buyer gets a
 * refund.
 */
onOrderStateChanged((order, from) => {
  const buyer = userOf(order.userId)
  if (buyer && from === UNPAID && order.orderStatus !== CANCELLED && order.payPrice) {
    const sale = { ...saleOf(order), createTime: now() }
    const recommender = recommenderOf(sale)
    // If the buyer has no inviter yet, the member who has recommended the product becomes his inviter. This isn't possible if the buyer
    // himself has invited that member, directly or through others.
    if (!buyer.inviter && recommender && !canReadMember(buyer, recommender.userId)) buyer.inviter = recommender.userId
    commissions.entries.unshift(...commissionsFromSale(buyer, sale))
  }
  const state = stateAfterOrder[order.orderStatus]
  if (state !== undefined) for (const entry of cancellableCommissionsOf(order.orderNo)) entry.state = state
})
/** When a part of an order's price is refunded, lowers its commissions by the same share. */
export function reduceCommissions(orderNo: string, share: number) {
  const rest = (yuan: number) => Math.round(toFen(yuan) * (1 - share)) / 100
  for (const entry of cancellableCommissionsOf(orderNo))
    Object.assign(entry, { price: rest(entry.price), commission: rest(entry.commission) })
}
export const commissionById = (id: Id) => commissions.entries.find(entry => sameId(entry.id, id))!
export function requestWithdrawal(userId: Id, requested: Commission[], card: Withdrawal['card']) {
  commissions.withdrawals.unshift(withdrawal(commissions.next++, userId, requested, { card }))
  requested.forEach(entry => (entry.state = COMMISSION_WITHDRAWING))
}
/**
 * Chooses commissions worth `amount` fen and returns them. If the last one is worth more than is needed, it is divided into two entries.
 */
export function chooseCommissionsWorth(entries: Commission[], amount: number) {
  return entries.filter(entry => {
    const rest = toFen(entry.commission) - amount
    if (amount > 0 && rest > 0) {
      const remainder = { ...entry, id: 4000 + count++, commission: rest / 100, isRest: true }
      commissions.entries.splice(commissions.entries.indexOf(entry) + 1, 0, remainder)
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
  row.ids.forEach(id => (commissionById(id).state = state))
}
export const payOutWithdrawal = (id: Id) => settle(id, COMMISSION_PAID_OUT, { orderStatus: 1 })
export const rejectPayout = (id: Id, auditRejectReason: string) =>
  settle(id, COMMISSION_WITHDRAWABLE, { orderStatus: 2, auditRejectReason })
