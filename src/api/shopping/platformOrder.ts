import type { Endpoint, Flags } from '@/api/endpoint'
import type { PayType } from '@/api/orders/order'
import { briefcase, shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

export type Client = 'iOS' | 'Android'
const CLIENTS: Record<string, Client | undefined> = { ios: 'iOS', android: 'Android' }
/** How orders name the phone's system; nothing on any other platform. */
export const orderClient = () => CLIENTS[uni.getSystemInfoSync().platform]

/** An order for something that the platform itself sells. */
export interface PlatformOrder {
  productId: Id
  skuId: Id
  quantity?: number
  remark: string
  payType: typeof PayType.wechat
  /** JSON text of a receiver. */
  address?: string
  customInviteCode?: string
  /** The cities of a partnership. */
  district?: object[]
}

const addSmPtOrder = shop.post<PlatformOrder & { client?: Client }, Id>('smstore/tsm-order/addSmPtOrder')
/** Answers the order's id. */
export const wordsAndMember: Endpoint<PlatformOrder, Id> = Object.assign(
  (order: PlatformOrder, flags?: Flags) => addSmPtOrder({ ...order, client: orderClient() }, flags),
  addSmPtOrder,
)

/** One package of a product that the platform sells. */
export interface PackSpecification {
  id: Id
  name: string
  price: number
  /** Before the promotion. */
  originalPrice?: number
  /** Uses that it gives. */
  quantity?: number
  /** 3: the best value among the packs of the AI assistant. */
  sort?: number
  productCode?: string
  /** 0.9: ten per cent off on services. */
  servicesDiscount?: number
  iconImg?: string
}
export interface PackProduct {
  id: Id
  productSpecifications: PackSpecification[]
}
/** The first one is the membership. */
export const queryInterestsProduct = briefcase.post<void, PackProduct[]>('queryInterestsProduct')
