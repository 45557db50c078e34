import { paymentRetry } from '@/store/handovers'
import { onHide } from '@dcloudio/uni-app'
import { computed, ref, watch, type Ref } from 'vue'
import type { JobDetail } from '@/api/jobs'
import { type ProductSku, productsSkus, storeInfo } from '@/api/shop/product'
import { getClientSystem } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { openOrderResult } from '@/components/money/orderResult'
import { useResultPage } from '@/services/pages/useResultPage'
import { $addRecordFunction } from '@/services/session/behaviour'
import { loadOrderAmount } from '@/services/payment/payOrder'
import { usePurchase } from '@/services/payment/usePurchase'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { whileHere } from '@/utils/pages/page'
import { formatYuan } from '@/utils/text/money'
import { getToken, storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'

/**
 * Lets the user pay the fee for a recommendation. Before he pays, the app checks that the position doesn't belong to his own shop, and that
 * not all of its places are taken.
 * @param reloadJob Loads the position again. Called when the purchase has stopped before the payment began, because the fee may have
 * changed.
 */
export function useRecommendationFee(job: Ref<JobDetail | undefined>, reloadJob: () => void) {
  const store = useStore()
  const { busy, run } = useBusy()
  const { confirming, buy, hasBegun } = usePurchase({ reloadPrices: reloadJob })
  const sku = ref<Partial<ProductSku>>()
  const myStoreId = ref<string | number>()

  async function loadSku() {
    if (sku.value) return
    const skus = await accepted(productsSkus({ productId: job.value!.productId }))
    sku.value = skus?.[0] ?? {}
  }
  async function loadStore() {
    if (myStoreId.value !== undefined || !getToken()) return
    const answer = await storeInfo()
    if (answer.code === 500) throw answer
    myStoreId.value = (answer.code === 200 && answer.data?.id) || '' // the platform may refuse this request when the user has no shop
  }
  // loads early how many people the position can still take, and the user's shop, so that the button 支付推荐费 looks disabled from the start
  // when the user can't pay
  watch(job, record => {
    if (!record) return
    loadSku().catch(ignoreFailure)
    loadStore().catch(ignoreFailure)
  })
  watch(
    () => store.userInfo.userId,
    () => {
      myStoreId.value = undefined
      if (job.value) loadStore().catch(ignoreFailure)
    },
  )

  const isOwnJob = computed(() => !!myStoreId.value && sameId(myStoreId.value, job.value?.storeId))
  const orderRequest = () => ({ client: getClientSystem(), skuId: sku.value!.skuId! })
  const purchaseKey = () => `position ${sku.value!.skuId}`
  /**
   * Whether all places for this position are taken. The user's own unpaid order holds one of the places, but must not keep him from paying.
   */
  const isFull = computed(() => !!sku.value && !Number(sku.value.stockNum) && !hasBegun(purchaseKey()))

  async function order() {
    const openResult = prepareResult()
    const body = orderRequest()
    const price = job.value?.discountPrice
    const purchase = await buy({ thing: purchaseKey(), body, price, create: productAddSmOrder })
    if (!purchase || purchase.outcome === 'stopped' || purchase.outcome === 'unconfirmed') return
    const name = job.value!.productName
    const { orderId, orderNo: oderNum } = purchase.order
    const isPaid = purchase.outcome === 'paid'
    const amount = isPaid ? await loadOrderAmount(orderId) : undefined
    const result = { price: formatYuan(amount ?? price), name, orderId, oderNum }
    await openResult(() => openOrderResult('/pages_invoice/preview/result', isPaid, result))
  }

  const pay = () =>
    run(async () => {
      if (!store.isLogin) return void showLoginModalSync().catch(ignoreFailure)
      await whileHere(Promise.all([loadSku(), loadStore()]))
      if (isOwnJob.value) return toast('不可购买自己店铺的商品')
      if (isFull.value) return toast('该职位已满员')
      $addRecordFunction({ actionName: '点击支付推荐费按钮', actionKey: 'Job-007', targetId: storedUser().userId })
      await order()
    })

  /**
   * Whether the user has left this page since it was opened. On the page with the payment's result he can choose to pay again, and
   * `paymentRetry` stores this choice. If he hasn't left this page, a stored choice is from an earlier visit and is ignored.
   */
  let hasLeftPage = false
  onHide(() => {
    hasLeftPage = true
  })
  const prepareResult = useResultPage(() => {
    if (paymentRetry.take() && hasLeftPage && sku.value) run(order)
  })
  return { busy, isOwnJob, isFull, confirming, pay }
}
