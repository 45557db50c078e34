// the figures of the programme: of each partner for himself and his superiors, of all for administrators
import dayjs from 'dayjs'
import { mapValues, partition, uniqBy } from 'es-toolkit'
import { corporatePerformance, getMarketUserInfo, getUserCommission, standingDataInfo } from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import type { Account } from '../accounts'
import { answer, pageOf, says } from '../answers'
import * as book from './commissions'
import { both, count, countsOf, during, recordOf, thisMonth, today, walletOf, whoIs } from './figures'
import * as people from './members'
import { scope, tell, tellPage, type View } from './views'

type Entries = book.Earning[]
const { CITY, INTERNAL, PROMOTER, everybody, ofStanding, won } = people
const { commissionsOf, earnedBy, salesOf, sold, total } = book

// --- one member, and whom he has won ---
const record = ({ member }: View) => recordOf(member)
tell(statistics.getHisInvite, scope.own, record)
tell(statistics.getHisCommission, scope.own, record)
tell(statistics.getMyCommission, scope.own, record)
tell(statistics.getPromotionData, scope.own, record)
tell(statistics.getsmMarketingInfo, scope.own, ({ member }) => ({
  ...recordOf(member),
  creteTime: member.createTime,
  idCard: member.authenticationStatus ? '已实名' : '未实名',
  mobile: member.mobile.replace(/(\d{3})\d{4}/, '$1****'),
  location: people.citiesOf(member.userId).map(({ address }) => address),
}))
/** No sums among these: the centre lays them over those of the commissions. */
tell(getMarketUserInfo, scope.own, ({ member }) => ({
  ...whoIs(member),
  ...countsOf(member.userId),
  admin: !!member.admin,
  status: 0,
  ...(member.admin && both(everybody(), 'totalNumber', 'todayNumber')),
}))
const from = (entries: Entries, source: number) =>
  entries.filter(entry => entry.state !== book.RETURNED && (!source || entry.source === source))
/** What somebody's orders have brought to whom he is bound to. */
const brought = (buyer: Id, source: number, owner: Id) =>
  total(from(commissionsOf(owner), source).filter(entry => sameId(entry.buyer, buyer)))
const bound = (owner: Id, type: 1 | 2) =>
  won(owner, type).map(member => ({ ...recordOf(member), commission: brought(member.userId, type, owner) }))
tellPage(statistics.getInvitation, scope.own, ({ member }, { type }) => bound(member.userId, type))
/** Who is not bound to the caller is told with what he has earned himself. */
tell(statistics.getUserMarketingInfo, scope.own, ({ member }, _, { userId }) => {
  const binding = people.bindingOf(member, userId)
  return { ...recordOf(member), ...(binding && { commission: brought(member.userId, binding, userId) }) }
})
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const times = { invitation: '', monthInvitation: thisMonth(), todayInvitation: today() }
  const figures = Object.entries(times).map(([name, time]) => {
    const rows = during(bound(user.userId, type), time)
    return { [`${name}Number`]: rows.length, [`${name}Commission`]: sumYuan(rows.map(row => row.commission)) }
  })
  return Object.assign({}, ...figures) as statistics.BindingSummary
})
tellPage(statistics.getInviteDetail, scope.own, ({ member, people }, { type }) =>
  ofStanding(people, type === 1 ? 0 : type).map(one => ({
    ...recordOf(one),
    straight: sameId(one.inviter, member.userId),
  })),
)

// --- day by day, as far as the days have come ---
const daysFrom = (first: dayjs.ConfigType, count = 7) =>
  Array.from({ length: count }, (_, place) => dayjs(first).add(place, 'day').format('YYYY-MM-DD'))
const lastDays = (count: number) => daysFrom(dayjs().subtract(count - 1, 'day'), count)
const labels = (days: string[]) => days.map(day => day.slice(5))
const perDay = <Of extends { createTime: string }>(days: string[], rows: Of[], value: (rows: Of[]) => number = count) =>
  days.filter(day => day <= today()).map(day => value(during(rows, day)))
