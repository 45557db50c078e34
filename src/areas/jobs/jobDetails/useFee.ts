import { orderResult, retry } from '@/store/handovers'
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, ref, watch, type Ref } from 'vue'
import type { JobDetail } from '@/api/jobs'
import { type ProductSku, productsSkus, storeInfo } from '@/api/shop/product'
import { orderClient } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { $addRecordFunction } from '@/services/session/behaviour'
import { amountOf } from '@/services/payment/payOrder'
import { usePurchase } from '@/services/payment/usePurchase'
import { useStore } from '@/store'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { pageUrl, stillHere } from '@/utils/pages/page'
import { formatYuan } from '@/utils/text/text'
import { getToken, storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'

/**
 * Paying the fee for a recommendation. Whose shop it is and how many places are left is known before an order is made.
 * @param reloadJob Runs when the user has not paid: the fee may have risen.
 */
export function useFee(job: Ref<JobDetail | undefined>, reloadJob: () => void) {
  const store = useStore()
  const { busy, run } = useBusy()
  const { confirming, buy, hasBegun } = usePurchase()
  const sku = ref<Partial<ProductSku>>()
  const myStoreId = ref<string | number>()

  async function askSku() {
    if (sku.value) return
    const answer = await productsSkus({ productId: job.value!.productId })
    if (answer.code !== 200) throw answer
    sku.value = answer.data?.[0] ?? {}
  }
  async function askStore() {
    if (myStoreId.value !== undefined || !getToken()) return
    const answer = await storeInfo()
    if (answer.code === 500) throw answer
    myStoreId.value = (answer.code === 200 && answer.data?.id) || '' // a user without a shop may be answered with a refusal
  }
  // asked early, so that the button is pale where a tap would be refused
  watch(job, record => {
    if (!record) return
    askSku().catch(() => {})
    askStore().catch(() => {})
  })
  watch(
    () => store.userInfo.userId,
    () => {
      myStoreId.value = undefined
      if (job.value) askStore().catch(() => {})
    },
  )

  const isMine = computed(() => !!myStoreId.value && sameId(myStoreId.value, job.value?.storeId))
  const request = () => ({ client: orderClient(), skuId: sku.value!.skuId! })
  const place = () => `position ${sku.value!.skuId}`
  /** The user's own unpaid order holds one of the places, which does not count as taken. */
  const isFull = computed(() => !!sku.value && !Number(sku.value.stockNum) && !hasBegun(place()))

  /** Leads to the result; it waits here if the purchase ended while another page lay above this one. */
  let onwards: (() => void) | undefined
  async function order() {
    const isHere = stillHere()
    const body = request()
    const price = job.value?.discountPrice
    const purchase = await buy(body, price, () => productAddSmOrder(body), place())
    if (purchase?.outcome === 'stopped') reloadJob()
    if (!purchase || purchase.outcome === 'stopped' || purchase.outcome === 'unconfirmed') return
    if (purchase.outcome === 'refused') throw purchase.answer

    const name = job.value!.productName
    const { orderId, orderNo: oderNum } = purchase.order
    const paid = purchase.outcome === 'paid'
    const amount = paid ? await amountOf(orderId) : undefined
    const leave = () => {
      const reason = paid ? undefined : '由于您的微信余额不足或其他原因支付失败'
      orderResult.put({ price: formatYuan(amount ?? price), name, orderId, oderNum, reason })
      const url = pageUrl('/pages_invoice/preview/result', { flag: paid })
      if (paid) uni.redirectTo({ url })
      else uni.navigateTo({ url })
    }
    if (isHere()) leave()
    else onwards = leave
  }

  const pay = () =>
    run(async () => {
      if (!store.isLogin) return void showLoginModalSync().catch(() => {})
      const isHere = stillHere()
      await Promise.all([askSku(), askStore()])
      if (!isHere()) return
      if (isMine.value) return toast('不可购买自己店铺的商品')
      if (isFull.value) return toast('该职位已满员')
      $addRecordFunction({ actionName: '点击支付推荐费按钮', actionKey: 'Job-007', targetId: storedUser().userId })
      await order()
    })

  /** The user has been on another page. Only then can a wish to pay again, which the result page stores, belong to this visit. */
  let hidden = false
  onHide(() => {
    hidden = true
  })
  onShow(() => {
    const again = retry.take() && hidden
    const leave = onwards
    onwards = undefined
    if (leave) leave()
    else if (again && sku.value) run(order)
  })
  return { busy, isMine, isFull, confirming, pay }
}
