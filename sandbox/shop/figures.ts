// The statistics of a shop (数据中心): visits, sales, rankings of its products and works, and the people who have viewed, collected, shared or
// bought a product.
import dayjs from 'dayjs'
import { countBy, mapValues, pick } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import * as report from '@/api/shop/report'
import { ReactionTargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, type RequestSender } from '../answers'
import { ago, newestFirst } from '../clock'
import { SHOP_TARGET_KIND } from '../interactions'
import { isSold, orderData } from '../orders/orders'
import { computeSalesFigures, ordersOf, salesOf, createDayRangeFilter, type DayRange } from '../orders/sales'
import { catalogue, nameAndPortraitOf } from '../shopping/catalogue'
import { ratingOf } from '../shopping/comments'
import { toFen } from '../shopping/products'
import { sellersVisibleTo } from '../team/members'
import { workplaceOf } from './workplaces'
import { servicesOnSaleOf } from './sellerListings'
import { findServiceOnOrOffSale } from './offSaleAndPinned'
import { visibleShowroomsOf } from './showrooms'
import { actionsByFigure, SHOWROOM_TARGET_KIND, type VisitorFigure } from './visits'

export const DAYS_OF_PERIOD: Record<report.StatPeriod, DayRange> = {
  5: [0, Infinity],
  1: [0, 0],
  2: [1, 1],
  3: [1, 7],
  4: [1, 30],
}

// --- the products, works and showrooms of a shop, with their numbers of views, likes and so on ---
/**
 * A thing whose views, likes, collections and shares are counted, such as a product or a work. `before` contains sample numbers without
 * dates. They are only added to the figures for all time.
 */
const item = (kind: Id, id: Id, name = '', img = '', before: Partial<Record<VisitorFigure, number>> = {}) => {
  return { kind, id, name, img, before }
}
type Item = ReturnType<typeof item>
const shopOf = ({ userId }: Account) => workplaceOf(userId)
const productsOf = (user: Account) =>
  shopOf(user) ? sellersVisibleTo(user).flatMap(id => servicesOnSaleOf(id, shopOf(user)!.storeId)) : []
const itemsByKind: Record<'products' | 'home' | 'works' | 'showrooms', (user: Account) => Item[]> = {
  products: user =>
    productsOf(user).map(({ productId, name, image }) => item(ReactionTargetKind.service, productId, name, image)),
  home: user => (shopOf(user) ? [item(SHOP_TARGET_KIND, shopOf(user)!.storeId)] : []),
  works: ({ userId }) =>
    catalogue.works
      .filter(work => sameId(work.userId, userId))
      .map(({ id, content, images, likes, views, kept, shares }) =>
        item(ReactionTargetKind.work, id, content, images[0], {
          viewNumber: views,
          praiseNumber: likes,
          collectNumber: kept,
          shareNumber: shares,
        }),
      ),
  showrooms: ({ userId }) =>
    visibleShowroomsOf(userId).map(({ id, name, imgUrl, praiseNum, shareNum }) =>
      item(SHOWROOM_TARGET_KIND, id, name, imgUrl, { praiseNumber: praiseNum, shareNumber: shareNum }),
    ),
}
export type ItemKind = keyof typeof itemsByKind

/**
 * The period in which something is counted: a range of days, or the first part of a date and time. For example, "2026-05-01 09" is the hour
 * from 9 to 10.
 */
type When = DayRange | string
const countOf = ({ kind, id, before }: Item, counter: VisitorFigure, when: When) =>
  actionsByFigure[counter](kind, id).filter(
    typeof when === 'string' ? ({ createTime }) => createTime.startsWith(when) : createDayRangeFilter(when),
  ).length + (when[1] === Infinity ? (before[counter] ?? 0) : 0)
/**
 * Counts the views, likes and so on of all things of a kind, for example the views of all products. With the counter `seen` it returns how
 * many of the things were viewed at least once.
 */
