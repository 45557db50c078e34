import type { ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { useBusy } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'

interface Refund {
  message: string
  send: () => Promise<ApiResponse>
  /** The money is on its way: what the page shows of it is outdated. */
  done: () => void
  /** Asks what is left now, also where the answer was lost: the money may be back all the same. */
  reload: () => Promise<unknown>
  confirmTxtColor?: string
}

/** Pays money back after a question. Nothing else is paid back until the page knows what is left: no card is refunded twice. */
export function useRefund() {
  const { busy, run } = useBusy()
  return {
    busy,
    refund: ({ message, send, done, reload, confirmTxtColor }: Refund) =>
      run(async () => {
        if (!(await confirm({ title: '提示', message, confirmTxtColor }))) return
        const answer = await covered(send).catch((failure: unknown) => failure as ApiResponse)
        if (answer.code === 200) done()
        else tell(answer)
        await reload()
      }),
  }
}
export const RED = 'var(--c-danger)'
