// The statistics of the partner programme. A partner sees his own and those of his team. Administrators also see those of the whole
// platform.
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
  computeTotalAndToday,
  countRows,
  teamCountsOf,
  rowsOfPeriod,
  memberRecordOf,
  thisMonth,
  today,
  walletFiguresOf,
  profileOf,
} from './figures'
import * as people from './members'
import {
  dataSelectors,
  answerFromReadableData,
  answerPageFromReadableData,
  type ReadablePartnerData,
} from './readableData'

type Entries = book.Commission[]
const {
  STANDING_CITY_PARTNER: CITY,
  STANDING_INTERNAL_PARTNER: INTERNAL,
  STANDING_PROMOTER: PROMOTER,
  allMembers: everybody,
  filterByStanding: ofStanding,
  membersInvitedBy: won,
} = people
const { commissionsOf, commissionsEarnedBy: earnedBy, salesOf, sumSales, sumCommissions: total } = book

// --- one member, and the people whom he has invited ---
const record = ({ member }: ReadablePartnerData) => memberRecordOf(member)
answerFromReadableData(statistics.getHisInvite, dataSelectors.own, record)
answerFromReadableData(statistics.getHisCommission, dataSelectors.own, record)
answerFromReadableData(statistics.getMyCommission, dataSelectors.own, record)
answerFromReadableData(statistics.getPromotionData, dataSelectors.own, record)
answerFromReadableData(statistics.getsmMarketingInfo, dataSelectors.own, ({ member }) => ({
  ...memberRecordOf(member),
  creteTime: member.createTime,
  idCard: member.authenticationStatus ? '已实名' : '未实名',
  mobile: member.mobile.replace(/(\d{3})\d{4}/, '$1****'),
  location: people.citiesOf(member.userId).map(({ address }) => address),
}))
/** This answer must not contain sums of money, because they would replace the sums that the page has loaded with `getUserCommission`. */
answerFromReadableData(getMarketUserInfo, dataSelectors.own, ({ member }) => ({
  ...profileOf(member),
  ...teamCountsOf(member.userId),
  admin: !!member.admin,
  status: 0,
  ...(member.admin && computeTotalAndToday(everybody(), 'totalNumber', 'todayNumber')),
}))
const fromSource = (entries: Entries, source: number) =>
  entries.filter(entry => entry.state !== book.COMMISSION_LOST && (!source || entry.source === source))
/** The sum of the commissions that `owner` has earned from the orders of `buyer`. */
const earnedFromBuyer = (buyer: Id, source: number, owner: Id) =>
  total(fromSource(commissionsOf(owner), source).filter(entry => sameId(entry.buyer, buyer)))
const boundRecords = (owner: Id, type: 1 | 2) =>
  won(owner, type).map(member => ({
    ...memberRecordOf(member),
    commission: earnedFromBuyer(member.userId, type, owner),
  }))
answerPageFromReadableData(statistics.getInvitation, dataSelectors.own, ({ member }, { type }) =>
  boundRecords(member.userId, type),
)
/**
 * `commission` is the sum that the signed-in user has earned from this member's orders. If he has invited this member neither directly nor
 * through somebody else, it is the sum that the member himself has earned.
 */
