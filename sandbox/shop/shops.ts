// opening a shop: what it costs, the order, its payment or transfer; and the shop as visitors see it
import dayjs from 'dayjs'
import { autoAddress } from '@/api/account/address'
import { generateAdvantage } from '@/api/card'
import { listCategory } from '@/api/home/search'
import { type StorePackage, findRecommendCards, querySmStoreProduct } from '@/api/orders/order'
import {
  type OpenStoreOrder,
  fastOpenStoreAddOrder,
  openStoreAddOrder,
  storeCancelApply,
  transferVoucher,
} from '@/api/shop/opening'
import { storeTransferred } from '@/api/shop/shop'
import { findStoreProductCategory, storeAttention, storeDetailInfo } from '@/api/shop/storefront'
import { sameId } from '@/utils/text/id'
import { companies } from '../account/profile'
import { userOf, type Account } from '../accounts'
import { answer, open, Refusal } from '../answers'
import { catalogue, personOf, shopOf, writeCard, type OpenedShop, type Service } from '../shopping/catalogue'
import { located } from '../home/cities'
import { childrenOf, fields } from '../home/discovery'
import { countOf, isMarked, setMark, SHOP } from '../marks'
import { onMoved, orderOf, to } from '../orders/orders'
import { platformOrder } from '../orders/platformOrder'
import { cardOf } from '../shopping/products'
import { addCards } from '../team/members'
import { editions, hasShop, ROOM, workplaceOf, shops, type Place } from './places'
import { visit } from './visits'
import { world } from '../world'

const packages = editions.map(({ id, name, price, storeVersion, ...brings }): StorePackage => ({
  id: id + 10,
  name,
  price,
  storeVersion,
  introductions: [
    price ? '商品数量不限' : `可发布${ROOM}个服务商品`,
    `赠送AI助理${brings.versionAiAssistantNum}次`,
    ...(brings.versionAccountNum ? [`团队账号卡${brings.versionAccountNum}张`] : []),
    ...(brings.versionUniverseNum ? [`3D小宇宙${brings.versionUniverseNum}个`] : []),
    ...(storeVersion > 3 ? ['专属客服'] : []),
  ],
  img: `edition${storeVersion}.png`,
}))
answer(querySmStoreProduct, () => [{ productSpecifications: packages }])
answer(listCategory, () => fields.map(({ id, title }) => ({ id, title })))
open(querySmStoreProduct, listCategory)

// --- the application; its order lies among the orders of the user ---
const state = world(() => ({ next: 401 }))

type Request = Pick<OpenStoreOrder, 'productSpecificationId' | 'storeName'> & {
  publicTransfer?: boolean
  customInviteCode?: string
}
function apply({ productSpecificationId, storeName, publicTransfer, customInviteCode }: Request, user: Account) {
  const chosen = packages.find(({ id }) => sameId(id, productSpecificationId))
  if (!chosen) return new Refusal(4001, '该套餐已下架')
  if (user.authenticationStatus !== 1) return new Refusal(4011, '请先完成实名认证')
  if (workplaceOf(user.userId)) return new Refusal(4010, '您已有小店，不能重复开通')
  const storeId = state.next++
  const shop: OpenedShop = {
    storeId,
    userId: Number(user.userId),
    name: storeName,
    img: '/files/yx/shop0.png',
    about: '',
    star: 5,
    storeVersion: chosen.storeVersion,
    assistantUses: editions[chosen.storeVersion - 1]!.versionAiAssistantNum,
    endTime: dayjs().add(1, 'year').format('YYYY-MM-DD'),
  }
  const place: Place = { storeId, shop, shopkeeper: 1, storeStatus: 0, subStatus: publicTransfer ? 1 : 0 }
  shops.own[user.userId] = place
  const title = `Drelby小店 ${chosen.name}`
  const order = platformOrder(user.userId, title, chosen.price, 1, () => openShop(place), publicTransfer ? 8 : 1)
  const { orderId } = Object.assign(order, { inviteCode: customInviteCode })
  if (!place.storeStatus) place.orderId = orderId
  return { goPay: chosen.price > 0, orderId, storeId }
}
answer(openStoreAddOrder, (request, { user }) => apply(request, user))
answer(fastOpenStoreAddOrder, (request, { user }) => apply(request, user))

