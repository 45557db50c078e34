import { type PreparedPayment, orderPayment, payOrderQuery } from '@/api/basics'
import { type OrderDetail, OrderStatus, myOrderDetail } from '@/api/orders/order'
import { globalData } from '@/env'
import { hasWechat, requestPayment } from '@/platform/wechat'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { reportChange } from '@/utils/calls/subjects'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { sumYuan, formatWithYuanSign } from '@/utils/text/money'
import { sleep } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'
import { createPendingActionStore } from '@/utils/state/actionStore'
import { readStorage } from '@/platform/phoneStorage'

/**
 * How a payment has ended. The user has read a message in each case.
 * - paid: the backend has confirmed it.
 * - unconfirmed: WeChat has taken the money, but the backend hasn't confirmed it yet.
 * - stopped: WeChat was never asked for the money.
 */
export type PaymentOutcome = 'paid' | 'unconfirmed' | 'cancelled' | 'failed' | 'stopped'

/** An amount in yuan. */
export type Amount = string | number
interface PayData {
  appId: string
  partnerId: string
  prepayId: string
  package: string
  nonceStr: string
  timeStamp: string
  sign: string
}

const CONFIRMING_MESSAGE = '支付结果确认中，请在订单中查看'

/**
 * A payment that was sent to WeChat and hasn't been confirmed yet. `taken`: whether WeChat has taken the money. It is undefined when WeChat
 * hasn't answered, for example because the phone has closed the app meanwhile.
 */
interface OpenPayment {
  payOrderId: Id
  sentAt: number
  taken?: boolean
}
/** The payments that the backend hasn't confirmed yet, each under the id of its order. */
const openPayments = createPendingActionStore<OpenPayment>('openPayments')

/**
 * How long the app checks whether a payment has succeeded, in ms. Without this limit, the user would wait for minutes if the connection was
 * lost while WeChat was open.
 */
const LONGEST_CHECK = 10000
const inBackgroundWithLimit = { ...inBackground, timeout: LONGEST_CHECK }

/**
 * Asks the backend whether a payment has succeeded, up to `times` times, once a second. The backend may get WeChat's message about the
 * payment late.
 */
async function isConfirmed(orderId: Id, payOrderId: Id, times = 1) {
  const deadline = Date.now() + LONGEST_CHECK
  for (let attempt = 0; attempt < times && Date.now() < deadline; attempt++) {
    if (attempt) await sleep(1000)
    const answer = await payOrderQuery({ payOrderId }, inBackgroundWithLimit).catch(ignoreFailure)
    if (answer?.code !== 200) continue
    openPayments.forget(orderId)
    // the order may have been for any of these
    reportChange('purchases', 'points', 'aiUses', 'consultCards', 'money', 'shop', 'cards', 'partnership')
    return true
  }
  return false
}

/** Loads an order in the background. Returns undefined when the platform doesn't answer. */
async function loadOrder(orderId: Id) {
  const answer = await myOrderDetail({ orderId }, inBackgroundWithLimit).catch(ignoreFailure)
  return answer?.code === 200 ? answer.data : undefined
}

/** Whether the order was cancelled while it was being paid. Then WeChat returns the money, and the app stops waiting for the payment. */
function isRefunded(orderId: Id, order?: OrderDetail) {
  if (order?.orderStatus !== OrderStatus.cancelled) return false
  openPayments.forget(orderId)
  reportChange('purchases')
  toast('订单已取消，款项将原路退回', { duration: 3000 })
  return true
}

/**
 * Asks the user whether he has paid, because neither WeChat nor the backend knows it: WeChat's message to the backend may be late. After
 * "yes", he is asked again at his next try, in case he has tapped the wrong answer.
 */
async function askWhetherPaid(orderId: Id, payment: OpenPayment) {
  const message = '暂未查询到付款结果，您在微信中已经付款了吗？'
  const isPaid = await confirm({ title: '付款结果', message, confirmTxt: '已付款', cancelTxt: '未付款' })
  if (!isPaid) openPayments.put(orderId, { ...payment, taken: false })
  return isPaid
}

/** Finds out how a payment has ended. Returns undefined when the order can be paid again. Asks the backend up to `times` times. */
async function findOutcome(orderId: Id, payment: OpenPayment, times = 1): Promise<'paid' | 'unconfirmed' | undefined> {
  if (await isConfirmed(orderId, payment.payOrderId, times)) {
    toast('支付成功')
    return 'paid'
  }
  const isTaken = payment.taken ?? (await askWhetherPaid(orderId, payment))
  if (isTaken && !isRefunded(orderId, await loadOrder(orderId))) return unconfirmed(orderId)
}

/**
 * Checks whether an earlier payment of this order has succeeded. Returns undefined when the order can be paid: there was no payment, or it
 * has failed.
 */
export async function checkEarlierPayment(orderId: Id) {
  const payment = openPayments.find(orderId)
  return payment && findOutcome(orderId, payment)
}

/** Returns the payment of an order for which WeChat may have taken money that the backend hasn't confirmed. */
export function findUnconfirmedPayment(orderId: Id) {
  const payment = openPayments.find(orderId)
  return payment?.taken === false ? undefined : payment
}

/** Asks for the result of a payment until it is known, for ten minutes at most. Returns whether the order is paid. */
async function awaitResult(orderId: Id) {
  const deadline = Date.now() + 600000
  for (let wait = 2000; Date.now() < deadline; wait = Math.min(wait * 1.5, 30000)) {
    await sleep(wait)
    // If the user had tapped 已付款 by mistake, he may have begun another payment on another page since, and may have paid or cancelled it.
    const payment = findUnconfirmedPayment(orderId)
    if (payment && (await isConfirmed(orderId, payment.payOrderId))) return true
    const order = await loadOrder(orderId)
    if (payment && isRefunded(orderId, order)) return false
    const isPaid = !!order && order.orderStatus >= OrderStatus.awaitsDelivery
    if (isPaid || (order && !payment)) return isPaid
  }
  return false
}
const awaitedResults = new Map<string, Promise<boolean>>()

