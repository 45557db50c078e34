import { computed, ref } from 'vue'
import { type ActivityAssistInfo, checkoutActivityAssist, userActivityHelp } from '@/api/funds'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'

/** The help that a friend asks for by his link, of each user once. `helped` runs when the user has given it. */
export function useAssist(helped: () => void) {
  const info = ref<ActivityAssistInfo>()
  const outcome = ref<'asked' | 'done' | 'before'>('asked')
  const open = ref(false)
  const { busy, run } = useBusy()
  let asked: unknown = null

  async function ask(code: string) {
    const { userId } = storedUser()
    if (asked === userId) return
    asked = userId
    const answer = await userActivityHelp({ code }).catch((failure: Partial<ApiResponse<never>>) => failure)
    if (answer.code !== 200) tell(answer)
    // a refusal may come with the record: the help has been given before
    if (!answer.data || typeof answer.data !== 'object') return void (asked = null) // the next visit asks again
    info.value = answer.data
    outcome.value = answer.data.help ? 'before' : 'asked'
    open.value = true
  }
  const help = (code: string) =>
    run(async () => {
      const answer = await covered(() => checkoutActivityAssist({ code }))
      if (answer.code !== 200 && !answer.data?.help) throw answer
      info.value = { ...info.value, ...answer.data }
      outcome.value = answer.data?.help ? 'before' : 'done'
      if (outcome.value === 'done') helped()
    })
  /** Brings the time that is left up to date, and nothing else. */
  async function refresh(code: string) {
    if (!open.value) return
    const answer = await userActivityHelp({ code }, silent).catch(() => undefined)
    if (answer?.code !== 200 || !answer.data || !info.value) return
    const { day, hour, minutes } = answer.data
    Object.assign(info.value, { day, hour, minutes })
  }
  return { info: computed(() => info.value), outcome, open, busy, ask, help, refresh }
}
