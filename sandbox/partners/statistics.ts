// the figures of the programme: of each partner for himself and his superiors, of all for administrators
import dayjs from 'dayjs'
import { uniqBy } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import { corporatePerformance, getMarketUserInfo, getUserCommission, standingDataInfo } from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import type { Account } from '../accounts'
import { answer, pageOf } from '../answers'
import * as book from './commissions'
import { countsOf, denied, recordOf, whoIs } from './memberLists'
import * as people from './members'

type Entries = book.Earning[]
const { CITY, INTERNAL, PROMOTER, everybody, newcomers, ofStanding, won } = people
const { commissions, commissionsOf, earnedBy, total, todays, walletOf } = book

/** About one member, for whoever may read of him; without a user the caller asks about himself. */
function tell<Body extends { userId?: Id | null } | void, Data>(
  endpoint: Endpoint<Body, Data>,
  give: (member: Account, body: Body, user: Account) => NoInfer<Data>,
) {
  answer(endpoint, (body, { user }) => {
    const userId = body?.userId
    if (!people.mayRead(user, userId)) return denied()
    return give(userId ? people.personOf(userId) : user, body, user)
  })
}
function administer<Body, Data>(endpoint: Endpoint<Body, Data>, give: (body: Body, user: Account) => NoInfer<Data>) {
  answer(endpoint, (body, { user }) => (user.admin ? give(body, user) : denied()))
}
const todayName = (name: string) => `today${name[0]!.toUpperCase()}${name.slice(1)}`

const countOf = <Total extends string, Today extends string>(members: Account[], name: Total, today: Today) =>
  ({ [name]: members.length, [today]: newcomers(members).length }) as Record<Total | Today, number>

// --- one member, and whom he has won ---
tell(statistics.getHisInvite, recordOf)
tell(statistics.getHisCommission, recordOf)
tell(statistics.getMyCommission, recordOf)
tell(statistics.getPromotionData, recordOf)
tell(statistics.getsmMarketingInfo, member => ({
  ...recordOf(member),
  creteTime: member.joined,
  idCard: member.authenticationStatus ? '已实名' : '未实名',
  mobile: member.mobile.replace(/(\d{3})\d{4}/, '$1****'),
  location: people.citiesOf(member.userId).map(({ address }) => address),
}))
/** No sums among these: the centre lays them over those of the commissions. */
tell(getMarketUserInfo, member => ({
  ...whoIs(member),
  ...countsOf(member.userId),
  admin: !!member.admin,
  status: 0,
  ...(member.admin && countOf(everybody(), 'totalNumber', 'todayNumber')),
}))
const from = (entries: Entries, source: number) => entries.filter(entry => !source || entry.source === source)
/** What somebody's orders have brought to whom he is bound to. */
const brought = (buyer: Id, source: number, owner: Id) =>
  total(from(commissionsOf(owner), source).filter(entry => sameId(entry.buyer, buyer)))
const bound = (owner: Id, type: 1 | 2) =>
  won(owner, type === 2).map(member => ({ ...recordOf(member), commission: brought(member.userId, type, owner) }))
tell(statistics.getInvitation, ({ userId }, { type, ...query }) => pageOf(bound(userId, type), query))
/** Who is not bound to the caller is told with what he has earned himself. */
tell(statistics.getUserMarketingInfo, (member, _, { userId }) => {
  const binding = people.bindingOf(member.userId, userId)
  return { ...recordOf(member), ...(binding && { commission: brought(member.userId, binding, userId) }) }
})
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const since = (day: string) => {
    const rows = bound(user.userId, type).filter(({ createTime }) => createTime >= day)
    return [rows.length, sumYuan(rows.map(({ commission }) => commission))] as const
  }
  const [invitationNumber, invitationCommission] = since('')
  const [monthInvitationNumber, monthInvitationCommission] = since(dayjs().format('YYYY-MM'))
  const [todayInvitationNumber, todayInvitationCommission] = since(dayjs().format('YYYY-MM-DD'))
  return {
    invitationNumber,
    invitationCommission,
    monthInvitationNumber,
    monthInvitationCommission,
    todayInvitationNumber,
    todayInvitationCommission,
  }
})
tell(statistics.getInviteDetail, ({ userId }, { type, ...query }) =>
  pageOf(
    ofStanding(people.teamOf(userId), type === 1 ? 0 : type).map(member => ({
      ...recordOf(member),
      straight: sameId(member.inviter, userId),
    })),
    query,
  ),
)

// --- day by day, as far as the days have come ---
const daysFrom = (first: dayjs.ConfigType, count = 7) =>
  Array.from({ length: count }, (_, place) => dayjs(first).add(place, 'day').format('YYYY-MM-DD'))