export function countActions(user: Account, itemKind: ItemKind, counter: VisitorFigure | 'seen', when: When) {
  const counts = itemsByKind[itemKind](user).map(one => countOf(one, counter === 'seen' ? 'viewNumber' : counter, when))
  return counter === 'seen' ? counts.filter(Boolean).length : counts.reduce((sum, count) => sum + count, 0)
}

// --- visits ---
/**
 * A figure on a page of the statistics: the field for its total, the kind of things (such as works), what is counted (such as their views),
 * and the endpoint that returns the numbers for its chart.
 */
type Curve = [name: string, thing: ItemKind, counter: VisitorFigure | 'seen', curve: typeof report.getWorkVisitor]
/** For each page of the statistics: the endpoint that returns the totals, and the figures on the page. */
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
    mapValues({ total: DAYS_OF_PERIOD[5], today: DAYS_OF_PERIOD[1], yesterday: DAYS_OF_PERIOD[2] }, days => ({
      ...Object.fromEntries(
        curves.map(([name, itemKind, counter]) => [name, countActions(user, itemKind, counter, days)]),
      ),
      totalNumber: itemsByKind.showrooms(user).length, // only the page about showrooms uses `totalNumber`
    })),
  )
  for (const [, itemKind, counter, curve] of curves)
    answer(curve, (_, { user }) => {
      const countsPerHour = (day: number, until: number) =>
        hours.slice(0, until).map(hour => ({
          number: countActions(user, itemKind, counter, `${ago(day).slice(0, 10)} ${hour}`),
        }))
      return { today: countsPerHour(0, dayjs().hour() + 1), yesterday: countsPerHour(1, 24) }
    })
}

// --- sales ---
export function salesReportOf(user: Account, days: DayRange) {
  const sellers = sellersVisibleTo(user)
  const paid = salesOf(sellers, days)
  const unpaid = computeSalesFigures(ordersOf(sellers, 1).filter(createDayRangeFilter(days)))
  const visitor = countActions(user, 'products', 'visitor', days)
  return {
    ...paid,
    perCustomer: Math.round(toFen(paid.salesAmount) / (paid.buyerNumber || 1)) / 100,
    visitor,
    conversionRate: visitor ? `${((paid.buyerNumber / visitor) * 100).toFixed(2)}%` : '',
    notPayOrderAmount: unpaid.salesAmount,
    notPayOrderNumber: unpaid.salesVolume,
  }
}
answer(report.getTradingStatement, ({ type }, { user }) => salesReportOf(user, DAYS_OF_PERIOD[type]))
const previousPeriod = ([from, to]: DayRange): DayRange => [to + 1, 2 * to - from + 1]
answer(report.dataCenterTransactionData, ({ type }, { user }) => {
  const current = salesReportOf(user, DAYS_OF_PERIOD[type])
  const previous = salesReportOf(user, previousPeriod(DAYS_OF_PERIOD[type]))
  return {
    totalSalesAmount: current.salesAmount,
    salesAmount: previous.salesAmount,
    totalSalesVolume: current.salesVolume,
    salesVolume: previous.salesVolume,
    totalBuyerNumber: current.buyerNumber,
    buyerNumber: previous.buyerNumber,
    perCustomer: current.perCustomer,
    beforePerCustomer: previous.perCustomer,
    totalBrowseNumber: current.visitor,
    browseNumber: previous.visitor,
    conversionRate: current.conversionRate,
    beforeConversionRate: previous.conversionRate,
  }
})
/** The percentage of these people who have bought something, or visited the shop, more than once. */
function regularShare(people: { userId: Id }[]) {
  const times = Object.values(countBy(people, ({ userId }) => String(userId)))
  return times.length ? Math.round((times.filter(count => count > 1).length / times.length) * 1000) / 10 : 0
}
answer(report.getPatronData, (_, { user }) => ({
  payRegularBuyers: regularShare(ordersOf(sellersVisibleTo(user)).filter(isSold)),
  regularVisitor: regularShare(itemsByKind.products(user).flatMap(({ kind, id }) => actionsByFigure.visitor(kind, id))),
}))
/** The average number of stars in the buyers' reviews, and the percentage of the sold orders that are completed. */
export function serviceQualityOf(user: Account) {
  const sold = ordersOf(sellersVisibleTo(user)).filter(isSold)
  const done = sold.filter(({ orderStatus }) => orderStatus === 230).length
  return {
    mark: ratingOf(productsOf(user).map(({ productId }) => productId)).mark,
    completion: Math.round((done / (sold.length || 1)) * 100),
  }
}
answer(report.getComprehensiveData, (_, { user }) => {
  const { mark, completion } = serviceQualityOf(user)
  return { starLevel: Math.round(mark), completion }
})

