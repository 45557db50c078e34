import type { Endpoint, EndpointOptions } from '@/api/endpoint'
import type { PayType } from '@/api/orders/order'
import { briefcase, shop, whilePaying } from '@/api/services'
import type { Id } from '@/utils/text/id'

export type Client = 'iOS' | 'Android'
const CLIENTS: Record<string, Client | undefined> = { ios: 'iOS', android: 'Android' }
/** Returns the operating system of the phone, for the field `client` of an order. Returns undefined on a computer. */
export const getClientSystem = () => CLIENTS[uni.getSystemInfoSync().platform]

/** An order for a product that the platform itself sells, such as a membership. */
export interface PlatformOrder {
  productId: Id
  skuId: Id
  quantity?: number
  remark: string
  payType: typeof PayType.wechat
  /** The address to which the goods are delivered, as JSON text. */
  address?: string
  customInviteCode?: string
  /** Only in the order of a user who becomes the platform's partner in some cities: the cities or districts that he has chosen. */
  district?: object[]
}

const addSmPtOrder = shop.post<PlatformOrder & { client?: Client }, Id>('smstore/tsm-order/addSmPtOrder', {
  changes: 'purchases',
  ...whilePaying,
})
/** Creates an order for a product that the platform itself sells, such as a membership. Returns the id of the order. */
export const wordsAndMember: Endpoint<PlatformOrder, Id> = Object.assign(
  (order: PlatformOrder, flags?: EndpointOptions) => addSmPtOrder({ ...order, client: getClientSystem() }, flags),
  addSmPtOrder,
)

/** One of the packages in which the platform sells a product, such as a package of 200 uses of an AI tool. */
export interface PackSpecification {
  id: Id
  name: string
  price: number
  /** The price of the package without the discount. */
  originalPrice?: number
  /** Only for AI tools: how many times the buyer of the package can use the tool. */
  quantity?: number
  /**
   * The position of the package in the list of packages. Among the packages for the AI assistant, number 3 is marked as the best offer.
   */
  sort?: number
  productCode?: string
  /** The discount on professional services for the buyer of the package. With 0.9, he pays 90 per cent of the price. */
  servicesDiscount?: number
  iconImg?: string
}
export interface PackProduct {
  id: Id
  productSpecifications: PackSpecification[]
}
/** Returns products that the platform sells. The first one is the membership; its packages are the kinds of membership. */
export const queryInterestsProduct = briefcase.post<void, PackProduct[]>('queryInterestsProduct')
