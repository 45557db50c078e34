// a seller's lists of his products: by state, with their actions, prices and stocks
import type { Endpoint } from '@/api/endpoint'
import * as calls from '@/api/shop/product'
import type { ListingDraft } from '@/areas/shop/products/productForm/listingRecords'
import type { PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, need, pageOf, Refusal, type Given, says } from '../answers'
import { newestFirst } from '../clock'
import { closePosition, openPosition, positionOf, removePosition } from '../jobs/positions'
import { catalogue, type Service } from '../shopping/catalogue'
import { offered } from '../shopping/offered'
import { offerOf, shareOf, skusOf, stockOf } from '../shopping/products'
import { draftsOf, listings } from './listings'
import { answerInShop, inCharge } from './places'
import { ofShop, pin, publisherOf, shelf, takeOut } from './shelf'
import { sellersFor } from '../team/members'
import { figuresOf } from './visits'

// --- whose they are ---
const executorOf = ({ record, storeId, publisher }: Service) =>
  inCharge(storeId, record!.productExecutor.executorId ?? publisher)

/** Answers for the caller's products, or to the owner of a shop for those of a member; a stranger has none there. */
const answerFor = <Body extends { userId: Id }, Data>(
  endpoint: Endpoint<Body, Data>,
  run: (userId: Id, body: Body, storeId: Id) => Given<Data>,
) =>
  answerInShop(endpoint, ({ storeId }, body, user) =>
    run(sellersFor(user, body.userId || user.userId)[0] ?? '', body, storeId),
  )
const named = <Row extends { productName: string }>(rows: Row[], keyword: string) =>
  rows.filter(({ productName }) => says(keyword, productName))
const pageFor = <Query extends calls.ListingQuery>(
  endpoint: Endpoint<Query, PageResult<calls.ProductListing>>,
  run: (userId: Id, query: Query, storeId: Id) => calls.ProductListing[],
) => answerFor(endpoint, (userId, query, storeId) => pageOf(named(run(userId, query, storeId), query.keyword), query))

export const onSaleOf = (userId: Id, storeId: Id) =>
  ofShop(storeId).filter(service => sameId(publisherOf(service), userId))
const carriedOutBy = (userId: Id, storeId: Id) => ofShop(storeId).filter(service => sameId(executorOf(service), userId))
const offSaleOf = (userId: Id) => shelf.off.filter(({ service }) => sameId(publisherOf(service), userId))
const waitingOf = (userId: Id) => listings.rows.filter(row => sameId(inCharge(row.storeId, row.userId), userId))

// --- a row ---
/** What a promoter earns with a sale. */
export const promotionOf = ({ price, record }: Service) => shareOf(price, record!)

