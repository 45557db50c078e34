import { onUnmounted } from 'vue'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { pollJob } from '@/utils/calls/pollJob'
import type { ApiResponse } from '@/utils/calls/request'
import { pdfocrFindResult } from '@/api/writing/documentTools'

/** A conversion from its order to the records, which open once it is done. */
export function useConversion() {
  let turn = 0
  let job: ReturnType<typeof pollJob> | undefined

  /** The page stops asking for the job; the platform goes on with it. */
  function leave() {
    turn++
    job?.stop()
  }
  onUnmounted(leave)

  /** True once it is done, false when the page has left it; a failure rejects with the words for the user. `begun`: the order is accepted. */
  async function convert(
    order: () => Promise<ApiResponse<string | number>>,
    { conversion, refused, begun }: { conversion?: string; refused: string; begun: () => void },
  ) {
    const mine = ++turn
    const isHere = stillHere()
    const { code, data: id } = await order()
    if (code === 200) begun()
    if (mine !== turn) return false
    if (code !== 200) throw new Error(refused)
    job = pollJob({
      ask: () => pdfocrFindResult({ id }),
      every: 1000,
      first: 0,
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 415 ? 'failed' : 'running'
      },
    })
    const { endState: how, answer } = await job.end
    if (how === 'failed') throw new Error(answer ? '识别失败' : '网络异常，请稍后在记录中查看')
    if (how === 'stopped') return false
    if (isHere()) await openPage(pageUrl('/pages_invoice/quick_tools/details', { conversion }))
    return true
  }
  return { convert, leave }
}
