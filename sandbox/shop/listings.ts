// the seller's view of his products: publishing, changing and drafts; what is approved goes on sale
import dayjs from 'dayjs'
import { workBusinessCardInfo } from '@/api/jobs'
import {
  type ProductCategory,
  type ProductEditRecord,
  type ProductPublishRequest,
  edit,
  getOptions,
  getProductSubscriptionMessageTemplate,
  getTopLevel,
  productDraftsDetail,
  productSave,
  productsAdd,
  specificationHistory,
  specifications,
  subscriptionMessage,
  update,
} from '@/api/shop/product'
import { sameId, type Id } from '@/utils/text/id'
import { people } from '../accounts'
import { answer, done, Refusal } from '../answers'
import { catalogue, personOf, serviceOf, type Service } from '../shopping/catalogue'
import { termsOf } from '../shopping/categoryTerms'
import { cityOfCode, located } from '../home/cities'
import { childrenOf, fields } from '../home/discovery'
import { deliveryOf, skusOf, specificationsOf, stock } from '../shopping/products'
import { shops } from './places'
import { world } from '../world'

// --- categories and their specifications ---
const topLevel = (): ProductCategory[] => [
  ...fields.map(({ id, title }) => ({ id, title, haveChild: true })),
  { id: 19, title: '其他服务', haveChild: false, ...termsOf('其他服务') },
]
const withChildren = () => topLevel().map(top => ({ top, sons: childrenOf(top.id) as ProductCategory[] }))
const dimensions: Record<string, { id: number; specification: string; values: string[] }[]> = {
  110: [
    { id: 1, specification: '合同类型', values: ['劳动合同', '买卖合同', '房屋租赁合同', '股权转让协议'] },
    { id: 2, specification: '交付时间', values: ['24小时', '加急4小时'] },
  ],
  121: [{ id: 3, specification: '尺寸', values: ['小号', '中号', '大号'] }],
}
answer(getTopLevel, topLevel)
answer(specifications, ({ id }) => (dimensions[id] ?? []).map(({ id, specification }) => ({ id, specification })))
answer(getOptions, ({ specId }) =>
  (
    Object.values(dimensions)
      .flat()
      .find(({ id }) => sameId(id, specId))?.values ?? []
  ).map((value, place) => ({
    id: Number(specId) * 100 + place,
    value,
  })),
)
answer(specificationHistory, ({ specId }) => (sameId(specId, 1) ? [{ value: '保密协议' }, { value: '合作协议' }] : []))

// --- products ---
export interface Listing {
  productId: number
  storeId: Id
  userId: Id
  request: ProductPublishRequest
  state: 'underReview' | 'refused' | 'onSale'
  /** Why it was refused. */
  reason?: string
}
const make = () => ({
  next: 801,
  rows: [] as Listing[],
  drafts: {} as Record<string, { userId: Id; productData: string; saveTime: string; businessType?: 3 }>,
})
const sent = (productId: number, productName: string, more: Pick<Listing, 'state' | 'reason'>): Listing => ({
  productId,
  storeId: 301,
  userId: 1003,
  request: { ...requestOf(catalogue.services[0]!), productName },
  ...more,
})
export const listings = world({
  full: () => ({
    ...make(),
    rows: [
      sent(792, '跨境电商合规咨询', { state: 'underReview' }),
      sent(791, '企业合规体检', { state: 'refused', reason: '商品图片含有联系方式，请更换后重新提交' }),
    ],
  }),
  empty: make,
})

const categoryOf = (categoryId: Id) =>
  withChildren().find(({ top, sons }) => [top, ...sons].some(({ id }) => sameId(id, categoryId)))

/** Puts a product on sale, as the platform's reviewers do: buyers find it at once, as it was sent. */
export function approve(productId: number) {
  const listing = listings.rows.find(row => row.productId === productId && row.state === 'underReview')!
  listing.state = 'onSale'
  const { request, storeId } = listing
  const before = catalogue.services.findIndex(service => service.productId === productId)
  const service: Service = {
    sold: 0,
    ...catalogue.services[before],
    productId,
    storeId: Number(storeId),
    name: request.productName ?? '',
    image: request.images[0]?.src ?? '',
    price: Math.min(...request.skus.map(({ price }) => price)),
    category: categoryOf(request.categoryId)?.top.title ?? '',
    city: cityOfCode(request.publishCity) ?? '',
    tags: request.freight === null && request.deliveryMethod.includes('2') ? [{ type: 3, name: '包邮' }] : [],
    about: request.detailedDescription,
    record: request,
  }
  catalogue.services.splice(before < 0 ? 0 : before, before < 0 ? 0 : 1, service)
}

answer(productsAdd, ({ draftsId, ...request }, { user }) => {
  const shop = shops.mine[user.userId]
  if (!shop) return new Refusal(4013, '您还没有小店')
  const productId = listings.next++
  listings.rows.unshift({ productId, storeId: shop.storeId, userId: user.userId, request, state: 'underReview' })
  if (draftsId) delete listings.drafts[draftsId]
  return null
})
answer(update, ({ productId, ...request }, { user }) => {
  const shop = shops.mine[user.userId]
  const service = serviceOf(productId)
  const known = listings.rows.find(row => sameId(row.productId, productId))
  if (!shop || !sameId((known ?? service)?.storeId, shop.storeId)) return new Refusal(4001, '该商品不存在')
  if (known) Object.assign(known, { request, state: 'underReview' })
  else
    listings.rows.unshift({
      productId: Number(productId),
      storeId: shop.storeId,
      userId: user.userId,
      request,
      state: 'underReview',
    })
  return null
})

