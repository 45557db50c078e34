import { computed, ref } from 'vue'
import { type ActivityAssistInfo, checkoutActivityAssist, userActivityHelp } from '@/api/funds'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

/**
 * Lets the user help the friend whose invitation link he has opened. The friend wins a red packet when enough users help him. Each user is
 * asked only once.
 */
export function useHelpForFriend() {
  const info = ref<ActivityAssistInfo>()
  const outcome = ref<'asked' | 'done' | 'before'>('asked')
  const open = ref(false)
  const { busy, run } = useBusy()
  let askedUserId: unknown = null

  async function ask(code: string) {
    const { userId } = storedUser()
    if (askedUserId === userId) return
    askedUserId = userId
    const answer = await userActivityHelp({ code }).catch((failure: Partial<ApiResponse<never>>) => failure)
    if (answer.code !== 200) tellUser(answer)
    // If the user has helped this friend before, the platform refuses the request, but its answer still contains the data.
    if (!answer.data || typeof answer.data !== 'object') return void (askedUserId = null) // the answer contains no invitation, so the next call must send the request again
    info.value = answer.data
    outcome.value = answer.data.help ? 'before' : 'asked'
    open.value = true
  }
  const help = (code: string) =>
    run(async () => {
      const answer = await withLoadingCover(() => checkoutActivityAssist({ code }))
      if (answer.code !== 200 && !answer.data?.help) throw answer
      info.value = { ...info.value, ...answer.data }
      outcome.value = answer.data?.help ? 'before' : 'done'
    })
  /** Loads again how much time is left until the invitation campaign (活动) ends. */
  async function refresh(code: string) {
    if (!open.value) return
    const answer = await userActivityHelp({ code }, inBackground).catch(ignoreFailure)
    if (answer?.code !== 200 || !answer.data || !info.value) return
    const { day, hour, minutes } = answer.data
    Object.assign(info.value, { day, hour, minutes })
  }
  return { info: computed(() => info.value), outcome, open, busy, ask, help, refresh }
}
