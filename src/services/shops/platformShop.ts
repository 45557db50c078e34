import { ownStoreUser } from '@/api/card'
import { openPage, pageUrl } from '@/utils/pages/page'

/** The platform's own shop, on its owner's card: there one buys a 3D showroom. */
export async function openPlatformShop() {
  const { code, data } = await ownStoreUser()
  if (code === 200 && data?.userId)
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: data.userId }))
}
