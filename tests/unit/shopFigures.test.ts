import { beforeEach, expect, test } from 'vitest'
import type { Endpoint } from '@/api/endpoint'
import { getFinanceAccountDetail, getFinanceStatementCount, pageStoreFinanceStatement } from '@/api/funds'
import { orderStoreRefund, pageOrderList } from '@/api/jobs'
import { cancelRefund, orderRefund } from '@/api/orders/order'
import {
  commissionList,
  countListItems,
  detail,
  edit,
  getProductsPrices,
  productList,
  productPlacardImage,
  productSharePage,
  productsAdd,
  productsSkus,
} from '@/api/shop/product'
import {
  getBrowseQueryList,
  getCollectQueryList,
  getOrderQueryList,
  getProductInfo,
  getShareQueryList,
  getTradingStatement,
  getUserStoreData,
  getVisitorQueryList,
  shopGeneralSituation,
  storeData,
  storeReportData,
} from '@/api/shop/report'
import { getOrderCountByStatus, orderDetailByOrderNo, pageStoreAccountV2, shopOrderDetail } from '@/api/shop/shop'
import { pageStoreUniverse, worksManagementPage } from '@/api/shop/showroom'
import { findPageCommentsByTarget, productAddSmOrder } from '@/api/shopping/shopping'
import { ReactionTargetKind, addCollect } from '@/api/works/works'
import type { PageResult } from '@/utils/calls/request'
import { userOf } from '../../sandbox/accounts'
import { findAnswer, endpointKey } from '../../sandbox/answers'
import { shopBalanceOf } from '../../sandbox/funds/ledger'
import { orderOf, markOrderPaid, moveOrderToState } from '../../sandbox/orders/orders'
import { approveProduct, listings } from '../../sandbox/shop/listings'
import { serviceOf } from '../../sandbox/shopping/catalogue'
import { reset } from '../../sandbox/sandboxData'
import '../../sandbox/subjects'

beforeEach(() => reset())

const all = { page: 1, limit: 9999, keyword: '', keyWord: '', name: '', userId: '' }
const as =
  (userId: number) =>
  <Body, Data>({ method, path }: Endpoint<Body, Data>, body: object = {}) =>
    findAnswer(endpointKey(method, path)).entry!.give(body as never, {
      user: userOf(userId)!,
      token: '',
      origin: '',
    }) as Data
const [buyer, owner, competitor] = [as(1002), as(1003), as(1004)]
const lengthOf = (list: Endpoint<never, PageResult<unknown>>, query: object) => {
  const { data, total } = owner(list, { ...all, ...query })
  expect(data).toHaveLength(total)
  return total
}

const anyDay = { storeId: 301, beginDay: '', endDay: '', transactionType: '', type: '' }
/**
 * Returns the figures of a shop and of one of its products. Each figure is a list of the values that the different pages show for it. If a
 * list opens from the figure, the length of that list comes first.
 */
