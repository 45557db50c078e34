import type { ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

interface Refund {
  message: string
  /** The name of the customer who gets the money. */
  about?: string
  send: () => Promise<ApiResponse>
  /** Called when the platform has accepted the refund: the amounts on the page are outdated now. */
  done: () => void
  /** Loads the amounts that are left on the card. It is also called when the answer was lost, because the refund may have succeeded. */
  reload: () => Promise<unknown>
  confirmTxtColor?: string
}

/**
 * Refunds a card after asking the user. The next refund has to wait until the remaining amounts are loaded, so that no card is refunded
 * twice.
 */
export function useCardRefund() {
  const { busy, run } = useBusy()
  return {
    busy,
    refund: ({ message, about, send, done, reload, confirmTxtColor }: Refund) =>
      run(async () => {
        if (!(await confirm({ title: '提示', message, about, confirmTxtColor }))) return
        const answer = await withLoadingCover(send).catch((failure: unknown) => failure as ApiResponse)
        if (answer.code === 200) done()
        else tellUser(answer)
        await reload()
      }),
  }
}
export const DANGER_COLOUR = 'var(--c-danger)'
