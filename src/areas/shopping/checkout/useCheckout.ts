import { lastContactDetails, usableRedPackets, paymentRetry, skuChoice } from '@/store/handovers'
import { computed, reactive, watch } from 'vue'
import { behaviorFun1 } from '@/api/basics'
import { getClientSystem } from '@/api/shopping/platformOrder'
import { type SmOrderRequest, productAddSmOrder } from '@/api/shopping/shopping'
import { productsSkus } from '@/api/shop/product'
import type { SkuChoice } from '@/components/shopping/skuChoice'
import { openOrderResult, type OrderResultInfo } from '@/components/money/orderResult'
import { DeliveryWay, parseDeliveryWays } from '@/components/shopping/deliveryWays'
import { loadOrderAmount } from '@/services/payment/payOrder'
import { takePickedRedPacketId } from '@/services/payment/redPackets'
import { usePurchase } from '@/services/payment/usePurchase'
import { useResultPage } from '@/services/pages/useResultPage'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { inBackground } from '@/utils/calls/request'
import { sameId } from '@/utils/text/id'
import { formatYuan } from '@/utils/text/money'
import { getFailureReason } from '@/utils/text/refusals'
import { wasFieldJustCorrected, rememberFieldCorrection } from '@/utils/state/fieldCorrection'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useOrderPrice } from './useOrderPrice'
import { useDeliveryDetails } from './useDeliveryDetails'

/**
 * The order form for one product. `checkCode` returns whether the order can be sent with the invite code in the form. `correctQuantity`
 * corrects the quantity that the buyer is typing.
 */
export function useCheckout(checkCode: () => Promise<boolean> | undefined, correctQuantity: () => void) {
  const stored = skuChoice.read()
  const choice = stored && reactive(stored)
  paymentRetry.drop() // deletes an earlier tap on "pay again": otherwise, `useResultPage` below would send the new order at once
  const ways = parseDeliveryWays(choice?.wayType)
  const form = reactive({
    quantity: choice?.number ?? 1,
    remark: '',
    code: '',
    accepted: false,
    redPacketId: 0 as string | number,
  })
  const { contacts, address, shownAddress, tip, checkContact, isComplete, refreshAddress, pickAddress } =
    useDeliveryDetails(ways)
  const { busy, run } = useBusy()
  const { confirming, buy, hasBegun, findPriceToPay } = usePurchase({ reloadPrices })
  const purchaseKey = `product ${choice?.targetId}`

  const request = (): SmOrderRequest => ({
    client: getClientSystem(),
    deliveryMethod: (choice!.wayType || '0').split(','),
    quantity: form.quantity,
    skuId: choice!.skuId,
    redPacketId: form.redPacketId,
    remark: form.remark,
    userProductShareType: choice!.userProductShareType ?? '',
    ...(form.accepted && { customInviteCode: form.code.trim() }),
    ...(ways.includes(DeliveryWay.address) && { myAddressId: address.id }),
    ...(ways.includes(DeliveryWay.email) && { email: contacts.email.trim() }),
    ...(ways.includes(DeliveryWay.phone) && { phone: contacts.phone.trim() }),
    ...(ways.includes(DeliveryWay.contact) && { buyerDeliveryMethodContact: contacts.offline.trim() }),
    ...(choice!.subsidiaryId && { userProductShareId: choice!.subsidiaryId }),
  })

  /**
   * `buy` compares these fields with an unpaid order of the same product. They include the address itself, because the buyer can change an
   * address without changing its id.
   */
  const orderContent = (body = request()) => ({ ...body, ...(body.myAddressId && { receiver: shownAddress() }) })
  const { quote, isPriceCurrent, requestPrice, waitForPrice } = useOrderPrice(choice, form, quoting =>
    findPriceToPay(purchaseKey, orderContent(), quoting),
  )

  // an unpaid order is only recognised when the address has loaded
  watch(shownAddress, () => hasBegun(purchaseKey) && requestPrice())

  async function reloadPrices() {
    requestPrice()
    const { targetId, skuId } = choice!
    const skus = await productsSkus({ productId: targetId }, inBackground).catch(ignoreFailure)
    const sku = skus?.data?.find(sku => sameId(sku.skuId, skuId))
    if (sku) choice!.price = Number(sku.price)
  }

  async function order({ targetId, subsidiaryId, userId, executorId, name }: SkuChoice, shownPrice?: number) {
    const isHere = rememberCurrentPage()
    if (!((await checkCode()) ?? true) || !(await waitForPrice()) || !isHere()) return
    const price = quote.value?.orderPrice
    if (Number(shownPrice) !== Number(price)) {
      rememberFieldCorrection()
      return toast('金额有变化，请核对后再提交')
    }
    behaviorFun1({ actionName: '服务详情确认购买', actionKey: 'ServiceDetail-008', targetId, subsidiaryId })
    lastContactDetails.put(contacts)
    const openResult = prepareResult()
    const summary = { targetId, subsidiaryId, userId, executorId }
    const showResult = (isPaid: boolean, details: OrderResultInfo = {}) =>
      openResult(() => openOrderResult('/pages_potential_stores/preview/result', isPaid, { ...summary, ...details }))
    const body = request()
    async function create() {
      const answer = await productAddSmOrder(body)
      if (answer.code === 200) return answer
      await showResult(false, { reason: getFailureReason(answer) })
    }
    const purchase = await buy(orderContent(body), price, create, purchaseKey)
    if (!purchase || purchase.outcome === 'stopped' || purchase.outcome === 'unconfirmed') return
    if (purchase.outcome !== 'paid') return showResult(false)
    const { orderId, orderNo: oderNum } = purchase.order
    const amount = formatYuan((await loadOrderAmount(orderId)) ?? price)
    await showResult(true, { price: amount, name, number: body.quantity, orderId, oderNum })
  }

  async function submit() {
    correctQuantity()
    if (wasFieldJustCorrected()) return
    const shownPrice = quote.value?.orderPrice // the price that the buyer sees when he taps, and to which he agrees
    if (choice) await run(async () => void ((await isComplete()) && (await order(choice, shownPrice))))
  }

  /** Takes over what the buyer has chosen on another page, such as a red packet. */
  const prepareResult = useResultPage(() => {
    if (confirming.value) return
    const redPacketId = takePickedRedPacketId()
    if (redPacketId !== undefined) {
      form.redPacketId = redPacketId
      requestPrice()
    }
    return paymentRetry.take() ? submit() : refreshAddress()
  })

  function pickRedPacket() {
    usableRedPackets.put(quote.value?.redPacketList ?? [])
    uni.navigateTo({
      url: pageUrl('/pages_potential_stores/preview/components/selectRedPacket', { redPacketId: form.redPacketId }),
    })
  }
  return reactive({
    choice,
    ways,
    form,
    contacts,
    address,
    tip,
    busy,
    confirming,
    quote,
    isPriceCurrent,
    checkContact,
    submit,
    pickRedPacket,
    pickAddress,
    redPacketRow: computed(() => !quote.value?.redPacketValid && !!quote.value?.redPacketList?.length),
  })
}
