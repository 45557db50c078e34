// The products on a business card: the owner's services and those that he sells for other shops. Pinned products come first.
import { getPersonalStoreProductList, ownStoreUser, topGoodsInfo, type CardProductItem } from '@/api/card'
import { sameId, type Id } from '@/utils/text/id'
import { answer, requireFound, answerPublicly, answerPagePublicly } from '../answers'
import { summarizeService } from '../home/home'
import { catalogue, personOf, serviceOf, shopOf } from '../shopping/catalogue'
import { shareIdOf } from '../shopping/products'
import { productsSoldForOtherShops } from '../shop/carriedProducts'
import { pinProduct, offSaleAndPinnedProducts } from '../shop/offSaleAndPinned'

function productsOf(userId: Id): CardProductItem[] {
  const isOwn = (storeId: Id) => sameId(shopOf(storeId)!.userId, userId)
  const carried = productsSoldForOtherShops(userId).map(({ productId }) => productId)
  const pinned = offSaleAndPinnedProducts.pinned[userId] ?? []
  return catalogue.services
    .filter(({ productId, storeId }) => isOwn(storeId) || carried.includes(productId))
    .sort((a, b) => Number(isOwn(b.storeId)) - Number(isOwn(a.storeId)))
    .map(service => ({
      ...summarizeService(service),
      shareId: isOwn(service.storeId) ? 0 : shareIdOf(userId, service.productId),
      type: 1,
      businessType: 1,
      topId: pinned.indexOf(service.productId) + 1,
    }))
    .sort((a, b) => (Number(a.topId) || Infinity) - (Number(b.topId) || Infinity) || 0)
}
answerPagePublicly(getPersonalStoreProductList, body => productsOf(body.userId))
answer(topGoodsInfo, ({ productId, isTop }, { user }) =>
  pinProduct(user.userId, requireFound(serviceOf(productId), '该商品不存在').productId, String(isTop) === 'true'),
)
answerPublicly(ownStoreUser, () => ({ userId: personOf(1101)?.userId ?? '' }))
