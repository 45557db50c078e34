import { getCardInfo } from '@/api/card'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { toast } from '@/utils/state/toast'

/** Opens the business card of a user, or shows a message if he has none. */
export async function openBusinessCardOfUser(userId?: string | number) {
  const answer = userId ? await whileHere(getCardInfo({ userId })) : undefined
  if (answer?.code === 200) await openPage(pageUrl('/pages_card/myCard/cardDetail/index', { userId }))
  else toast('暂无名片信息')
}
