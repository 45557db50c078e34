// who has a shop, or works in one; and what can only be done there
import { queryCardAndStore, queryMyStore } from '@/api/basics'
import type { Endpoint } from '@/api/endpoint'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { PageResult } from '@/utils/calls/request'
import type { Account } from '../accounts'
import { answer, answerPage, Refusal, type Caller, type Given, type Paged } from '../answers'
import { offers } from '../consult/consultCards'
import { catalogue, EDITIONS, personOf, shopOf, type OpenedShop } from '../shopping/catalogue'
import { sameId, type Id } from '@/utils/text/id'
import { staff } from '../team/staffBook'
import { world } from '../world'

/** Somebody's place in a shop. What the shop itself is, stands in its record. */
export interface Place extends Pick<MyStoreInfo, 'shopkeeper' | 'storeStatus' | 'subStatus' | 'orderId'> {
  storeId: number
  /** In the catalogue once the shop has opened. */
  shop: OpenedShop
}
export const shops = world<{ own: Record<string, Place> }>(() => ({
  own: Object.fromEntries(
    catalogue.shops.map(shop => [
      shop.userId,
      { storeId: shop.storeId, shop, shopkeeper: 1, storeStatus: 1, subStatus: 0 },
    ]),
  ),
}))
export const settings = world<{ of: Record<string, { disputeType: 0 | 1; categories: Id[] }> }>(() => ({ of: {} }))
/** 0: a refund without a reason. */
export const disputeTypeOf = (storeId: number) => settings.of[storeId]?.disputeType ?? (storeId % 2 ? 0 : 1)
const FROZEN = 23
/** His own shop, or the one that he works in, which is closed to him while he is frozen there. */
export function placeOf(userId?: Id | null): Place | undefined {
  const own = shops.own[String(userId)]
  if (own) return own
  for (const place of Object.values(shops.own)) {
    const row = staff.members[place.storeId]?.find(row => sameId(row.userId, userId))
    if (row) return { ...place, shopkeeper: 0, ...(row.status === FROZEN && { storeStatus: FROZEN }) }
  }
  return undefined
}
/** The same, while he may do something there. */
export function workplaceOf(userId?: Id | null) {
  const place = placeOf(userId)
  return place?.storeStatus === FROZEN ? undefined : place
}
/** Who answers for what this person has done in a shop: its owner once he has left. */
export const inCharge = (storeId: Id, userId?: Id | null) =>
  userId && staff.members[storeId]?.some(row => sameId(row.userId, userId)) ? userId : shopOf(storeId)!.userId
/** Whether this user works in a shop to which the other one belongs, too. */
export function areColleagues(userId: Id, other: Id) {
  const shop = workplaceOf(userId)
  return !!shop?.storeStatus && !sameId(userId, other) && sameId(inCharge(shop.storeId, other), other)
}
type Deed<Body, Data> = (shop: Place, body: Body, user: Account, origin: string) => Given<Data>
/** Runs in the caller's shop; what changes somebody's account is the owner's alone. */
const inShop =
  <Body, Data>(run: Deed<Body, Data>, ownerOnly = false) =>
  (body: Body, { user, origin }: Caller) => {
    const shop = placeOf(user.userId)
    if (shop?.storeStatus === FROZEN) return new Refusal(4013, '您的店铺资格已被关停，请联系店长处理')
    if (!shop?.storeStatus) return new Refusal(4013, '您还没有小店')
    if (ownerOnly && !shop.shopkeeper) return new Refusal(4014, '仅店主可以进行此操作')
    return run(shop, body, user, origin)
  }
export const answerInShop = <Body, Data>(endpoint: Endpoint<Body, Data>, run: Deed<Body, Data>) =>
  answer(endpoint, inShop(run))
export const pageInShop = <Body extends Paged, Row>(
  endpoint: Endpoint<Body, PageResult<Row>>,
  run: Deed<Body, Row[]>,
) => answerPage(endpoint, inShop(run))
export const answerOwner = <Body, Data>(endpoint: Endpoint<Body, Data>, run: Deed<Body, Data>) =>
  answer(endpoint, inShop(run, true))

/** Somebody's shop as the app's records tell it. */
export const storeInfoOf = (userId: string | number): MyStoreInfo | undefined => {
  const found = placeOf(userId)
  if (!found) return undefined
  const { shop, ...place } = found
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
export const hasShop = (userId: string | number) => (workplaceOf(userId)?.storeStatus ?? 0) > 0
answer(queryMyStore, (_, { user }) => {
  const shop = storeInfoOf(user.userId)
  const { hasBusinessCard, nickName: name, position } = user
  return shop ? { ...shop, ...(hasBusinessCard && { myBusinessCard: { name, position } }) } : null
})
answer(queryCardAndStore, (_, { user }) => ({
  hasBusinessCard: user.hasBusinessCard,
  hasStore: !!placeOf(user.userId)?.storeStatus,
  consultService: offers(personOf(user.userId)),
  businessCardName: user.hasBusinessCard ? user.nickName : '',
  businessCardHeadImg: user.headImg,
}))