const lastDays = (count: number) => daysFrom(dayjs().subtract(count - 1, 'day'), count)
const labels = (days: string[]) => days.map(day => day.slice(5))
const perDay = <Row extends { createTime: string }>(days: string[], rows: Row[], sum = (rows: Row[]) => rows.length) =>
  days
    .filter(day => day <= dayjs().format('YYYY-MM-DD'))
    .map(day => sum(rows.filter(({ createTime }) => createTime.startsWith(day))))
export function daily(entries: Entries, count: number) {
  const sums = perDay(lastDays(count), entries, total)
  return labels(lastDays(count)).map((dayTime, place) => ({ dayTime, commission: sums[place] }))
}
tell(statistics.getCommissionTrendChart, ({ userId }, { time }) => ({
  dateTimeList: labels(daysFrom(time)),
  orderNumberList: perDay(daysFrom(time), commissionsOf(userId), total),
}))
tell(statistics.getPersonnelInvitationTrendChart, ({ userId }, { time }) => {
  const number = (type: 1 | 2) => perDay(daysFrom(time), bound(userId, type))
  return { direct: { dateTime: labels(daysFrom(time)), number: number(1) }, indirect: { number: number(2) } }
})
administer(statistics.getLatelyOrder, () => ({
  dateTimeList: labels(lastDays(7)),
  orderNumberList: perDay(lastDays(7), book.salesOf(commissions.entries)),
}))

// --- commissions by kind ---
/** What somebody's figures are read from: all of the platform for an administrator. */
const ledgerOf = ({ admin, userId }: Account) => (admin ? commissions.entries : commissionsOf(userId))
/** Shops that were opened are those that were paid for; what somebody pays for his shop later opens none. */
export function shopsIn(entries: Entries) {
  const paid = book.salesOf(entries).filter(({ orderType }) => orderType === book.SHOPS.orderType)
  return uniqBy(paid.reverse(), ({ buyer }) => String(buyer)).reverse()
}
answer(getUserCommission, (_, { user }) => {
  const entries = ledgerOf(user)
  const shops = walletOf(entries.filter(({ productType }) => productType === book.SHOPS.productType))
  return {
    ...walletOf(entries),
    shopTotalSaleroom: shops.totalSaleroom,
    shopTodaySaleroom: shops.todaySaleroom,
    shopTotalOrderCount: shops.totalOrder,
    shopTodayOrderCount: shops.todayOrder,
    shopTotalCommission: shops.totalCommission,
    todayShopTotalCommission: shops.todayCommission,
    shopCount: shopsIn(entries).length,
    todayShopCount: todays(shopsIn(entries)).length,
  }
})
type Parts = statistics.ProductSalesVolume &
  statistics.StandingSalesVolume &
  statistics.ProductCommission &
  statistics.StandingCommission
/** Sales and commissions of some parts of a ledger, each by its name, in all and for today. */
const partsOf = (parts: Record<string, Entries>) =>
  Object.fromEntries(
    Object.entries(parts).flatMap(([name, entries]) => {
      const figures = (entries: Entries) =>
        Object.entries({
          [`${name}SalesVolume`]: book.sold(entries),
          [`${name}Order`]: book.salesOf(entries).length,
          [`${name}Commission`]: total(entries),
        })
      return [...figures(entries), ...figures(todays(entries)).map(([name, value]) => [todayName(name), value])]
    }),
  ) as Parts
const byKind = (entries: Entries) =>
  Object.fromEntries(
    ['noPlatform', 'platform', 'alone', 'stimulate'].map((name, place) => [
      name,
      entries.filter(({ kind }) => kind === place + 1),
    ]),
  )
tell(statistics.myWallet, ({ userId }) => ({
  ...partsOf(byKind(commissionsOf(userId))),
  ...walletOf(commissionsOf(userId)),
}))
const soldTo = (entry: book.Earning) => ({
  ...whoIs(people.personOf(entry.buyer)),
  createTime: entry.createTime,
  commission: total([entry]),
  businessTypeName: entry.promotionBusinessName,
  commissionType: entry.kind,
  promoterUsertype: ([0, 1] as const)[entry.source - 1],
})
tell(statistics.getCommissionDetail, ({ userId }, { commissionType, ...query }) =>
  pageOf(from(commissionsOf(userId), Number(commissionType)).map(soldTo), query),
)
function kindPage(entries: Entries, query: statistics.CommissionQuery) {
  const rows = entries.filter(({ kind }) => kind === Number(query.commissionType))
  return { data: pageOf(rows.map(soldTo), query).data, commission: total(rows), todaycCommission: total(todays(rows)) }
}
tell(statistics.getCommissionPageList, ({ userId }, query) =>
  kindPage(
    commissionsOf(userId).filter(({ source }) => (source === book.INDIRECT) === !!Number(query.inviteType)),
    query,
  ),
)
tell(statistics.getCommodityTypeCommissionDetail, (member, query) =>
  kindPage(query.userId ? commissionsOf(member.userId) : ledgerOf(member), query),
)

