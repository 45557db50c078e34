// Products that are off sale, and products that sellers have pinned to the top of their lists.
import { remove } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { catalogue, serviceOf, type Service } from '../shopping/catalogue'
import { createService, createSampleProduct } from '../shopping/productSamples'
import { createSandboxData } from '../sandboxData'
import { responsibleUserOf } from './workplaces'

interface OffSale {
  service: Service
  /** Why the product is off sale: 0 the platform has taken it off, 1 the seller has, 2 it is sold out. */
  type: number
  text: string
  reason: string
}
function sampleOffSale(productId: number, productName: string, type: number, text: string, reason: string): OffSale {
  const template = catalogue.services.find(({ productId }) => productId === 5101)!
  const record = createSampleProduct(productName, 'contract-blue', template.price, template)
  return { service: createService(record, { ...template, productId }), type, text, reason }
}
/** `pinned` holds the ids of each user's pinned products. The one that he has pinned last comes first. */
export const offSaleAndPinnedProducts = createSandboxData<{ off: OffSale[]; pinned: Record<string, number[]> }>(() => ({
  off: [
    sampleOffSale(783, '代写民事起诉状', 0, '平台下架', '该服务涉及代写诉讼文书，需补充执业证明'),
    sampleOffSale(782, '元旦法律咨询礼包', 1, '手动下架', ''),
    sampleOffSale(781, '法律文书翻译', 2, '售罄下架', '库存不足，请补充库存后重新上架'),
  ],
  pinned: { 1003: [511] },
}))

export function pinProduct(userId: Id, productId: Id, isPinned: boolean) {
  const others = (offSaleAndPinnedProducts.pinned[userId] ?? []).filter(id => !sameId(id, productId))
  offSaleAndPinnedProducts.pinned[userId] = isPinned ? [Number(productId), ...others] : others
}

export const servicesOfShop = (storeId: Id) => catalogue.services.filter(service => sameId(service.storeId, storeId))
export const publisherOf = ({ publisher, storeId }: Service) => responsibleUserOf(storeId, publisher)
/** Finds a product, whether it is on sale or not. With `storeId`, it must belong to this shop. */
export function findServiceOnOrOffSale(id: unknown, storeId?: Id) {
  const found =
    serviceOf(id) ?? offSaleAndPinnedProducts.off.find(({ service }) => sameId(service.productId, id))?.service
  return storeId === undefined || sameId(found?.storeId, storeId) ? found : undefined
}
/** Removes a product from the list of products on sale and from the list of products off sale. */
export function removeProduct(id: Id) {
  remove(catalogue.services, ({ productId }) => sameId(productId, id))
  offSaleAndPinnedProducts.off = offSaleAndPinnedProducts.off.filter(({ service }) => !sameId(service.productId, id))
}
