// Products that a user sells for other shops, for a commission: the market where he finds them, the list in which he collects them (带货车),
// and the products that he has on sale.
// The products that the members of a shop share with each other are in this file, too.
import { portraitOf } from '../accounts'
import * as calls from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, Refusal, matchesSearch } from '../answers'
import { catalogue, personOf, serviceOf, shopOf, type Service } from '../shopping/catalogue'
import { serviceCategories } from '../home/discovery'
import { answerShopMemberRequest, workplaceOf } from './workplaces'
import { promoterCommissionOf } from './sellerListings'
import { findServiceOnOrOffSale, servicesOfShop, publisherOf, offSaleAndPinnedProducts } from './offSaleAndPinned'
import { productFiguresOf } from './visits'
import { newestFirst } from '../clock'
import { shareIdOf, stockOf } from '../shopping/products'
import { createSandboxData } from '../sandboxData'

/** A product of another shop that the user sells. */
interface Carried {
  productId: number
  /** Whether the user has stopped selling this product for the other shop. */
  isOff?: boolean
}
const ids = (from: number, count: number) => Array.from({ length: count }, (_, index) => from + index)
interface State {
  trucks: Record<string, number[]>
  carried: Record<string, Carried[]>
}
const state = createSandboxData<State>(() => ({
  trucks: { 1003: [504, 506, ...ids(5127, 10)] },
  carried: {
    1003: [503, 509, ...ids(5137, 11)].map((productId, index): Carried => ({ productId, isOff: index > 10 })),
  },
}))
const truckOf = (userId: Id) => (state.trucks[userId] ??= [])
const carriedBy = (userId: Id) => (state.carried[userId] ??= [])
/** Whether a product of another shop is on sale: neither the user nor the other shop has taken it off sale. */
const isOnSale = ({ productId, isOff: off }: Carried) => !off && !!serviceOf(productId)
/** The products of other shops that a user has on sale. */
export const productsSoldForOtherShops = (userId: Id) => carriedBy(userId).filter(isOnSale)

// --- the fields that the lists show of each product ---
function productFields(service: Service) {
  const shop = shopOf(service.storeId)!
  return {
    productId: service.productId,
    productName: service.name,
    productImage: service.image,
    price: service.price,
    commission: promoterCommissionOf(service),
    ...productFiguresOf(service),
    storeName: shop.name,
    executorName: personOf(shop.userId)?.name ?? '',
    headImg: portraitOf(shop.userId),
  }
}
const marketRow = (service: Service, userId: Id) => ({
  ...productFields(service),
  canAddShoppingCart: service.productId !== 502,
  isRepresented: carriedBy(userId).some(({ productId }) => productId === service.productId),
  isAddedShoppingCart: truckOf(userId).includes(service.productId),
})
const offersFor = (userId: Id) =>
  catalogue.services
    .filter(service => !sameId(service.storeId, workplaceOf(userId)?.storeId) && promoterCommissionOf(service) > 0)
    .map(service => ({ ...marketRow(service, userId), category: service.category }))
/** Finds products by their ids, also those that their own shop has taken off sale. */
const servicesAt = (list: number[]) => list.flatMap(id => findServiceOnOrOffSale(id) ?? [])

answerPage(calls.commissionList, ({ categoryId, keyword, order, sidx }, { user }) => {
  const category = serviceCategories.find(({ id }) => sameId(id, categoryId))?.title
  const rows = offersFor(user.userId).filter(
    row => (!category || row.category === category) && matchesSearch(keyword, row.productName, row.storeName),
  )
  const field = sidx === 'view_count' ? 'viewCount' : sidx
  if (field) rows.sort((a, b) => (Number(a[field]) - Number(b[field])) * (order === 'desc' ? -1 : 1))
  return rows
})
answer(calls.recommendCommissionProductsList, (_, { user }) =>
  offersFor(user.userId)
    .filter(({ isRepresented }) => !isRepresented)
    .slice(0, 3),
)

