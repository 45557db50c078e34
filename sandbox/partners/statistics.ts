// The statistics of the programme: those of each partner, for himself and his superiors, and those of the whole platform, for
// administrators.
import dayjs from 'dayjs'
import { mapValues, partition, uniqBy } from 'es-toolkit'
import { corporatePerformance, getMarketUserInfo, getUserCommission, standingDataInfo } from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/money'
import type { Account } from '../accounts'
import { answer, pageOf, matchesSearch } from '../answers'
import * as book from './commissions'
import {
  allAndToday,
  countRows,
  teamCountsOf,
  rowsOfPeriod,
  recordOf,
  thisMonth,
  today,
  walletOf,
  profileOf,
} from './figures'
import * as people from './members'
import { scopes, answerView, answerViewPage, type View } from './views'

type Entries = book.Commission[]
const {
  CITY_PARTNER: CITY,
  INTERNAL_PARTNER: INTERNAL,
  PROMOTER,
  allMembers: everybody,
  withStanding: ofStanding,
  boundMembers: won,
} = people
const { commissionsOf, earnedBy, salesOf, sumSales, sumCommissions: total } = book

// --- one member, and the people whom he has invited ---
const record = ({ member }: View) => recordOf(member)
answerView(statistics.getHisInvite, scopes.own, record)
answerView(statistics.getHisCommission, scopes.own, record)
answerView(statistics.getMyCommission, scopes.own, record)
answerView(statistics.getPromotionData, scopes.own, record)
answerView(statistics.getsmMarketingInfo, scopes.own, ({ member }) => ({
  ...recordOf(member),
  creteTime: member.createTime,
  idCard: member.authenticationStatus ? '已实名' : '未实名',
  mobile: member.mobile.replace(/(\d{3})\d{4}/, '$1****'),
  location: people.citiesOf(member.userId).map(({ address }) => address),
}))
/** This answer must not contain sums of money, because the page would write them over those of `getUserCommission`. */
answerView(getMarketUserInfo, scopes.own, ({ member }) => ({
  ...profileOf(member),
  ...teamCountsOf(member.userId),
  admin: !!member.admin,
  status: 0,
  ...(member.admin && allAndToday(everybody(), 'totalNumber', 'todayNumber')),
}))
const fromSource = (entries: Entries, source: number) =>
  entries.filter(entry => entry.state !== book.RETURNED && (!source || entry.source === source))
/** The sum of the commissions that `owner` has earned from the orders of `buyer`. */
const earnedFromBuyer = (buyer: Id, source: number, owner: Id) =>
  total(fromSource(commissionsOf(owner), source).filter(entry => sameId(entry.buyer, buyer)))
const boundRecords = (owner: Id, type: 1 | 2) =>
  won(owner, type).map(member => ({ ...recordOf(member), commission: earnedFromBuyer(member.userId, type, owner) }))
answerViewPage(statistics.getInvitation, scopes.own, ({ member }, { type }) => boundRecords(member.userId, type))
/**
 * `commission` is the sum that the caller has earned from this member's orders. If the member isn't connected with the caller, it is the
 * sum that the member has earned himself.
 */
answerView(statistics.getUserMarketingInfo, scopes.own, ({ member }, _, { userId }) => {
  const binding = people.bindingOf(member, userId)
  return { ...recordOf(member), ...(binding && { commission: earnedFromBuyer(member.userId, binding, userId) }) }
})
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const times = { invitation: '', monthInvitation: thisMonth(), todayInvitation: today() }
  const figures = Object.entries(times).map(([name, time]) => {
    const rows = rowsOfPeriod(boundRecords(user.userId, type), time)
    return { [`${name}Number`]: rows.length, [`${name}Commission`]: sumYuan(rows.map(row => row.commission)) }
  })
  return Object.assign({}, ...figures) as statistics.BindingSummary
})
answerViewPage(statistics.getInviteDetail, scopes.own, ({ member, people }, { type }) =>
  ofStanding(people, type === 1 ? 0 : type).map(one => ({
    ...recordOf(one),
    straight: sameId(one.inviter, member.userId),
  })),
)

// --- figures for each day, up to today ---
const daysFrom = (first: dayjs.ConfigType, count = 7) =>
  Array.from({ length: count }, (_, index) => dayjs(first).add(index, 'day').format('YYYY-MM-DD'))
