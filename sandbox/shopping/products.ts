// The price that a buyer pays for a product: the prices of its variants (SKUs), the seller's discount, the freight and red packets.
import type { BusinessCard } from '@/api/card'
import * as calls from '@/api/shop/product'
import { type OrderRedPacket, getSmOrderDiscount, selectCollectStatusById } from '@/api/shopping/shopping'
import { addCollect } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { accountStore, portraitOf } from '../accounts'
import { answer, answerPublicly, Refusal } from '../answers'
import { personOf, serviceOf, type Service } from './catalogue'
import { CONSULTATION_CARD_CATEGORY, consultationCardSkusOf } from './professionals'
import { hasInteracted, setInteraction } from '../interactions'
import { ago } from '../clock'
import { createSandboxData } from '../sandboxData'

/**
 * `taken` counts the ordered pieces of each SKU. `kinds` lists all variants that a product has ever had. The id of a SKU ends with the
 * index of its variant in this list, so that an id never means another variant later.
 */
export const skuHistory = createSandboxData(() => ({
  taken: new Map<string, number>(),
  kinds: {} as Record<Id, string[]>,
}))
function skuIdOf(productId: number, { properties }: Pick<calls.ProductSku, 'properties'>) {
  const kinds = (skuHistory.kinds[productId] ??= [])
  const kind = (properties ?? []).map(({ value }) => value).join()
  if (!kinds.includes(kind)) kinds.push(kind)
  const index = kinds.indexOf(kind)
  return productId * (index < 10 ? 10 : 10000) + index
}
export function skusOf(service: Service): calls.ProductSku[] {
  if (service.category === CONSULTATION_CARD_CATEGORY) return consultationCardSkusOf(service)
  const { productId, price, places = 0, record } = service
  return (record?.skus ?? [{ price, stockNum: places, properties: [] }]).map(({ stockNum, ...sku }) => {
    const skuId = skuIdOf(productId, sku)
    return { ...sku, skuId, stockNum: stockNum - (skuHistory.taken.get(String(skuId)) ?? 0) }
  })
}
export const stockOf = (service: Service) => skusOf(service).reduce((sum, { stockNum }) => sum + stockNum, 0)
function skuOf(skuId: unknown) {
  const service = serviceOf(Math.floor(Number(skuId) / 10)) ?? serviceOf(Math.floor(Number(skuId) / 10000))
  const sku = service && skusOf(service).find(sku => sameId(sku.skuId, skuId as Id))
  return sku && { service, sku }
}
export const deliveryCodesOf = ({ record }: Service) => record?.deliveryMethod ?? '4'

/** The id of a specification is its index; the id of an option is its text. */
function specificationsOf(service: Service): calls.ProductSpecification[] {
  const specifications =
    service.category === CONSULTATION_CARD_CATEGORY
      ? [{ specification: '时长', options: consultationCardSkusOf(service).map(({ properties }) => properties[0]!) }]
      : service.record?.specifications
  return (specifications ?? []).map(({ specification, options }, id) => ({
    id,
    specification,
    options: options.map(({ value, pic }) => ({ id: value, value, picUrl: pic ?? undefined })),
  }))
}
answerPublicly(calls.productsSpecifications, ({ productId }) =>
  serviceOf(productId) ? specificationsOf(serviceOf(productId)!) : [],
)
answerPublicly(calls.productsSkus, ({ productId }) =>
  (serviceOf(productId) ? skusOf(serviceOf(productId)!) : []).map(({ properties, ...sku }) => ({
    ...sku,
    properties: properties.map((property, specId) => ({ ...property, specId, specOptionId: property.value })),
  })),
)

// --- the products and works that a user has collected (收藏) ---
export const isCollected = (userId: Id, type: number, target: Id) => hasInteracted('keep', userId, type, target)
answer(selectCollectStatusById, ({ type, target }, { user }) => isCollected(user.userId, type, target))
answer(addCollect, ({ type, target }, { user }) => {
  setInteraction('keep', user.userId, type, target)
})

// --- prices of orders; amounts are added in whole fen, to avoid rounding errors ---
/** Converts an amount from yuan to fen. */
export const toFen = (yuan: number | string) => Math.round(Number(yuan) * 100)
export const createRedPacket = (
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
  expirationDate: ago(-90).slice(0, 10),
})
/** With `useCategoryId`, the red packet can only pay for consultations. */
export type RedPacket = OrderRedPacket & { useCategoryId?: Id; received?: string }
/** Older sample red packets: some are used, some have expired, one is frozen, and one is only for consultations. */
const olderPackets = () =>
  [1, 2, 1, 3, 2, 1, 0].map((status, index): RedPacket => ({
    ...createRedPacket(40 + index, [5, 18, 8.8][index % 3]!, [50, 100, 88][index % 3]!, '新人红包'),
    ...(!status && { name: '咨询红包', title: '仅限平台咨询服务使用', useCategoryId: 10256 }),
    status,
    received: ago(index * 15 + 2).slice(0, 10),
    expirationDate: ago(index * 15 + 2 - (status ? 10 : 360)).slice(0, 10),
  }))
