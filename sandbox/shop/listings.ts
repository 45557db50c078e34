// How sellers publish and change products, and save drafts. A product goes on sale when the platform has approved it.
import { workBusinessCardInfo } from '@/api/jobs'
import * as calls from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { answer, requireFound, Refusal } from '../answers'
import { catalogue, nameAndPortraitOf, shopOf } from '../shopping/catalogue'
import { categorySettingsOf } from '../shopping/categorySettings'
import { cityNameByCode } from '../home/cities'
import { subcategoriesOf, serviceCategories } from '../home/discovery'
import { createService, createSampleProduct } from '../shopping/productSamples'
import { skusOf, skuHistory } from '../shopping/products'
import { answerShopMemberRequest, PRODUCT_LIMIT, workplaceOf } from './workplaces'
import { findServiceOnOrOffSale, servicesOfShop, publisherOf, removeProduct } from './offSaleAndPinned'
import { now } from '../clock'
import { createSandboxData } from '../sandboxData'

// --- categories and their specifications ---
const topLevel = (): calls.ProductCategory[] => [
  ...serviceCategories.map(({ id, title }) => ({ id, title, haveChild: true })),
  { id: 19, title: '其他服务', haveChild: false, ...categorySettingsOf('其他服务') },
]
const withChildren = () => topLevel().map(top => ({ top, sons: subcategoriesOf(top.id) as calls.ProductCategory[] }))
const dimensions: Record<string, { id: number; specification: string; values: string[] }[]> = {
  110: [
    { id: 1, specification: '合同类型', values: ['劳动合同', '买卖合同', '房屋租赁合同', '股权转让协议'] },
    { id: 2, specification: '交付时间', values: ['24小时', '加急4小时'] },
  ],
  121: [{ id: 3, specification: '尺寸', values: ['小号', '中号', '大号'] }],
}
answer(calls.getTopLevel, topLevel)
answer(calls.specifications, ({ id }) => (dimensions[id] ?? []).map(({ id, specification }) => ({ id, specification })))
answer(calls.getOptions, ({ specId }) =>
  (
    Object.values(dimensions)
      .flat()
      .find(({ id }) => sameId(id, specId))?.values ?? []
  ).map((value, index) => ({
    id: Number(specId) * 100 + index,
    value,
  })),
)
answer(calls.specificationHistory, ({ specId }) =>
  sameId(specId, 1) ? [{ value: '保密协议' }, { value: '合作协议' }] : [],
)

// --- products ---
export interface Listing {
  productId: number
  storeId: Id
  userId: Id
  request: calls.ProductPublishRequest
  state: 'underReview' | 'refused'
  /** Why the platform has refused the product. */
  reason?: string
}
type Drafts = Record<string, { userId: Id; productData: string; saveTime: string; businessType?: 3 }>
const sampleListing = (productId: number, productName: string, more: Pick<Listing, 'state' | 'reason'>): Listing => ({
  productId,
  storeId: 301,
  userId: 1003,
  request: createSampleProduct(productName, 'contract-blue', 299, { category: '法律', city: '杭州市' }),
  ...more,
})
export const listings = createSandboxData<{ next: number; rows: Listing[]; drafts: Drafts }>(() => ({
  next: 801,
  drafts: {},
  rows: [
    sampleListing(792, '跨境电商合规咨询', { state: 'underReview' }),
    sampleListing(791, '企业合规体检', { state: 'refused', reason: '商品图片含有联系方式，请更换后重新提交' }),
  ],
}))

const categoryOf = (categoryId: Id) =>
  withChildren().find(({ top, sons }) => [top, ...sons].some(({ id }) => sameId(id, categoryId)))

/** Approves a product, as the platform's reviewers do. It goes on sale at once, exactly as the seller has sent it. */
export function approveProduct(productId: number) {
  const listing = submittedListing(productId)!
  listings.rows = listings.rows.filter(row => row !== listing)
  const { request, storeId, userId } = listing
  const index = catalogue.services.findIndex(service => service.productId === productId)
  const service = createService(request, {
    ...findServiceOnOrOffSale(productId),
    ...(!sameId(shopOf(storeId)?.userId, userId) && { publisher: Number(userId) }),
    productId,
    storeId: Number(storeId),
    category: categoryOf(request.categoryId)?.top.title ?? '',
    city: cityNameByCode(request.publishCity) ?? '',
  })
  removeProduct(productId)
  catalogue.services.splice(Math.max(index, 0), 0, service)
  skusOf(service).forEach(({ skuId }) => skuHistory.taken.delete(String(skuId))) // earlier orders are already subtracted from the new version's stock, so they must not be subtracted again
}

