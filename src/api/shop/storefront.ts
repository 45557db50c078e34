import type { ServiceCategory } from '@/api/home/home'
import { shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

/** A shop as its visitors see it. */
export interface StoreHomeInfo {
  storeId: Id
  /** The owner. */
  userId: Id
  storeName: string
  storeImg: string
  foundingStore?: boolean
  /** The platform runs it. */
  ownStore?: boolean
  enterpriseName?: string
  /** The viewer follows it. */
  attention: boolean
  attentionNum: number
  labels?: string[]
}
export interface StoreProductCategory extends ServiceCategory {
  nodes?: ServiceCategory[]
}

export const storeDetailInfo = shop.form<{ userId: Id }, StoreHomeInfo | null>('smstore/tsm-store/storeDetailInfo')
export const findStoreProductCategory = shop.form<{ storeId: Id }, StoreProductCategory[]>(
  'smHome/findStoreProductCategory',
)
/** Follows the shop, or no longer. */
export const storeAttention = shop.form<{ storeId: Id }>('smstore/tsm-store-user-attention/attention')