export function daily(entries: Entries, days: number) {
  const sums = perDay(lastDays(days), entries, total)
  return labels(lastDays(days)).map((dayTime, place) => ({ dayTime, commission: sums[place] }))
}
tell(statistics.getCommissionTrendChart, scope.own, ({ entries }, { time }) => ({
  dateTimeList: labels(daysFrom(time)),
  orderNumberList: perDay(daysFrom(time), entries, total),
}))
tell(statistics.getPersonnelInvitationTrendChart, scope.own, ({ member }, { time }) => {
  const [direct, indirect] = ([1, 2] as const).map(type => perDay(daysFrom(time), won(member.userId, type)))
  return { direct: { dateTime: labels(daysFrom(time)), number: direct! }, indirect: { number: indirect! } }
})
tell(statistics.getLatelyOrder, scope.all, ({ entries }) => ({
  dateTimeList: labels(lastDays(7)),
  orderNumberList: perDay(lastDays(7), salesOf(entries)),
}))

// --- commissions by kind ---
/** Shops that were opened are those that were paid for; what somebody pays for his shop later opens none. */
export function shopsIn(entries: Entries) {
  const paid = salesOf(entries).filter(({ orderType }) => orderType === book.SHOPS.orderType)
  return uniqBy(paid.reverse(), ({ buyer }) => String(buyer)).reverse()
}
tell(getUserCommission, scope.most, ({ entries }) => {
  const ofShops = entries.filter(({ productType }) => productType === book.SHOPS.productType)
  return {
    ...walletOf(entries),
    ...both(ofShops, 'shopTotalSaleroom', 'shopTodaySaleroom', sold),
    ...both(salesOf(ofShops), 'shopTotalOrderCount', 'shopTodayOrderCount'),
    ...both(ofShops, 'shopTotalCommission', 'todayShopTotalCommission', total),
    ...both(shopsIn(entries), 'shopCount', 'todayShopCount'),
  }
})
type Parts = statistics.ProductSalesVolume &
  statistics.StandingSalesVolume &
  statistics.ProductCommission &
  statistics.StandingCommission
/** Sales and commissions of some parts of what was earned, each by its name. */
function partsOf(parts: Record<string, Entries>) {
  const figures = Object.entries(parts).flatMap(([name, entries]) => {
    const today = `today${name[0]!.toUpperCase()}${name.slice(1)}`
    return [
      both(entries, `${name}SalesVolume`, `${today}SalesVolume`, sold),
      both(salesOf(entries), `${name}Order`, `${today}Order`),
      both(entries, `${name}Commission`, `${today}Commission`, total),
    ]
  })
  return Object.assign({}, ...figures) as Parts
}
/** What was returned is in no wallet. */
const ofKind = (entries: Entries, asked: number) =>
  entries.filter(({ kind, state }) => kind === asked && state !== book.RETURNED)
const byKind = (entries: Entries) =>
  mapValues({ noPlatform: 1, platform: 2, alone: 3, stimulate: 4 }, kind => ofKind(entries, kind))
tell(statistics.myWallet, scope.own, ({ entries }) => ({ ...partsOf(byKind(entries)), ...walletOf(entries) }))
const soldTo = (entry: book.Earning) => ({
  ...whoIs(people.personOf(entry.buyer)),
  createTime: entry.createTime,
  commission: total([entry]),
  businessTypeName: entry.promotionBusinessName,
  commissionType: entry.kind,
  promoterUsertype: ([0, 1] as const)[entry.source - 1],
})
tellPage(statistics.getCommissionDetail, scope.own, ({ entries }, { commissionType }) =>
  from(entries, commissionType).map(soldTo),
)
/** The rows that are `shown`, and what all of the kind have brought. */
function kindPage(entries: Entries, query: statistics.CommissionQuery, shown = (_: book.Earning) => true) {
  const rows = ofKind(entries, Number(query.commissionType))
  const { data } = pageOf(rows.filter(shown).map(soldTo), query)
  return { data, ...both(rows, 'commission', 'todaycCommission', total) }
}
tell(statistics.getCommissionPageList, scope.own, ({ entries }, query) =>
  kindPage(entries, query, ({ source }) => (source === book.INDIRECT) === !!Number(query.inviteType)),
)
tell(statistics.getCommodityTypeCommissionDetail, scope.most, ({ entries }, query) => kindPage(entries, query))

