// The lists of a seller's products (on sale, in review, off sale and so on), and what he can do there: take products off sale, and change
// prices, commissions and stocks.
import { sumBy } from 'es-toolkit'
import type { Endpoint } from '@/api/endpoint'
import * as calls from '@/api/shop/product'
import type { ListingDraft } from '@/areas/shop/products/productForm/listingRecords'
import type { PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, requireFound, pageOf, Refusal, type AnswerData, matchesSearch } from '../answers'
import { newestFirst } from '../clock'
import { closePosition, reopenPosition, positionOf, removePosition } from '../jobs/positions'
import { catalogue, type Service } from '../shopping/catalogue'
import { createService } from '../shopping/productSamples'
import { discountTextOf, commissionAmountOf, skusOf, stockOf } from '../shopping/products'
import { draftsOf, listings } from './listings'
import { answerShopMemberRequest, responsibleUserOf } from './workplaces'
import {
  findServiceOnOrOffSale,
  servicesOfShop,
  pinProduct,
  publisherOf,
  offSaleAndPinnedProducts,
  removeProduct,
} from './offSaleAndPinned'
import { sellersVisibleTo } from '../team/members'
import { productFiguresOf } from './visits'

// --- the seller whose products are requested ---
const executorOf = ({ record, storeId, publisher }: Service) =>
  responsibleUserOf(storeId, record!.productExecutor.executorId ?? publisher)

/**
 * Declares the answer of an endpoint that is about the products of one seller. Each user can request his own products; the owner of a shop
 * can also request those of its members. For any other seller, `run` gets an empty user id, which has no products.
 */
const answerFor = <Body extends { userId: Id }, Data>(
  endpoint: Endpoint<Body, Data>,
  run: (userId: Id, body: Body, storeId: Id) => AnswerData<Data>,
) =>
  answerShopMemberRequest(endpoint, ({ storeId }, body, user) =>
    run(sellersVisibleTo(user, body.userId || user.userId)[0] ?? '', body, storeId),
  )
const searchByName = <Row extends { productName: string }>(rows: Row[], keyword: string) =>
  rows.filter(({ productName }) => matchesSearch(keyword, productName))
const pageFor = <Query extends calls.ListingQuery>(
  endpoint: Endpoint<Query, PageResult<calls.ProductListing>>,
  run: (userId: Id, query: Query, storeId: Id) => calls.ProductListing[],
) =>
  answerFor(endpoint, (userId, query, storeId) =>
    pageOf(searchByName(run(userId, query, storeId), query.keyword), query),
  )

export const servicesOnSaleOf = (userId: Id, storeId: Id) =>
  servicesOfShop(storeId).filter(service => sameId(publisherOf(service), userId))
const carriedOutBy = (userId: Id, storeId: Id) =>
  servicesOfShop(storeId).filter(service => sameId(executorOf(service), userId))
const offSaleOf = (userId: Id) =>
  offSaleAndPinnedProducts.off.filter(({ service }) => sameId(publisherOf(service), userId))
const submittedBy = (userId: Id) =>
  listings.rows.filter(row => sameId(responsibleUserOf(row.storeId, row.userId), userId))

// --- a product as a row of the seller's lists ---
/** How much a promoter earns with a sale, in yuan. */
export const promoterCommissionOf = ({ price, record }: Service) => commissionAmountOf(price, record!)

function rowOf(service: Service, userId: Id): calls.ProductListing {
  const { productId, name, image, price, record } = service
  return {
    id: productId,
    productName: name,
    productImage: image,
    price,
    discountDescription: discountTextOf(service),
    stockNum: stockOf(service),
    ...productFiguresOf(service),
    topId: (offSaleAndPinnedProducts.pinned[userId] ?? []).includes(productId) ? productId : 0,
    executorId: executorOf(service),
    commission: promoterCommissionOf(service),
    commissionPercentageAmount: commissionAmountOf(price, record!.productExecutor),
  }
}
/** Returns the list rows of these products: first the pinned products, then the others. In both groups, the newest product comes first. */
const rowsOf = (services: Service[], userId: Id) =>
  newestFirst(services)
    .map(service => rowOf(service, userId))
    .sort((a, b) => Number(!!b.topId) - Number(!!a.topId))

