import type { Endpoint, EndpointOptions } from '@/api/endpoint'
import type { PayType } from '@/api/orders/order'
import { briefcase, shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

export type Client = 'iOS' | 'Android'
const CLIENTS: Record<string, Client | undefined> = { ios: 'iOS', android: 'Android' }
/** Returns the operating system of the phone, which orders contain as `client`; undefined on a computer. */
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
  /** The cities that a new city partner has chosen. */
  district?: object[]
}

const addSmPtOrder = shop.post<PlatformOrder & { client?: Client }, Id>('smstore/tsm-order/addSmPtOrder')
/** Creates an order for a product that the platform itself sells, such as a membership. Returns the id of the order. */
export const wordsAndMember: Endpoint<PlatformOrder, Id> = Object.assign(
  (order: PlatformOrder, flags?: EndpointOptions) => addSmPtOrder({ ...order, client: getClientSystem() }, flags),
  addSmPtOrder,
)

/** A package of a product that the platform sells. */
export interface PackSpecification {
  id: Id
  name: string
  price: number
  /** The price of the package without the discount. */
  originalPrice?: number
  /** The number of uses that the user buys with the package. */
  quantity?: number
  /** The position of the package in its list. 3: the AI assistant marks this package as the best offer. */
  sort?: number
  productCode?: string
  /** The discount on services that the package brings: 0.9 means ten per cent less. */
  servicesDiscount?: number
  iconImg?: string
}
export interface PackProduct {
  id: Id
  productSpecifications: PackSpecification[]
}
/** Returns the memberships and packs that the user can buy. The first entry is the membership. */
export const queryInterestsProduct = briefcase.post<void, PackProduct[]>('queryInterestsProduct')
