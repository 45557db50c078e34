// Opening a shop (prices, the order, its payment), and the public home page of a shop.
import dayjs from 'dayjs'
import { autoAddress } from '@/api/account/address'
import { generateAdvantage } from '@/api/card'
import { listCategory } from '@/api/home/search'
import { type StorePackage, findRecommendCards, querySmStoreProduct } from '@/api/orders/order'
import * as calls from '@/api/shop/opening'
import { storeTransferred } from '@/api/shop/shop'
import { findStoreProductCategory, storeAttention, storeDetailInfo } from '@/api/shop/storefront'
import { sameId } from '@/utils/text/id'
import { companyCertifications } from '../account/profile'
import { userOf, type Account } from '../accounts'
import { answer, type RequestSender, requireFound, requireRow, answerPublicly } from '../answers'
import { catalogue, personOf, shopOf, updateBusinessCard, type OpenedShop, type Service } from '../shopping/catalogue'
import { regionsAt } from '../home/cities'
import { subcategoriesOf, serviceCategories } from '../home/discovery'
import { peopleWithPublicCard } from '../home/home'
import { countInteractions, hasInteracted, setInteraction, SHOP_TARGET_KIND } from '../interactions'
import { callBillsAndReviews as consultations } from '../consult/consultCalls'
import { publishConsultService } from '../consult/consultService'
import { isBuyer, onOrderStateChanged, moveOrderToState, orderData, type StoredOrder } from '../orders/orders'
import { createPlatformOrder, orderAwaitingBankTransferOf } from '../orders/platformOrder'
import { businessCardOf } from '../shopping/products'
import { consultationShopIdOf } from '../shopping/professionals'
import { addAccountCards } from '../team/members'
import {
  shopEditions,
  activeOrSuspendedWorkplaceOf,
  PRODUCT_LIMIT,
  settingsOfShops,
  workplaceOf,
  shopsOfOwners,
  type Workplace,
} from './workplaces'
import { recordVisit } from './visits'
import { createSandboxData } from '../sandboxData'

const packages = shopEditions.map(({ id, name, price, storeVersion, ...contents }): StorePackage => ({
  id: id + 10,
  name,
  price,
  storeVersion,
  introductions: [
    price ? '商品数量不限' : `可发布${PRODUCT_LIMIT}个服务商品`,
    `赠送AI助理${contents.versionAiAssistantNum}次`,
    ...(contents.versionAccountNum ? [`团队账号卡${contents.versionAccountNum}张`] : []),
    ...(contents.versionUniverseNum ? [`3D小宇宙${contents.versionUniverseNum}个`] : []),
    ...(storeVersion > 3 ? ['专属客服'] : []),
  ],
  img: `edition${storeVersion}.png`,
}))
answerPublicly(querySmStoreProduct, () => [{ productSpecifications: packages }])
answerPublicly(listCategory, () => serviceCategories.map(({ id, title }) => ({ id, title })))

// --- applying for a shop; this creates an order, which is also in the list of the user's orders ---
const state = createSandboxData(() => ({ next: 401 }))

type Request = Pick<calls.OpenStoreOrder, 'productSpecificationId' | 'storeName'> &
  Partial<calls.OpenStoreOrder & calls.FastOpenStoreOrder>
function apply(
  { productSpecificationId, storeName, publicTransfer, customInviteCode, ...details }: Request,
  user: Account,
) {
  const chosenPackage = requireRow(packages, productSpecificationId, '该套餐已下架')
  requireFound(user.authenticationStatus === 1, '请先完成实名认证', 4011)
  requireFound(!activeOrSuspendedWorkplaceOf(user.userId), '您已有小店或已是小店成员，不能再开通', 4010)
  const storeId = state.next++
  const shop: OpenedShop = {
    storeId,
    userId: Number(user.userId),
    name: storeName,
    img: '/files/yx/shop0.png',
    about: '',
    star: 5,
    storeVersion: chosenPackage.storeVersion,
    assistantUses: shopEditions[chosenPackage.storeVersion - 1]!.versionAiAssistantNum,
    endTime: dayjs().add(1, 'year').format('YYYY-MM-DD'),
  }
  const place: Workplace = { storeId, shop, shopkeeper: 1, storeStatus: 0, subStatus: publicTransfer ? 1 : 0 }
  shopsOfOwners.own[user.userId] = place
  const title = `Drelby小店 ${chosenPackage.name}`
  const terms = { deliver: () => openShop(place, details), payType: publicTransfer ? 8 : 1 }
  const order = createPlatformOrder(user.userId, title, chosenPackage.price, 1, terms)
  const { orderId } = Object.assign(order, { inviteCode: customInviteCode })
  if (!place.storeStatus) place.orderId = orderId
  return { goPay: chosenPackage.price > 0, orderId, storeId }
}
answer(calls.openStoreAddOrder, ({ categoryIds: categories, disputeType, ...request }, { user }) => {
  const application = apply(request, user)
  settingsOfShops.of[application.storeId] = { disputeType, categories }
  return application
})
answer(calls.fastOpenStoreAddOrder, (request, { user }) => apply(request, user))