answerFor(calls.countListItems, (userId, _, storeId) =>
  [
    servicesOnSaleOf(userId, storeId),
    submittedBy(userId),
    draftsOf(userId),
    offSaleOf(userId),
    [],
    carriedOutBy(userId, storeId),
  ].map((rows, index) => ({ tabItem: index + 1, tabItemCount: rows.length })),
)
pageFor(calls.productList, (userId, { status }, storeId) =>
  status === calls.ListingStatus.onSale
    ? rowsOf(servicesOnSaleOf(userId, storeId), userId)
    : submittedBy(userId).map(({ productId, request, state, reason }) => ({
        ...rowOf(
          createService(request, {
            productId,
            storeId: Number(storeId),
            category: '',
            city: '',
            ...findServiceOnOrOffSale(productId),
          }),
          userId,
        ),
        stockNum: sumBy(request.skus, ({ stockNum }) => stockNum), // earlier orders are already subtracted from it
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
pageFor(calls.executeProductsList, (userId, _, storeId) => rowsOf(carriedOutBy(userId, storeId), userId))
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
  return searchByName(rows.reverse(), keyWord)
})

// --- actions of a seller on a product ---
const NOT_FOUND = new Refusal(4001, '该商品不存在')
/**
 * Declares the answer of an endpoint that puts a product or a job position on sale, takes it off sale or deletes it. `run` does this for a
 * product. It returns a falsy value if the seller has no such product, or if the product isn't in the right state.
 */
const answerStep = (
  endpoint: typeof calls.onSale,
  runOnPosition: (id: unknown, storeId: Id) => unknown,
  run: (id: Id, userId: Id, storeId: Id) => unknown,
) =>
  answerFor(endpoint, (userId, { productId: [id] }, storeId) => {
    if (positionOf(id)) runOnPosition(id, storeId)
    else requireFound(run(id!, userId, storeId), NOT_FOUND)
  })
const offSaleEntry = (id: Id, userId: Id) => offSaleOf(userId).find(({ service }) => sameId(service.productId, id))
answerStep(calls.offSale, closePosition, (id, userId, storeId) => {
  const service = servicesOnSaleOf(userId, storeId).find(({ productId }) => sameId(productId, id))
  if (service) removeProduct(id)
  return service && offSaleAndPinnedProducts.off.unshift({ service, type: 1, text: '手动下架', reason: '' })
})
answerStep(calls.onSale, reopenPosition, (id, userId) => {
  const entry = offSaleEntry(id, userId)
  if (!entry?.type) return false
  removeProduct(id)
  return catalogue.services.push(entry.service)
})
answerStep(calls.deleteShop, removePosition, (id, userId) => {
  const submitted = submittedBy(userId).find(({ productId }) => sameId(productId, id))
  const entry = offSaleEntry(id, userId)
  if (submitted) listings.rows = listings.rows.filter(row => row !== submitted)
  else if (entry) removeProduct(id)
  return submitted ?? entry
})
answer(calls.productDraftsDelete, ({ id }, { user }) => {
  if (!sameId(listings.drafts[id]?.userId, user.userId)) return new Refusal(4001, '该草稿不存在')
  delete listings.drafts[id]
})

answer(calls.productTop, ({ productId, isTop }, { user }) => pinProduct(user.userId, productId, isTop))

// --- commissions, prices and stocks of the products that the user has published, or for which he does the work ---
const servicesFor = (userId: Id, storeId: Id, ids: Id[]) =>
  servicesOfShop(storeId).filter(
    service =>
      [publisherOf(service), executorOf(service)].some(id => sameId(id, userId)) &&
      ids.some(id => sameId(id, service.productId)),
  )
/** Declares the answer of an endpoint that saves changes to several products. */
const answerSave = <Body extends { userId: Id }, Change extends { productId: Id }>(
  endpoint: Endpoint<Body, null>,
  changesOf: (body: Body) => Change[],
  run: (service: Service, change: Change) => void,
) =>
  answerFor(endpoint, (userId, body, storeId) => {
    for (const change of changesOf(body)) {
      const [service] = servicesFor(userId, storeId, [change.productId])
      run(requireFound(service, NOT_FOUND), change)
    }
  })
const skuAt = (service: Service, skuId: Id) => skusOf(service).findIndex(sku => sameId(sku.skuId, skuId))
const productFields = ({ productId, name, image }: Service) => ({
  id: productId,
  productName: name,
  productImage: image,
})

answerFor(calls.getProductsExecutorCommissions, (userId, { productId }, storeId) =>
  servicesFor(userId, storeId, productId)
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
  servicesFor(userId, storeId, productId).map(service => {
    const { commissionAmount, commissionPercentage, discount } = service.record!
    const skus = skusOf(service)
    const prices = skus.map(({ price }) => Number(price))
    return {
      ...productFields(service),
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
  servicesFor(userId, storeId, productId).map(service => ({
    ...productFields(service),
    skuStocks: skusOf(service).map(({ skuId, stockNum, properties }) => ({ id: skuId, stockNum, properties })),
  })),
)
answerSave(
  calls.saveProductsStocks,
  body => body.productsStocks,
  (service, { skuStocks }) => {
    const currentSkus = skusOf(service)
    for (const { skuId, stockNum, operateType } of skuStocks) {
      const index = skuAt(service, skuId)
      service.record!.skus[index]!.stockNum +=
        operateType === 1 ? stockNum : -Math.min(stockNum, currentSkus[index]!.stockNum)
    }
  },
)
