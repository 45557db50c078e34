import { ref } from 'vue'
import { myBriefcaseNum } from '@/api/writing/packUses'
import type UsesDialog from '@/components/money/UsesDialog.vue'
import { useResultPage } from '@/services/pages/useResultPage'
import { whileHere } from '@/utils/pages/page'
import { accepted, isAnswerLost, type ApiResponse } from '@/utils/calls/request'
import { sendOnce } from '@/utils/state/sendOnce'
import { getFailureReason } from '@/utils/text/refusals'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

/**
 * Where the user finds the documents that he has ordered, as messages describe it. 历史记录 alone would be unclear, because the forms for
 * documents have other buttons with this name.
 */
export const DRAFT_HISTORY = 'AI公文包-文稿起草-历史记录'

interface Job {
  /** The name of the job in messages to the user. */
  name: string
  /** Where the user finds the list of his jobs, as messages describe it. */
  history: string
  /** Returns what the user has entered. After a lost answer, he is only asked before he orders the same again. */
  subject: () => string
  /** Sends the request for the job, such as writing a document. The answer contains the id of the job. */
  start: () => Promise<ApiResponse<Id>>
  /**
   * Called when the user has agreed to spend one use of the AI briefcase. `order` starts the job and returns its id. `openResult` opens a
   * page, at once or when the user comes back to the page that has ordered the job.
   */
  begin: (order: () => Promise<Id>, openResult: (url: string) => Promise<void>) => Promise<unknown>
  /** The message when the platform refuses to start the job. Without this message, the user reads the platform's own reason. */
  failureMessage?: string
}

/**
 * Replaces the answer when the platform fails with the error 500. The message tells the user that he hasn't lost a use of the AI briefcase.
 */
const FAILED = { code: 500, data: '', message: '生成失败,本次将不扣除AI公文包次数' }

/**
 * Starts a job of the AI briefcase, which costs the user one of his remaining uses. The page's `UsesDialog` (`ref="dialog"`) asks him
 * whether he agrees.
 */
export function useBriefcaseJob({ name, history, subject, start, begin, failureMessage }: Job) {
  const dialog = ref<InstanceType<typeof UsesDialog>>()
  const { busy, run } = useBusy()
  const prepareResult = useResultPage()
  async function order() {
    const send = () =>
      withLoadingCover(start).catch(failure => (failure.code === 500 ? FAILED : Promise.reject(failure)))
    const answer = await sendOnce(name, send, history, subject()).catch(failure => {
      throw isAnswerLost(failure) && getFailureReason(failure) ? new Error(`网络异常，请先查看${history}`) : failure
    })
    if (answer.code !== 200 || !answer.data) throw new Error(failureMessage ?? (getFailureReason(answer) || '生成失败'))
    return answer.data
  }
  return {
    dialog,
    busy,
    begin: () =>
      run(async () => {
        const uses = await whileHere(accepted(myBriefcaseNum()))
        if (await dialog.value!.ask(uses)) await begin(order, prepareResult())
      }),
  }
}
