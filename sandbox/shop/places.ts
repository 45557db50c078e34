// who has a shop, or works in one
import { queryCardAndStore, queryMyStore } from '@/api/basics'
import type { MyStoreInfo } from '@/api/shop/shop'
import { answer } from '../answers'
import { offers } from '../consult/consultCards'
import { catalogue, EDITIONS, personOf, type OpenedShop } from '../shopping/catalogue'
import { world } from '../world'

/** Somebody's place in a shop. What the shop itself is, stands in its record. */
export interface Place extends Pick<MyStoreInfo, 'shopkeeper' | 'storeStatus' | 'subStatus' | 'orderId'> {
  storeId: number
  /** In the catalogue once the shop has opened. */
  shop: OpenedShop
}
export const shops = world<{ mine: Record<string, Place> }>(() => ({
  mine: Object.fromEntries(
    catalogue.shops.flatMap(shop => {
      const place = { storeId: shop.storeId, shop, shopkeeper: 1, storeStatus: 1, subStatus: 0 } as const
      const staff = shop.storeId === 301 ? [1301, 1302] : []
      return [[shop.userId, place], ...staff.map(member => [member, { ...place, shopkeeper: 0 }])]
    }),
  ),
}))
/** Somebody's shop as the app's records tell it. */
export const storeInfoOf = (userId: string | number): MyStoreInfo | undefined => {
  if (!shops.mine[userId]) return undefined
  const { shop, ...place } = shops.mine[userId]
  return { ...place, name: shop.name, img: shop.img, storeVersion: shop.storeVersion }
}
/** What the editions cost and bring; the first holds so many products, the others any number. */
export const ROOM = 30
export const editions = EDITIONS.map((name, place) => ({
  id: 71 + place,
  name,
  price: [0, 365, 1980, 4980][place]!,
  storeVersion: (place + 1) as OpenedShop['storeVersion'],
  bgImg: '',
  versionAccountNum: [0, 2, 6, 10][place]!,
  versionAiAssistantNum: [50, 200, 300, 400][place]!,
  versionUniverseNum: [0, 0, 1, 3][place]!,
}))
/** Whether the shop is there; while its opening waits for money or a review it is not. */
export const hasShop = (userId: string | number) => (shops.mine[userId]?.storeStatus ?? 0) > 0
answer(queryMyStore, (_, { user }) => {
  const shop = storeInfoOf(user.userId)
  const { hasBusinessCard, nickName: name, position } = user
  return shop ? { ...shop, ...(hasBusinessCard && { myBusinessCard: { name, position } }) } : null
})
answer(queryCardAndStore, (_, { user }) => ({
  hasBusinessCard: user.hasBusinessCard,
  hasStore: hasShop(user.userId),
  consultService: offers(personOf(user.userId)),
  businessCardName: user.hasBusinessCard ? user.nickName : '',
  businessCardHeadImg: user.headImg,
}))
