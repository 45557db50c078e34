// the shop on a business card: the owner's services and those that he carries for others, pinned ones first
import { portraitOf } from '../accounts'
import { getPersonalStoreProductList, ownStoreUser, topGoodsInfo, type CardProductItem } from '@/api/card'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, open, Refusal } from '../answers'
import { allServices, catalogue, personOf, serviceOf, shopOf } from '../shopping/catalogue'
import { shareIdOf } from '../shopping/products'
import { world } from '../world'

const none = () => ({ pinned: [] as string[] })
/** "owner/product", the newest first */
const pins = world(none)
const pinOf = (userId: Id, productId: Id) => `${userId}/${productId}`

/** One shop sells nearly everything. */
const CARRIER = 1003
function productsOf(userId: Id): CardProductItem[] {
  const isOwn = (storeId: Id) => sameId(shopOf(storeId)!.userId, userId)
  const offered = sameId(userId, CARRIER) ? allServices() : catalogue.services
  return offered
    .filter(({ storeId }) => isOwn(storeId) || sameId(userId, CARRIER))
    .sort((a, b) => Number(isOwn(b.storeId)) - Number(isOwn(a.storeId)))
    .map(({ productId, storeId, image, name, tags, price }) => ({
      productId,
      shareId: isOwn(storeId) ? 0 : shareIdOf(userId, productId),
      type: 1,
      businessType: 1,
      topId: pins.pinned.indexOf(pinOf(userId, productId)) + 1,
      productImage: image,
      productName: name,
      executorAvatar: portraitOf(shopOf(storeId)!.userId),
      storeName: shopOf(storeId)!.name,
      tags,
      price,
    }))
    .sort((a, b) => (Number(a.topId) || Infinity) - (Number(b.topId) || Infinity) || 0)
}
answerPage(getPersonalStoreProductList, body => productsOf(body.userId))
answer(topGoodsInfo, ({ productId, isTop }, { user }) => {
  if (!serviceOf(productId)) return new Refusal(4001, '该商品不存在')
  const pin = pinOf(user.userId, productId)
  pins.pinned = pins.pinned.filter(other => other !== pin)
  if (String(isTop) === 'true') pins.pinned.unshift(pin)
})
answer(ownStoreUser, () => ({ userId: personOf(1101)?.userId ?? '' }))
open(getPersonalStoreProductList, ownStoreUser)