/** A service from before the seller could publish it himself. */
export function requestOf(service: Service): ProductPublishRequest {
  const { name, about, image, price } = service
  const deliveryMethod = deliveryOf(service)
  const named = specificationsOf(service)
  const [place] = located({ latitude: 30.28, longitude: 120.16 })
  return {
    categoryId:
      childrenOf(fields.find(({ title }) => title === service.category)?.id).find(({ title }) => name.includes(title))
        ?.id ?? 19,
    productName: name,
    detailedDescription: about.replace(/<\/p><p>/g, '\n').replace(/<[^>]+>/g, ''),
    images: [image, image.replace(/(-\w+)?\.png/, '-teal.png')].map(src => ({ src, name: src.split('/').pop()! })),
    video: { src: '', name: '' },
    serviceContracts: null,
    specifications: named.map(({ specification, options }) => ({
      specification,
      options: options.map(({ value }) => ({ value })),
    })),
    skus: skusOf(service).map(({ price, stockNum, properties }) => ({
      price: Number(price),
      stockNum,
      sku: '',
      properties: properties.map(({ value }, place) => ({ name: named[place]!.specification, value })),
    })),
    deliveryMethod,
    freight: deliveryMethod.includes('2') ? 12 : null,
    isPublic: true,
    commissionAmount: null,
    commissionPercentage: price > 1000 ? 5 : null,
    productExecutor: { executorId: null, commissionAmount: null, commissionPercentage: null },
    discount: { type: 1, discountValue: null, minSpend: null },
    publishAddress: '浙江省杭州市拱墅区中山北路581号西湖文化广场',
    publishProvince: place!.code,
    publishLatitude: 30.28,
    publishLongitude: 120.16,
  }
}
/** As it was published; from now on changes are made to that. */
export function recordOf(service: Service) {
  if (!service.record) {
    service.record = requestOf(service)
    for (const { skuId } of skusOf(service)) stock.taken.delete(String(skuId)) // what has been sold is off its stock
  }
  return service.record
}
answer(edit, ({ productId }): ProductEditRecord | Refusal => {
  const service = serviceOf(productId)
  const request =
    listings.rows.find(row => sameId(row.productId, productId))?.request ??
    service?.record ??
    (service && requestOf(service))
  if (!request) return new Refusal(4001, '该商品不存在')
  const { images, video, serviceContracts, discount, productExecutor, categoryId, ...rest } = request
  const { type, minSpend, discountValue } = discount
  const { executorId, ...share } = productExecutor
  const found = categoryOf(categoryId)
  const mark = (list: ProductCategory[], chosen?: Id) =>
    list.map(category => ({ ...category, isChecked: sameId(category.id, chosen) }))
  return {
    ...rest,
    productName: request.productName ?? '',
    freight: request.freight === null ? null : Number(request.freight),
    categories: [mark(topLevel(), found?.top.id), ...(found?.sons.length ? [mark(found.sons, categoryId)] : [])],
    images: images.map(({ src, ...image }) => ({ ...image, url: src })),
    video: video.src ? { url: video.src, name: video.name, id: 1 } : null,
    serviceContracts: serviceContracts?.map(({ src, name }, id) => ({ name, id, url: src })),
    executorId,
    executorName: executorId ? nameOf(executorId) : null,
    executorCommissionAmount: share.commissionAmount,
    executorCommissionPercentage: share.commissionPercentage,
    fixedCommission: share.commissionAmount !== null || request.commissionAmount !== null,
    type,
    minSpend,
    discountValue: type === 1 && discountValue ? Math.round(Number(discountValue) * 10) : discountValue,
  }
})

// --- drafts; `businessType` 3 are those of positions ---
export const draftsOf = (userId: Id, businessType?: 3) =>
  Object.entries(listings.drafts).filter(
    ([, draft]) => sameId(draft.userId, userId) && draft.businessType === businessType,
  )
answer(productSave, ({ id, productData, businessType }, { user }) => {
  listings.drafts[id ?? listings.next++] = {
    userId: user.userId,
    productData,
    businessType,
    saveTime: dayjs().format('YYYY-MM-DD HH:mm'),
  }
  return null
})
answer(productDraftsDetail, ({ id }, { user }) => {
  const draft = listings.drafts[id]
  return draft && sameId(draft.userId, user.userId)
    ? { productData: draft.productData, id }
    : new Refusal(4001, '该草稿不存在')
})

// --- who carries them out ---
const nameOf = (userId: Id) =>
  personOf(userId)?.name ?? people.users.find(user => sameId(user.userId, userId))?.nickName ?? ''
answer(workBusinessCardInfo, (_, { user }) => ({ userId: user.userId, name: nameOf(user.userId) }))
answer(getProductSubscriptionMessageTemplate, () => [])
done(subscriptionMessage)
