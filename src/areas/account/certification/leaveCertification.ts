import { goBackAfter, pageUrl, previousRoute } from '@/utils/pages/page'
import { useStore } from '@/store'
import { userInfo } from '@/services/session/userInfo'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { toast } from '@/utils/state/toast'

/**
 * Leaves the certification form after it has been sent. If the previous page shows the credit score, the user's business card opens
 * instead, because that page would still show the old score.
 */
export async function leaveCertification(isHere: () => boolean) {
  toast('提交成功')
  await userInfo(false).catch(ignoreFailure)
  if (!isHere()) return // the user has left the certification form meanwhile
  if (previousRoute() === 'pages_card/creditScore/creditScore')
    uni.reLaunch({ url: pageUrl('/pages_card/myCard/cardDetail/index', { userId: useStore().userInfo.id }) })
  else goBackAfter(1000)
}
