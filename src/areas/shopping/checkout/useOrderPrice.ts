import { skuChoice } from '@/store/handovers'
import { ref, watch } from 'vue'
import { type SmOrderQuote, getSmOrderDiscount } from '@/api/shopping/shopping'
import type { SkuChoice } from '@/components/shopping/skuChoice'
import { confirm } from '@/utils/pages/confirm'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { sleep } from '@/utils/state/timing'
import { tellUser } from '@/utils/state/toast'

/** The fields of the order form that the price depends on. */
interface PriceFields {
  quantity: number
  redPacketId: string | number
  code: string
  /** Whether the platform has accepted the invite code. */
  accepted: boolean
}

/** Tells the buyer that the product is no longer sold, and opens the seller's other products or the list of services. */
async function leaveUnsoldProduct(executorId: string | number) {
  const others = await confirm({ message: '该商品已下架，是否去购买商家其他商品？' })
  skuChoice.drop()
  uni.reLaunch({
    url: others
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId: executorId, tab: 'shopList' })
      : pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
  })
}

type Quoting = ReturnType<typeof getSmOrderDiscount>

/**
 * The price of an order. It is requested after each change of the form; only the answer to the latest request counts.
 * @param findPriceToPay Replaces the platform's price by that of an unpaid order, see `usePurchase`.
 */
export function useOrderPrice(
  choice: SkuChoice | undefined,
  form: PriceFields,
  findPriceToPay: (quoting: Quoting) => Quoting,
) {
  const quote = ref<SmOrderQuote>()
  /** Whether `quote` is the price of the order form as the buyer has filled it in now. */
  const isPriceCurrent = ref(false)
  const startRequest = trackLatestRequest()
  let pending: Promise<void> | undefined

  async function load(isLatest: () => boolean, wait: number) {
    const isHere = rememberCurrentPage()
    if (wait) await sleep(wait)
    if (!isLatest() || !choice) return
    const { quantity, redPacketId, code, accepted } = form
    const order = { quantity, skuId: choice.skuId, redPacketId, ...(accepted && { customInviteCode: code.trim() }) }
    const answer = await findPriceToPay(getSmOrderDiscount(order)).catch(reason => reason)
    if (!isLatest()) return
    pending = undefined
    if (answer.code === 9002) return void (isHere() && leaveUnsoldProduct(choice.executorId))
    if (answer.code !== 200 || !answer.data) return tellUser(answer)
    quote.value = answer.data
    isPriceCurrent.value = true
    if (!answer.data.redPacketValid) form.redPacketId = ''
  }
  function requestPrice(wait = 0) {
    isPriceCurrent.value = false
    pending = load(startRequest(), wait)
  }
  // The two watchers run with `sync`: when the user changes the form while the order is being sent, `waitForPrice` must notice at once that
  // the price is outdated.
  watch(
    () => form.quantity,
    () => requestPrice(500),
    { flush: 'sync' },
  )
  watch(
    () => form.accepted,
    accepted => {
      if (accepted) requestPrice()
      else isPriceCurrent.value = false
    },
    { flush: 'sync' },
  )

  /** Waits for the price of the order form as the buyer has filled it in now. Returns false if the platform doesn't return a price. */
  async function waitForPrice() {
    if (!pending && !isPriceCurrent.value) requestPrice()
    while (pending) await pending
    return isPriceCurrent.value
  }
  if (choice) requestPrice()
  return { quote, isPriceCurrent, requestPrice, waitForPrice }
}
