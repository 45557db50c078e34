import { ownStoreUser } from '@/api/card'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'

/** Opens the platform's own shop, which sells 3D showrooms. It is a tab on the business card of its owner. */
export async function openPlatformShop() {
  const isHere = rememberCurrentPage()
  const answer = await ownStoreUser()
  if (answer.code !== 200) throw answer
  const { data } = answer
  if (data?.userId && isHere())
    await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { tab: 'shopList', userId: data.userId }))
}
