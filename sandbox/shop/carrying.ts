// products that other shops sell for a commission: the market, the truck, what a user carries; and sharing within a shop
import { portraitOf } from '../accounts'
import * as calls from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, Refusal, says } from '../answers'
import { catalogue, personOf, serviceOf, shopOf, type Service } from '../shopping/catalogue'
import { fields } from '../home/discovery'
import { answerInShop, workplaceOf } from './places'
import { promotionOf } from './sellerListings'
import { anyService, ofShop, publisherOf, shelf } from './shelf'
import { figuresOf } from './visits'
import { newestFirst } from '../clock'
import { shareIdOf, stockOf } from '../shopping/products'
import { world } from '../world'

interface Carried {
  productId: number
  /** Taken off sale by the user. */
  off?: boolean
}
const ids = (from: number, count: number) => Array.from({ length: count }, (_, place) => from + place)
interface State {
  trucks: Record<string, number[]>
  carried: Record<string, Carried[]>
}
const state = world<State>(() => ({
  trucks: { 1003: [504, 506, ...ids(5127, 10)] },
  carried: {
    1003: [503, 509, ...ids(5137, 11)].map((productId, place): Carried => ({ productId, off: place > 10 })),
  },
}))
const truckOf = (userId: Id) => (state.trucks[userId] ??= [])
const carriedBy = (userId: Id) => (state.carried[userId] ??= [])
/** Neither he nor its own shop has taken it off sale. */
const isOnSale = ({ productId, off }: Carried) => !off && !!serviceOf(productId)
/** The products of others that he sells. */
export const soldFor = (userId: Id) => carriedBy(userId).filter(isOnSale)

// --- rows ---
function offer(service: Service) {
  const shop = shopOf(service.storeId)!
  return {
    productId: service.productId,
    productName: service.name,
    productImage: service.image,
    price: service.price,
    commission: promotionOf(service),
    ...figuresOf(service),
    storeName: shop.name,
    executorName: personOf(shop.userId)?.name ?? '',
    headImg: portraitOf(shop.userId),
  }
}
const offered = (service: Service, userId: Id) => ({
  ...offer(service),
  canAddShoppingCart: service.productId !== 502,
  isRepresented: carriedBy(userId).some(({ productId }) => productId === service.productId),
  isAddedShoppingCart: truckOf(userId).includes(service.productId),
})
const offersFor = (userId: Id) =>
  catalogue.services
    .filter(service => !sameId(service.storeId, workplaceOf(userId)?.storeId) && promotionOf(service) > 0)
    .map(service => ({ ...offered(service, userId), category: service.category }))
/** Also when its own shop has taken it off sale. */
const known = (list: number[]) => list.flatMap(id => anyService(id) ?? [])

answerPage(calls.commissionList, ({ categoryId, keyword, order, sidx }, { user }) => {
  const category = fields.find(({ id }) => sameId(id, categoryId))?.title
  const rows = offersFor(user.userId).filter(
    row => (!category || row.category === category) && says(keyword, row.productName, row.storeName),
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

// --- the truck ---
answer(calls.addMarketingCart, ({ productId }, { user }) => {
  const truck = truckOf(user.userId)
  if (truck.some(id => sameId(id, productId))) return new Refusal(4001, '', '该商品已在带货车中')
  truck.unshift(Number(productId))
})
answerPage(calls.marketingCartPage, ({ keyWord }, { user }) =>
  known(truckOf(user.userId))
    .map(service => offered(service, user.userId))
    .filter(({ productName }) => says(keyWord, productName)),
)
const takeOut = (userId: Id, ids: Id[]) => {
  state.trucks[userId] = truckOf(userId).filter(known => !ids.some(id => sameId(id, known)))
}
answer(calls.deleteById, ({ productId }, { user }) => {
  takeOut(user.userId, [productId])
})
function carry(userId: Id, productIds: Id[]) {
  const carried = carriedBy(userId)
  const fresh = productIds.filter(id => serviceOf(id) && !carried.some(({ productId }) => sameId(productId, id)))
  carried.unshift(...fresh.map(id => ({ productId: Number(id) })))
}
answerInShop(calls.batchAddProductShareByCart, (_, { productIds }, { userId }) => {
  carry(userId, productIds)
  takeOut(userId, productIds)
})

// --- what a user carries; the share is found under the product's own id ---
answerPage(calls.productSharePage, ({ keyWord, status, userId }, { user }) => {
  const owner = userId ?? user.userId
  const pinned = shelf.pinned[owner] ?? []
  const rows = carriedBy(owner)
    .filter(carried => isOnSale(carried) === !status)
    .flatMap(({ productId }) => {
      const service = anyService(productId)
      if (!service || !says(keyWord, service.name)) return []
      const listed = !!serviceOf(productId)
      return {
        ...offer(service),
        shareId: shareIdOf(owner, productId),
        topId: pinned.includes(productId) ? productId : 0,
        isListed: Number(listed),
        delistingText: status ? (listed ? '我已下架' : '商家已下架') : '',
        delistingReason: listed ? '' : '原店铺已停止销售该商品',
      }
    })
  return rows.sort((a, b) => Number(!!b.topId) - Number(!!a.topId))
})
answer(calls.batchUpdateProductShare, ({ productIds, status }, { user }) => {
  for (const carried of carriedBy(user.userId))
    if (productIds.some(id => sameId(id, carried.productId))) carried.off = !!status
})
answer(calls.batchDeleteProductShare, ({ productIds }, { user }) => {
  state.carried[user.userId] = carriedBy(user.userId).filter(
    ({ productId }) => !productIds.some(id => sameId(id, productId)),
  )
})

// --- products of colleagues ---
answerPage(calls.storeSharedProductsList, ({ keyword, order, sidx }, { user }) => {
  const shop = workplaceOf(user.userId)
  const rows = newestFirst(shop ? ofShop(shop.storeId) : [])
    .filter(service => !sameId(publisherOf(service), user.userId) && service.record!.isPublic)
    .filter(({ name }) => says(keyword, name))
    .map(service => ({
      ...offer(service),
      id: service.productId,
      stockNum: stockOf(service),
      likeCount: figuresOf(service).collectCount,
      canShare: true,
      isShared: carriedBy(user.userId).some(({ productId }) => productId === service.productId),
    }))
  const field = ({ price: 'price', sales_rank: 'likeCount' } as const)[sidx as string]
  if (field) rows.sort((a, b) => b[field] - a[field])
  return order === 'asc' ? rows.reverse() : rows
})
answerInShop(calls.addStoreSharedProducts, (_, { productId }, { userId }) => carry(userId, [productId]))
