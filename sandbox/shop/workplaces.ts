// The shop that a user owns or works in, and functions that declare endpoints for the owner and the members of a shop.
import { queryCardAndStore, queryMyStore } from '@/api/basics'
import type { Endpoint } from '@/api/endpoint'
import type { MyStoreInfo } from '@/api/shop/shop'
import type { PageResult } from '@/utils/calls/request'
import type { Account } from '../accounts'
import { answer, answerPage, Refusal, type RequestSender, type AnswerData, type PageRequest } from '../answers'
import { offersPaidConsultations } from '../consult/consultCards'
import { catalogue, SHOP_EDITION_NAMES, personOf, shopOf, type OpenedShop } from '../shopping/catalogue'
import { sameId, type Id } from '@/utils/text/id'
import { staff } from '../team/staff'
import { createSandboxData } from '../sandboxData'

/** The shop that a user owns or works in, with his position there. `shop` is the record of the shop itself. */
export interface Workplace extends Pick<MyStoreInfo, 'shopkeeper' | 'storeStatus' | 'subStatus' | 'orderId'> {
  storeId: number
  /** The record of the shop. Once the shop is open, `catalogue.shops` contains this record, too. */
  shop: OpenedShop
}
export const shopsOfOwners = createSandboxData<{ own: Record<string, Workplace> }>(() => ({
  own: Object.fromEntries(
    catalogue.shops.map(shop => [
      shop.userId,
      { storeId: shop.storeId, shop, shopkeeper: 1, storeStatus: 1, subStatus: 0 },
    ]),
  ),
}))
export const settingsOfShops = createSandboxData<{ of: Record<string, { disputeType: 0 | 1; categories: Id[] }> }>(
  () => ({ of: {} }),
)
/** Returns how a shop handles disputes: 0 buyers can demand a full refund, 1 the buyer and the shop negotiate first. */
export const disputeTypeOf = (storeId: number) => settingsOfShops.of[storeId]?.disputeType ?? (storeId % 2 ? 0 : 1)
const FROZEN = 23
/** Returns the shop that a user owns or works in. While the owner has suspended him there, its `storeStatus` is `FROZEN`. */
export function activeOrSuspendedWorkplaceOf(userId?: Id | null): Workplace | undefined {
  const ownShop = shopsOfOwners.own[String(userId)]
  if (ownShop) return ownShop
  for (const place of Object.values(shopsOfOwners.own)) {
    const row = staff.members[place.storeId]?.find(row => sameId(row.userId, userId))
    if (row) return { ...place, shopkeeper: 0, ...(row.status === FROZEN && { storeStatus: FROZEN }) }
  }
  return undefined
}
/** Returns the shop that a user owns or works in, but undefined while the owner of the shop has suspended him. */
export function workplaceOf(userId?: Id | null) {
  const place = activeOrSuspendedWorkplaceOf(userId)
  return place?.storeStatus === FROZEN ? undefined : place
}
/**
 * Returns the user who is responsible for what `userId` has done in a shop: this user himself, or the owner if the user doesn't work there
 * any more.
 */
export const responsibleUserOf = (storeId: Id, userId?: Id | null) =>
  userId && staff.members[storeId]?.some(row => sameId(row.userId, userId)) ? userId : shopOf(storeId)!.userId
/** Whether `userId` works in a shop to which `other` belongs, too. */
export function areColleagues(userId: Id, other: Id) {
  const shop = workplaceOf(userId)
  return !!shop?.storeStatus && !sameId(userId, other) && sameId(responsibleUserOf(shop.storeId, other), other)
}
type ShopAnswer<Body, Data> = (shop: Workplace, body: Body, user: Account, origin: string) => AnswerData<Data>
/**
 * Returns a function that answers requests about the signed-in user's shop. With `ownerOnly` it refuses everybody but the owner of the
 * shop.
 */
const inShop =
  <Body, Data>(run: ShopAnswer<Body, Data>, ownerOnly = false) =>
  (body: Body, { user, origin }: RequestSender) => {
    const shop = activeOrSuspendedWorkplaceOf(user.userId)
    if (shop?.storeStatus === FROZEN) return new Refusal(4013, '您的店铺资格已被关停，请联系店长处理')
    if (!shop?.storeStatus) return new Refusal(4013, '您还没有小店')
    if (ownerOnly && !shop.shopkeeper) return new Refusal(4014, '仅店主可以进行此操作')
    return run(shop, body, user, origin)
  }
export const answerShopMemberRequest = <Body, Data>(endpoint: Endpoint<Body, Data>, run: ShopAnswer<Body, Data>) =>
  answer(endpoint, inShop(run))
export const answerShopMemberPageRequest = <Body extends PageRequest, Row>(
  endpoint: Endpoint<Body, PageResult<Row>>,
  run: ShopAnswer<Body, Row[]>,
) => answerPage(endpoint, inShop(run))
export const answerShopOwnerRequest = <Body, Data>(endpoint: Endpoint<Body, Data>, run: ShopAnswer<Body, Data>) =>
  answer(endpoint, inShop(run, true))

/** Returns the data about a user's shop that the app receives. */
export const storeInfoOf = (userId: string | number): MyStoreInfo | undefined => {
  const found = activeOrSuspendedWorkplaceOf(userId)
  if (!found) return undefined
  const { shop, ...place } = found
  return { ...place, name: shop.name, img: shop.img, storeVersion: shop.storeVersion }
}
/** How many products a shop of the lowest edition can have. Higher editions have no limit. */
export const PRODUCT_LIMIT = 30
/** The editions of a shop, with their prices and contents. */
export const shopEditions = SHOP_EDITION_NAMES.map((name, index) => ({
  id: 71 + index,
  name,
  price: [0, 365, 1980, 4980][index]!,
  storeVersion: (index + 1) as OpenedShop['storeVersion'],
  bgImg: '',
  versionAccountNum: [0, 2, 6, 10][index]!,
  versionAiAssistantNum: [50, 200, 300, 400][index]!,
  versionUniverseNum: [0, 0, 1, 3][index]!,
}))
/** Whether the user has an open shop. While the payment or the review is missing, it isn't open yet. */
export const hasShop = (userId: string | number) => (workplaceOf(userId)?.storeStatus ?? 0) > 0
answer(queryMyStore, (_, { user }) => {
  const shop = storeInfoOf(user.userId)
  const { hasBusinessCard, nickName: name, position } = user
  return shop ? { ...shop, ...(hasBusinessCard && { myBusinessCard: { name, position } }) } : null
})
answer(queryCardAndStore, (_, { user }) => {
  const person = personOf(user.userId)
  return {
    hasBusinessCard: user.hasBusinessCard,
    hasStore: !!activeOrSuspendedWorkplaceOf(user.userId)?.storeStatus,
    consultService: offersPaidConsultations(person),
    businessCardName: user.hasBusinessCard ? (person?.name ?? user.nickName) : '',
    businessCardHeadImg: person?.card?.headImg || user.headImg,
  }
})