// --- the levels and the whole, for administrators ---
const ofLevel = (standing: Id | null) => ofStanding(everybody(), standing || PROMOTER)
const ordinary = () => everybody().filter(({ standing }) => !standing)
tell(statistics.getStandingData, scope.all, (_, { standing, today }) => {
  const entries = earnedBy(ofLevel(standing))
  return { ...walletOf(today ? during(entries) : entries), totalUser: ofLevel(standing).length }
})
tell(statistics.getStandingPageList, scope.all, (_, { standing, today, ...query }) => {
  const members = ofLevel(standing)
  const { data } = pageOf((today ? during(members) : members).map(recordOf), query)
  return { data, ...both(members, 'totalUser', 'todayUser') }
})
tellPage(statistics.getInsidePartnerPageList, scope.all, (_, { standing }) => ofLevel(standing).map(recordOf))
tell(standingDataInfo, scope.all, () =>
  [PROMOTER, CITY, INTERNAL].map(standing => {
    const members = ofLevel(standing)
    return {
      ...walletOf(earnedBy(members)),
      ...both(members, 'totalStandingNumber', 'todayStandingNumber'),
      ...both(people.boundTo(members), 'totalNumber', 'todayNumber'),
      ...both(people.boundTo(members, true), 'straightTubeTotalNumber', 'straightTubeTodayNumber'),
    }
  }),
)
tell(corporatePerformance, scope.natural, ({ people, entries }) => ({
  ...walletOf(entries),
  ...both(people, 'totalNumber', 'todayNumber'),
}))
/** Everything about the platform; each page picks its part. */
function platform({ member, people, entries }: View) {
  const [internal, cities, promoters] = [INTERNAL, CITY, PROMOTER].map(ofLevel) as [Account[], Account[], Account[]]
  return {
    ...whoIs(member),
    ...walletOf(entries),
    ...both(people, 'totalUser', 'todayUser'),
    ...both(internal, 'totalInterior', 'todayInterior'),
    ...both(cities, 'totalCity', 'todayCity'),
    ...both(promoters, 'totalPromoter', 'todayPromoter'),
    ...both(promoters, 'noNatureUser', 'todayNoNatureUser'),
    ...both(ordinary(), 'natureUser', 'todayNatureUser'),
    ...partsOf({ disburse: entries, interior: earnedBy(internal), city: earnedBy(cities) }),
    ...partsOf({ promoterNoNature: earnedBy(promoters), promoter: earnedBy(ordinary()), ...byKind(entries) }),
  }
}
tell(statistics.getAdminUserInfo, scope.all, platform)
tell(statistics.getIdentityDistribution, scope.all, platform)
tell(statistics.getStandingSalesVolume, scope.all, platform)
tell(statistics.getCommission, scope.all, platform)
tell(statistics.getProductCommission, scope.all, platform)
tell(statistics.getStandingCommission, scope.all, platform)
tell(statistics.getProductSalesVolumeInfo, scope.all, view => {
  const [noPlatform, own] = partition(view.entries, ({ productType }) => productType === book.SERVICES.productType)
  return { ...platform(view), ...partsOf({ noPlatform, platform: own }) }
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
tell(statistics.regionalDistributionMap, scope.all, () => {
  const cities = ofLevel(CITY).flatMap(({ userId }) => people.citiesOf(userId))
  return [...new Map(cities.map(({ codes, address }) => [codes.split('-')[0]!, address.split('-')[0]!]))]
    .map(([provinceId, provinceName]) => {
      const headImg = partnersIn(provinceId).map(({ headImg }) => headImg)
      return { provinceId, provinceName, headImg, count: headImg.length }
    })
    .sort((one, other) => other.count - one.count)
})
tell(statistics.findProvince, scope.all, (_, { provinceId }) =>
  partnersIn(provinceId).map(row => ({ ...row, location: row.allLocations })),
)
tellPage(statistics.getCityUserList, scope.all, (_, { keyWork, provinceId, cityId, countyId }) =>
  partnersIn(countyId || cityId || provinceId).filter(row => says(keyWork, row.nickName, row.mobile, row.allLocations)),
)
