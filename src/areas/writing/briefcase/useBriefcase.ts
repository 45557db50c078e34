import { ref } from 'vue'
import { myBriefcaseNum } from '@/api/writing/packUses'
import type UsesDialog from '@/components/money/UsesDialog.vue'
import { useOutcome } from '@/areas/writing/services/useOutcome'
import { isLost, type ApiResponse } from '@/utils/calls/request'
import { sendOnce } from '@/utils/state/sendOnce'
import { reasonOf } from '@/utils/text/text'
import { useBusy } from '@/utils/state/useBusy'
import { covered } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

interface Job {
  name: string
  /** Sent once the user has agreed to spend a use; answers the job. */
  start: () => Promise<ApiResponse<Id>>
  /** Follows the job; `lead` opens the page that it leads to, once the user is here. */
  follow: (job: Id, lead: (url: string) => Promise<void>) => unknown
  /** Said when the platform refuses, in place of its reason. */
  refused?: string
}

/** The platform has broken down over it, and takes no use. */
const FAILED = { code: 500, data: '', message: '生成失败,本次将不扣除AI公文包次数' }

/** A job of the AI briefcase: it costs one use, which the page's `UsesDialog` (`ref="dialog"`) asks for. */
export function useBriefcase({ name, start, follow, refused }: Job) {
  const dialog = ref<InstanceType<typeof UsesDialog>>()
  const { busy, run } = useBusy()
  const outcome = useOutcome()
  return {
    dialog,
    busy,
    begin: () =>
      run(async () => {
        const uses = await myBriefcaseNum()
        if (uses.code !== 200) throw uses
        if (!(await dialog.value!.ask(uses.data))) return
        const lead = outcome()
        const send = () => covered(start).catch(failure => (failure.code === 500 ? FAILED : Promise.reject(failure)))
        const answer = await sendOnce(name, send, '历史记录').catch(failure => {
          throw isLost(failure) && reasonOf(failure) ? new Error('网络异常，请先查看历史记录') : failure
        })
        if (answer.code !== 200 || !answer.data) throw new Error(refused ?? (reasonOf(answer) || '生成失败'))
        follow(answer.data, lead)
      }),
  }
}
