import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { isGroupLeader } from '@/api/team'
import { onUserChange } from '@/services/session/signals'
import { silent } from '@/utils/calls/request'

/** Whether the user leads a department; asked at every visit. */
export function useLeads() {
  const leads = ref(false)
  async function ask() {
    const answer = await isGroupLeader(undefined, silent).catch(() => undefined)
    leads.value = answer?.code === 200
  }
  onShow(ask)
  onUserChange(() => {
    leads.value = false
    void ask()
  })
  return leads
}
