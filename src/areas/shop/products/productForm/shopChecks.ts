import { queryCardAndStore } from '@/api/basics'
import { storeInfo } from '@/api/shop/product'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { pageUrl } from '@/utils/pages/page'

/**
 * Checks whether the user can publish a new product. If he has no shop, or if his shop can't hold more products, returns a question for him
 * and the address of the page that solves the problem. Returns undefined if he can publish, or if the check itself fails.
 */
export async function findPublishingObstacle() {
  const owner = await queryCardAndStore().catch(ignoreFailure)
  if (owner?.code === 200 && owner.data?.hasStore === false)
    return {
      question: '此功能需要开通Drelby小店，是否前往开通？',
      url: pageUrl('/pages_invoice/releasePage/openingastore'),
    }
  const shop = await storeInfo().catch(ignoreFailure)
  if (shop?.data?.isProductNumLimit)
    return {
      question: '您的小店商品数量已达到上限，是否前去升级小店？',
      url: pageUrl('/pages_potential_stores/upgradeRenewal/upgradeRenewal'),
    }
  return undefined
}
