// the buyer's view of a shop's services: what they are, their SKUs, quotes and red packets
import type { BusinessCard } from '@/api/card'
import {
  type ProductPublishRequest,
  type ProductSku,
  type ProductSpecification,
  detail,
  productPlacardImage,
  productQrCode,
  productsSkus,
  productsSpecifications,
  storeInfo,
} from '@/api/shop/product'
import {
  type OrderRedPacket,
  getSmOrderDiscount,
  selectCollectStatusById,
  userRecommendProductsList,
} from '@/api/shopping/shopping'
import { TargetKind, addCollect } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { people, portraitOf } from '../accounts'
import { answer, open, pageOf, Refusal } from '../answers'
import { allServices, catalogue, personOf, serviceOf, shopOf, type Service } from './catalogue'
import { CARD, cardSkus } from './professionals'
import { shops } from '../shop/places'
import { isMarked, countOf, setMark } from '../marks'
import { world } from '../world'

/** So many products an edition of a shop holds. */
export const PRODUCTS = 8

answer(detail, (body, { user }) => {
  const service = serviceOf('productId' in body ? body.productId : body.sharedId)
  if (!service) return new Refusal(4001, '该商品不存在')
  const shop = shopOf(service.storeId)!
  const owner = personOf(shop.userId)!
  if (user.userId) setMark('see', user.userId, TargetKind.service, service.productId, true)
  return {
    id: service.productId,
    productName: service.name,
    detailedDescription: service.about.replace(/<\/p><p>/g, '\n').replace(/<[^>]+>/g, ''),
    productImages: [{ url: service.image }, { url: service.image.replace(/(-\w+)?\.png/, '-teal.png') }],
    video: null,
    minPrice: service.price,
    discountDescription: service.originalPrice ? `原价${service.originalPrice}` : '',
    viewCount: service.sold * 9 + 31,
    salesVolume: service.sold,
    collectCount: (service.sold >> 2) + countOf('keep', TargetKind.service, service.productId),
    shareCount: 12,
    positiveRating: 98,
    tags: [...service.tags, { type: 6, name: '7天无理由退货' }],
    style: '',
    serviceContracts: [{ name: '服务合同.pdf', url: `${'/files/server/'}contract.pdf` }],
    deliveryMethod: deliveryOf(service),
    email: '',
    ...(service.record && published(service.record)),
    user: {
      userId: owner.userId,
      storeId: shop.storeId,
      avatar: portraitOf(owner.userId),
      realName: owner.name,
      storeName: shop.name,
    },
    executor: { executorId: owner.userId, executorName: owner.name, executorAvatar: portraitOf(owner.userId) },
  }
})

/** What a seller has published shows as it was sent. */
const published = ({ images, video, serviceContracts, detailedDescription }: ProductPublishRequest) => ({
  detailedDescription,
  productImages: images.map(({ src }) => ({ url: src })),
  video: video.src ? { url: video.src } : null,
  serviceContracts: (serviceContracts ?? []).map(({ name, src }) => ({ name, url: src })),
})

/** Goods go by post, designs by e-mail, the rest is done by phone. */
export const deliveryOf = ({ category, record }: Service) =>
  record?.deliveryMethod ?? ({ 影像: '2,4', 设计: '1', 教育: '3' } as Record<string, string>)[category] ?? '4'

// --- specifications: the first service has two, with a gap and an empty stock; the others need no choice ---
const kinds = ['劳动合同', '买卖合同', '房屋租赁合同']
const times = ['24小时', '加急4小时']
const specifications: ProductSpecification[] = [
  { id: 1, specification: '合同类型', options: kinds.map((value, index) => ({ id: 11 + index, value })) },
  { id: 2, specification: '交付时间', options: times.map((value, index) => ({ id: 21 + index, value })) },
]
export const stock = world({
  full: () => ({ taken: new Map<string, number>() }),
  empty: () => ({ taken: new Map<string, number>() }),
})
export function skusOf(service: Service): ProductSku[] {
  const sku = (
    number: number,
    price: number,
    stockNum: number,
    properties: ProductSku['properties'] = [],
  ): ProductSku => {
    const skuId = service.productId * 10 + number
    return { skuId, price, stockNum: stockNum - (stock.taken.get(String(skuId)) ?? 0), properties }
  }
  if (service.record)
    return service.record.skus.map(({ price, stockNum, properties }, number) =>
      sku(number, price, stockNum, properties),
    )
  if (service.category === CARD) return cardSkus(service)
  if (service.places !== undefined) return [sku(0, service.price, service.places)]
  if (service.productId !== 501) return [sku(0, service.price, 36)]
  return kinds
    .flatMap((kind, k) =>
      times.map((time, t) =>
        sku(k * 2 + t, service.price + t * 100, [36, 3, 0, 12, 8, 5][k * 2 + t]!, [
          { specId: 1, specOptionId: 11 + k, value: kind },
          { specId: 2, specOptionId: 21 + t, value: time },
        ]),
      ),
    )
    .filter((_, index) => index !== 5) // a rush lease contract is not offered
}
export const skuOf = (skuId: unknown) =>
  allServices()
    .flatMap(service => skusOf(service).map(sku => ({ service, sku })))
    .find(({ sku }) => sameId(sku.skuId, skuId))

