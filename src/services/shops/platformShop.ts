import { ownStoreUser } from '@/api/card'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'

/** Opens the platform's own shop, which sells 3D showrooms. It is a tab of its owner's card. */
export async function openPlatformShop() {
  const isHere = stillHere()
  const { code, data } = await ownStoreUser()
  if (code === 200 && data?.userId && isHere())
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: data.userId }))
}
