import { ownStoreUser } from '@/api/card'
import { accepted } from '@/utils/calls/request'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'

/** Opens the platform's own shop, which sells 3D showrooms. It is a tab on the business card of its owner. */
export async function openPlatformShop() {
  const owner = await whileHere(accepted(ownStoreUser()))
  if (owner?.userId)
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: owner.userId }))
}