// --- rankings ---
const buyersOf = (id: Id, days = DAYS_OF_PERIOD[5]) =>
  orderData.orders
    .filter(isSold)
    .filter(createDayRangeFilter(days))
    .filter(({ orderDetail }) => orderDetail.some(({ productId }) => sameId(productId, id)))
const figuresAt = (one: Item, days = DAYS_OF_PERIOD[5]) =>
  mapValues(actionsByFigure, (_, counter) => countOf(one, counter, days))
function ranking(itemKind: ItemKind, user: Account, type: report.StatPeriod, by: VisitorFigure) {
  const days = DAYS_OF_PERIOD[type]
  const rows = itemsByKind[itemKind](user).map((one): report.StatRankingEntry => {
    const { id, kind, name, img: imgUrl } = one
    const row = { id, targetId: id, name, imgUrl, ...figuresAt(one, days) }
    if (itemKind !== 'products') return row
    const buyers = buyersOf(id, days)
    const { buyerNumber: payBuyer, ...sales } = computeSalesFigures(buyers)
    const collections = actionsByFigure
      .collectNumber(kind, id)
      .filter(deed => buyers.some(({ userId }) => sameId(userId, deed.userId)))
    return { ...row, ...sales, payBuyer, collectPay: collections.length }
  })
  return rows.filter(({ viewNumber }) => viewNumber).sort((a, b) => b[by]! - a[by]!)
}
const rankings: [ItemKind, VisitorFigure, typeof report.getWorksData][] = [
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
for (const [itemKind, by, endpoint] of rankings)
  answer(endpoint, ({ type }, { user }) => ranking(itemKind, user, type, by))

// --- the people who have viewed, collected, shared or bought a product ---
/** Returns the id of this product if it belongs to the signed-in user's shop. Otherwise it returns an empty id, which no product has. */
const ownProductId = (id: Id, { user }: RequestSender) =>
  findServiceOnOrOffSale(id, shopOf(user)?.storeId ?? '')?.productId ?? ''
answer(report.getProductInfo, ({ id }, caller) => {
  const productId = ownProductId(id, caller)
  return { ...figuresAt(item(ReactionTargetKind.service, productId)), ...computeSalesFigures(buyersOf(productId)) }
})
const lists = [
  ['collectNumber', report.getCollectQueryList],
  ['shareNumber', report.getShareQueryList],
  ['viewNumber', report.getBrowseQueryList],
  ['visitor', report.getVisitorQueryList],
] as const
for (const [counter, endpoint] of lists)
  answerPage(endpoint, ({ id }, caller) =>
    actionsByFigure[counter](ReactionTargetKind.service, ownProductId(id, caller)).map(deed => ({
      ...deed,
      ...nameAndPortraitOf(deed.userId),
    })),
  )
answerPage(report.getOrderQueryList, ({ id }, caller) =>
  newestFirst(buyersOf(ownProductId(id, caller))).map(({ userId, ...order }) => ({
    ...pick(order, ['createTime', 'payPrice']),
    ...nameAndPortraitOf(userId),
  })),
)
