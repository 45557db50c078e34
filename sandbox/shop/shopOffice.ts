// The products that a shop buys from the platform, and the summary of the shop's sales.
import dayjs from 'dayjs'
import { shopGeneralSituation, storeStaffPageList, userGeneralSituation } from '@/api/shop/report'
import * as calls from '@/api/shop/shop'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import type { Id } from '@/utils/text/id'
import { answer, pageOf, Refusal, matchesSearch } from '../answers'
import { ago } from '../clock'
import { createSandboxData } from '../sandboxData'
import { createCityPartnerOrder } from '../partners/marketing'
import { orderOf, orderData } from '../orders/orders'
import { placePackOrder, offerPacks, orderAwaitingBankTransferOf } from '../orders/platformOrder'
import { ordersOf, salesOf } from '../orders/sales'
import { companyCertifications } from '../account/profile'
import { answerShopMemberRequest, shopEditions, hasShop, PRODUCT_LIMIT, workplaceOf } from './workplaces'
import { staffAccountsOf, addAccountCards, sellersVisibleTo } from '../team/members'
import { staff } from '../team/staff'

/**
 * Sells the editions of a shop. If the owner buys the present edition again, it lasts one year longer. A higher edition begins today and
 * lasts one year. Both add uses of the AI assistant, but only a higher edition adds account cards.
 */
offerPacks(
  'Drelby小店',
  shopEditions,
  ({ storeVersion, versionAccountNum, versionAiAssistantNum }, userId) => {
    const { shop } = workplaceOf(userId)!
    const startDate = storeVersion === shop.storeVersion ? dayjs(shop.endTime) : dayjs()
    if (storeVersion !== shop.storeVersion) addAccountCards(shop.storeId, versionAccountNum)
    shop.assistantUses += versionAiAssistantNum
    Object.assign(shop, { storeVersion, endTime: startDate.add(1, 'year').format('YYYY-MM-DD') })
  },
  ({ storeVersion }, userId) => {
    if (!hasShop(userId) || !workplaceOf(userId)!.shopkeeper) return '仅店主可以续费或升级'
    return storeVersion < workplaceOf(userId)!.shop.storeVersion ? '您的小店已是更高的版本' : undefined
  },
)
answerShopMemberRequest(calls.storeUpperRenewInfoV2, ({ shop }) => {
  const { id, name, price, versionUniverseNum } = shopEditions[shop.storeVersion - 1]!
  return {
    id,
    price,
    versionUniverseNum,
    upper: price > 0,
    storeVersionName: name,
    bgImg: '',
    storeVersion: shop.storeVersion,
    endTime: shop.endTime,
    headImg: shop.img,
    name: shop.name,
    versionProductNum: shop.storeVersion > 1 ? 0 : PRODUCT_LIMIT,
    versionAccountNum: staff.cards[shop.storeId] ?? 0,
    versionAiAssistantNum: shop.assistantUses,
    upperRenewList: shopEditions,
    storeAccountVOs: [],
  }
})
answer(calls.storeUpperRenew, ({ productSpecificationId, publicTransfer }, { user }) => {
  const openTransfer = orderAwaitingBankTransferOf(user.userId)
  if (openTransfer) return new Refusal(6000, '您的小店正在升级申请中', { orderId: openTransfer.orderId })
  const orderId = placePackOrder(user.userId, productSpecificationId, 1, { payType: publicTransfer ? 8 : 1 })
  return { orderId, storeId: workplaceOf(user.userId)!.storeId, goPay: orderOf(orderId)!.payPrice > 0 }
})
/** A sample: the owner of the first shop has ordered a higher edition, and his bank transfer hasn't arrived yet. */
createSandboxData(() => {
  const orderId = placePackOrder(1003, 74, 1, { payType: 8 })
  Object.assign(orderOf(orderId)!, { createTime: ago(1) })
  orderData.orders.push(orderData.orders.shift()!)
  return {}
})
answer(calls.myMerchantEnterprise, (_, { user }) => ({
  authenticationStatus: user.authenticationStatus,
  enterpriseAuthenticationStatus: companyCertifications.of[user.userId]?.enterpriseAuthenticationStatus ?? 0,
}))

const assistantPacks = [
  { id: 901, name: '入门包', price: 9.9, quantity: 50, sort: 1 },
  { id: 902, name: '常用包', price: 29, quantity: 200, sort: 2 },
  { id: 903, name: '畅用包', price: 68, quantity: 600, sort: 3 },
]
offerPacks(
  'AI助理',
  assistantPacks,
  ({ quantity }, userId, times) => (workplaceOf(userId)!.shop.assistantUses += quantity * times),
  (_, userId) => (hasShop(userId) ? undefined : '您还没有小店'),
)
answer(calls.querySmAiAssistantProduct, () => [{ id: 90, productSpecifications: assistantPacks }])
answer(wordsAndMember, (order, { user }) =>
  order.district
    ? createCityPartnerOrder(user, order)
    : placePackOrder(user.userId, order.skuId, order.quantity, { receiver: order.address }),
)

// --- summary of the orders ---
function summaryOf(sellers: Id[]) {
  const [today, month, year] = [0, dayjs().date() - 1, dayjs().diff(dayjs().startOf('year'), 'day')].map(days =>
    salesOf(sellers, [0, days]),
  )
  return {
    employeeNumber: sellers.length,
    totalOrderNumber: ordersOf(sellers).length,
    todayOrderNumber: today!.salesVolume,
    todaySalesVolume: today!.salesAmount,
    monthOrderNumber: month!.salesVolume,
    monthSalesVolume: month!.salesAmount,
    yearsOrderNumber: year!.salesVolume,
    yearsSalesVolume: year!.salesAmount,
    underWayOrderNumber: ordersOf(sellers, 7).length,
    pendingOrderNumber: ordersOf(sellers, 2).length,
    refundOrderNumber: ordersOf(sellers, 4).length,
  }
}
answer(shopGeneralSituation, (_, { user }) => summaryOf(sellersVisibleTo(user)))
answer(userGeneralSituation, ({ userId }, { user }) => summaryOf(sellersVisibleTo(user, userId)))
answerShopMemberRequest(storeStaffPageList, (shop, { search, orderNumber, ...page }) => {
  const accounts = staffAccountsOf(shop).filter(({ nickName, mobile }) => matchesSearch(search, nickName, mobile))
  if (orderNumber !== '') accounts.sort((a, b) => (a.orderNum - b.orderNum) * (Number(orderNumber) ? -1 : 1))
  return pageOf(
    accounts.map(({ orderNum: orderNumber, shopkeeper, ...account }) => {
      const shopkeeperName = shopkeeper ? '店主' : ''
      return { ...account, id: account.userId, storeId: shop.storeId, orderNumber, shopkeeperName }
    }),
    page,
  )
})
