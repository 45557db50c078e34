import { ownStoreUser } from '@/api/card'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'

/** The platform's own shop, on its owner's card: there one buys a 3D showroom. */
export async function openPlatformShop() {
  const isHere = stillHere()
  const { code, data } = await ownStoreUser()
  if (code === 200 && data?.userId && isHere())
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: data.userId }))
}
