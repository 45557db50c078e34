// a seller's lists of his products: by state, with their actions, prices and stocks
import {
  type ProductListing,
  countListItems,
  deleteShop,
  delistedProductsList,
  executeProductsList,
  getProductsExecutorCommissions,
  getProductsPrices,
  getProductsStocks,
  offSale,
  onSale,
  productDrafts,
  productDraftsDelete,
  productList,
  productTop,
  saveProductsExecutorCommissions,
  saveProductsPrices,
  saveProductsStocks,
} from '@/api/shop/product'
import type { ListingDraft } from '@/areas/shop/products/productForm/listingRecords'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, pageOf, Refusal, type Caller } from '../answers'
import { catalogue, serviceOf, shopOf, type Service } from '../shopping/catalogue'
import { newestFirst } from '../clock'
import { offered } from '../shopping/offered'
import { draftsOf, listings } from './listings'
import { offerOf, shareOf, skusOf, stockOf } from '../shopping/products'
import { shops } from './places'
import { ofShop, shelf, takeOut } from './shelf'
import { figuresOf } from './visits'
import { closePosition, openPosition, positionOf, removePosition } from '../jobs/positions'

// --- whose they are ---
export const publisherOf = ({ publisher, storeId }: Service) => publisher ?? shopOf(storeId)!.userId
const executorOf = (service: Service) => service.record!.productExecutor.executorId ?? publisherOf(service)

/** Runs on the caller's products, or on a member's for the owner of their shop. */
const inList =
  <Body extends { userId: Id }, Data>(run: (userId: Id, body: Body, storeId: Id) => Data | Refusal) =>
  (body: Body, { user }: Caller) => {
    const shop = shops.mine[user.userId]
    const userId = body.userId || user.userId
    if (!shop) return new Refusal(4013, '您还没有小店')
    return sameId(userId, user.userId) || shop.shopkeeper
      ? run(userId, body, shop.storeId)
      : new Refusal(4014, '仅店主可以进行此操作')
  }

export const onSaleOf = (userId: Id, storeId: Id) =>
  ofShop(storeId).filter(service => sameId(publisherOf(service), userId))
const offSaleOf = (userId: Id) => shelf.off.filter(({ service }) => sameId(publisherOf(service), userId))
const waitingOf = (userId: Id) => listings.rows.filter(row => row.state !== 'onSale' && sameId(row.userId, userId))

// --- a row ---
/** What a promoter earns with a sale. */
export const promotionOf = ({ price, record }: Service) => shareOf(price, record!)

function rowOf(service: Service, userId: Id): ProductListing {
  const { productId, name, image, price, record } = service
  return {
    id: productId,
    productName: name,
    productImage: image,
    price,
    discountDescription: offerOf(service),
    stockNum: stockOf(service),
    ...figuresOf(service),
    topId: (shelf.pinned[userId] ?? []).includes(productId) ? productId : 0,
    executorId: executorOf(service),
    commission: promotionOf(service),
    commissionPercentageAmount: shareOf(price, record!.productExecutor),
  }
}
/** What is pinned comes first, then what is new. */
const listed = (services: Service[], userId: Id) =>
  newestFirst(services)
    .map(service => rowOf(service, userId))
    .sort((a, b) => Number(!!b.topId) - Number(!!a.topId))
const found = <Row extends { productName: string }>(rows: Row[], keyword: string) =>
  rows.filter(({ productName }) => productName.includes(keyword))

answer(
  countListItems,
  inList((userId, _, storeId) =>
    [
      onSaleOf(userId, storeId),
      waitingOf(userId),
      draftsOf(userId),
      offSaleOf(userId),
      [],
      ofShop(storeId).filter(service => sameId(executorOf(service), userId)),
    ].map((rows, index) => ({ tabItem: index + 1, tabItemCount: rows.length })),
  ),
)
answer(
  productList,
  inList((userId, query, storeId) => {
    if (query.status === 1) return pageOf(found(listed(onSaleOf(userId, storeId), userId), query.keyword), query)
    const rows = waitingOf(userId).map(({ productId, request, state, reason = '' }) => ({
      ...rowOf(offered(request, { productId, storeId: Number(storeId), category: '', city: '' }), userId),
      auditStatus: state === 'refused' ? 0 : 1,
      auditReason: reason,
    }))
    return pageOf(found(rows, query.keyword), query)
  }),
)
answer(
  delistedProductsList,
  inList((userId, query) =>
    pageOf(
      found(
        offSaleOf(userId).map(({ service, type, text, reason }) => ({
          ...rowOf(service, userId),
          delistingType: type,
          delistingTypeDesc: text,
          delistingReason: reason,
        })),
        query.keyword,
      ),
      query,
    ),
  ),
)
answer(
  executeProductsList,
  inList((userId, query, storeId) => {
    const rows = ofShop(storeId).filter(service => sameId(executorOf(service), userId))
    return pageOf(found(listed(rows, userId), query.keyword), query)
  }),
)
answerPage(productDrafts, ({ keyWord }, { user }: { user: Account }) => {
  const rows = draftsOf(user.userId).map(([id, { productData, saveTime }]) => {
    const { productName, images, skus } = JSON.parse(productData) as Partial<ListingDraft>
    const { price = '', stockNum = 0 } = skus?.[0] ?? {}
    return {
      id,
      productName: String(productName),
      productImage: JSON.stringify(images?.[0] ?? {}),
      price,
      stockNum,
      saveTime,
    }
  })
  return found(rows.reverse(), keyWord)
})