function figures(id: number) {
  const shown = buyer(detail, { productId: id })
  const info = owner(getProductInfo, { id })
  const row = owner(productList, { ...all, status: 1 }).data.find(row => row.id === id)!
  const [listed, waiting] = [owner(countListItems), owner(getOrderCountByStatus)]
  const [items, trade, shop] = [
    owner(storeReportData),
    owner(getTradingStatement, { type: 5 }),
    owner(getUserStoreData),
  ]
  const { best, better, total } = (({ commentList, ...reviews }) => ({
    best: reviews.bestCommentNum,
    better: reviews.betterCommentNum,
    total: commentList.total,
  }))(buyer(findPageCommentsByTarget, { ...all, type: 21, target: id }))
  const sold = owner(pageOrderList, { ...all, queryStatus: 0 }).data.filter(
    ({ orderStatus }) => orderStatus >= 200 && orderStatus !== 310,
  )
  const flow = owner(getFinanceAccountDetail, { ...all, ...anyDay }).data
  const sumOf = (title: string) =>
    flow.reduce((sum, row) => sum + (row.businessTypeText === title ? Number(row.transactionAmount) : 0), 0)
  return {
    money: [Math.round((sumOf('订单付款') - sumOf('订单退款')) * 100), Math.round(Number(trade.salesAmount) * 100)],
    views: [lengthOf(getBrowseQueryList, { id }), info.viewNumber, row.viewCount, shown.viewCount],
    visitors: [lengthOf(getVisitorQueryList, { id }), info.visitor],
    collections: [lengthOf(getCollectQueryList, { id }), info.collectNumber, row.collectCount, shown.collectCount],
    shares: [lengthOf(getShareQueryList, { id }), info.shareNumber, shown.shareCount],
    sales: [lengthOf(getOrderQueryList, { id }), info.salesVolume, row.salesVolume, shown.salesVolume],
    praise: [total ? Math.round(((best + better) / total) * 100) : 100, shown.positiveRating],
    'sales of the shop': [sold.length, trade.salesVolume, shop.orderNumber],
    orders: [
      lengthOf(pageOrderList, { queryStatus: 0 }),
      items.orderNumber,
      owner(shopGeneralSituation).totalOrderNumber,
    ],
    'orders to send': [lengthOf(pageOrderList, { queryStatus: 2 }), waiting[1]!.orderCount],
    products: [lengthOf(productList, { status: 1 }), items.serviceNumber, listed[0]!.tabItemCount, shop.productsNumber],
    carried: [lengthOf(productSharePage, { status: 0, userId: undefined }), items.productNumber],
    works: [lengthOf(worksManagementPage, { tab: 0 }), items.workNumber, shop.workNumber],
    showrooms: [lengthOf(pageStoreUniverse, { type: 3 }), items.universeNumber, shop.universeNumber],
    people: [lengthOf(pageStoreAccountV2, {}), owner(shopGeneralSituation).employeeNumber],
  }
}
const areEqual = ([first, ...others]: unknown[]) => others.every(figure => figure === first)

test('each figure of a shop and of its products is the same on all pages, and equals the length of the list that opens from it', () => {
  for (const id of [501, 505, 5104])
    expect(
      Object.entries(figures(id)).filter(([, same]) => !areEqual(same)),
      String(id),
    ).toEqual([])
})

test('a new product has no views or sales, is the first in its lists, and has the same terms for seller, buyers and other shops', () => {
  const { record } = serviceOf(509)!
  const sent = {
    ...record!,
    productName: '茶席布置',
    freight: 8,
    commissionPercentage: 20,
    discount: { type: 1, minSpend: 3, discountValue: 8.5 },
    productExecutor: { executorId: 1301, commissionAmount: 30, commissionPercentage: null },
  }
  owner(productsAdd, sent)
  const { productId } = listings.rows[0]!
  approveProduct(productId)

  const offer = { commission: 92, discountDescription: '满3件8.5折', commissionPercentageAmount: 30 }
  expect(owner(productList, { ...all, status: 1 }).data[1]).toMatchObject({ id: productId, ...offer, viewCount: 0 }) // a pinned product comes first
  expect(owner(getProductsPrices, { userId: '', productId: [productId] })).toMatchObject([
    { commissionPercentage: 20, productDiscounts: { minSpend: 3, discountValue: 85 } },
  ])
  expect(owner(edit, { productId })).toMatchObject({
    commissionPercentage: 20,
    executorCommissionAmount: 30,
    freight: 8,
  })
  expect(competitor(commissionList, { ...all, categoryId: '' }).data[0]).toMatchObject({ productId, commission: 92 })
  expect(figures(productId)).toMatchObject({ collections: [0, 0, 0, 0], sales: [0, 0, 0, 0], shares: [0, 0, 0] })

  const [sku] = buyer(productsSkus, { productId })
  buyer(addCollect, { type: ReactionTargetKind.service, target: productId })
  buyer(productPlacardImage, { type: 1, productId })
  const { orderId } = buyer(productAddSmOrder, { skuId: sku!.skuId, quantity: 3 })
  const order = orderOf(orderId)!
  expect(order).toMatchObject({ originalPrice: 1380, fullDiscountTotal: 207, payPrice: 1181 }) // 3 pieces for 460 yuan each, minus 15 %, plus 8 yuan for the delivery
  markOrderPaid(order)
  const after = figures(productId)
  expect(after).toMatchObject({ collections: [1, 1, 1, 1], sales: [1, 1, 1, 1], shares: [1, 1, 1] })
  expect(Object.entries(after).filter(([, same]) => !areEqual(same))).toEqual([])
  buyer(orderRefund, { orderId, applyRefundAmount: 1181, refundReason: '不想要了' })
  expect(owner(getOrderCountByStatus)[2]!.orderCount).toBe(lengthOf(pageOrderList, { queryStatus: 5 }))
  buyer(cancelRefund, { orderId })
  expect(owner(shopOrderDetail, { orderId })).toMatchObject({ orderStatus: 200, refundReason: undefined })

  buyer(orderRefund, { orderId, applyRefundAmount: 1181 })
  owner(orderStoreRefund, { orderId, action: true })
  const flow = owner(getFinanceAccountDetail, { ...all, ...anyDay })
  expect(flow.data.filter(({ businessNo }) => businessNo === order.orderNo)).toMatchObject([
    { businessTypeText: '订单退款', transactionAmount: 1181 },
    { businessTypeText: '退款解冻' },
    { businessTypeText: '订单付款' },
  ])
})