/** Waits until an "unconfirmed" payment is confirmed, for ten minutes at most. Returns whether the order is paid. */
export function waitForPaymentConfirmation(orderId: Id) {
  const key = `${orderId}/${openPayments.find(orderId)?.payOrderId}`
  const result = awaitedResults.get(key) ?? awaitResult(orderId).finally(() => awaitedResults.delete(key))
  awaitedResults.set(key, result)
  return result
}
function unconfirmed(orderId: Id) {
  toast(CONFIRMING_MESSAGE)
  waitForPaymentConfirmation(orderId)
  return 'unconfirmed' as const
}

/** Requests the data that WeChat needs for the payment. Rejects with the reason when the order can't be paid. */
async function loadPayment(orderId: Id, wayCode: string): Promise<PreparedPayment> {
  if (!(await hasWechat())) throw new Error('该支付需要微信支持才能购买')
  const order = JSON.stringify({
    applicationTpye: globalData.publicType,
    openId: readStorage('openid') || '',
    orderId,
    wayCode,
  })
  const answer = await orderPayment(order)
  return answer.code === 200 && answer.data ? answer.data : Promise.reject(answer)
}

async function askWechat(orderId: Id, { payData, payOrderId }: PreparedPayment): Promise<PaymentOutcome> {
  const data = parseJson<Partial<PayData>>(payData, {})
  const payment = { payOrderId, sentAt: Date.now() }
  openPayments.put(orderId, payment)
  try {
    await requestPayment({
      appid: data.appId ?? '',
      partnerid: data.partnerId ?? '',
      prepayid: data.prepayId ?? '',
      package: data.package ?? '',
      noncestr: data.nonceStr ?? '',
      timestamp: data.timeStamp ?? '',
      sign: data.sign ?? '',
    })
  } catch (error) {
    const { message } = error as Error
    if (!message.startsWith('requestPayment')) {
      openPayments.forget(orderId)
      tellUser(error)
      return 'stopped'
    }
    if (message.endsWith('no answer')) return (await findOutcome(orderId, payment, 3)) ?? 'cancelled'
    // phones report a cancelled payment in different words, but WeChat's code for it is always -2
    const cancelled = /cancel|取消|:\s*-2\b/i.test(message)
    if (cancelled) openPayments.forget(orderId)
    else openPayments.put(orderId, { ...payment, taken: false })
    // the toast appears a moment later, because a toast of the page would replace it
    setTimeout(() => toast(cancelled ? '取消支付' : '支付失败'))
    return cancelled ? 'cancelled' : 'failed'
  }
  openPayments.put(orderId, { ...payment, taken: true })
  toast('支付成功')
  return (await isConfirmed(orderId, payOrderId, 3)) ? 'paid' : unconfirmed(orderId)
}

/** Returns what an order costs; undefined when the platform doesn't answer. */
export async function loadOrderAmount(orderId: Id): Promise<Amount | undefined> {
  return (await loadOrder(orderId))?.payPrice
}

/**
 * Asks the user to confirm the amount, if the order costs more than the page has shown: its price may have risen. Returns whether he
 * agrees.
 */
async function acceptsAmount(due: Amount | undefined, shown: Amount | undefined) {
  if (due != null && shown != null && sumYuan([due]) <= sumYuan([shown])) return true
  const price = due == null ? '暂时无法确认订单金额' : `订单金额为${formatWithYuanSign(due)}`
  const priceOnPage = shown == null ? '' : `，页面显示为${formatWithYuanSign(shown)}`
  return confirm({
    title: '确认金额',
    message: `${price}${priceOnPage}，是否继续支付？`,
    confirmTxt: '继续支付',
    cancelTxt: '暂不支付',
  })
}

interface Terms {
  /** The price that the page has shown; undefined if it has shown none. */
  shown: Amount | undefined
  /** The current price of the order, if the caller has just loaded it. Otherwise `payForOrder` loads it. */
  due?: Amount
  /** Called when the order costs another amount than `shown`. */
  onOtherAmount?: () => void
  wayCode?: 'WX_APP' | 'WX_LITE'
  isHere?: () => boolean
  /** Whether the order was created just now. A user who doesn't pay such an order reads where he can find it. */
  isNew?: boolean
}

/**
 * Pays an order with WeChat. If an earlier payment of the order isn't confirmed yet, this returns its result and takes no second payment. A
 * user who has left the page isn't asked to pay. A price above `shown` must be confirmed first.
 */
export async function payForOrder(
  orderId: Id,
  { shown, due, onOtherAmount, wayCode = 'WX_APP', isHere = rememberCurrentPage(), isNew }: Terms,
): Promise<PaymentOutcome> {
  const earlierOutcome = await checkEarlierPayment(orderId)
  if (earlierOutcome) return earlierOutcome
  const amount = due ?? (isHere() ? await loadOrderAmount(orderId) : undefined)
  if (amount != null && sumYuan([amount]) !== sumYuan([shown])) onOtherAmount?.()
  if (isHere() && (await acceptsAmount(amount, shown))) {
    const data = isHere()
      ? await withLoadingCover(() => loadPayment(orderId, wayCode), '支付中').catch(tellUser)
      : undefined
    if (isHere()) return data ? askWechat(orderId, data) : 'stopped'
  }
  if (isNew) toast('订单已提交，请在订单中付款')
  return 'stopped'
}