answerFromReadableData(statistics.getUserMarketingInfo, dataSelectors.own, ({ member }, _, { userId }) => {
  const binding = people.invitationLevelOf(member, userId)
  return { ...memberRecordOf(member), ...(binding && { commission: earnedFromBuyer(member.userId, binding, userId) }) }
})
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const times = { invitation: '', monthInvitation: thisMonth(), todayInvitation: today() }
  const figures = Object.entries(times).map(([name, time]) => {
    const rows = rowsOfPeriod(boundRecords(user.userId, type), time)
    return { [`${name}Number`]: rows.length, [`${name}Commission`]: sumYuan(rows.map(row => row.commission)) }
  })
  return Object.assign({}, ...figures) as statistics.RecruitmentSummary
})
answerPageFromReadableData(statistics.getInviteDetail, dataSelectors.own, ({ member, people }, { type }) =>
  ofStanding(people, type === 1 ? 0 : type).map(one => ({
    ...memberRecordOf(one),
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
export function sumCommissionsByDay(entries: Entries, days: number) {
  const sums = perDay(lastDays(days), entries, total)
  return labels(lastDays(days)).map((dayTime, index) => ({ dayTime, commission: sums[index] }))
}
answerFromReadableData(statistics.getCommissionTrendChart, dataSelectors.own, ({ entries }, { time }) => ({
  dateTimeList: labels(daysFrom(time)),
  orderNumberList: perDay(daysFrom(time), entries, total),
}))
answerFromReadableData(statistics.getPersonnelInvitationTrendChart, dataSelectors.own, ({ member }, { time }) => {
  const [direct, indirect] = ([1, 2] as const).map(type => perDay(daysFrom(time), won(member.userId, type)))
  return { direct: { dateTime: labels(daysFrom(time)), number: direct! }, indirect: { number: indirect! } }
})
answerFromReadableData(statistics.getLatelyOrder, dataSelectors.all, ({ entries }) => ({
  dateTimeList: labels(lastDays(7)),
  orderNumberList: perDay(lastDays(7), salesOf(entries)),
}))

// --- commissions by kind ---
/** Returns the sales with which buyers have opened a shop. Only a buyer's first payment opens his shop; later payments extend its term. */
export function findPurchasesOfNewShops(entries: Entries) {
  const paid = salesOf(entries).filter(({ orderType }) => orderType === book.SHOP_PRODUCT_LINE.orderType)
  return uniqBy(paid.reverse(), ({ buyer }) => String(buyer)).reverse()
}
answerFromReadableData(getUserCommission, dataSelectors.allOrOwn, ({ entries }) => {
  const ofShops = entries.filter(({ productType }) => productType === book.SHOP_PRODUCT_LINE.productType)
  return {
    ...walletFiguresOf(entries),
    ...computeTotalAndToday(ofShops, 'shopTotalSaleroom', 'shopTodaySaleroom', sumSales),
    ...computeTotalAndToday(salesOf(ofShops), 'shopTotalOrderCount', 'shopTodayOrderCount'),
    ...computeTotalAndToday(ofShops, 'shopTotalCommission', 'todayShopTotalCommission', total),
    ...computeTotalAndToday(findPurchasesOfNewShops(entries), 'shopCount', 'todayShopCount'),
  }
})
type Parts = statistics.ProductSalesVolume &
  statistics.StandingSalesVolume &
  statistics.ProductCommission &
  statistics.StandingCommission
/**
 * The sales and the commissions of several groups. The names of the returned fields contain the name of the group, such as `cityOrder` for
 * the group `city`.
 */
function partsOf(parts: Record<string, Entries>) {
  const figures = Object.entries(parts).flatMap(([name, entries]) => {
    const today = `today${name[0]!.toUpperCase()}${name.slice(1)}`
    return [
      computeTotalAndToday(entries, `${name}SalesVolume`, `${today}SalesVolume`, sumSales),
      computeTotalAndToday(salesOf(entries), `${name}Order`, `${today}Order`),
      computeTotalAndToday(entries, `${name}Commission`, `${today}Commission`, total),
    ]
  })
  return Object.assign({}, ...figures) as Parts
}
/** Returns the commissions of one kind. It leaves out those that were lost by a refund, because wallets don't show them. */
const ofKind = (entries: Entries, requestedKind: number) =>
  entries.filter(({ kind, state }) => kind === requestedKind && state !== book.COMMISSION_LOST)
const byKind = (entries: Entries) =>
  mapValues({ noPlatform: 1, platform: 2, alone: 3, stimulate: 4 }, kind => ofKind(entries, kind))
answerFromReadableData(statistics.myWallet, dataSelectors.own, ({ entries }) => ({
  ...partsOf(byKind(entries)),
  ...walletFiguresOf(entries),
}))
const buyerRow = (entry: book.Commission) => ({
  ...profileOf(people.personOf(entry.buyer)),
  createTime: entry.createTime,
  commission: total([entry]),
  businessTypeName: entry.promotionBusinessName,
  commissionType: entry.kind,
  promoterUsertype: ([0, 1] as const)[entry.source - 1],
})
answerPageFromReadableData(statistics.getCommissionDetail, dataSelectors.own, ({ entries }, { commissionType }) =>
  fromSource(entries, commissionType).map(buyerRow),
)
/** Returns a page of the commissions for which `isShown` returns true, with the sum of all commissions of the requested kind. */
function kindPage(entries: Entries, query: statistics.CommissionQuery, isShown = (_: book.Commission) => true) {
  const rows = ofKind(entries, Number(query.commissionType))
  const { data } = pageOf(rows.filter(isShown).map(buyerRow), query)
  return { data, ...computeTotalAndToday(rows, 'commission', 'todaycCommission', total) }
}
answerFromReadableData(statistics.getCommissionPageList, dataSelectors.own, ({ entries }, query) =>
  kindPage(entries, query, ({ source }) => (source === book.SOURCE_INDIRECT_INVITATION) === !!Number(query.inviteType)),
)
answerFromReadableData(statistics.getCommodityTypeCommissionDetail, dataSelectors.allOrOwn, ({ entries }, query) =>
  kindPage(entries, query),
)

// --- the statistics for administrators: of each partner role, and of the whole platform ---
const ofLevel = (standing: Id | null) => ofStanding(everybody(), standing || PROMOTER)
const ordinary = () => everybody().filter(({ standing }) => !standing)
answerFromReadableData(statistics.getStandingData, dataSelectors.all, (_, { standing, today }) => {
  const entries = earnedBy(ofLevel(standing))
  return { ...walletFiguresOf(today ? rowsOfPeriod(entries) : entries), totalUser: ofLevel(standing).length }
})
answerFromReadableData(statistics.getStandingPageList, dataSelectors.all, (_, { standing, today, ...query }) => {
  const members = ofLevel(standing)
  const { data } = pageOf((today ? rowsOfPeriod(members) : members).map(memberRecordOf), query)
  return { data, ...computeTotalAndToday(members, 'totalUser', 'todayUser') }
})
answerPageFromReadableData(statistics.getInsidePartnerPageList, dataSelectors.all, (_, { standing }) =>
  ofLevel(standing).map(memberRecordOf),
)
answerFromReadableData(standingDataInfo, dataSelectors.all, () =>
  [PROMOTER, CITY, INTERNAL].map(standing => {
    const members = ofLevel(standing)
    return {
      ...walletFiguresOf(earnedBy(members)),
      ...computeTotalAndToday(members, 'totalStandingNumber', 'todayStandingNumber'),
      ...computeTotalAndToday(people.membersOfTeams(members), 'totalNumber', 'todayNumber'),
      ...computeTotalAndToday(
        people.membersOfTeams(members, true),
        'straightTubeTotalNumber',
        'straightTubeTodayNumber',
      ),
    }
  }),
)
answerFromReadableData(corporatePerformance, dataSelectors.withoutStanding, ({ people, entries }) => ({
  ...walletFiguresOf(entries),
  ...computeTotalAndToday(people, 'totalNumber', 'todayNumber'),
}))
/** All figures of the platform. Each page uses some of them. */
function platformFigures({ member, people, entries }: ReadablePartnerData) {
  const [internal, cities, promoters] = [INTERNAL, CITY, PROMOTER].map(ofLevel) as [Account[], Account[], Account[]]
  return {
    ...profileOf(member),
    ...walletFiguresOf(entries),
    ...computeTotalAndToday(people, 'totalUser', 'todayUser'),
    ...computeTotalAndToday(internal, 'totalInterior', 'todayInterior'),
    ...computeTotalAndToday(cities, 'totalCity', 'todayCity'),
    ...computeTotalAndToday(promoters, 'totalPromoter', 'todayPromoter'),
    ...computeTotalAndToday(promoters, 'noNatureUser', 'todayNoNatureUser'),
    ...computeTotalAndToday(ordinary(), 'natureUser', 'todayNatureUser'),
    ...partsOf({ disburse: entries, interior: earnedBy(internal), city: earnedBy(cities) }),
    ...partsOf({ promoterNoNature: earnedBy(promoters), promoter: earnedBy(ordinary()), ...byKind(entries) }),
  }
}
answerFromReadableData(statistics.getAdminUserInfo, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getIdentityDistribution, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getStandingSalesVolume, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getCommission, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getProductCommission, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getStandingCommission, dataSelectors.all, platformFigures)
answerFromReadableData(statistics.getProductSalesVolumeInfo, dataSelectors.all, view => {
  const [noPlatform, platformSales] = partition(
    view.entries,
    ({ productType }) => productType === book.SERVICE_PRODUCT_LINE.productType,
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
    return cities.length || !region ? [{ ...memberRecordOf(member), allLocations }] : []
  })
answerFromReadableData(statistics.regionalDistributionMap, dataSelectors.all, () => {
  const cities = ofLevel(CITY).flatMap(({ userId }) => people.citiesOf(userId))
  return [...new Map(cities.map(({ codes, address }) => [codes.split('-')[0]!, address.split('-')[0]!]))]
    .map(([provinceId, provinceName]) => {
      const headImg = partnersIn(provinceId).map(({ headImg }) => headImg)
      return { provinceId, provinceName, headImg, count: headImg.length }
    })
    .sort((one, other) => other.count - one.count)
})
answerFromReadableData(statistics.findProvince, dataSelectors.all, (_, { provinceId }) =>
  partnersIn(provinceId).map(row => ({ ...row, location: row.allLocations })),
)
answerPageFromReadableData(
  statistics.getCityUserList,
  dataSelectors.all,
  (_, { keyWork, provinceId, cityId, countyId }) =>
    partnersIn(countyId || cityId || provinceId).filter(row =>
      matchesSearch(keyWork, row.nickName, row.mobile, row.allLocations),
    ),
)