const lastDays = (count: number) => daysFrom(dayjs().subtract(count - 1, 'day'), count)
const labels = (days: string[]) => days.map(day => day.slice(5))
const perDay = <Of extends { createTime: string }>(
  days: string[],
  rows: Of[],
  value: (rows: Of[]) => number = countRows,
) => days.filter(day => day <= today()).map(day => value(rowsOfPeriod(rows, day)))
export function dailyCommissions(entries: Entries, days: number) {
  const sums = perDay(lastDays(days), entries, total)
  return labels(lastDays(days)).map((dayTime, index) => ({ dayTime, commission: sums[index] }))
}
answerView(statistics.getCommissionTrendChart, scopes.own, ({ entries }, { time }) => ({
  dateTimeList: labels(daysFrom(time)),
  orderNumberList: perDay(daysFrom(time), entries, total),
}))
answerView(statistics.getPersonnelInvitationTrendChart, scopes.own, ({ member }, { time }) => {
  const [direct, indirect] = ([1, 2] as const).map(type => perDay(daysFrom(time), won(member.userId, type)))
  return { direct: { dateTime: labels(daysFrom(time)), number: direct! }, indirect: { number: indirect! } }
})
answerView(statistics.getLatelyOrder, scopes.all, ({ entries }) => ({
  dateTimeList: labels(lastDays(7)),
  orderNumberList: perDay(lastDays(7), salesOf(entries)),
}))

// --- commissions by kind ---
/** The sales by which shops were opened. Only a buyer's first payment opens a shop; later ones extend it. */
export function shopOpenings(entries: Entries) {
  const paid = salesOf(entries).filter(({ orderType }) => orderType === book.SHOP_BUSINESS.orderType)
  return uniqBy(paid.reverse(), ({ buyer }) => String(buyer)).reverse()
}
answerView(getUserCommission, scopes.allOrOwn, ({ entries }) => {
  const ofShops = entries.filter(({ productType }) => productType === book.SHOP_BUSINESS.productType)
  return {
    ...walletOf(entries),
    ...allAndToday(ofShops, 'shopTotalSaleroom', 'shopTodaySaleroom', sumSales),
    ...allAndToday(salesOf(ofShops), 'shopTotalOrderCount', 'shopTodayOrderCount'),
    ...allAndToday(ofShops, 'shopTotalCommission', 'todayShopTotalCommission', total),
    ...allAndToday(shopOpenings(entries), 'shopCount', 'todayShopCount'),
  }
})
type Parts = statistics.ProductSalesVolume &
  statistics.StandingSalesVolume &
  statistics.ProductCommission &
  statistics.StandingCommission
/** The sales and the commissions of several groups. The names of the fields begin with the name of the group. */
function partsOf(parts: Record<string, Entries>) {
  const figures = Object.entries(parts).flatMap(([name, entries]) => {
    const today = `today${name[0]!.toUpperCase()}${name.slice(1)}`
    return [
      allAndToday(entries, `${name}SalesVolume`, `${today}SalesVolume`, sumSales),
      allAndToday(salesOf(entries), `${name}Order`, `${today}Order`),
      allAndToday(entries, `${name}Commission`, `${today}Commission`, total),
    ]
  })
  return Object.assign({}, ...figures) as Parts
}
/** Returns the commissions of one kind. It leaves out those that were lost by a refund, because wallets don't show them. */
const ofKind = (entries: Entries, requestedKind: number) =>
  entries.filter(({ kind, state }) => kind === requestedKind && state !== book.RETURNED)
const byKind = (entries: Entries) =>
  mapValues({ noPlatform: 1, platform: 2, alone: 3, stimulate: 4 }, kind => ofKind(entries, kind))
answerView(statistics.myWallet, scopes.own, ({ entries }) => ({ ...partsOf(byKind(entries)), ...walletOf(entries) }))
const buyerRow = (entry: book.Commission) => ({
  ...profileOf(people.personOf(entry.buyer)),
  createTime: entry.createTime,
  commission: total([entry]),
  businessTypeName: entry.promotionBusinessName,
  commissionType: entry.kind,
  promoterUsertype: ([0, 1] as const)[entry.source - 1],
})
answerViewPage(statistics.getCommissionDetail, scopes.own, ({ entries }, { commissionType }) =>
  fromSource(entries, commissionType).map(buyerRow),
)
/** Returns a page of the commissions for which `isShown` returns true, with the sum of all commissions of the requested kind. */
function kindPage(entries: Entries, query: statistics.CommissionQuery, isShown = (_: book.Commission) => true) {
  const rows = ofKind(entries, Number(query.commissionType))
  const { data } = pageOf(rows.filter(isShown).map(buyerRow), query)
  return { data, ...allAndToday(rows, 'commission', 'todaycCommission', total) }
}
answerView(statistics.getCommissionPageList, scopes.own, ({ entries }, query) =>
  kindPage(entries, query, ({ source }) => (source === book.INDIRECT_INVITATION) === !!Number(query.inviteType)),
)
answerView(statistics.getCommodityTypeCommissionDetail, scopes.allOrOwn, ({ entries }, query) =>
  kindPage(entries, query),
)

