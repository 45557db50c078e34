// the data centre of a shop: curves and totals of its visits, its sales, rankings, and who is behind them
import dayjs from 'dayjs'
import { countBy, mapValues, pick } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import * as report from '@/api/shop/report'
import { TargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, type Caller } from '../answers'
import { ago, newestFirst } from '../clock'
import { SHOP } from '../marks'
import { isSold, trade } from '../orders/orders'
import { counted, ordersOf, salesOf, within, type Days } from '../orders/sales'
import { catalogue, faceOf } from '../shopping/catalogue'
import { ratingOf } from '../shopping/comments'
import { fen } from '../shopping/products'
import { sellersFor } from '../team/members'
import { workplaceOf } from './places'
import { onSaleOf } from './sellerListings'
import { anyService } from './shelf'
import { roomsOf } from './showrooms'
import { deeds, SHOWROOM, type Counter } from './visits'

export const DAYS: Record<report.StatPeriod, Days> = { 5: [0, Infinity], 1: [0, 0], 2: [1, 1], 3: [1, 7], 4: [1, 30] }

// --- what is looked at ---
/** `before`: what it had before each deed was kept. */
const item = (kind: Id, id: Id, name = '', img = '', before: Partial<Record<Counter, number>> = {}) => {
  return { kind, id, name, img, before }
}
type Item = ReturnType<typeof item>
const shopOf = ({ userId }: Account) => workplaceOf(userId)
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
/** Each page of the data centre: its totals by their names, and the curve of each. */
type Curve = [name: string, thing: Thing, counter: Counter | 'seen', curve: typeof report.getWorkVisitor]
const pages: [totals: Endpoint<void, report.VisitTotals<string>>, curves: Curve[]][] = [
  [
    report.getVisitorBrowse,
    [
      ['serviceVisitor', 'products', 'visitor', report.getMerchandiseVisitor],
      ['serviceViewNumber', 'products', 'viewNumber', report.getMerchandiseBrowse],
      ['number', 'products', 'seen', report.getMerchandiseVisitedGoods],
      ['visitor', 'home', 'visitor', report.getMerchandiseShopVisitor],
      ['viewNumber', 'home', 'viewNumber', report.getMerchandiseShopBrowse],
    ],
  ],
  [
    report.getWorkVisitorBrowse,
    [
      ['visitorNumber', 'works', 'visitor', report.getWorkVisitor],
      ['viewNumber', 'works', 'viewNumber', report.getWorkBrowse],
      ['number', 'works', 'seen', report.getWorkVisitedGoods],
      ['praiseNumber', 'works', 'praiseNumber', report.getWorkGiveLike],
      ['collectNumber', 'works', 'collectNumber', report.getWorkCollect],
      ['shareNumber', 'works', 'shareNumber', report.getWorkShare],
    ],
  ],
  [
    report.getUniverseVisitorBrowse,
    [
      ['visitorNumber', 'showrooms', 'visitor', report.getUniverseVisitor],
      ['viewNumber', 'showrooms', 'viewNumber', report.getUniverseBrowse],
      ['number', 'showrooms', 'seen', report.getUniverseVisitedGoods],
      ['collectNumber', 'showrooms', 'collectNumber', report.getUniverseCollect],
    ],
  ],
]
const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'))
for (const [totals, curves] of pages) {
  answer(totals, (_, { user }) =>
    mapValues({ total: DAYS[5], today: DAYS[1], yesterday: DAYS[2] }, days => ({
      ...Object.fromEntries(curves.map(([name, thing, counter]) => [name, sumOf(user, thing, counter, days)])),
      totalNumber: things.showrooms(user).length, // for the page of the showrooms
    })),
  )
  for (const [, thing, counter, curve] of curves)
    answer(curve, (_, { user }) => {
      const dayOf = (day: number, until: number) =>
        hours.slice(0, until).map(hour => ({
          number: sumOf(user, thing, counter, `${ago(day).slice(0, 10)} ${hour}`),
        }))
      return { today: dayOf(0, dayjs().hour() + 1), yesterday: dayOf(1, 24) }
    })
}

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
answer(report.getTradingStatement, ({ type }, { user }) => tradeOf(user, DAYS[type]))
const before = ([from, to]: Days): Days => [to + 1, 2 * to - from + 1]
answer(report.dataCenterTransactionData, ({ type }, { user }) => {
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
function regular(people: { userId: Id }[]) {
  const times = Object.values(countBy(people, ({ userId }) => String(userId)))
  return times.length ? Math.round((times.filter(count => count > 1).length / times.length) * 1000) / 10 : 0
}
answer(report.getPatronData, (_, { user }) => ({
  payRegularBuyers: regular(ordersOf(sellersFor(user)).filter(isSold)),
  regularVisitor: regular(things.products(user).flatMap(({ kind, id }) => deeds.visitor(kind, id))),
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
answer(report.getComprehensiveData, (_, { user }) => {
  const { mark, completion } = serviceOf(user)
  return { starLevel: Math.round(mark), completion }
})

// --- rankings ---
const buyersOf = (id: Id, days = DAYS[5]) =>
  trade.orders
    .filter(isSold)
    .filter(within(days))
    .filter(({ orderDetail }) => orderDetail.some(({ productId }) => sameId(productId, id)))
const figuresAt = (one: Item, days = DAYS[5]) => mapValues(deeds, (_, counter) => countOf(one, counter, days))
function ranked(thing: Thing, user: Account, type: report.StatPeriod, by: Counter) {
  const days = DAYS[type]
  const rows = things[thing](user).map((one): report.StatRankingEntry => {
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
const rankings: [Thing, Counter, typeof report.getWorksData][] = [
  ['products', 'collectNumber', report.getProductCollectData],
  ['products', 'viewNumber', report.getProductData],
  ['products', 'visitor', report.getProductVisitorData],
  ['works', 'collectNumber', report.getWorksCollectData],
  ['works', 'viewNumber', report.getWorksData],
  ['works', 'visitor', report.getWorksVisitorData],
  ['showrooms', 'collectNumber', report.getUniverseCollectData],
  ['showrooms', 'viewNumber', report.getUniverseData],
  ['showrooms', 'visitor', report.getUniverseVisitorData],
]
for (const [thing, by, endpoint] of rankings) answer(endpoint, ({ type }, { user }) => ranked(thing, user, type, by))

// --- who is behind a product's figures ---
/** The id, if the product is one of the caller's shop. */
const own = (id: Id, { user }: Caller) => anyService(id, shopOf(user)?.storeId ?? '')?.productId ?? ''
answer(report.getProductInfo, ({ id }, caller) => {
  const productId = own(id, caller)
  return { ...figuresAt(item(TargetKind.service, productId)), ...counted(buyersOf(productId)) }
})
const lists = [
  ['collectNumber', report.getCollectQueryList],
  ['shareNumber', report.getShareQueryList],
  ['viewNumber', report.getBrowseQueryList],
  ['visitor', report.getVisitorQueryList],
] as const
for (const [counter, endpoint] of lists)
  answerPage(endpoint, ({ id }, caller) =>
    deeds[counter](TargetKind.service, own(id, caller)).map(deed => ({ ...deed, ...faceOf(deed.userId) })),
  )
answerPage(report.getOrderQueryList, ({ id }, caller) =>
  newestFirst(buyersOf(own(id, caller))).map(({ userId, ...order }) => ({
    ...pick(order, ['createTime', 'payPrice']),
    ...faceOf(userId),
  })),
)
