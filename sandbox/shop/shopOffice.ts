// what a shop buys from the platform, and its figures
import { shopGeneralSituation, storeStaffPageList, userGeneralSituation } from '@/api/shop/report'
import {
  type StoreEditionOffer,
  myMerchantEnterprise,
  pageOrderListByUserId,
  querySmAiAssistantProduct,
  storeUpperRenew,
  storeUpperRenewInfoV2,
} from '@/api/shop/shop'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { sameId } from '@/utils/text/id'
import { answer, pageOf } from '../answers'
import { franchiseOrder } from '../partners/marketing'
import { trade } from '../orders/orders'
import { companies } from '../account/profile'
import { onPaid, prices, sell, shops } from '../runtime'
import { world } from '../world'

const offer = (id: number, name: string, price: number, storeVersion: 1 | 2 | 3 | 4): StoreEditionOffer => ({
  id,
  name,
  price,
  storeVersion,
  bgImg: '',
  versionAccountNum: storeVersion * 2,
  versionAiAssistantNum: storeVersion * 100,
  versionUniverseNum: storeVersion - 1,
})
const offers = [
  offer(71, '体验版', 0, 1),
  offer(72, '个人专业版', 365, 2),
  offer(73, '企业标准版', 1980, 3),
  offer(74, '企业旗舰版', 4980, 4),
]

sell(offers)

answer(storeUpperRenewInfoV2, (_, { user }) => {
  const { storeVersion = 1, name = '' } = shops.mine[user.userId] ?? {}
  return {
    storeVersion,
    storeVersionName: offers[storeVersion - 1]!.name,
    endTime: '2027-06-30',
    headImg: '',
    bgImg: '',
    upper: true,
    id: 80 + storeVersion,
    price: 365,
    versionProductNum: 30,
    versionAccountNum: 2,
    versionAiAssistantNum: 86,
    versionUniverseNum: 0,
    upperRenewList: offers,
    storeAccountVOs: [],
    name,
  }
})
answer(myMerchantEnterprise, (_, { user }) => ({
  authenticationStatus: user.authenticationStatus,
  enterpriseAuthenticationStatus: companies.of[user.userId]?.enterpriseAuthenticationStatus ?? 0,
}))

/** Orders for what the platform sells; their ids begin with 7. */
interface PlatformPurchase {
  userId: string | number
  skuId: string
  payPrice: number
  paid?: boolean
}
const noOrders = () => ({ next: 70001, of: {} as Record<string, PlatformPurchase> })
export const platformOrders = world({ full: noOrders, empty: noOrders })
function order(userId: string | number, sku: string | number, quantity = 1) {
  const skuId = String(sku)
  platformOrders.of[platformOrders.next] = { userId, skuId, payPrice: (prices.get(skuId) ?? 0) * quantity }
  return platformOrders.next++
}
answer(storeUpperRenew, ({ productSpecificationId }, { user }) => ({
  orderId: order(user.userId, productSpecificationId),
  storeId: shops.mine[user.userId]?.storeId ?? 0,
  goPay: Number(productSpecificationId) !== 71,
}))
const assistantPacks = [
  { id: 901, name: '入门包', price: 9.9, quantity: 50, sort: 1 },
  { id: 902, name: '常用包', price: 29, quantity: 200, sort: 2 },
  { id: 903, name: '畅用包', price: 68, quantity: 600, sort: 3 },
]
sell(assistantPacks)
answer(querySmAiAssistantProduct, () => [{ id: 90, productSpecifications: assistantPacks }])
answer(wordsAndMember, (wanted, { user }) =>
  wanted.district ? franchiseOrder(user, wanted) : order(user.userId, wanted.skuId, wanted.quantity),
)
onPaid(orderId => {
  const order = platformOrders.of[orderId]
  if (order) order.paid = true
})

const summaryOf = (userId: unknown) => {
  const orders = trade.orders.filter(order => sameId(order.sellerId, userId))
  const count = (...states: number[]) => orders.filter(({ orderStatus }) => states.includes(orderStatus)).length
  const sales = orders.reduce((sum, { payPrice }) => sum + Math.round(payPrice * 100), 0) / 100
  return {
    employeeNumber: 1,
    totalOrderNumber: orders.length,
    todayOrderNumber: 0,
    monthOrderNumber: orders.length,
    yearsOrderNumber: orders.length,
    todaySalesVolume: 0,
    monthSalesVolume: sales,
    yearsSalesVolume: sales,
    underWayOrderNumber: count(210),
    pendingOrderNumber: count(200),
    refundOrderNumber: count(300),
  }
}
answer(shopGeneralSituation, (_, { user }) => summaryOf(user.userId))
answer(userGeneralSituation, ({ userId }) => summaryOf(userId))
answer(storeStaffPageList, (query, { user }) =>
  pageOf(
    shops.mine[user.userId]
      ? [
          {
            id: user.userId,
            storeId: shops.mine[user.userId]!.storeId,
            headImg: user.headImg,
            nickName: user.nickName,
            mobile: user.mobile,
            orderNumber: summaryOf(user.userId).totalOrderNumber,
            shopkeeperName: '店主',
          },
        ].filter(({ nickName, mobile }) => !query.search || `${nickName}${mobile}`.includes(query.search))
      : [],
    query,
  ),
)
answer(pageOrderListByUserId, query =>
  pageOf(
    trade.orders
      .filter(({ sellerId }) => sameId(sellerId, query.userId))
      .map(({ orderDetail, ...order }) => ({ ...order, orderDetails: orderDetail })),
    query,
  ),
)