// --- each standing and the whole platform, for administrators ---
const ofLevel = (standing: Id | null) => ofStanding(everybody(), standing || PROMOTER)
const ordinary = () => everybody().filter(({ standing }) => !standing)
answerView(statistics.getStandingData, scopes.all, (_, { standing, today }) => {
  const entries = earnedBy(ofLevel(standing))
  return { ...walletOf(today ? rowsOfPeriod(entries) : entries), totalUser: ofLevel(standing).length }
})
answerView(statistics.getStandingPageList, scopes.all, (_, { standing, today, ...query }) => {
  const members = ofLevel(standing)
  const { data } = pageOf((today ? rowsOfPeriod(members) : members).map(recordOf), query)
  return { data, ...allAndToday(members, 'totalUser', 'todayUser') }
})
answerViewPage(statistics.getInsidePartnerPageList, scopes.all, (_, { standing }) => ofLevel(standing).map(recordOf))
answerView(standingDataInfo, scopes.all, () =>
  [PROMOTER, CITY, INTERNAL].map(standing => {
    const members = ofLevel(standing)
    return {
      ...walletOf(earnedBy(members)),
      ...allAndToday(members, 'totalStandingNumber', 'todayStandingNumber'),
      ...allAndToday(people.membersOfTeams(members), 'totalNumber', 'todayNumber'),
      ...allAndToday(people.membersOfTeams(members, true), 'straightTubeTotalNumber', 'straightTubeTodayNumber'),
    }
  }),
)
answerView(corporatePerformance, scopes.withoutStanding, ({ people, entries }) => ({
  ...walletOf(entries),
  ...allAndToday(people, 'totalNumber', 'todayNumber'),
}))
/** All figures of the platform. Each page uses some of them. */
function platformFigures({ member, people, entries }: View) {
  const [internal, cities, promoters] = [INTERNAL, CITY, PROMOTER].map(ofLevel) as [Account[], Account[], Account[]]
  return {
    ...profileOf(member),
    ...walletOf(entries),
    ...allAndToday(people, 'totalUser', 'todayUser'),
    ...allAndToday(internal, 'totalInterior', 'todayInterior'),
    ...allAndToday(cities, 'totalCity', 'todayCity'),
    ...allAndToday(promoters, 'totalPromoter', 'todayPromoter'),
    ...allAndToday(promoters, 'noNatureUser', 'todayNoNatureUser'),
    ...allAndToday(ordinary(), 'natureUser', 'todayNatureUser'),
    ...partsOf({ disburse: entries, interior: earnedBy(internal), city: earnedBy(cities) }),
    ...partsOf({ promoterNoNature: earnedBy(promoters), promoter: earnedBy(ordinary()), ...byKind(entries) }),
  }
}
answerView(statistics.getAdminUserInfo, scopes.all, platformFigures)
answerView(statistics.getIdentityDistribution, scopes.all, platformFigures)
answerView(statistics.getStandingSalesVolume, scopes.all, platformFigures)
answerView(statistics.getCommission, scopes.all, platformFigures)
answerView(statistics.getProductCommission, scopes.all, platformFigures)
answerView(statistics.getStandingCommission, scopes.all, platformFigures)
answerView(statistics.getProductSalesVolumeInfo, scopes.all, view => {
  const [noPlatform, platformSales] = partition(
    view.entries,
    ({ productType }) => productType === book.SERVICE_BUSINESS.productType,
  )
  return { ...platformFigures(view), ...partsOf({ noPlatform, platform: platformSales }) }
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
answerView(statistics.regionalDistributionMap, scopes.all, () => {
  const cities = ofLevel(CITY).flatMap(({ userId }) => people.citiesOf(userId))
  return [...new Map(cities.map(({ codes, address }) => [codes.split('-')[0]!, address.split('-')[0]!]))]
    .map(([provinceId, provinceName]) => {
      const headImg = partnersIn(provinceId).map(({ headImg }) => headImg)
      return { provinceId, provinceName, headImg, count: headImg.length }
    })
    .sort((one, other) => other.count - one.count)
})
answerView(statistics.findProvince, scopes.all, (_, { provinceId }) =>
  partnersIn(provinceId).map(row => ({ ...row, location: row.allLocations })),
)
answerViewPage(statistics.getCityUserList, scopes.all, (_, { keyWork, provinceId, cityId, countyId }) =>
  partnersIn(countyId || cityId || provinceId).filter(row =>
    matchesSearch(keyWork, row.nickName, row.mobile, row.allLocations),
  ),
)
