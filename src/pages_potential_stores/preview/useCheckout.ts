import { computed, reactive, ref, watch } from 'vue'
import { behaviorFun1 } from '@/api/common'
import { myOrderListForPage } from '@/api/order'
import {
  getSmOrderDiscount,
  myAddressInfo,
  myAddressInfoPageList,
  myDefaultAddress,
  orderClient,
  productAddSmOrder,
  type SmOrderQuote,
  type SmOrderRequest,
} from '@/api/store'
import type { ShipAddress } from '@/api/address'
import { contactProblem, waysOf, type DeliveryWay } from '@/components/DeliveryContact/deliveryWays'
import { handover } from '@/utils/handover'
import { pageUrl, stillHere } from '@/utils/page'
import { useBusy } from '@/utils/useBusy'
import { formatYuan, parseJson, reasonOf } from '@/utils/text'
import { usePurchase } from '@/services/usePurchase'
import { delay } from 'es-toolkit'
import { quiet } from '@/utils/request'
import { orderResult, retry } from './orderResult'
import { redPacketList, takeRedPacket } from '@/services/redPackets'
import { skuChoice, type SkuChoice } from '@/components/buyPopBox/skuChoice'

/** The address that the buyer tapped in the address book. */
const pickedAddress = handover<ShipAddress>('receiving_address')
const toast = (title: string) => {
  if (title) uni.showToast({ title, icon: 'none' })
}

