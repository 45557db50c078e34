import { type PaymentData, orderPayment, payOrderQuery } from '@/api/basics'
import { OrderStatus, myOrderDetail } from '@/api/orders/order'
import { globalData } from '@/env'
import { hasWechat, requestPayment } from '@/platform/native'
import { useStore } from '@/store'
import { delay } from 'es-toolkit'
import { silent } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { stillHere } from '@/utils/pages/page'
import { parseJson, sumYuan, yuan } from '@/utils/text/text'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'
import { unsettled } from '@/utils/state/unsettled'

/**
 * paid: the backend confirmed it. unconfirmed: WeChat took the money, the backend has not said so yet.
 * stopped: it never came to WeChat. The user has been told in each case.
 */
export type PaymentOutcome = 'paid' | 'unconfirmed' | 'cancelled' | 'failed' | 'stopped'

/** In yuan. */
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

const CONFIRMING = '支付结果确认中，请在订单中查看'

/** A payment that WeChat was asked for and whose end is not known. `taken`: WeChat says that it has the money. */
interface OpenPayment {
  payOrderId: Id
  sentAt: number
  taken?: true
}
/** By the ids of their orders. */
const openPayments = unsettled<OpenPayment>('openPayments')

/** Asks for the result of a payment, once a second: the notification of WeChat may reach the backend late. */
async function isConfirmed(orderId: Id, payOrderId: Id, times = 1) {
  for (let turn = 0; turn < times; turn++) {
    if (turn) await delay(1000)
    const answer = await payOrderQuery({ payOrderId }, silent).catch(() => undefined)
    if (answer?.code !== 200) continue
    openPayments.put(orderId)
    return true
  }
  return false
}

/** The order was cancelled while it was being paid: what WeChat has taken goes back, and nobody waits for it. */
async function isGivenBack(orderId: Id) {
  const answer = await myOrderDetail({ orderId }, silent).catch(() => undefined)
  if (answer?.data?.orderStatus !== OrderStatus.cancelled) return false
  openPayments.put(orderId)
  toast('订单已取消，款项将原路退回', { duration: 3000 })
  return true
}

/** How an earlier payment of the order ended; nothing when there was none, or when it can be paid again. */
export async function earlierPayment(orderId: Id): Promise<'paid' | 'unconfirmed' | undefined> {
  const payment = openPayments.find(orderId)
  if (!payment) return
  if (await isConfirmed(orderId, payment.payOrderId)) {
    toast('支付成功')
    return 'paid'
  }
  if (payment.taken && !(await isGivenBack(orderId))) return unconfirmed(orderId)
}

/** Asks again and again, for ten minutes at most. */
async function follow(orderId: Id, { payOrderId }: OpenPayment) {
  const end = Date.now() + 600000
  for (let wait = 2000; Date.now() < end; wait = Math.min(wait * 1.5, 30000)) {
    await delay(wait)
    const isPaid = await isConfirmed(orderId, payOrderId)
    if (!isPaid && !(await isGivenBack(orderId))) continue
    useStore().setUpdateText('commentUpdata') // lists and details of orders load again
    return isPaid
  }
  return false
}
/** Whether WeChat may have money for this order that nobody has confirmed. */
export const isPaying = (orderId: Id) => !!openPayments.find(orderId)
const followed = new Map<string, Promise<boolean>>()

/** Ends when the backend confirms a payment that was "unconfirmed", or after minutes without that; tells which. */
export function paymentConfirmed(orderId: Id) {
  const payment = openPayments.find(orderId)
  if (!payment) return Promise.resolve(true) // it has been confirmed meanwhile
  const key = String(orderId)
  const running = followed.get(key) ?? follow(orderId, payment).finally(() => followed.delete(key))
  followed.set(key, running)
  return running
}
function unconfirmed(orderId: Id) {
  toast(CONFIRMING)
  paymentConfirmed(orderId)
  return 'unconfirmed' as const
}

/** What WeChat needs to know; rejects with the reason why there is no way to pay. */
async function prepare(orderId: Id, wayCode: string): Promise<PaymentData> {
  if (!(await hasWechat())) throw new Error('该支付需要微信支持才能购买')
  const order = JSON.stringify({
    applicationTpye: globalData.publicType,
    openId: uni.getStorageSync('openid') || '',
    orderId,
    wayCode,
  })
  const answer = await orderPayment(order)
  return answer.code === 200 && answer.data ? answer.data : Promise.reject(answer)
}

async function askWechat(orderId: Id, { payData, payOrderId }: PaymentData): Promise<PaymentOutcome> {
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
      openPayments.put(orderId)
      toast(message)
      return 'stopped'
    }
    // phones word it differently; WeChat's own number for it is -2
    const cancelled = /cancel|取消|:\s*-2\b/i.test(message)
    if (cancelled) openPayments.put(orderId)
    setTimeout(() => toast(cancelled ? '取消支付' : '支付失败')) // a moment later, as the caller's own toast would cover it
    return cancelled ? 'cancelled' : 'failed'
  }
  openPayments.put(orderId, { ...payment, taken: true })
  toast('支付成功')
  return (await isConfirmed(orderId, payOrderId, 3)) ? 'paid' : unconfirmed(orderId)
}

/** What an order costs; nothing when the platform does not say. */
export async function amountOf(orderId: Id): Promise<Amount | undefined> {
  const answer = await myOrderDetail({ orderId }, silent).catch(() => undefined)
  return answer?.code === 200 ? answer.data?.payPrice : undefined
}

/** An order can cost more than its page said: the price may have risen since. */
async function agrees(due: Amount | undefined, shown: Amount | undefined) {
  if (due != null && shown != null && sumYuan([due]) <= sumYuan([shown])) return true
  const price = due == null ? '暂时无法确认订单金额' : `订单金额为${yuan(due)}`
  const before = shown == null ? '' : `，页面显示为${yuan(shown)}`
  return confirm({
    title: '确认金额',
    message: `${price}${before}，是否继续支付？`,
    confirmTxt: '继续支付',
    cancelTxt: '暂不支付',
  })
}

interface Terms {
  /** What the user's screen said it costs; nothing where it did not say. */
  shown: Amount | undefined
  /** What it costs, where the caller has just read that. */
  due?: Amount
  wayCode?: 'WX_APP' | 'WX_LITE'
  isHere?: () => boolean
  /** The purchase has just made the order: who doesn't pay it now is told where it is. */
  isNew?: boolean
}

/**
 * Pays an order with WeChat. Where an earlier payment of the order is not confirmed yet, it asks for that one's result
 * and takes no second payment. Who has left the page is not asked to pay, and nobody pays more than he has seen unasked.
 */
export async function pay(
  orderId: Id,
  { shown, due, wayCode = 'WX_APP', isHere = stillHere(), isNew }: Terms,
): Promise<PaymentOutcome> {
  const earlier = await earlierPayment(orderId)
  if (earlier) return earlier
  if (isHere() && (await agrees(due ?? (await amountOf(orderId)), shown))) {
    const data = isHere() ? await covered(() => prepare(orderId, wayCode), '支付中').catch(tell) : undefined
    if (isHere()) return data ? askWechat(orderId, data) : 'stopped'
  }
  if (isNew) {
    toast('订单已提交，请在订单中付款')
    useStore().setUpdateText('commentUpdata') // the lists of orders have one more
  }
  return 'stopped'
}
