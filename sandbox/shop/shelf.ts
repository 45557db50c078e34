// products that are off sale, and how sellers have arranged the others
import { remove } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { catalogue, serviceOf, type Service } from '../shopping/catalogue'
import { offered, sample } from '../shopping/offered'
import { world } from '../world'
import { inCharge } from './places'

interface OffSale {
  service: Service
  /** 0 taken off by the platform, 1 by the seller. */
  type: number
  text: string
  reason: string
}
function past(productId: number, productName: string, type: number, text: string, reason: string): OffSale {
  const like = catalogue.services.find(({ productId }) => productId === 5101)!
  const record = sample(productName, 'contract-blue', like.price, like)
  return { service: offered(record, { ...like, productId }), type, text, reason }
}
/** `pinned`: by user, the last one first. */
export const shelf = world<{ off: OffSale[]; pinned: Record<string, number[]> }>(() => ({
  off: [
    past(783, '代写民事起诉状', 0, '平台下架', '该服务涉及代写诉讼文书，需补充执业证明'),
    past(782, '元旦法律咨询礼包', 1, '手动下架', ''),
    past(781, '法律文书翻译', 2, '售罄下架', '库存不足，请补充库存后重新上架'),
  ],
  pinned: { 1003: [511] },
}))

export function pin(userId: Id, productId: Id, on: boolean) {
  const others = (shelf.pinned[userId] ?? []).filter(id => !sameId(id, productId))
  shelf.pinned[userId] = on ? [Number(productId), ...others] : others
}

export const ofShop = (storeId: Id) => catalogue.services.filter(service => sameId(service.storeId, storeId))
export const publisherOf = ({ publisher, storeId }: Service) => inCharge(storeId, publisher)
/** A product, be it on sale or not; of this shop, where one is named. */
export function anyService(id: unknown, storeId?: Id) {
  const found = serviceOf(id) ?? shelf.off.find(({ service }) => sameId(service.productId, id))?.service
  return storeId === undefined || sameId(found?.storeId, storeId) ? found : undefined
}
/** Takes a product out of whatever list it stands in. */
export function takeOut(id: Id) {
  remove(catalogue.services, ({ productId }) => sameId(productId, id))
  shelf.off = shelf.off.filter(({ service }) => !sameId(service.productId, id))
}
