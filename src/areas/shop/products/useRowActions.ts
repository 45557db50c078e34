import { ref } from 'vue'
import type cDialog from '@/components/dialogs/cDialog.vue'
import type { ApiResponse } from '@/utils/calls/request'
import { covered, useBusy } from '@/utils/state/useBusy'

/** What one does to products in a list: its outcome is told, and the list, which may be shorter now, read again. `dialog` is the page's. */
export function useRowActions(refresh: () => Promise<unknown>) {
  const { busy, run } = useBusy()
  const dialog = ref<InstanceType<typeof cDialog>>()
  async function finish(send: () => Promise<ApiResponse>, title: string) {
    const answer = await covered(send)
    if (answer.code !== 200) throw answer
    uni.showToast({ title, icon: 'none' })
    await refresh()
  }
  const remove = (send: () => Promise<ApiResponse>) =>
    dialog.value!.displayFun({
      title: '提示',
      message: '确定要删除这个商品吗？',
      cancelTxt: '关闭',
      confirmTxt: '立即删除',
      confirm: () => run(() => finish(send, '删除成功')),
    })
  return { busy, run, dialog, finish, remove }
}
