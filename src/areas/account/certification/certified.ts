import { leaveAfter, pageUrl } from '@/utils/pages/page'
import { useStore } from '@/store'
import { userInfo } from '@/services/session/userInfo'
import { toast } from '@/utils/state/toast'

/** Called after a certification has been sent. The page below shows an old credit score, so that the user goes on at his own card. */
export async function leaveCertified(isHere: () => boolean) {
  toast('提交成功')
  await userInfo(false).catch(() => {})
  if (!isHere()) return // the user did not wait
  const below = getCurrentPages().at(-2) as { route?: string } | undefined
  if (below?.route === 'pages_card/creditScore/creditScore')
    uni.reLaunch({ url: pageUrl('/pages_card/myCard/cardDetail/index', { userId: useStore().userInfo.id }) })
  else leaveAfter(1000)
}
