import type { BusinessCard } from '@/api/card'
import { shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

interface UserId {
  userId: Id
}

export const ShopMemberStatus = { frozen: 23 } as const
/** A member of a shop with his business card. */
export interface StoreAccountDetail extends BusinessCard {
  /** The state of the member's account: one of `ShopMemberStatus`, or another number. */
  status: number
  createTime: string
  /** The day when the account expires. Missing for the owner's account. */
  endTime?: string
}
/** How many orders, services, products from other shops, and works a member has. */
export type MemberDataTotals = Record<'orderNumber' | 'serviceNumber' | 'productNumber' | 'workNumber', number>

export const storeAccountInfo = shop.get<UserId, StoreAccountDetail>('smstore/tsm-store-account/storeAccountInfo', {
  shows: ['members', 'cards'],
})
export const otherData = shop.form<UserId, MemberDataTotals>('storeReport/otherData', {
  shows: ['shopOrders', 'products', 'works'],
})
/** The changes that the owner of a shop can make to the account of a member. */
export const MemberAction = { freeze: 1, unfreeze: 2, delete: 5 } as const
export type MemberAction = (typeof MemberAction)[keyof typeof MemberAction]
export const storeAccountManageV2 = shop.post<{ operType: MemberAction; userIds: Id[] }>(
  'smstore/tsm-store-account/storeAccountManageV2',
  { changes: ['members', 'departments'] },
)
