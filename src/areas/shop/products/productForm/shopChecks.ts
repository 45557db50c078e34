import { queryCardAndStore } from '@/api/basics'
import { storeInfo } from '@/api/shop/product'
import { pageUrl } from '@/utils/pages/page'

/** What a new product needs first, and where one gets it: a shop, and room in it. A check that fails counts as passed. */
export async function missingForProduct() {
  const owner = await queryCardAndStore().catch(() => undefined)
  if (owner?.code === 200 && owner.data?.hasStore === false)
    return {
      question: '此功能需要开通Drelby小店，是否前往开通？',
      way: pageUrl('/pages_invoice/releasePage/openingastore'),
    }
  const shop = await storeInfo().catch(() => undefined)
  if (shop?.data?.isProductNumLimit)
    return {
      question: '您的小店商品数量已达到上限，是否前去升级小店？',
      way: pageUrl('/pages_potential_stores/upgradeRenewal/upgradeRenewal'),
    }
  return undefined
}
