import { onUnmounted } from 'vue'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { pollJob } from '@/utils/calls/pollJob'
import type { ApiResponse } from '@/utils/calls/request'
import { pdfocrFindResult } from '@/api/writing/documentTools'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'

/** Converts files: sends the request, waits until the platform has converted the files, and opens the list of converted files. */
export function useFileConversion() {
  const startRequest = trackLatestRequest()
  let job: ReturnType<typeof pollJob> | undefined

  /** Stops waiting for the conversion. The platform finishes it all the same. */
  function leave() {
    startRequest()
    job?.stop()
  }
  onUnmounted(leave)

  /**
   * Returns true when the conversion is done, false when the user has left the page. A failure rejects with a message for the user.
   * @param order Sends the order and returns the id of the job.
   * `onAccepted` is called when the platform has accepted the order.
   */
  async function convert(
    order: () => Promise<ApiResponse<string | number>>,
    { conversion, failureMessage, onAccepted }: { conversion?: string; failureMessage: string; onAccepted: () => void },
  ) {
    const isLatest = startRequest()
    const isHere = rememberCurrentPage()
    const { code, data: id } = await order()
    if (code === 200) onAccepted()
    if (!isLatest()) return false
    if (code !== 200) throw new Error(failureMessage)
    job = pollJob({
      ask: () => pdfocrFindResult({ id }),
      every: 1000,
      first: 0,
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 415 ? 'failed' : 'running'
      },
    })
    const { endState, answer } = await job.end
    if (endState === 'failed') throw new Error(answer ? '识别失败' : '网络异常，请稍后在记录中查看')
    if (endState === 'stopped') return false
    if (isHere()) await openPage(pageUrl('/pages_invoice/quick_tools/details', { conversion }))
    return true
  }
  return { convert, leave }
}
