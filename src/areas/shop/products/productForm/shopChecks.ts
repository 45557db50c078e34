import { queryCardAndStore } from '@/api/basics'
import { storeInfo } from '@/api/shop/product'
import { pageUrl } from '@/utils/pages/page'

/**
 * Returns what the user needs before he can publish a new product, and the page where he gets it: a shop, or room for more products in his
 * shop. Returns undefined when he needs nothing, or when the check itself fails.
 */
export async function findPublishingObstacle() {
  const owner = await queryCardAndStore().catch(() => undefined)
  if (owner?.code === 200 && owner.data?.hasStore === false)
    return {
      question: '此功能需要开通Drelby小店，是否前往开通？',
      url: pageUrl('/pages_invoice/releasePage/openingastore'),
    }
  const shop = await storeInfo().catch(() => undefined)
  if (shop?.data?.isProductNumLimit)
    return {
      question: '您的小店商品数量已达到上限，是否前去升级小店？',
      url: pageUrl('/pages_potential_stores/upgradeRenewal/upgradeRenewal'),
    }
  return undefined
}