/** `checkCode` tells whether an order may go out with the invite code as it is. */
export function useCheckout(checkCode: () => Promise<boolean> | undefined) {
  const choice = skuChoice.read()
  retry.drop() // left by another product's checkout
  const ways = waysOf(choice?.wayType)
  const form = reactive({
    quantity: choice?.number ?? 1,
    remark: '',
    code: '',
    accepted: false,
    redPacketId: 0 as string | number,
  })
  const contacts = reactive({
    email: '',
    phone: '',
    offline: '',
    ...parseJson<{ email?: string; phone?: string; offline?: string }>(uni.getStorageSync('contact'), {}),
  })
  const address = reactive({ id: '' as string | number, text: '', picked: false })
  /** `focus`: the field that the cursor goes to. */
  const tip = reactive({ text: '', way: 0 as DeliveryWay | 0, focus: 0 as DeliveryWay | 0 })
  const { busy, run } = useBusy()
  const { confirming, buy } = usePurchase(2)

  // --- the quote: the newest request wins ---
  const quote = ref<SmOrderQuote>()
  const quoting = ref(false)
  /** The quote is for what would be ordered now. */
  const priced = ref(false)
  let turn = 0
  let pending: Promise<void> = Promise.resolve()

  function ask(wait = 500) {
    const mine = ++turn
    quoting.value = true
    priced.value = false
    pending = (async () => {
      if (wait) await delay(wait)
      if (mine !== turn) return
      const { quantity, redPacketId, code, accepted } = form
      const answer = await getSmOrderDiscount(
        { quantity, skuId: choice!.skuId, redPacketId, ...(accepted && { customInviteCode: code.trim() }) },
        quiet,
      ).catch(reason => reason)
      if (mine !== turn) return
      quoting.value = false
      if (answer.code === 9002) return offShelf()
      if (answer.code !== 200 || !answer.data) return toast(reasonOf(answer))
      quote.value = answer.data
      priced.value = true
      if (!answer.data.redPacketValid) form.redPacketId = ''
    })()
  }
  // at once, so that an order that is on its way out waits for the new price
  watch(
    () => form.quantity,
    () => ask(),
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
  /** Nothing is ordered whose price the platform has not told. */
  async function isPriced() {
    if (!quoting.value && !priced.value) ask(0)
    await settled()
    return priced.value
  }
  async function settled() {
    let seen
    while (seen !== pending) await (seen = pending)
  }
  const offShelf = () =>
    uni.showModal({
      content: '该商品已下架，是否去购买商家其他商品？',
      success({ confirm }) {
        skuChoice.drop()
        uni.reLaunch({
          url: confirm
            ? pageUrl('/pages_card/myCard/cardDetail/index', { userId: choice!.executorId, tab: 'shopList' })
            : pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
        })
      },
    })

  // --- contacts ---
  function setAddress(record?: Partial<ShipAddress>, picked = false) {
    address.id = record?.id ?? ''
    address.text =
      record?.detailedAddress ||
      [
        record?.addressProvince,
        record?.addressCity,
        record?.addressCounty,
        record?.addressStreet,
        record?.addressDetail,
      ].join('')
    address.picked = picked
    if (address.id && tip.way === 2) showTip(0)
  }
  async function loadDefaultAddress() {
    const first = await myDefaultAddress()
    if (first.code !== 200) return toast(reasonOf(first))
    if (first.data?.detailedAddress) return setAddress(first.data)
    const { code, data } = await myAddressInfoPageList({ page: 1, limit: 10 })
    if (code === 200) setAddress(data?.data?.[0])
  }
  /** A picked address stays, unless it has been deleted in the address book meanwhile. */
  async function refreshAddress() {
    if (!ways.includes(2)) return
    if (address.picked) {
      const { code, data } = await myAddressInfo({ id: address.id }, quiet)
      if (code !== 200) return
      if (data) return setAddress({ ...data, detailedAddress: '' }, true)
    }
    await loadDefaultAddress()
  }

  const contactOf = (way: DeliveryWay) =>
    ({ 1: contacts.email, 2: address.id, 3: contacts.offline, 4: contacts.phone })[way]
  function showTip(way: DeliveryWay | 0) {
    tip.way = way
    tip.text = way ? contactProblem(way, contactOf(way)) : ''
  }
  /** The field has been left. */
  function judge(way: DeliveryWay) {
    tip.focus = 0
    if (contactProblem(way, contactOf(way))) showTip(way)
    else if (tip.way === way) showTip(0)
  }

  // --- the order ---
  const request = (): SmOrderRequest => ({
    client: orderClient(),
    deliveryMethod: (choice!.wayType || '0').split(','),
    quantity: form.quantity,
    skuId: choice!.skuId,
    redPacketId: form.redPacketId,
    remark: form.remark,
    userProductShareType: choice!.userProductShareType,
    ...(form.accepted && { customInviteCode: form.code.trim() }),
    ...(ways.includes(2) && { myAddressId: address.id }),
    ...(ways.includes(1) && { email: contacts.email.trim() }),
    ...(ways.includes(4) && { phone: contacts.phone.trim() }),
    ...(ways.includes(3) && { buyerDeliveryMethodContact: contacts.offline.trim() }),
    ...(choice!.subsidiaryId && { userProductShareId: choice!.subsidiaryId }),
  })

  /** An order can have been made although its answer was lost: then it is the buyer's newest unpaid one. */
  async function create(body: SmOrderRequest, lostAt?: number) {
    if (lostAt) {
      const { data } = await myOrderListForPage({ keyword: '', page: 1, limit: 5, queryStatus: 1 }, quiet)
      const made = data?.data?.find(({ createTime, orderDetails }) => {
        const item = orderDetails?.[0]
        const madeAt = Date.parse(`${createTime?.replace(' ', 'T')}+08:00`)
        return (
          madeAt >= lostAt - 60000 && String(item?.skuId) === String(body.skuId) && item?.quantity === body.quantity
        )
      })
      if (made) return { code: 200, data: { orderId: made.orderId, orderNo: made.orderNo }, message: '' }
    }
    return productAddSmOrder(body, quiet)
  }

  /** The way on, when the purchase ended while another page lay above. */
  let onwards: (() => void) | undefined
  async function order({ targetId, subsidiaryId, userId, executorId, name }: SkuChoice) {
    const isHere = stillHere()
    if (!((await checkCode()) ?? true) || !(await isPriced())) return
    behaviorFun1({ actionName: '服务详情确认购买', actionKey: 'ServiceDetail-008', targetId, subsidiaryId })
    uni.setStorageSync('contact', JSON.stringify(contacts))
    const body = request()
    const price = quote.value?.orderPrice
    const purchase = await buy({ ...body, price }, lostAt => create(body, lostAt))
    if (!purchase || purchase.outcome === 'stopped' || purchase.outcome === 'unconfirmed') return

    const summary = { targetId, subsidiaryId, userId, executorId }
    const leave = () => {
      if (purchase.outcome === 'paid') {
        const { orderId, orderNo: oderNum } = purchase.order
        orderResult.put({ ...summary, price: formatYuan(price), name, number: body.quantity, orderId, oderNum })
        return uni.redirectTo({ url: pageUrl('/pages_potential_stores/preview/result', { flag: true }) })
      }
      const reason =
        purchase.outcome === 'refused' ? reasonOf(purchase.answer) : '由于您的微信余额不足或其他原因支付失败'
      orderResult.put({ ...summary, reason })
      uni.navigateTo({ url: pageUrl('/pages_potential_stores/preview/result', { flag: false }) })
    }
    if (isHere()) leave()
    else onwards = leave
  }

  async function submit() {
    if (!choice) return
    const wrong = ways.find(way => contactProblem(way, contactOf(way)))
    showTip(wrong ?? 0)
    if (wrong) tip.focus = wrong
    else await run(() => order(choice))
  }

  /** At each show: what another page answered. */
  function shown() {
    const leave = onwards
    onwards = undefined
    if (leave) return leave()
    if (confirming.value) return submit() // asks how the payment ended
    const redPacketId = takeRedPacket()
    if (redPacketId !== undefined) {
      form.redPacketId = redPacketId
      ask(0)
    }
    if (retry.take()) return submit()
    const picked = pickedAddress.take()
    if (picked) return setAddress({ ...picked, detailedAddress: '' }, true)
    return refreshAddress().catch(() => {})
  }

  function pickRedPacket() {
    redPacketList.put(quote.value?.redPacketList ?? [])
    uni.navigateTo({
      url: pageUrl('/pages_potential_stores/preview/components/selectRedPacket', { redPacketId: form.redPacketId }),
    })
  }
  const pickAddress = () =>
    uni.navigateTo({ url: pageUrl('/pages_potential_stores/deliveryAddress/deliveryAddress', { getAddress: true }) })

  if (choice) ask(0)
  return {
    choice,
    ways,
    form,
    contacts,
    address,
    tip,
    busy,
    confirming,
    quote,
    priced,
    judge,
    submit,
    shown,
    pickRedPacket,
    pickAddress,
    redPacketRow: computed(() => !quote.value?.redPacketValid && !!quote.value?.redPacketList?.length),
  }
}
