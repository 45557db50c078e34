import { computed, ref, type Ref } from 'vue'
import type { ApiResponse } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser } from '@/utils/state/toast'

/**
 * Shows the price for what the user has chosen. When the choice changes, the old price is removed until the new one has loaded. If the
 * platform refuses the request, there is no price. Late answers for earlier choices are ignored.
 */
export function usePriceQuote<Quote extends { orderPrice: number | string }>() {
  const quote = ref() as Ref<Quote | undefined>
  const startRequest = trackLatestRequest()

  /** Deletes the price, and ignores an answer that is still to come. */
  function clear() {
    quote.value = undefined
    return startRequest()
  }
  async function show(loading: Promise<ApiResponse<Quote>>) {
    const isLatest = clear()
    const answer = await loading.catch((failure: unknown) => failure as ApiResponse<Quote>)
    if (!isLatest()) return
    if (answer.code !== 200) return void tellUser(answer)
    if (answer.data?.orderPrice == null) return void tellUser({}) // an answer without a price is useless
    return (quote.value = answer.data)
  }
  return {
    quote,
    amount: computed(() => quote.value?.orderPrice ?? 0),
    ready: computed(() => !!quote.value),
    show,
    clear,
  }
}
