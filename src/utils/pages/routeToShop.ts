import type { MyStoreInfo, OpeningStatus, StoreStatus } from '@/api/shop/shop'
import { pageUrl } from './page'

// the names of these values stand on a floor above
const OPENING: typeof StoreStatus.opening = 0
const IN_REVIEW: typeof OpeningStatus.inReview = 1
const UNPAID: typeof OpeningStatus.unpaid = 2
/** The `ApplicationStatus` of an application that the platform still looks at. */
const UNDER_REVIEW: (number | undefined)[] = [1, 2]

/** Where "my shop" leads: to the shop, to the state of its opening, or to what a shop is good for. */
export function routeToShop(hasStore?: boolean, shop?: Partial<MyStoreInfo> | null) {
  if (hasStore) return pageUrl('/pages_potential_stores/smallpage/smallpage')
  if (shop?.storeStatus !== OPENING) return pageUrl('/pages_invoice/releasePage/openingastore')
  const { storeId, subStatus, orderId } = shop
  return pageUrl(
    '/pages_shop/openShop/shopStatus',
    UNDER_REVIEW.includes(subStatus) ? { status: IN_REVIEW, storeId } : { status: UNPAID, storeId, orderId },
  )
}
