import type { BusinessCard } from '@/api/card'
import { shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

interface UserId {
  userId: Id
}

export const MemberStatus = { frozen: 23 } as const
/** A member with his business card. */
export interface StoreAccountDetail extends BusinessCard {
  /** One of `MemberStatus`, or another one. */
  status: number
  createTime: string
  /** When the account expires; none for the owner's. */
  endTime?: string
}
/** Orders, services, products sold for others, works. */
export type MemberDataTotals = Record<'orderNumber' | 'serviceNumber' | 'productNumber' | 'workNumber', number>

export const storeAccountInfo = shop.get<UserId, StoreAccountDetail>('smstore/tsm-store-account/storeAccountInfo')
export const otherData = shop.form<UserId, MemberDataTotals>('storeReport/otherData')
/** What a shop's owner does to the accounts of members. */
export const MemberAction = { freeze: 1, unfreeze: 2, delete: 5 } as const
export type MemberAction = (typeof MemberAction)[keyof typeof MemberAction]
export const storeAccountManageV2 = shop.post<{ operType: MemberAction; userIds: Id[] }>(
  'smstore/tsm-store-account/storeAccountManageV2',
)
