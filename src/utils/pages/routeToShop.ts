import type { MyStoreInfo } from '@/api/shop'
import { pageUrl } from './page'

/** Where "my shop" leads: to the shop, to the state of its opening, or to what a shop is good for. */
export function routeToShop(hasStore?: boolean, shop?: Partial<MyStoreInfo> | null) {
  if (hasStore) return pageUrl('/pages_potential_stores/smallpage/smallpage')
  if (shop?.storeStatus !== 0) return pageUrl('/pages_invoice/releasePage/openingastore')
  const { storeId, subStatus, orderId } = shop
  const underReview = subStatus === 1 || subStatus === 2
  return pageUrl(
    '/pages_shop/openShop/shopStatus',
    underReview ? { status: 1, storeId } : { status: 2, storeId, orderId },
  )
}
