import { assumedPaths, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Amount = number | string

type DayFigure = 'browseNumber' | 'orderNumber' | 'volumeBusiness' | 'productsNumber' | 'workNumber' | 'universeNumber'
export type StoreDayFigures = Record<DayFigure | `yesterday${Capitalize<DayFigure>}`, Amount>
/** The numbers of services, products from other shops, orders, works and showrooms, for the home page of a shop. */
export type StoreItemCounts = Record<
  'serviceNumber' | 'productNumber' | 'orderNumber' | 'workNumber' | 'universeNumber',
  number
>

export interface StoreOverview {
  storeVersionName: string
  /** The day when the shop's edition expires; missing when it never does. */
  endTime?: string
  /** Whether the owner can renew the shop's edition or buy a higher edition. */
  upper: boolean
  mark: number
  /** The share of orders that the shop has completed, in per cent. */
  rateCompletion: number
  /** The number of clients that the shop has worked for. */
  employerNumber: number
  totalEarnings: Amount
  totalDisburse: Amount
  totalCommission: Amount
  totalSalesVolume: Amount
}
/** How many orders a shop or one of its members has. The fields with `SalesVolume` contain the value of the orders. */
export type StoreSalesSummary = Record<
  | 'employeeNumber'
  | 'totalOrderNumber'
  | `${'today' | 'month' | 'years'}${'OrderNumber' | 'SalesVolume'}`
  | 'underWayOrderNumber'
  | 'pendingOrderNumber'
  | 'refundOrderNumber',
  number
>
/** The figures of a shop's showrooms, works and products. The fields with `Total` are for all time, the others for yesterday. */
export type StoreModuleFigures = Record<
  | `${'universe' | 'works'}${'' | 'Total'}${'Number' | 'Browse' | 'GiveLike' | 'Share'}`
  | `store${'' | 'Total'}${'Number' | 'Income' | 'Browse' | 'Collect' | 'Share'}`,
  number
>

/**
 * The filters for a list of members. `shopkeeper` and `orderNumber` sort the list: 1 for descending, 0 for ascending, an empty text to
 * ignore the field.
 */
export interface StaffQuery extends PageQuery {
  search: string
  shopkeeper: '' | 0 | 1
  orderNumber: '' | 0 | 1
}
export interface StaffOrderStats {
  /** The member's user id. */
  id: Id
  storeId: Id
  headImg: string
  nickName: string
  mobile: string
  orderNumber: number
  shopkeeperName: string
}

export const StatPeriod = { today: 1, yesterday: 2, week: 3, month: 4, all: 5 } as const
export type StatPeriod = (typeof StatPeriod)[keyof typeof StatPeriod]
interface Period {
  type: StatPeriod
}

export interface StoreTransactionData {
  totalSalesAmount: Amount
  salesAmount: Amount
  totalSalesVolume: number
  salesVolume: number
  totalBuyerNumber: number
  buyerNumber: number
  perCustomer: Amount
  beforePerCustomer: Amount
  totalBrowseNumber: number
  browseNumber: number
  conversionRate: Amount
  beforeConversionRate: Amount
}
export interface TradingStatement {
  salesAmount: Amount
  salesVolume: number
  buyerNumber: number
  perCustomer: Amount
  visitor: number
  notPayOrderAmount: Amount
  notPayOrderNumber: number
}
/** The figures of today and yesterday by the hour. Each list has an entry for each hour, from 0 to 23. */
export type HourlyTrend = Record<'today' | 'yesterday', { number: number }[]>
export type VisitTotals<Counter extends string> = Record<'total' | 'today' | 'yesterday', Record<Counter, number>>
/** An entry of a ranking. `targetId` is the id of the product, the work or the showroom. */
export interface StatRankingEntry {
  id: Id
  targetId: Id
  name: string
  imgUrl: string
  viewNumber: number
  visitor: number
  collectNumber: number
  shareNumber: number
  /** The number of likes. Missing for products. */
  praiseNumber?: number
  // the number of sold pieces; only set for products
  salesVolume?: number
  salesAmount?: Amount
  payBuyer?: number
  collectPay?: number
}

export interface ProductReportTotals {
  collectNumber: number
  salesAmount: Amount
  salesVolume: number
  shareNumber: number
  viewNumber: number
  visitor: number
}
/** A user who viewed, shared or bought a product. */
export interface ProductReportEntry {
  headImg: string
  nickName: string
  createTime: string
  /** The amount that the user has paid. Only set for buyers. */
  payPrice?: Amount
}

export const getUserStoreData = assumedPaths.shop.post<{ isStore: true }, StoreDayFigures>(
  'storeReport/getUserStoreData',
  { shows: ['shopOrders', 'products', 'works', 'showrooms'] },
)
export const storeReportData = shop.get<void, StoreItemCounts>('storeReport/myData', {
  shows: ['shopOrders', 'products', 'works', 'showrooms'],
})
export const storeData = shop.get<void, StoreOverview>('storeReport/storeData', { shows: 'shopOrders' })
/** Returns the figures of the shop for a period. Empty texts return the figures of all time. */
export const storeModuleData = shop.post<{ startTime: string; endTime: string }, StoreModuleFigures>(
  'storeReport/storeModuleData',
  { shows: ['shopOrders', 'products', 'works', 'showrooms'] },
)
export const shopGeneralSituation = shop.get<void, StoreSalesSummary>('storeReport/shopGeneralSituation', {
  shows: 'shopOrders',
})
/** Returns how many orders one member has, and their value. */
export const userGeneralSituation = shop.form<{ userId: Id }, StoreSalesSummary>('storeReport/userGeneralSituation', {
  shows: 'shopOrders',
})
export const storeStaffPageList = shop.post<StaffQuery, PageResult<StaffOrderStats>>(
  'storeReport/getStoreStaffPageList',
  { shows: ['shopOrders', 'members'] },
)
export const userStatisticalData = shop.postBoth<{ userId: Id }, unknown>('storeReport/otherStatisticalData')

export const dataCenterTransactionData = assumedPaths.shop.post<Period & { isStore: boolean }, StoreTransactionData>(
  'storeReport/dataCenterTransactionData',
)
/** Returns the rating of the shop's service in stars, and the share of completed orders in per cent. */
export const getComprehensiveData = assumedPaths.shop.post<void, { starLevel?: number; completion?: number }>(
  'storeReport/getComprehensiveData',
)
export const getTradingStatement = assumedPaths.shop.post<Period, TradingStatement>('storeReport/getTradingStatement')
/** Returns the share of buyers and of visitors who came back, in per cent. */
export const getPatronData = assumedPaths.shop.post<void, { payRegularBuyers: number; regularVisitor: number }>(
  'storeReport/getPatronData',
)

const trend = (name: string) => assumedPaths.shop.post<void, HourlyTrend>(`storeReport/${name}`)
const ranking = (name: string) => assumedPaths.shop.post<Period, StatRankingEntry[]>(`storeReport/${name}`)

export const getVisitorBrowse = assumedPaths.shop.post<
  void,
  VisitTotals<'serviceVisitor' | 'serviceViewNumber' | 'number' | 'visitor' | 'viewNumber'>
>('storeReport/getVisitorBrowse')
export const getMerchandiseVisitor = trend('getMerchandiseVisitor')
export const getMerchandiseBrowse = trend('getMerchandiseBrowse')
export const getMerchandiseVisitedGoods = trend('getMerchandiseVisitedGoods')
export const getMerchandiseShopVisitor = trend('getMerchandiseShopVisitor')
export const getMerchandiseShopBrowse = trend('getMerchandiseShopBrowse')
export const getProductData = ranking('getProductData')
export const getProductVisitorData = ranking('getProductVisitorData')
export const getProductCollectData = ranking('getProductCollectData')

export const getWorkVisitorBrowse = assumedPaths.shop.post<
  void,
  VisitTotals<'visitorNumber' | 'viewNumber' | 'number' | 'praiseNumber' | 'collectNumber' | 'shareNumber'>
>('storeReport/getWorkVisitorBrowse')
export const getWorkVisitor = trend('getWorkVisitor')
export const getWorkBrowse = trend('getWorkBrowse')
export const getWorkVisitedGoods = trend('getWorkVisitedGoods')
export const getWorkGiveLike = trend('getWorkGiveLike')
export const getWorkCollect = trend('getWorkCollect')
export const getWorkShare = trend('getWorkShare')
export const getWorksData = ranking('getWorksData')
export const getWorksVisitorData = ranking('getWorksVisitorData')
export const getWorksCollectData = ranking('getWorksCollectData')

/** Returns how often the shop's showrooms were visited. `totalNumber` is the number of showrooms. */
export const getUniverseVisitorBrowse = assumedPaths.shop.post<
  void,
  VisitTotals<'visitorNumber' | 'viewNumber' | 'number' | 'collectNumber'> & { total: { totalNumber: number } }
>('storeReport/getUniverseVisitorBrowse')
export const getUniverseVisitor = trend('getUniverseVisitor')
export const getUniverseBrowse = trend('getUniverseBrowse')
export const getUniverseVisitedGoods = trend('getUniverseVisitedGoods')
export const getUniverseCollect = trend('getUniverseCollect')
export const getUniverseData = ranking('getUniverseData')
export const getUniverseVisitorData = ranking('getUniverseVisitorData')
export const getUniverseCollectData = ranking('getUniverseCollectData')

/** Returns how often a product was viewed, saved, shared and bought. `id` is the id of the product. */
export const getProductInfo = shop.form<{ id: Id }, ProductReportTotals>('storeReport/getProductInfo')
const people = (name: string) =>
  shop.form<PageQuery & { id: Id }, PageResult<ProductReportEntry>>(`storeReport/${name}`)
export const getCollectQueryList = people('getCollectQueryList')
export const getOrderQueryList = people('getOrderQueryList')
export const getShareQueryList = people('getShareQueryList')
export const getBrowseQueryList = people('getBrowseQueryList')
export const getVisitorQueryList = people('getVisitorQueryList')