// --- actions ---
const none = new Refusal(4001, '该商品不存在')
answer(
  offSale,
  inList((userId, { productId: [id] }, storeId) => {
    if (positionOf(id)) return closePosition(id, storeId)
    const service = onSaleOf(userId, storeId).find(({ productId }) => sameId(productId, id))
    if (!service) return none
    takeOut(id!)
    shelf.off.unshift({ service, type: 1, text: '手动下架', reason: '' })
    return null
  }),
)
answer(
  onSale,
  inList((userId, { productId: [id] }, storeId) => {
    if (positionOf(id)) return openPosition(id, storeId)
    const entry = offSaleOf(userId).find(({ service }) => sameId(service.productId, id))
    if (!entry?.type) return none
    takeOut(id!)
    catalogue.services.push(entry.service)
    return null
  }),
)
answer(
  deleteShop,
  inList((userId, { productId: [id] }, storeId) => {
    if (positionOf(id)) return removePosition(id, storeId)
    const waiting = waitingOf(userId).find(({ productId }) => sameId(productId, id))
    const entry = offSaleOf(userId).find(({ service }) => sameId(service.productId, id))
    if (waiting) listings.rows.splice(listings.rows.indexOf(waiting), 1)
    else if (entry) shelf.off.splice(shelf.off.indexOf(entry), 1)
    else return none
    return null
  }),
)
answer(productDraftsDelete, ({ id }, { user }) => {
  if (!sameId(listings.drafts[id]?.userId, user.userId)) return new Refusal(4001, '该草稿不存在')
  delete listings.drafts[id]
})

answer(productTop, ({ productId, isTop }, { user }) => {
  const others = (shelf.pinned[user.userId] ?? []).filter(id => !sameId(id, productId))
  shelf.pinned[user.userId] = isTop ? [Number(productId), ...others] : others
})

answer(
  getProductsExecutorCommissions,
  inList((_, { productId: [id] }) => {
    const { executorId, commissionAmount, commissionPercentage } = serviceOf(id)?.record?.productExecutor ?? {}
    return executorId ? [{ isFixed: !!Number(commissionAmount), commissionAmount, commissionPercentage }] : []
  }),
)
answer(
  saveProductsExecutorCommissions,
  inList((_, { productsExecutorCommissions }) => {
    for (const { productId, commissionAmount = null, commissionPercentage = null } of productsExecutorCommissions)
      Object.assign(serviceOf(productId)!.record!.productExecutor, { commissionAmount, commissionPercentage })
    return null
  }),
)

// --- prices and stocks ---
const sheet = ({ productId, name, image }: Service) => ({ id: productId, productName: name, productImage: image })
const placeOf = (service: Service, skuId: Id) => skusOf(service).findIndex(sku => sameId(sku.skuId, skuId))
/** Of those that the user has published or carries out. */
const chosen = (userId: Id, storeId: Id, ids: Id[]) =>
  ofShop(storeId).filter(
    service =>
      [publisherOf(service), executorOf(service)].some(id => sameId(id, userId)) &&
      ids.some(id => sameId(id, service.productId)),
  )

answer(
  getProductsPrices,
  inList((userId, { productId }, storeId) =>
    chosen(userId, storeId, productId).map(service => {
      const { commissionAmount, commissionPercentage, discount } = service.record!
      const skus = skusOf(service)
      const prices = skus.map(({ price }) => Number(price))
      return {
        ...sheet(service),
        minPrice: Math.min(...prices),
        maxPrice: Math.max(...prices),
        skuPrices: skus.map(({ skuId, price, properties }) => ({ id: skuId, price, properties })),
        productDiscounts: {
          ...discount,
          discountValue: discount.type === 1 ? Number(discount.discountValue) * 10 : discount.discountValue,
        },
        commissionAmount,
        commissionPercentage,
        fixedCommission: !!commissionAmount,
      }
    }),
  ),
)
answer(
  saveProductsPrices,
  inList((userId, { productsPrices }, storeId) => {
    for (const { productId, skuPrices = [], ...offer } of productsPrices) {
      const [service] = chosen(userId, storeId, [productId])
      if (!service) return none
      const record = Object.assign(service.record!, offer)
      for (const { skuId, price } of skuPrices) record.skus[placeOf(service, skuId)]!.price = Number(price)
      service.price = Math.min(...record.skus.map(({ price }) => price))
    }
    return null
  }),
)
answer(
  getProductsStocks,
  inList((userId, { productId }, storeId) =>
    chosen(userId, storeId, productId).map(service => ({
      ...sheet(service),
      skuStocks: skusOf(service).map(({ skuId, stockNum, properties }) => ({ id: skuId, stockNum, properties })),
    })),
  ),
)
answer(
  saveProductsStocks,
  inList((userId, { productsStocks }, storeId) => {
    for (const { productId, skuStocks } of productsStocks) {
      const [service] = chosen(userId, storeId, [productId])
      if (!service) return none
      const { skus } = service.record!
      const left = skusOf(service)
      for (const { skuId, stockNum, operateType } of skuStocks) {
        const at = placeOf(service, skuId)
        skus[at]!.stockNum += operateType === 1 ? stockNum : -Math.min(stockNum, left[at]!.stockNum)
      }
    }
    return null
  }),
)