export function specificationsOf(service: Service): ProductSpecification[] {
  const { productId, record } = service
  if (service.category === CARD) {
    const options = cardSkus(service).map(({ properties }, id) => ({ id, value: properties![0]!.value }))
    return options.length ? [{ id: 1, specification: '时长', options }] : []
  }
  if (!record) return productId === 501 ? specifications : []
  return record.specifications.map(({ specification, options }, id) => ({
    id,
    specification,
    options: options.map(({ value, pic }, id) => ({ id, value, picUrl: pic ?? undefined })),
  }))
}

answer(productsSpecifications, ({ productId }) => (serviceOf(productId) ? specificationsOf(serviceOf(productId)!) : []))
answer(productsSkus, ({ productId }) => (serviceOf(productId) ? skusOf(serviceOf(productId)!) : []))
answer(userRecommendProductsList, ({ executorId, productId }) =>
  pageOf(
    catalogue.services
      .filter(service => sameId(shopOf(service.storeId)!.userId, executorId) && !sameId(service.productId, productId))
      .map(({ productId, storeId, name, image, price, tags }) => ({
        productId,
        type: 1,
        productImage: image,
        productName: name,
        price,
        tags,
        shareId: null,
        executorAvatar: portraitOf(executorId),
        storeName: shopOf(storeId)!.name,
      })),
    { limit: -1 },
  ),
)
answer(storeInfo, (_, { user }) => {
  const id = shops.mine[user.userId]?.storeId ?? ''
  return { id, isProductNumLimit: catalogue.services.filter(({ storeId }) => storeId === id).length >= PRODUCTS }
})
answer(productQrCode, (_, { user }) => ({ url: '/files/yx/erweima.png', code: user.promotionCode }))
answer(productPlacardImage, ({ productId }) => `/files/papers/service${productId}.png`)

// --- collections ---
export const isCollected = (userId: Id, type: number, target: Id) => isMarked('keep', userId, type, target)
answer(selectCollectStatusById, ({ type, target }, { user }) => isCollected(user.userId, type, target))
answer(addCollect, ({ type, target }, { user }) => {
  setMark('keep', user.userId, type, target)
  return null
})

// --- quotes; amounts are added in whole fen ---
export const fen = (yuan: number | string) => Math.round(Number(yuan) * 100)
export const packet = (
  id: number,
  transactionAmount: number,
  useOrderAmount: number,
  name: string,
): OrderRedPacket => ({
  id,
  status: 0,
  name,
  title: '全场服务可用',
  transactionAmount,
  useOrderAmount,
  expirationDate: '2027-03-31',
})
/** Of each person, also those that are spent: `status` 0 can be used, 1 has paid for an order, 4 was cashed out. */
export const redPackets = world<{ of: Record<string, OrderRedPacket[]> }>({
  full: () => ({ of: { 1002: [packet(61, 18, 100, '新人红包'), packet(62, 100, 1000, '周年庆红包')] } }),
  empty: () => ({ of: {} }),
})

/** In fen; what the seller has set for a product of his own. */
const freightOf = ({ record }: Service) => (record ? fen(record.freight ?? 0) : 1200)

export function quoteOf(
  userId: unknown,
  { skuId, quantity = 1, redPacketId }: { skuId: unknown; quantity?: number; redPacketId?: unknown },
) {
  const found = skuOf(skuId)
  if (!found) return undefined
  const { service, sku } = found
  const total = fen(sku.price) * quantity
  const usable = (redPackets.of[String(userId)] ?? []).filter(
    ({ status, useOrderAmount }) => !status && fen(useOrderAmount) <= total,
  )
  const used = usable.find(({ id }) => sameId(id, redPacketId))
  const freight = deliveryOf(service).includes('2') ? freightOf(service) : 0
  const discount = used ? fen(used.transactionAmount) : 0
  return {
    service,
    sku,
    used,
    quote: {
      orderPrice: (total - discount + freight) / 100,
      discountPriceDifference: discount / 100,
      orderLogisticsFreight: freight / 100,
      orderDiscountBeans: used
        ? [
            {
              name: used.name,
              discountText: `满${used.useOrderAmount}可用`,
              discount: `-${used.transactionAmount}`,
              type: 1,
            },
          ]
        : [],
      redPacketList: usable,
      redPacketValid: !!used,
      redPacketName: used?.name,
      redPacketPercentAmount: used && Number(used.transactionAmount),
    },
  }
}
answer(getSmOrderDiscount, (body, { user }) => quoteOf(user.userId, body)?.quote ?? new Refusal(9002, '该商品已下架'))

/** What somebody's card says. */
export function cardOf(userId: unknown) {
  const person = personOf(userId)
  const account = people.users.find(user => sameId(user.userId, userId))
  return {
    id: Number(person?.userId ?? 0) + 8000,
    userId: person?.userId ?? '',
    name: person?.name ?? '',
    headImg: portraitOf(person?.userId),
    position: person?.position ?? '',
    workUnit: person?.company ?? '',
    mobile: account?.mobile ?? `1390000${String(userId)}`,
    email: `card${String(userId)}@example.com`,
    detailAddress: `${person?.city ?? ''}文华路88号`,
    briefIntroduction: person?.about ?? '',
    professionInfo: (person?.labels ?? []).map((content, index) => ({
      id: index + 1,
      content,
      professionId: index + 1,
    })),
    layoutId: (Number(person?.userId) % 5) + 1,
    bgimgStyle: 0,
    rank: person?.score ?? 0,
    ...person?.card,
  } as BusinessCard
}
open(detail, productsSpecifications, productsSkus, userRecommendProductsList)
