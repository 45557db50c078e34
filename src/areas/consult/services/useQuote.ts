import { computed, ref, type Ref } from 'vue'
import type { ApiResponse } from '@/utils/calls/request'
import { tell } from '@/utils/state/toast'

/** The price of what is chosen now. Another choice has none until its own answer is there; late answers are dropped, and a refused one leaves none. */
export function useQuote<Key, Quote extends { orderPrice: number | string }>(
  ask: (key: Key) => Promise<ApiResponse<Quote>>,
) {
  const quote = ref() as Ref<Quote | undefined>
  let turn = 0

  /** Forgets the price, and an answer that is on its way. */
  function clear() {
    turn++
    quote.value = undefined
  }
  async function price(key: Key) {
    clear()
    const mine = turn
    const answer = await ask(key).catch((failure: unknown) => failure as ApiResponse<Quote>)
    if (mine !== turn) return
    if (answer.code !== 200) return void tell(answer)
    if (answer.data?.orderPrice == null) return void tell({}) // a quote without a price is none
    return (quote.value = answer.data)
  }
  return {
    quote,
    amount: computed(() => quote.value?.orderPrice ?? 0),
    ready: computed(() => !!quote.value),
    price,
    clear,
  }
}
