// the data centre of a shop: visits by the hour, rankings, sales; the second shop has just opened and has none
import dayjs from 'dayjs'
import {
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
  getWorksCollectData,
  getWorksData,
  getWorksVisitorData,
  getWorkVisitedGoods,
  getWorkVisitor,
  getWorkVisitorBrowse,
  type StatPeriod,
  type StatRankingEntry,
} from '@/api/storeReport'
import type { Account } from './accounts'
import { answer, pageOf } from './answers'
import { catalogue, serviceOf } from './catalogue'
import { trade } from './orders'
import { fen } from './products'

/** Days back from today, the last one first: a period and, beside it, the one before. */
type Days = [from: number, to: number]
const DAYS: Record<StatPeriod, Days> = { 5: [0, 89], 1: [0, 0], 2: [1, 1], 3: [1, 7], 4: [1, 30] }
const [today, yesterday]: Days[] = [
  [0, 0],
  [1, 1],
]
const before = ([from, to]: Days): Days => [to + 1, 2 * to - from + 1]

// --- visits ---
interface Item {
  id: number
  name: string
  img: string
}
const OF_VIEWS = { viewNumber: 1, visitor: 0.6, praiseNumber: 0.1, collectNumber: 0.06, shareNumber: 0.03 }
type Counter = keyof typeof OF_VIEWS

const chance = (...parts: number[]) => {
  const value = Math.sin(parts.reduce((sum, part, place) => sum + part * (12.9898 + place * 7.31), 1)) * 43758.5453
  return value - Math.floor(value)
}
const busy = (hour: number) => Math.max(0, Math.sin(((hour - 6) / 18) * Math.PI))
/** The same at every call. */
function visits({ id }: Item, counter: Counter, day: number, hour: number) {
  if (!day && hour > dayjs().hour()) return 0
  const views = busy(hour) * (2 + (id % 5)) * (0.4 + chance(id, day, hour))
  return Math.floor(views * OF_VIEWS[counter] + chance(id, day, hour, OF_VIEWS[counter]))
}
const hours = Array.from({ length: 24 }, (_, hour) => hour)
function during(item: Item, counter: Counter, [from, to]: Days) {
  let count = 0
  for (let day = from; day <= to; day++) for (const hour of hours) count += visits(item, counter, day, hour)
  return count
}

const shopOfUser = ({ userId }: Account) => catalogue.shops.find(shop => shop.userId === userId && shop.storeId !== 302)
const things = {
  products: (user: Account): Item[] =>
    catalogue.services
      .filter(({ storeId }) => storeId === shopOfUser(user)?.storeId)
      .map(({ productId, name, image }) => ({ id: productId, name, img: image })),
  home: (user: Account): Item[] => (shopOfUser(user) ? [{ id: 304, name: '', img: '' }] : []),
  works: (user: Account): Item[] =>
    shopOfUser(user)
      ? catalogue.works
          .filter(({ userId }) => userId === user.userId)
          .map(({ id, content, images }) => ({ id, name: content, img: images[0]! }))
      : [],
  showrooms: (user: Account): Item[] =>
    shopOfUser(user)
      ? ['律所前台与会客厅', '线上调解室', '合同样本陈列馆'].map((name, place) => ({
          id: 3101 + place,
          name,
          img: `/files/goods/${['box-blue', 'film-teal', 'contract-sand'][place]}.png`,
        }))
      : [],
}
type Thing = keyof typeof things
/** A counter of all items together; `seen` counts the items that had visitors. */
const count = (user: Account, thing: Thing, counter: Counter | 'seen', of: (item: Item, counter: Counter) => number) =>
  counter === 'seen'
    ? things[thing](user).filter(item => of(item, 'viewNumber')).length
    : things[thing](user).reduce((sum, item) => sum + of(item, counter), 0)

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
      hours.map(hour => ({ number: count(user, thing, counter, (item, of) => visits(item, of, day, hour)) }))
    return { today: dayOf(0), yesterday: dayOf(1) }
  })

const totals = <Name extends string>(user: Account, fields: Record<Name, [Thing, Counter | 'seen']>) => {
  const of = (days: Days) =>
    Object.fromEntries(
      Object.entries<[Thing, Counter | 'seen']>(fields).map(([name, [thing, counter]]) => [
        name,
        count(user, thing, counter, (item, counter) => during(item, counter, days)),
      ]),
    ) as Record<Name, number>
  return { total: of(DAYS[5]), today: of(today!), yesterday: of(yesterday!) }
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
  const visitor = count(user, 'products', 'visitor', (item, counter) => during(item, counter, days))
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
  shopOfUser(user) ? { payRegularBuyers: 37.5, regularVisitor: 22 } : { payRegularBuyers: 0, regularVisitor: 0 },
)
answer(getComprehensiveData, (_, { user }) => (shopOfUser(user) ? { starLevel: 4, completion: 96 } : {}))

// --- rankings ---
function ranked(thing: Thing, user: Account, type: StatPeriod, by: Counter) {
  const rows = things[thing](user).map((item): StatRankingEntry => {
    const bought = sold(within(DAYS[type], PAID).filter(order => order.orderDetail[0]!.productId === item.id))
    const counters = Object.fromEntries(
      Object.keys(OF_VIEWS).map(counter => [counter, during(item, counter as Counter, DAYS[type])]),
    ) as Record<Counter, number>
    return {
      id: item.id,
      targetId: item.id,
      name: item.name,
      imgUrl: item.img,
      ...counters,
      ...(thing === 'products' && {
        salesVolume: bought.salesVolume,
        salesAmount: bought.salesAmount,
        payBuyer: bought.buyerNumber,
        collectPay: Math.min(bought.buyerNumber, counters.collectNumber),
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
  const service = serviceOf(id)
  return service && service.storeId !== 302 ? during({ id: service.productId, name: '', img: '' }, counter, DAYS[5]) : 0
}
const buyersOf = (id: unknown) =>
  within(DAYS[5], PAID).filter(({ orderDetail }) => String(orderDetail[0]!.productId) === String(id))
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
          headImg: `/files/people/avatar${userId}.png`,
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
