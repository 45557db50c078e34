import { ShopApplicationStatus, ShopOpeningStatus, StoreStatus, type MyStoreInfo } from '@/api/shop/shop'
import { pageUrl } from '@/utils/pages/page'

const UNDER_REVIEW: (number | undefined)[] = Object.values(ShopApplicationStatus)

/**
 * Returns the address of the page that "my shop" opens: the user's shop, the state of his application for a shop, or else the page where he
 * can apply for one.
 */
export function myShopUrl(hasStore?: boolean, shop?: Partial<MyStoreInfo> | null) {
  if (hasStore) return pageUrl('/pages_potential_stores/smallpage/smallpage')
  if (shop?.storeStatus !== StoreStatus.opening) return pageUrl('/pages_invoice/releasePage/openingastore')
  const { storeId, subStatus, orderId } = shop
  return pageUrl(
    '/pages_shop/openShop/shopStatus',
    UNDER_REVIEW.includes(subStatus)
      ? { status: ShopOpeningStatus.inReview, storeId }
      : { status: ShopOpeningStatus.unpaid, storeId, orderId },
  )
}
