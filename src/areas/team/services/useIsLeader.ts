import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { isGroupLeader } from '@/api/team'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'

/** Whether the user leads a department. The answer is loaded again each time the page is shown. */
export function useIsLeader() {
  const isLeader = ref(false)
  onShow(async () => {
    const answer = await isGroupLeader(undefined, inBackground).catch(ignoreFailure)
    isLeader.value = answer?.code === 200
  })
  return isLeader
}
