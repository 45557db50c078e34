import { ownStoreUser } from '@/api/card'
import { accepted } from '@/utils/calls/request'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'

/** Opens the platform's own shop, which sells 3D showrooms. It is a tab on the business card of its owner. */
export async function openPlatformShop() {
  const isHere = rememberCurrentPage()
  const owner = await accepted(ownStoreUser())
  if (owner?.userId && isHere())
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: owner.userId }))
}
