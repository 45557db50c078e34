// the data centre of a shop: curves and totals of its visits, its sales, rankings, and who is behind them
import { portraitOf } from '../accounts'
import {
  type StatPeriod,
  type StatRankingEntry,
  dataCenterTransactionData,
  getBrowseQueryList,
  getCollectQueryList,
  getComprehensiveData,
  getMerchandiseBrowse,
  getMerchandiseShopBrowse,
  getMerchandiseShopVisitor,
  getMerchandiseVisitedGoods,
  getMerchandiseVisitor,
  getOrderQueryList,
  getPatronData,
  getProductCollectData,
  getProductData,
  getProductInfo,
  getProductVisitorData,
  getShareQueryList,
  getTradingStatement,
  getUniverseBrowse,
  getUniverseCollect,
  getUniverseCollectData,
  getUniverseData,
  getUniverseVisitedGoods,
  getUniverseVisitor,
  getUniverseVisitorBrowse,
  getUniverseVisitorData,
  getVisitorBrowse,
  getVisitorQueryList,
  getWorkBrowse,
  getWorkCollect,
  getWorkGiveLike,
  getWorkShare,
  getWorkVisitedGoods,
  getWorkVisitor,
  getWorkVisitorBrowse,
  getWorksCollectData,
  getWorksData,
  getWorksVisitorData,
} from '@/api/shop/report'
import { sameId } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, pageOf } from '../answers'
import { catalogue, serviceOf } from '../shopping/catalogue'
import { shown, trade } from '../orders/orders'
import { counted, isSold, ordersOf, salesOf, within, type Days } from '../orders/sales'
import { fen } from '../shopping/products'
import { sellersFor } from '../team/members'
import {
  counters,
  countOf,
  DAYS,
  during,
  hours,
  productsOf,
  things,
  visitedShop,
  visits,
  type Counter,
  type Thing,
} from './visits'
import { ago } from '../clock'

// --- visits ---
const trends: [Thing, Counter | 'seen', typeof getWorkVisitor][] = [
  ['products', 'visitor', getMerchandiseVisitor],
  ['products', 'viewNumber', getMerchandiseBrowse],
  ['products', 'seen', getMerchandiseVisitedGoods],
  ['home', 'visitor', getMerchandiseShopVisitor],
  ['home', 'viewNumber', getMerchandiseShopBrowse],
  ['works', 'visitor', getWorkVisitor],
  ['works', 'viewNumber', getWorkBrowse],
  ['works', 'seen', getWorkVisitedGoods],
  ['works', 'praiseNumber', getWorkGiveLike],
  ['works', 'collectNumber', getWorkCollect],
  ['works', 'shareNumber', getWorkShare],
  ['showrooms', 'visitor', getUniverseVisitor],
  ['showrooms', 'viewNumber', getUniverseBrowse],
  ['showrooms', 'seen', getUniverseVisitedGoods],
  ['showrooms', 'collectNumber', getUniverseCollect],
]
for (const [thing, counter, endpoint] of trends)
  answer(endpoint, (_, { user }) => {
    const dayOf = (day: number) =>
      hours.map(hour => ({ number: countOf(user, thing, counter, (item, of) => visits(item, of, day, hour)) }))
    return { today: dayOf(0), yesterday: dayOf(1) }
  })

const totals = <Name extends string>(user: Account, fields: Record<Name, [Thing, Counter | 'seen']>) => {
  const of = (days: Days) =>
    Object.fromEntries(
      Object.entries<[Thing, Counter | 'seen']>(fields).map(([name, [thing, counter]]) => [
        name,
        countOf(user, thing, counter, (item, of) => during(item, of, days)),
      ]),
    ) as Record<Name, number>
  return { total: of(DAYS[5]), today: of(DAYS[1]), yesterday: of(DAYS[2]) }
}
answer(getVisitorBrowse, (_, { user }) =>
  totals(user, {
    serviceVisitor: ['products', 'visitor'],
    serviceViewNumber: ['products', 'viewNumber'],
    number: ['products', 'seen'],
    visitor: ['home', 'visitor'],
    viewNumber: ['home', 'viewNumber'],
  }),
)
answer(getWorkVisitorBrowse, (_, { user }) =>
  totals(user, {
    visitorNumber: ['works', 'visitor'],
    viewNumber: ['works', 'viewNumber'],
    number: ['works', 'seen'],
    praiseNumber: ['works', 'praiseNumber'],
    collectNumber: ['works', 'collectNumber'],
    shareNumber: ['works', 'shareNumber'],
  }),
)
answer(getUniverseVisitorBrowse, (_, { user }) => {
  const { total, ...days } = totals(user, {
    visitorNumber: ['showrooms', 'visitor'],
    viewNumber: ['showrooms', 'viewNumber'],
    number: ['showrooms', 'seen'],
    collectNumber: ['showrooms', 'collectNumber'],
  })
  return { total: { ...total, totalNumber: things.showrooms(user).length }, ...days }
})

