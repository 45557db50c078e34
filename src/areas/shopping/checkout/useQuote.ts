import { skuChoice } from '@/store/handovers'
import { delay } from 'es-toolkit'
import { ref, watch } from 'vue'
import { type SmOrderQuote, getSmOrderDiscount } from '@/api/shopping/shopping'
import type { SkuChoice } from '@/components/shopping/skuChoice'
import { confirm } from '@/utils/pages/confirm'
import { pageUrl, stillHere } from '@/utils/pages/page'
import { tell } from '@/utils/state/toast'

/** What the price of an order depends on. */
interface Priced {
  quantity: number
  redPacketId: string | number
  code: string
  /** The invite code counts. */
  accepted: boolean
}

/** Tells the buyer that the product is off the shelf, and leads him to the seller's other products or to the home page. */
async function offShelf(executorId: string | number) {
  const others = await confirm({ message: '该商品已下架，是否去购买商家其他商品？' })
  skuChoice.drop()
  uni.reLaunch({
    url: others
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId: executorId, tab: 'shopList' })
      : pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
  })
}

/** What an order costs. It is asked for after each change; the newest request wins. */
export function useQuote(choice: SkuChoice | undefined, form: Priced) {
  const quote = ref<SmOrderQuote>()
  /** Whether the quote still fits the form. */
  const priced = ref(false)
  let turn = 0
  let pending: Promise<void> | undefined

  async function load(mine: number, wait: number) {
    const isHere = stillHere()
    if (wait) await delay(wait)
    if (mine !== turn || !choice) return
    const { quantity, redPacketId, code, accepted } = form
    const answer = await getSmOrderDiscount({
      quantity,
      skuId: choice.skuId,
      redPacketId,
      ...(accepted && { customInviteCode: code.trim() }),
    }).catch(reason => reason)
    if (mine !== turn) return
    pending = undefined
    if (answer.code === 9002) return void (isHere() && offShelf(choice.executorId))
    if (answer.code !== 200 || !answer.data) return tell(answer)
    quote.value = answer.data
    priced.value = true
    if (!answer.data.redPacketValid) form.redPacketId = ''
  }
  function ask(wait = 0) {
    priced.value = false
    pending = load(++turn, wait)
  }
  // without a delay, so that an order that is just being sent notices that its price is outdated
  watch(
    () => form.quantity,
    () => ask(500),
    { flush: 'sync' },
  )
  watch(
    () => form.accepted,
    accepted => {
      if (accepted) ask()
      else priced.value = false
    },
    { flush: 'sync' },
  )

  /** Waits for the price of the form as it is now; false when the platform does not tell it. */
  async function isPriced() {
    if (!pending && !priced.value) ask()
    while (pending) await pending
    return priced.value
  }
  if (choice) ask()
  return { quote, priced, ask, isPriced }
}
