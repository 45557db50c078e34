import { getCardInfo } from '@/api/card'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { quiet } from '@/utils/calls/request'

/** Opens the business card of a user who has one. */
export async function openCard(userId?: string | number) {
  const isHere = stillHere()
  const answer = userId ? await getCardInfo({ userId }, quiet) : undefined
  if (!isHere()) return
  if (answer?.code === 200) await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { userId }))
  else uni.showToast({ title: '暂无名片信息', icon: 'none' })
}