// --- sales ---
export function tradeOf(user: Account, days: Days) {
  const sellers = sellersFor(user)
  const paid = salesOf(sellers, days)
  const open = counted(ordersOf(sellers, 1).filter(within(days)))
  const visitor = countOf(user, 'products', 'visitor', (item, of) => during(item, of, days))
  return {
    ...paid,
    perCustomer: Math.round(fen(paid.salesAmount) / (paid.buyerNumber || 1)) / 100,
    visitor,
    conversionRate: visitor ? `${((paid.buyerNumber / visitor) * 100).toFixed(2)}%` : '',
    notPayOrderAmount: open.salesAmount,
    notPayOrderNumber: open.salesVolume,
  }
}
answer(getTradingStatement, ({ type }, { user }) => tradeOf(user, DAYS[type]))
const before = ([from, to]: Days): Days => [to + 1, 2 * to - from + 1]
answer(dataCenterTransactionData, ({ type }, { user }) => {
  const now = tradeOf(user, DAYS[type])
  const then = tradeOf(user, before(DAYS[type]))
  return {
    totalSalesAmount: now.salesAmount,
    salesAmount: then.salesAmount,
    totalSalesVolume: now.salesVolume,
    salesVolume: then.salesVolume,
    totalBuyerNumber: now.buyerNumber,
    buyerNumber: then.buyerNumber,
    perCustomer: now.perCustomer,
    beforePerCustomer: then.perCustomer,
    totalBrowseNumber: now.visitor,
    browseNumber: then.visitor,
    conversionRate: now.conversionRate,
    beforeConversionRate: then.conversionRate,
  }
})
answer(getPatronData, (_, { user }) =>
  visitedShop(user) ? { payRegularBuyers: 37.5, regularVisitor: 22 } : { payRegularBuyers: 0, regularVisitor: 0 },
)
answer(getComprehensiveData, (_, { user }) => (visitedShop(user) ? { starLevel: 4, completion: 96 } : {}))

// --- rankings ---
const buyersOf = (id: unknown, days = DAYS[5]) =>
  trade.orders.filter(
    order =>
      isSold(order) &&
      within(days)(order) &&
      order.orderDetail.some(({ productId }) => sameId(productId, id as number)),
  )
function ranked(thing: Thing, user: Account, type: StatPeriod, by: Counter) {
  const rows = things[thing](user).map((item): StatRankingEntry => {
    const bought = counted(buyersOf(item.id, DAYS[type]))
    const seen = Object.fromEntries(counters.map(counter => [counter, during(item, counter, DAYS[type])])) as Record<
      Counter,
      number
    >
    return {
      id: item.id,
      targetId: item.id,
      name: item.name,
      imgUrl: item.img,
      ...seen,
      ...(thing === 'products' && {
        salesVolume: bought.salesVolume,
        salesAmount: bought.salesAmount,
        payBuyer: bought.buyerNumber,
        collectPay: Math.min(bought.buyerNumber, seen.collectNumber),
      }),
    }
  })
  return rows.filter(({ viewNumber }) => viewNumber).sort((a, b) => b[by]! - a[by]!)
}
const rankings: [Thing, Record<'collectNumber' | 'viewNumber' | 'visitor', typeof getWorksData>][] = [
  ['products', { collectNumber: getProductCollectData, viewNumber: getProductData, visitor: getProductVisitorData }],
  ['works', { collectNumber: getWorksCollectData, viewNumber: getWorksData, visitor: getWorksVisitorData }],
  [
    'showrooms',
    { collectNumber: getUniverseCollectData, viewNumber: getUniverseData, visitor: getUniverseVisitorData },
  ],
]
for (const [thing, endpoints] of rankings)
  for (const [by, endpoint] of Object.entries(endpoints))
    answer(endpoint, ({ type }, { user }) => ranked(thing, user, type, by as Counter))

// --- who is behind a product's figures ---
const visitsOf = (id: unknown, counter: Counter) => {
  const product = productsOf(serviceOf(id)?.storeId).find(product => sameId(product.id, id))
  return product ? during(product, counter, DAYS[5]) : 0
}
answer(getProductInfo, ({ id }) => ({
  collectNumber: visitsOf(id, 'collectNumber'),
  shareNumber: visitsOf(id, 'shareNumber'),
  viewNumber: visitsOf(id, 'viewNumber'),
  visitor: visitsOf(id, 'visitor'),
  ...counted(buyersOf(id)),
}))
const lists = [
  ['collectNumber', getCollectQueryList],
  ['shareNumber', getShareQueryList],
  ['viewNumber', getBrowseQueryList],
  ['visitor', getVisitorQueryList],
] as const
for (const [counter, endpoint] of lists)
  answer(endpoint, query =>
    pageOf(
      Array.from({ length: visitsOf(query.id, counter) }, (_, index) => {
        const { userId, name } = catalogue.persons[index % catalogue.persons.length]!
        return {
          headImg: portraitOf(userId),
          nickName: name,
          createTime: ago(index * 67 + 12, 'minute'),
        }
      }),
      query,
    ),
  )
answer(getOrderQueryList, query =>
  pageOf(
    buyersOf(query.id)
      .map(shown)
      .map(({ buyUserHeadImg: headImg, buyUserName: nickName, createTime, payPrice }) => ({
        headImg,
        nickName,
        createTime,
        payPrice,
      })),
    query,
  ),
)