function rowOf(service: Service, userId: Id): calls.ProductListing {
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

answerFor(calls.countListItems, (userId, _, storeId) =>
  [
    onSaleOf(userId, storeId),
    waitingOf(userId),
    draftsOf(userId),
    offSaleOf(userId),
    [],
    carriedOutBy(userId, storeId),
  ].map((rows, index) => ({ tabItem: index + 1, tabItemCount: rows.length })),
)
pageFor(calls.productList, (userId, { status }, storeId) =>
  status === calls.ListingStatus.onSale
    ? listed(onSaleOf(userId, storeId), userId)
    : waitingOf(userId).map(({ productId, request, state, reason }) => ({
        ...rowOf(offered(request, { productId, storeId: Number(storeId), category: '', city: '' }), userId),
        auditStatus: state === 'refused' ? 0 : 1,
        auditReason: reason,
      })),
)
pageFor(calls.delistedProductsList, userId =>
  offSaleOf(userId).map(({ service, type, text, reason }) => ({
    ...rowOf(service, userId),
    delistingType: type,
    delistingTypeDesc: text,
    delistingReason: reason,
  })),
)
pageFor(calls.executeProductsList, (userId, _, storeId) => listed(carriedOutBy(userId, storeId), userId))
answerPage(calls.productDrafts, ({ keyWord }, { user }) => {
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
  return named(rows.reverse(), keyWord)
})

// --- actions ---
const none = new Refusal(4001, '该商品不存在')
/** What one does to a product, or to a position; `run` says whether there is one in the right state. */
const answerStep = (
  endpoint: typeof calls.onSale,
  ofPosition: (id: unknown, storeId: Id) => unknown,
  run: (id: Id, userId: Id, storeId: Id) => unknown,
) =>
  answerFor(endpoint, (userId, { productId: [id] }, storeId) => {
    if (positionOf(id)) ofPosition(id, storeId)
    else need(run(id!, userId, storeId), none)
  })
const takenOff = (id: Id, userId: Id) => offSaleOf(userId).find(({ service }) => sameId(service.productId, id))
answerStep(calls.offSale, closePosition, (id, userId, storeId) => {
  const service = onSaleOf(userId, storeId).find(({ productId }) => sameId(productId, id))
  if (service) takeOut(id)
  return service && shelf.off.unshift({ service, type: 1, text: '手动下架', reason: '' })
})
answerStep(calls.onSale, openPosition, (id, userId) => {
  const entry = takenOff(id, userId)
  if (!entry?.type) return false
  takeOut(id)
  return catalogue.services.push(entry.service)
})
answerStep(calls.deleteShop, removePosition, (id, userId) => {
  const waiting = waitingOf(userId).find(({ productId }) => sameId(productId, id))
  const entry = takenOff(id, userId)
  if (waiting) listings.rows = listings.rows.filter(row => row !== waiting)
  else if (entry) takeOut(id)
  return waiting ?? entry
})
answer(calls.productDraftsDelete, ({ id }, { user }) => {
  if (!sameId(listings.drafts[id]?.userId, user.userId)) return new Refusal(4001, '该草稿不存在')
  delete listings.drafts[id]
})

answer(calls.productTop, ({ productId, isTop }, { user }) => pin(user.userId, productId, isTop))

// --- shares, prices and stocks, of products that the user has published or carries out ---
const chosen = (userId: Id, storeId: Id, ids: Id[]) =>
  ofShop(storeId).filter(
    service =>
      [publisherOf(service), executorOf(service)].some(id => sameId(id, userId)) &&
      ids.some(id => sameId(id, service.productId)),
  )
/** Changes them one after the other. */
const answerSave = <Body extends { userId: Id }, Change extends { productId: Id }>(
  endpoint: Endpoint<Body, null>,
  changesOf: (body: Body) => Change[],
  run: (service: Service, change: Change) => void,
) =>
  answerFor(endpoint, (userId, body, storeId) => {
    for (const change of changesOf(body)) {
      const [service] = chosen(userId, storeId, [change.productId])
      run(need(service, none), change)
    }
  })
const skuAt = (service: Service, skuId: Id) => skusOf(service).findIndex(sku => sameId(sku.skuId, skuId))
const sheet = ({ productId, name, image }: Service) => ({ id: productId, productName: name, productImage: image })

answerFor(calls.getProductsExecutorCommissions, (userId, { productId }, storeId) =>
  chosen(userId, storeId, productId)
    .map(({ record }) => record!.productExecutor)
    .filter(({ executorId }) => executorId)
    .map(({ executorId: _, ...share }) => ({ isFixed: !!Number(share.commissionAmount), ...share })),
)
answerSave(
  calls.saveProductsExecutorCommissions,
  body => body.productsExecutorCommissions,
  ({ record }, { commissionAmount = null, commissionPercentage = null }) =>
    Object.assign(record!.productExecutor, { commissionAmount, commissionPercentage }),
)
answerFor(calls.getProductsPrices, (userId, { productId }, storeId) =>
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
)
answerSave(
  calls.saveProductsPrices,
  body => body.productsPrices,
  (service, { productId: _, skuPrices = [], ...offer }) => {
    const record = Object.assign(service.record!, offer)
    for (const { skuId, price } of skuPrices) record.skus[skuAt(service, skuId)]!.price = Number(price)
    service.price = Math.min(...record.skus.map(({ price }) => price))
  },
)
answerFor(calls.getProductsStocks, (userId, { productId }, storeId) =>
  chosen(userId, storeId, productId).map(service => ({
    ...sheet(service),
    skuStocks: skusOf(service).map(({ skuId, stockNum, properties }) => ({ id: skuId, stockNum, properties })),
  })),
)
answerSave(
  calls.saveProductsStocks,
  body => body.productsStocks,
  (service, { skuStocks }) => {
    const left = skusOf(service)
    for (const { skuId, stockNum, operateType } of skuStocks) {
      const at = skuAt(service, skuId)
      service.record!.skus[at]!.stockNum += operateType === 1 ? stockNum : -Math.min(stockNum, left[at]!.stockNum)
    }
  },
)
