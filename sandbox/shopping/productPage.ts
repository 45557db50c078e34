// The page of a product, with the numbers of its views, sales and so on.
import { detail, type ProductTag, productPlacardImage, productQrCode, ShareTargetType } from '@/api/shop/product'
import { type RecommendedProduct, userRecommendProductsList } from '@/api/shopping/shopping'
import { ReactionTargetKind } from '@/api/works/works'
import { sameId } from '@/utils/text/id'
import { answer, requireFound, answerPublicly, pageOf } from '../answers'
import { serviceRow } from '../home/home'
import { setInteraction } from '../interactions'
import { disputeTypeOf, responsibleUserOf } from '../shop/workplaces'
import { productFiguresOf } from '../shop/visits'
import { catalogue, nameAndPortraitOf, serviceOf, shopOf } from './catalogue'
import { readShareId, deliveryCodesOf, discountTextOf } from './products'

const RETURNABLE: ProductTag = { type: 6, name: '7天无理由退货' }
answerPublicly(detail, (body, { user }) => {
  const requestedId = 'productId' in body ? body.productId : readShareId(body.sharedId).productId
  const service = requireFound(serviceOf(requestedId), '该商品不存在')
  const { productId, name, about, image, price, tags, record } = service
  const shop = shopOf(service.storeId)!
  const { nickName, headImg: avatar } = nameAndPortraitOf(shop.userId)
  const executor = nameAndPortraitOf(responsibleUserOf(shop.storeId, record?.productExecutor.executorId))
  if (user.userId) setInteraction('see', user.userId, ReactionTargetKind.service, productId, true)
  return {
    id: productId,
    productName: name,
    detailedDescription: about,
    productImages: record?.images.map(({ src }) => ({ url: src })) ?? [{ url: image }],
    video: record?.video.src ? { url: record.video.src } : null,
    minPrice: price,
    discountDescription: discountTextOf(service),
    ...productFiguresOf(service),
    tags: disputeTypeOf(service.storeId) ? tags : [...tags, RETURNABLE],
    style: '',
    serviceContracts: (record?.serviceContracts ?? []).map(({ name, src }) => ({ name, url: src })),
    deliveryMethod: deliveryCodesOf(service),
    email: '',
    user: { userId: shop.userId, storeId: shop.storeId, avatar, realName: nickName, storeName: shop.name },
    executor: { executorId: executor.userId, executorName: executor.nickName, executorAvatar: executor.headImg },
  }
})
answerPublicly(userRecommendProductsList, ({ executorId, productId }, { user }) =>
  pageOf(
    catalogue.services
      .filter(service => sameId(shopOf(service.storeId)!.userId, executorId) && !sameId(service.productId, productId))
      .map(service => ({ ...serviceRow(service, user.userId), type: 1 }) as RecommendedProduct),
    { limit: 4 },
  ),
)

// --- sharing a product ---
/** The page loads this QR code as soon as it opens. So loading the code doesn't count as sharing the product. */
answer(productQrCode, (_, { user }) => ({ url: '/files/yx/erweima.png', code: user.promotionCode }))
answer(productPlacardImage, ({ type, productId }, { user }) => {
  if (type === ShareTargetType.product)
    setInteraction('share', user.userId, ReactionTargetKind.service, productId, true)
  return `/files/papers/service${productId}.png`
})
