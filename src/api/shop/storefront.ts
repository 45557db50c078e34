import type { ServiceCategory } from '@/api/home/home'
import { shop } from '@/api/services'
import type { Id } from '@/utils/text/id'

/** A shop as visitors see it. */
export interface StoreHomeInfo {
  storeId: Id
  /** The user id of the shop's owner. */
  userId: Id
  storeName: string
  storeImg: string
  foundingStore?: boolean
  /** Whether the shop belongs to the platform. */
  ownStore?: boolean
  enterpriseName?: string
  /** Whether the signed-in user follows the shop. */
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
/** Follows the shop, or stops following it. */
export const storeAttention = shop.form<{ storeId: Id }>('smstore/tsm-store-user-attention/attention')