function openShop(
  place: Workplace,
  { consultancyAddDTO, mobile, briefIntroduction, professionInfo }: Partial<calls.FastOpenStoreOrder>,
) {
  const { shop } = place
  const { userId } = shop
  const user = userOf(userId)!
  Object.assign(place, { storeStatus: 1, subStatus: 0, orderId: undefined })
  Object.assign(user, { hasBusinessCard: true, storeName: shop.name })
  catalogue.shops.push(shop)
  // sales that the owner made before he had a shop now belong to the shop
  for (const row of [...orderData.orders, ...consultations.bills])
    if (sameId(row.storeId, consultationShopIdOf(userId))) row.storeId = shop.storeId
  addAccountCards(shop.storeId, shopEditions[shop.storeVersion - 1]!.versionAccountNum)
  const card = !personOf(userId) && { name: user.realName || user.nickName, position: '店主', workUnit: shop.name }
  updateBusinessCard(userId, { ...card, ...(mobile && { mobile, briefIntroduction, professionInfo }) })
  if (consultancyAddDTO)
    publishConsultService({ ...consultancyAddDTO, executorId: userId, businessStatus: 0 }, { user })
}

const NONE = '没有正在审核的开店申请'
/** The user reports that he has sent a bank transfer for a new shop or a higher edition. The staff then checks it. */
function reportTransfer(_: unknown, { user }: RequestSender) {
  const shop = requireFound(workplaceOf(user.userId), NONE, 4012)
  const order = orderAwaitingBankTransferOf(user.userId)
  if (order) order.transferred = true
  if (!shop.storeStatus) shop.subStatus = 2
}
answer(storeTransferred, reportTransfer)
answer(calls.transferVoucher, reportTransfer)
answer(calls.storeCancelApply, (_, { user }) => {
  const isUnpaidShop = ({ orderStatus, orderDetail: [item] }: StoredOrder) =>
    orderStatus === 100 && item!.productTitle.startsWith('Drelby小店')
  const order = orderData.orders.find(order => isBuyer(order, user.userId) && isUnpaidShop(order))
  moveOrderToState(110)(requireFound(order, NONE, 4012))
})
/** When the order for a new shop is cancelled, on whatever page, the application for this shop is deleted, too. */
onOrderStateChanged(({ orderId, userId, orderStatus }) => {
  if (orderStatus === 110 && sameId(workplaceOf(userId)?.orderId, orderId)) delete shopsOfOwners.own[userId]
})

// --- suggestions for the forms of shops and business cards ---
answerPublicly(autoAddress, ({ latitude: coordinates }) => {
  const [longitude, latitude] = String(coordinates).split(',') as [string, string]
  const districts = regionsAt({ longitude, latitude })
  return { address: `${[...new Set(districts.map(({ name }) => name))].join('')}文华路88号`, districts }
})
answer(
  generateAdvantage,
  ({ text }) => `${text.replace(/[，。\s]+$/, '')}。多年实践经验，沟通细致，按时交付，欢迎随时联系我。`,
)
answerPublicly(findRecommendCards, () =>
  peopleWithPublicCard()
    .filter(({ score }) => score > 780)
    .slice(0, 5)
    .map(({ userId }) => businessCardOf(userId)),
)

// --- the public home page of a shop ---
answerPublicly(storeDetailInfo, ({ userId }, { user }) => {
  const shop = catalogue.shops.find(shop => sameId(shop.userId, userId))
  if (!shop) return null
  recordVisit(SHOP_TARGET_KIND, shop.storeId, user.userId, shop.userId)
  return {
    storeId: shop.storeId,
    userId: shop.userId,
    storeName: shop.name,
    storeImg: shop.img,
    foundingStore: !!shop.about && shop.star > 4.8,
    ownStore: shop.storeId === 301,
    enterpriseName:
      companyCertifications.of[userId]?.enterpriseName ??
      (shop.about && shop.star > 4.7 ? `杭州${shop.name}有限公司` : ''),
    attention: hasInteracted('follow', user.userId, SHOP_TARGET_KIND, shop.storeId),
    attentionNum: countInteractions('follow', SHOP_TARGET_KIND, shop.storeId),
    labels: shop.about ? ['24小时内回复', '可开发票', `评分${shop.star}`] : [],
  }
})
answerPublicly(findStoreProductCategory, ({ storeId }) => {
  const services = catalogue.services.filter((service: Service) => sameId(service.storeId, storeId))
  return serviceCategories
    .filter(({ title }) => services.some(({ category }) => category === title))
    .map(field => ({ ...field, nodes: subcategoriesOf(field.id) }))
})
answer(storeAttention, ({ storeId }, { user }) => {
  setInteraction('follow', user.userId, SHOP_TARGET_KIND, requireFound(shopOf(storeId), '该店铺不存在').storeId)
})