// --- products that the user has picked in the market, but doesn't sell yet (带货车) ---
answer(calls.addMarketingCart, ({ productId }, { user }) => {
  const truck = truckOf(user.userId)
  if (truck.some(id => sameId(id, productId))) return new Refusal(4001, '', '该商品已在带货车中')
  truck.unshift(Number(productId))
})
answerPage(calls.marketingCartPage, ({ keyWord }, { user }) =>
  servicesAt(truckOf(user.userId))
    .map(service => marketRow(service, user.userId))
    .filter(({ productName }) => matchesSearch(keyWord, productName)),
)
const removeFromTruck = (userId: Id, ids: Id[]) => {
  state.trucks[userId] = truckOf(userId).filter(truckId => !ids.some(id => sameId(id, truckId)))
}
answer(calls.deleteById, ({ productId }, { user }) => {
  removeFromTruck(user.userId, [productId])
})
function carry(userId: Id, productIds: Id[]) {
  const carried = carriedBy(userId)
  const newIds = productIds.filter(id => serviceOf(id) && !carried.some(({ productId }) => sameId(productId, id)))
  carried.unshift(...newIds.map(id => ({ productId: Number(id) })))
}
answerShopMemberRequest(calls.batchAddProductShareByCart, (_, { productIds }, { userId }) => {
  carry(userId, productIds)
  removeFromTruck(userId, productIds)
})

// --- the products that a user sells for other shops ---
answerPage(calls.productSharePage, ({ keyWord, status, userId }, { user }) => {
  const owner = userId ?? user.userId
  const pinned = offSaleAndPinnedProducts.pinned[owner] ?? []
  const rows = carriedBy(owner)
    .filter(carried => isOnSale(carried) === !status)
    .flatMap(({ productId }) => {
      const service = findServiceOnOrOffSale(productId)
      if (!service || !matchesSearch(keyWord, service.name)) return []
      const isOnSaleInShop = !!serviceOf(productId)
      return {
        ...productFields(service),
        shareId: shareIdOf(owner, productId),
        topId: pinned.includes(productId) ? productId : 0,
        isListed: Number(isOnSaleInShop),
        delistingText: status ? (isOnSaleInShop ? '我已下架' : '商家已下架') : '',
        delistingReason: isOnSaleInShop ? '' : '原店铺已停止销售该商品',
      }
    })
  return rows.sort((a, b) => Number(!!b.topId) - Number(!!a.topId))
})
answer(calls.batchUpdateProductShare, ({ productIds, status }, { user }) => {
  for (const carried of carriedBy(user.userId))
    if (productIds.some(id => sameId(id, carried.productId))) carried.isOff = !!status
})
answer(calls.batchDeleteProductShare, ({ productIds }, { user }) => {
  state.carried[user.userId] = carriedBy(user.userId).filter(
    ({ productId }) => !productIds.some(id => sameId(id, productId)),
  )
})

// --- products of colleagues ---
answerPage(calls.storeSharedProductsList, ({ keyword, order, sidx }, { user }) => {
  const shop = workplaceOf(user.userId)
  const rows = newestFirst(shop ? servicesOfShop(shop.storeId) : [])
    .filter(service => !sameId(publisherOf(service), user.userId) && service.record!.isPublic)
    .filter(({ name }) => matchesSearch(keyword, name))
    .map(service => ({
      ...productFields(service),
      id: service.productId,
      stockNum: stockOf(service),
      likeCount: productFiguresOf(service).collectCount,
      canShare: true,
      isShared: carriedBy(user.userId).some(({ productId }) => productId === service.productId),
    }))
  const field = ({ price: 'price', sales_rank: 'likeCount' } as const)[sidx as string]
  if (field) rows.sort((a, b) => b[field] - a[field])
  return order === 'asc' ? rows.reverse() : rows
})
answerShopMemberRequest(calls.addStoreSharedProducts, (_, { productId }, { userId }) => carry(userId, [productId]))
