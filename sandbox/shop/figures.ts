// the data centre of a shop: curves and totals of its visits, its sales, rankings, and who is behind them
import dayjs from 'dayjs'
import { countBy, mapValues } from 'es-toolkit'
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
import { TargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, pageOf } from '../answers'
import { ago, newestFirst } from '../clock'
import { SHOP } from '../marks'
import { isSold, shown, trade } from '../orders/orders'
import { counted, ordersOf, salesOf, within, type Days } from '../orders/sales'
import { catalogue, faceOf } from '../shopping/catalogue'
import { ratingOf } from '../shopping/comments'
import { fen } from '../shopping/products'
import { sellersFor } from '../team/members'
import { shops } from './places'
import { onSaleOf } from './sellerListings'
import { roomsOf } from './showrooms'
import { deeds, SHOWROOM, type Counter } from './visits'

export const DAYS: Record<StatPeriod, Days> = { 5: [0, Infinity], 1: [0, 0], 2: [1, 1], 3: [1, 7], 4: [1, 30] }

// --- what is looked at ---
/** `before`: what it had before each deed was kept. */
const item = (kind: Id, id: Id, name = '', img = '', before: Partial<Record<Counter, number>> = {}) => ({
  kind,
  id,
  name,
  img,
  before,
})
type Item = ReturnType<typeof item>
const shopOf = ({ userId }: Account) => shops.mine[userId]
const productsOf = (user: Account) =>
  shopOf(user) ? sellersFor(user).flatMap(id => onSaleOf(id, shopOf(user)!.storeId)) : []
const things: Record<'products' | 'home' | 'works' | 'showrooms', (user: Account) => Item[]> = {
  products: user =>
    productsOf(user).map(({ productId, name, image }) => item(TargetKind.service, productId, name, image)),
  home: user => (shopOf(user) ? [item(SHOP, shopOf(user)!.storeId)] : []),
  works: ({ userId }) =>
    catalogue.works
      .filter(work => sameId(work.userId, userId))
      .map(({ id, content, images, likes, views, kept, shares }) =>
        item(TargetKind.work, id, content, images[0], {
          viewNumber: views,
          praiseNumber: likes,
          collectNumber: kept,
          shareNumber: shares,
        }),
      ),
  showrooms: ({ userId }) =>
    roomsOf(userId).map(({ id, name, imgUrl, praiseNum, shareNum }) =>
      item(SHOWROOM, id, name, imgUrl, { praiseNumber: praiseNum, shareNumber: shareNum }),
    ),
}
export type Thing = keyof typeof things

/** In these days, or in the hour with which a time begins. */
type When = Days | string
const countOf = ({ kind, id, before }: Item, counter: Counter, when: When) =>
  deeds[counter](kind, id).filter(
    typeof when === 'string' ? ({ createTime }) => createTime.startsWith(when) : within(when),
  ).length + (when[1] === Infinity ? (before[counter] ?? 0) : 0)
/** A counter of all items together; `seen` is how many of them were looked at. */
export function sumOf(user: Account, thing: Thing, counter: Counter | 'seen', when: When) {
  const counts = things[thing](user).map(one => countOf(one, counter === 'seen' ? 'viewNumber' : counter, when))
  return counter === 'seen' ? counts.filter(Boolean).length : counts.reduce((sum, count) => sum + count, 0)
}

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
const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'))
for (const [thing, counter, endpoint] of trends)
  answer(endpoint, (_, { user }) => {
    // today's line ends with this hour
    const dayOf = (day: number) =>
      (day ? hours : hours.slice(0, dayjs().hour() + 1)).map(hour => ({
        number: sumOf(user, thing, counter, `${ago(day).slice(0, 10)} ${hour}`),
      }))
    return { today: dayOf(0), yesterday: dayOf(1) }
  })

const totals = <Name extends string>(user: Account, fields: Record<Name, [Thing, Counter | 'seen']>) => {
  const of = (days: Days) =>
    Object.fromEntries(
      Object.entries<[Thing, Counter | 'seen']>(fields).map(([name, [thing, counter]]) => [
        name,
        sumOf(user, thing, counter, days),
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
  const visitor = sumOf(user, 'products', 'visitor', days)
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
/** How many in a hundred people have come more than once. */
function regular(people: Id[]) {
  const times = Object.values(countBy(people, String))
  return times.length ? Math.round((times.filter(count => count > 1).length / times.length) * 1000) / 10 : 0
}
answer(getPatronData, (_, { user }) => ({
  payRegularBuyers: regular(
    ordersOf(sellersFor(user))
      .filter(isSold)
      .map(({ userId }) => userId),
  ),
  regularVisitor: regular(
    things.products(user).flatMap(({ kind, id }) => deeds.visitor(kind, id).map(({ userId }) => userId)),
  ),
}))
/** Stars by the buyers' reviews, and how many in a hundred orders are completed. */
export function serviceOf(user: Account) {
  const sold = ordersOf(sellersFor(user)).filter(isSold)
  const done = sold.filter(({ orderStatus }) => orderStatus === 230).length
  return {
    mark: ratingOf(productsOf(user).map(({ productId }) => productId)).mark,
    completion: Math.round((done / (sold.length || 1)) * 100),
  }
}
answer(getComprehensiveData, (_, { user }) => {
  const { mark, completion } = serviceOf(user)
  return { starLevel: Math.round(mark), completion }
})

// --- rankings ---
const buyersOf = (id: unknown, days = DAYS[5]) =>
  trade.orders.filter(
    order =>
      isSold(order) &&
      within(days)(order) &&
      order.orderDetail.some(({ productId }) => sameId(productId, id as number)),
  )
const figuresAt = (one: Item, days = DAYS[5]) => mapValues(deeds, (_, counter) => countOf(one, counter, days))
function ranked(thing: Thing, user: Account, type: StatPeriod, by: Counter) {
  const days = DAYS[type]
  const rows = things[thing](user).map((one): StatRankingEntry => {
    const { id, kind, name, img: imgUrl } = one
    const row = { id, targetId: id, name, imgUrl, ...figuresAt(one, days) }
    if (thing !== 'products') return row
    const buyers = buyersOf(id, days)
    const { buyerNumber: payBuyer, ...sales } = counted(buyers)
    const kept = deeds.collectNumber(kind, id).filter(deed => buyers.some(({ userId }) => sameId(userId, deed.userId)))
    return { ...row, ...sales, payBuyer, collectPay: kept.length }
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
answer(getProductInfo, ({ id }) => ({
  ...figuresAt(item(TargetKind.service, id)),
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
      deeds[counter](TargetKind.service, query.id).map(({ userId, createTime }) => ({ ...faceOf(userId), createTime })),
      query,
    ),
  )
answerPage(getOrderQueryList, query =>
  newestFirst(buyersOf(query.id))
    .map(shown)
    .map(({ buyUserHeadImg: headImg, buyUserName: nickName, createTime, payPrice }) => ({
      headImg,
      nickName,
      createTime,
      payPrice,
    })),
)
