// the data centre of a shop: curves and totals of its visits, its sales, rankings, and who is behind them
import { portraitOf } from '../accounts'
import dayjs from 'dayjs'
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
import { trade } from '../orders/orders'
import { fen } from '../shopping/products'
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
  type Days,
  type Thing,
} from './visits'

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
const PAID = [200, 210, 220, 230, 300, 310]
const sold = (orders: typeof trade.orders) => ({
  salesAmount: orders.reduce((sum, { payPrice }) => sum + fen(payPrice), 0) / 100,
  salesVolume: orders.length,
  buyerNumber: new Set(orders.map(({ userId }) => userId)).size,
})
const within = ([from, to]: Days, states: number[]) =>
  trade.orders.filter(({ createTime, orderStatus }) => {
    const age = dayjs().startOf('day').diff(dayjs(createTime).startOf('day'), 'day')
    return age >= from && age <= to && states.includes(orderStatus)
  })
function sales(user: Account, days: Days) {
  const own = (states: number[]) => within(days, states).filter(({ sellerId }) => sellerId === user.userId)
  const paid = sold(own(PAID))
  const open = sold(own([100]))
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
answer(getTradingStatement, ({ type }, { user }) => sales(user, DAYS[type]))
const before = ([from, to]: Days): Days => [to + 1, 2 * to - from + 1]
answer(dataCenterTransactionData, ({ type }, { user }) => {
  const now = sales(user, DAYS[type])
  const then = sales(user, before(DAYS[type]))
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
function ranked(thing: Thing, user: Account, type: StatPeriod, by: Counter) {
  const rows = things[thing](user).map((item): StatRankingEntry => {
    const bought = sold(within(DAYS[type], PAID).filter(order => order.orderDetail[0]!.productId === item.id))
    const counted = Object.fromEntries(counters.map(counter => [counter, during(item, counter, DAYS[type])])) as Record<
      Counter,
      number
    >
    return {
      id: item.id,
      targetId: item.id,
      name: item.name,
      imgUrl: item.img,
      ...counted,
      ...(thing === 'products' && {
        salesVolume: bought.salesVolume,
        salesAmount: bought.salesAmount,
        payBuyer: bought.buyerNumber,
        collectPay: Math.min(bought.buyerNumber, counted.collectNumber),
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
const buyersOf = (id: unknown) =>
  within(DAYS[5], PAID).filter(({ orderDetail }) => sameId(orderDetail[0]!.productId, id))
answer(getProductInfo, ({ id }) => ({
  collectNumber: visitsOf(id, 'collectNumber'),
  shareNumber: visitsOf(id, 'shareNumber'),
  viewNumber: visitsOf(id, 'viewNumber'),
  visitor: visitsOf(id, 'visitor'),
  ...sold(buyersOf(id)),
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
          createTime: dayjs()
            .subtract(index * 67 + 12, 'minute')
            .format('YYYY-MM-DD HH:mm:ss'),
        }
      }),
      query,
    ),
  )
answer(getOrderQueryList, query =>
  pageOf(
    buyersOf(query.id).map(({ buyUserHeadImg, buyUserName, createTime, payPrice }) => ({
      headImg: buyUserHeadImg,
      nickName: buyUserName,
      createTime,
      payPrice,
    })),
    query,
  ),
)
