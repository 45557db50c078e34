import type { Ref } from 'vue'
import type cDialog from '@/components/cDialog/cDialog.vue'
import type { ApiResponse } from '@/utils/request'
import { covered, useBusy } from '@/utils/useBusy'

/** Pays money back after a question. From the tap to the outcome nothing else is paid back: no card is refunded twice. */
export function useRefund(dialog: Ref<InstanceType<typeof cDialog> | undefined>) {
  const { busy, run } = useBusy()
  const agreed = (message: string, confirmTxtColor?: string) =>
    new Promise<boolean>(resolve =>
      dialog.value!.displayFun({
        title: '提示',
        message,
        confirmTxtColor,
        confirm: () => resolve(true),
        cancel: () => resolve(false),
      }),
    )
  return {
    busy,
    refund: (message: string, send: () => Promise<ApiResponse>, done: () => void, confirmTxtColor?: string) =>
      run(async () => {
        if (!(await agreed(message, confirmTxtColor))) return
        const answer = await covered(send)
        if (answer.code !== 200) throw answer
        done()
      }),
  }
}
export const RED = 'var(--c-danger)'