test('the shop gets the price of a completed order without the commissions, with the same amounts on every page', () => {
  const { productExecutor, skus } = serviceOf(505)!.record!
  Object.assign(productExecutor, { executorId: 1301, commissionAmount: 30 })
  const { balance, settled, spent } = money()
  const { orderId } = buyer(productAddSmOrder, { skuId: 5050, quantity: 2 })
  markOrderPaid(orderOf(orderId)!)
  moveOrderToState(230)(orderOf(orderId)!)

  const price = skus[0]!.price * 2
  const partners = price * 0.18 // 12 % for the partner who has invited the buyer, 6 % for the partner who has invited this partner
  const remaining = price - partners - 60
  expect(money()).toEqual({
    balance: balance + remaining * 100,
    settled: expect.closeTo(settled + remaining),
    spent: [expect.closeTo(spent[0]! + partners), expect.closeTo(spent[1]! + 60)],
  })
  expect(owner(pageStoreFinanceStatement, { ...all, ...anyTime }).data[0]).toMatchObject({
    totalPayPrice: price,
    totalBusinessCommissionAmount: 60,
    sellerReceivableTotalAmount: remaining,
  })
})

test('a shop that sells the product of another shop gets a commission, and does not see the buyer’s phone number', () => {
  const { shareId } = owner(productSharePage, { ...all, status: 0, userId: undefined }).data.find(
    ({ productId }) => productId === 503,
  )!
  const before = [shopBalanceOf(301, 0).usable, shopBalanceOf(303, 1).usable]
  const { orderId, orderNo } = buyer(productAddSmOrder, { skuId: 5030, quantity: 1, userProductShareId: shareId })
  markOrderPaid(orderOf(orderId)!)
  expect(shopBalanceOf(301, 0).usable).toBe(before[0])
  moveOrderToState(230)(orderOf(orderId)!)
  expect(shopBalanceOf(301, 0).usable).toBe(before[0]! + 8400) // The shop receives 5 % of 1680 yuan. Balances are in cents.
  expect(shopBalanceOf(303, 1).usable).toBeCloseTo(before[1]! + 168000 * 0.77, 0) // the seller's shop gets 77 %, the partners get 18 %, and the shop that has sold the product gets 5 %
  expect(owner(orderDetailByOrderNo, { orderNo })).toMatchObject({
    productCommissionAmountTotal: 84,
    agentUserId: 1003,
  })
  expect(JSON.stringify(owner(orderDetailByOrderNo, { orderNo }))).not.toContain('13800000002')
  const { orderNo: others } = orderOf(9001)!
  expect(as(1007)(orderDetailByOrderNo, { orderNo: others })).toMatchObject({ code: 4001 }) // this user has nothing to do with the order
})
const anyTime = { startTime: '', endTime: '', statementNo: '', orderNo: '' }
function money() {
  const { totalCommission, totalDisburse } = owner(storeData)
  return {
    balance: shopBalanceOf(301, 0).usable,
    settled: Number(owner(getFinanceStatementCount, anyTime).totalAmount),
    spent: [Number(totalCommission), Number(totalDisburse)],
  }
}