/**
 * `isProductNumLimit` is true when a shop of the lowest edition has reached its limit of products. Then the app offers a higher edition.
 */
answer(calls.storeInfo, (_, { user }) => {
  const shop = workplaceOf(user.userId)?.shop
  return {
    id: shop?.storeId ?? '',
    isProductNumLimit: shop?.storeVersion === 1 && servicesOfShop(shop.storeId).length >= PRODUCT_LIMIT,
  }
})
const submittedListing = (id: Id, storeId?: Id) =>
  listings.rows.find(row => sameId(row.productId, id) && (storeId === undefined || sameId(row.storeId, storeId)))
/** Sends a product to the reviewers. It replaces an earlier version that they haven't approved yet. */
function review(listing: Omit<Listing, 'state'>) {
  const others = listings.rows.filter(({ productId }) => productId !== listing.productId)
  listings.rows = [{ ...listing, state: 'underReview' }, ...others]
}
answerShopMemberRequest(calls.productsAdd, ({ storeId }, { draftsId, ...request }, { userId }) => {
  review({ productId: listings.next++, storeId, userId, request })
  if (draftsId && isOwnDraft(draftsId, userId)) delete listings.drafts[draftsId]
})
answerShopMemberRequest(calls.update, ({ storeId }, { productId, ...request }) => {
  const service = findServiceOnOrOffSale(productId, storeId)
  const userId = submittedListing(productId, storeId)?.userId ?? (service && publisherOf(service))
  review({ productId: Number(productId), storeId, userId: requireFound(userId, '该商品不存在'), request })
})

answerShopMemberRequest(calls.edit, ({ storeId }, { productId }): calls.ProductEditRecord => {
  const service = findServiceOnOrOffSale(productId, storeId)
  const listing = submittedListing(productId, storeId)
  const request = requireFound(listing?.request ?? service?.record, '该商品不存在')
  const currentSkus = listing || !service ? request.skus : skusOf(service)
  const { images, video, serviceContracts, discount, productExecutor, skus, ...rest } = request
  const { type, minSpend, discountValue } = discount
  const { executorId, ...share } = productExecutor
  const selected = categoryOf(request.categoryId)
  const withChecks = (list: calls.ProductCategory[], chosen?: Id) =>
    list.map(category => ({ ...category, isChecked: sameId(category.id, chosen) }))
  return {
    ...rest,
    skus: skus.map((sku, index) => ({ ...sku, stockNum: currentSkus[index]!.stockNum })),
    productName: request.productName ?? '',
    freight: request.freight === null ? null : Number(request.freight),
    categories: [
      withChecks(topLevel(), selected?.top.id),
      ...(selected?.sons.length ? [withChecks(selected.sons, request.categoryId)] : []),
    ],
    images: images.map(({ src, ...image }) => ({ ...image, url: src })),
    video: video.src ? { url: video.src, name: video.name, id: 1 } : null,
    serviceContracts: serviceContracts?.map(({ src, name }, id) => ({ name, id, url: src })),
    executorId,
    executorName: executorId ? nameAndPortraitOf(executorId).nickName : null,
    executorCommissionAmount: share.commissionAmount,
    executorCommissionPercentage: share.commissionPercentage,
    fixedCommission: share.commissionAmount !== null || request.commissionAmount !== null,
    type,
    minSpend,
    discountValue: type === 1 && discountValue ? Math.round(Number(discountValue) * 10) : discountValue,
  }
})

answer(workBusinessCardInfo, (_, { user: { userId, nickName: name } }) => ({ userId, name }))

// --- drafts of products and job positions; `businessType` is 3 for job positions ---
export const draftsOf = (userId: Id, businessType?: 3) =>
  Object.entries(listings.drafts).filter(
    ([, draft]) => sameId(draft.userId, userId) && draft.businessType === businessType,
  )
const isOwnDraft = (id: Id, userId: Id) => sameId(listings.drafts[id]?.userId, userId)
answer(calls.productSave, ({ id, productData, businessType }, { user }) => {
  if (id && listings.drafts[id] && !isOwnDraft(id, user.userId)) return new Refusal(4001, '该草稿不存在')
  listings.drafts[id ?? listings.next++] = {
    userId: user.userId,
    productData,
    businessType,
    saveTime: now().slice(0, 16),
  }
})
answer(calls.productDraftsDetail, ({ id }, { user }) => {
  requireFound(isOwnDraft(id, user.userId), '该草稿不存在')
  return { productData: listings.drafts[id]!.productData, id }
})