// --- the levels and the whole, for administrators ---
const ofLevel = (standing: Id | null) => ofStanding(everybody(), standing || PROMOTER)
const ordinary = () => everybody().filter(({ standing }) => !standing)
administer(statistics.getStandingData, ({ standing, today }) => {
  const entries = earnedBy(ofLevel(standing))
  return { ...walletOf(today ? todays(entries) : entries), totalUser: ofLevel(standing).length }
})
administer(statistics.getStandingPageList, ({ standing, today, ...query }) => {
  const [members, fresh] = [ofLevel(standing), newcomers(ofLevel(standing))]
  const { data } = pageOf((today ? fresh : members).map(recordOf), query)
  return { data, totalUser: members.length, todayUser: fresh.length }
})
administer(statistics.getInsidePartnerPageList, ({ standing, ...query }) =>
  pageOf(ofLevel(standing).map(recordOf), query),
)
administer(standingDataInfo, () =>
  [PROMOTER, CITY, INTERNAL].map(standing => {
    const members = ofLevel(standing)
    return {
      ...walletOf(earnedBy(members)),
      ...countOf(members, 'totalStandingNumber', 'todayStandingNumber'),
      ...countOf(people.boundTo(members), 'totalNumber', 'todayNumber'),
      ...countOf(people.boundTo(members, true), 'straightTubeTotalNumber', 'straightTubeTodayNumber'),
    }
  }),
)
/** The sales of the whole company; points are what users without a standing earn. */
administer(corporatePerformance, () => {
  const { totalSaleroom, todaySaleroom, totalOrderCount, todayOrderCount } = walletOf(commissions.entries)
  return {
    ...walletOf(earnedBy(ordinary())),
    totalSaleroom,
    todaySaleroom,
    totalOrderCount,
    todayOrderCount,
    ...countOf(everybody(), 'totalNumber', 'todayNumber'),
  }
})
/** Everything about the platform; each page picks its part. */
function platform() {
  const { entries } = commissions
  const [internal, cities, promoters] = [INTERNAL, CITY, PROMOTER].map(ofLevel) as [Account[], Account[], Account[]]
  return {
    ...walletOf(entries),
    ...countOf(everybody(), 'totalUser', 'todayUser'),
    ...countOf(internal, 'totalInterior', 'todayInterior'),
    ...countOf(cities, 'totalCity', 'todayCity'),
    ...countOf(promoters, 'totalPromoter', 'todayPromoter'),
    ...countOf(promoters, 'noNatureUser', 'todayNoNatureUser'),
    ...countOf(ordinary(), 'natureUser', 'todayNatureUser'),
    ...partsOf({ disburse: entries, interior: earnedBy(internal), city: earnedBy(cities) }),
    ...partsOf({ promoterNoNature: earnedBy(promoters), promoter: earnedBy(ordinary()), ...byKind(entries) }),
  }
}
administer(statistics.getAdminUserInfo, (_, user) => ({ ...whoIs(user), ...platform() }))
administer(statistics.getIdentityDistribution, platform)
administer(statistics.getStandingSalesVolume, platform)
administer(statistics.getCommission, platform)
administer(statistics.getProductCommission, platform)
administer(statistics.getStandingCommission, platform)
administer(statistics.getProductSalesVolumeInfo, () => {
  const [services, others] = [true, false].map(are =>
    commissions.entries.filter(({ productType }) => (productType === book.SERVICES.productType) === are),
  ) as [Entries, Entries]
  return { ...platform(), ...partsOf({ noPlatform: services, platform: others }) }
})

// --- the cities ---
/** The city partners of a region, each with his cities there. */
const partnersIn = (region?: Id) =>
  ofLevel(CITY).flatMap(member => {
    const cities = people
      .citiesOf(member.userId)
      .filter(({ codes }) => !region || codes.split('-').includes(`${region}`))
    const allLocations = cities.map(({ address }) => address).join('、')
    return cities.length || !region ? [{ ...recordOf(member), allLocations }] : []
  })
administer(statistics.regionalDistributionMap, () => {
  const cities = ofLevel(CITY).flatMap(({ userId }) => people.citiesOf(userId))
  return [...new Map(cities.map(({ codes, address }) => [codes.split('-')[0]!, address.split('-')[0]!]))]
    .map(([provinceId, provinceName]) => {
      const headImg = partnersIn(provinceId).map(({ headImg }) => headImg)
      return { provinceId, provinceName, headImg, count: headImg.length }
    })
    .sort((one, other) => other.count - one.count)
})
administer(statistics.findProvince, ({ provinceId }) =>
  partnersIn(provinceId).map(row => ({ ...row, location: row.allLocations })),
)
administer(statistics.getCityUserList, ({ keyWork, provinceId, cityId, countyId, ...query }) =>
  pageOf(
    partnersIn(countyId || cityId || provinceId).filter(row =>
      `${row.nickName} ${row.mobile} ${row.allLocations}`.includes(keyWork),
    ),
    query,
  ),
)
