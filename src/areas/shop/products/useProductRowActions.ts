import { accepted, type ApiResponse } from '@/utils/calls/request'
import type { Question } from '@/utils/pages/confirm'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

export const DELETE_PRODUCT_QUESTION: Question = {
  title: '提示',
  message: '确定要删除这个商品吗？',
  cancelTxt: '关闭',
  confirmTxt: '立即删除',
}

/**
 * Sends the changes that the user makes to a row of a list. `finish` sends one change and loads the list again, even if the answer was
 * lost. It shows the message `success`, or rejects if the change has failed. Call it inside `run`, which tells the user about the failure.
 */
export function useProductRowActions(refresh: () => Promise<unknown>) {
  const { busy, run } = useBusy()
  async function finish(send: () => Promise<ApiResponse>, success: string) {
    try {
      await accepted(withLoadingCover(send))
      toast(success)
    } finally {
      await refresh()
    }
  }
  return { busy, run, finish }
}