/**
 * The red packets of each user, including used ones. `status` is 0 if the user can pay with it, 1 if he has paid with it, 2 if it has
 * expired, 3 if it is frozen, and 4 if he has withdrawn its money.
 */
export const redPackets = createSandboxData<{ of: Record<string, RedPacket[]> }>(() => ({
  of: {
    1002: [createRedPacket(61, 18, 100, '新人红包'), createRedPacket(62, 100, 1000, '周年庆红包'), ...olderPackets()],
    1005: [createRedPacket(100, 20, 20, '邀请好友红包'), createRedPacket(85, 5, 20, '邀请好友红包')],
  },
}))
export const giveRedPackets = (userId: Id, ...won: OrderRedPacket[]) => (redPackets.of[userId] ??= []).push(...won)

/** Returns how much a promoter or a shop member gets of a price, in yuan. His share is either an amount or a percentage. */
export const commissionAmountOf = (
  price: number,
  {
    commissionAmount,
    commissionPercentage,
  }: Pick<calls.ProductPublishRequest, 'commissionAmount' | 'commissionPercentage'>,
) => Number(commissionAmount) || Math.round((toFen(price) * Number(commissionPercentage)) / 100) / 100

/**
 * Returns the id under which a user shares a product, or sells it for another shop. `readShareId` reads the user and the product from this
 * id.
 */
export const shareIdOf = (userId: Id, productId: Id) => Number(userId) * 1e6 + Number(productId)
export const readShareId = (shareId: unknown) => ({
  userId: Math.floor(Number(shareId) / 1e6),
  productId: Number(shareId) % 1e6,
})

/** The text that shows a seller's discount, or the former price of a reduced product. */
export function discountTextOf({ record, originalPrice }: Service) {
  const { type, minSpend, discountValue } = record?.discount ?? {}
  if (!Number(discountValue)) return originalPrice ? `原价${originalPrice}` : ''
  return type === 1 ? `满${minSpend}件${discountValue}折` : `满${minSpend}减${discountValue}`
}
/** The seller's discount in fen, for `quantity` pieces that cost `total` fen. */
function discountFor({ record }: Service, quantity: number, total: number) {
  const { type, minSpend, discountValue } = record?.discount ?? {}
  const [least, value] = [Number(minSpend), Number(discountValue)]
  if (!value || (type === 1 ? quantity < least : total < toFen(least))) return 0
  return type === 1 ? Math.round((total * (100 - value * 10)) / 100) : toFen(value)
}

/**
 * The price and the discounts of an order that the user hasn't placed yet, and the red packets that can pay for it. Undefined when the
 * product isn't on sale.
 */
export function orderQuoteOf(
  userId: unknown,
  { skuId, quantity = 1, redPacketId }: { skuId: unknown; quantity?: number; redPacketId?: unknown },
) {
  const found = skuOf(skuId)
  if (!found) return undefined
  const { service, sku } = found
  const full = toFen(sku.price) * quantity
  const sellerDiscount = discountFor(service, quantity, full)
  const total = full - sellerDiscount
  const usable = (redPackets.of[String(userId)] ?? []).filter(
    ({ status, useOrderAmount, useCategoryId }) =>
      !status && toFen(useOrderAmount) <= total && (!useCategoryId || service.category === CONSULTATION_CARD_CATEGORY),
  )
  const usedPacket = usable.find(({ id }) => sameId(id, redPacketId))
  const freight = deliveryCodesOf(service).includes('2') ? toFen(service.record!.freight ?? 0) : 0
  const discount = usedPacket ? toFen(usedPacket.transactionAmount) : 0
  return {
    service,
    sku,
    usedPacket,
    sellerDiscount: sellerDiscount / 100,
    quote: {
      orderPrice: (total - discount + freight) / 100,
      discountPriceDifference: (sellerDiscount + discount) / 100,
      orderLogisticsFreight: freight / 100,
      orderDiscountBeans: [
        { name: '店铺优惠', discountText: discountTextOf(service), fen: sellerDiscount, type: 2 },
        { name: usedPacket?.name ?? '', discountText: `满${usedPacket?.useOrderAmount}可用`, fen: discount, type: 1 },
      ].flatMap(({ fen, ...line }) => (fen ? { ...line, discount: `-${fen / 100}` } : [])),
      redPacketList: usable,
      redPacketValid: !!usedPacket,
      redPacketName: usedPacket?.name,
      redPacketPercentAmount: usedPacket && Number(usedPacket.transactionAmount),
    },
  }
}
answer(
  getSmOrderDiscount,
  (body, { user }) => orderQuoteOf(user.userId, body)?.quote ?? new Refusal(9002, '该商品已下架'),
)

/** A user's business card. Sample texts fill the fields that he hasn't written himself. */
export function businessCardOf(userId: Id) {
  const person = personOf(userId)
  const account = accountStore.users.find(user => sameId(user.userId, userId))
  return {
    id: Number(person?.userId ?? 0) + 8000,
    userId: person?.userId ?? '',
    name: person?.name ?? '',
    headImg: portraitOf(userId),
    position: person?.position ?? '',
    workUnit: person?.company ?? '',
    mobile: account?.mobile ?? `139${String(userId).padStart(8, '0')}`,
    email: `card${userId}@example.com`,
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