function openShop(place: Place) {
  const { shop } = place
  const { userId } = shop
  if (workplaceOf(userId) !== place) return false
  const user = userOf(userId)!
  Object.assign(place, { storeStatus: 1, subStatus: 0, orderId: undefined })
  Object.assign(user, { hasBusinessCard: true, storeName: shop.name })
  catalogue.shops.push(shop)
  addCards(shop.storeId, editions[shop.storeVersion - 1]!.versionAccountNum)
  if (!personOf(userId))
    writeCard(userId, { name: user.realName || user.nickName, position: '店主', workUnit: shop.name })
}

/** Runs on the caller's own application. */
const applying =
  <Body>(run: (shop: Place, body: Body) => void) =>
  (body: Body, { user }: { user: Account }) => {
    const shop = workplaceOf(user.userId)
    if (shop?.storeStatus !== 0) return new Refusal(4012, '没有正在审核的开店申请')
    run(shop, body)
    return null
  }
const reported = applying(shop => Object.assign(shop, { subStatus: 2 }))
answer(storeTransferred, (body, caller) => (hasShop(caller.user.userId) ? null : reported(body, caller)))
answer(transferVoucher, reported)
answer(
  storeCancelApply,
  applying(shop => to(110)(orderOf(shop.orderId)!)),
)
/** Wherever its order is cancelled, the application ends. */
onMoved(({ orderId, userId, orderStatus }) => {
  if (orderStatus === 110 && sameId(workplaceOf(userId)?.orderId, orderId)) delete shops.own[userId]
})

// --- what the forms ask for ---
answer(autoAddress, ({ latitude: place }) => {
  const [longitude, latitude] = String(place).split(',') as [string, string]
  const districts = located({ longitude, latitude })
  return { address: `${[...new Set(districts.map(({ name }) => name))].join('')}文华路88号`, districts }
})
answer(
  generateAdvantage,
  ({ text }) => `${text.replace(/[，。\s]+$/, '')}。多年实践经验，沟通细致，按时交付，欢迎随时联系我。`,
)
answer(findRecommendCards, () =>
  catalogue.persons
    .filter(({ score }) => score > 780)
    .slice(0, 5)
    .map(({ userId }) => cardOf(userId)),
)
open(autoAddress, findRecommendCards)

// --- the shop's public home ---
answer(storeDetailInfo, ({ userId }, { user }) => {
  const shop = catalogue.shops.find(shop => sameId(shop.userId, userId))
  if (!shop) return null
  visit(SHOP, shop.storeId, user.userId, shop.userId)
  return {
    storeId: shop.storeId,
    userId: shop.userId,
    storeName: shop.name,
    storeImg: shop.img,
    foundingStore: !!shop.about && shop.star > 4.8,
    ownStore: shop.storeId === 301,
    enterpriseName:
      companies.of[userId]?.enterpriseName ?? (shop.about && shop.star > 4.7 ? `杭州${shop.name}有限公司` : ''),
    attention: isMarked('follow', user.userId, SHOP, shop.storeId),
    attentionNum: countOf('follow', SHOP, shop.storeId),
    labels: shop.about ? ['24小时内回复', '可开发票', `评分${shop.star}`] : [],
  }
})
answer(findStoreProductCategory, ({ storeId }) => {
  const own = catalogue.services.filter((service: Service) => sameId(service.storeId, storeId))
  return fields
    .filter(({ title }) => own.some(({ category }) => category === title))
    .map(field => ({ ...field, nodes: childrenOf(field.id) }))
})
answer(storeAttention, ({ storeId }, { user }) => {
  if (!shopOf(storeId)) return new Refusal(4001, '该店铺不存在')
  setMark('follow', user.userId, SHOP, storeId)
})
open(storeDetailInfo, findStoreProductCategory)
