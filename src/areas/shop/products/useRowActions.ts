import type { ApiResponse } from '@/utils/calls/request'
import type { Question } from '@/utils/pages/confirm'
import { covered, toast, useBusy } from '@/utils/state/useBusy'

export const DELETION: Question = {
  title: '提示',
  message: '确定要删除这个商品吗？',
  cancelTxt: '关闭',
  confirmTxt: '立即删除',
}

/** What one does to products in a list: its outcome is told, and the list, which may be shorter now, read again, also when the answer is lost. */
export function useRowActions(refresh: () => Promise<unknown>) {
  const { busy, run } = useBusy()
  async function finish(send: () => Promise<ApiResponse>, title: string) {
    try {
      const answer = await covered(send)
      if (answer.code !== 200) throw answer
      toast(title)
    } finally {
      await refresh()
    }
  }
  return { busy, run, finish }
}
