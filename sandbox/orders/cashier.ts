// Payments for orders of all kinds.
import { getOpenId, orderPayment, payOrderQuery } from '@/api/basics'
import { answer, answerPublicly, declarePostEndpoint, Refusal } from '../answers'
import { createSandboxData } from '../sandboxData'

/** `paid` contains the ids of the paid orders, `codes` the ids of the orders whose payment code (a QR code) is on the screen. */
const noPayments = () => ({ paid: new Set<string>(), codes: new Set<string>() })
const payments = createSandboxData(noPayments)
type Listener = (orderId: string, isRefused: boolean) => void
const listeners: Listener[] = []
/** Calls `run` after each payment. `isRefused` is true if the order could not be paid any more, so that the buyer gets his money back. */
export const onPaymentReceived = (run: Listener) => listeners.push(run)

/**
 * Functions that check an order before its payment. Each returns the reason why the order can't be paid, if there is one. Every file that
 * creates orders adds a check for them here.
 */
export const paymentChecks: ((orderId: string) => string | undefined)[] = []
const reasonFor = (orderId: string) => paymentChecks.map(check => check(orderId)).find(Boolean)

const WECHAT = { appId: 'wx', partnerId: 'sandbox', package: 'Sign=WXPay', nonceStr: '0', timeStamp: '0', sign: '0' }
answer(orderPayment, (order, { origin }) => {
  const { orderId, wayCode } = order as unknown as { orderId: string; wayCode: string }
  const reason = reasonFor(String(orderId))
  if (reason) return new Refusal(4008, reason)
  if (wayCode === 'WX_NATIVE') {
    payments.codes.add(String(orderId))
    return { payData: `${origin}/files/yx/qrcode.png`, payOrderId: String(orderId) }
  }
  return { payData: JSON.stringify({ ...WECHAT, prepayId: String(orderId) }), payOrderId: String(orderId) }
})
answer(getOpenId, (_, { user }) => `wx-${user.userId}`)
answer(payOrderQuery, ({ payOrderId }) =>
  payments.paid.has(String(payOrderId)) ? null : new Refusal(4002, '订单未支付'),
)
/** Confirms a payment in a browser, where no payment app can be opened. The app sends this request when the user confirms the payment. */
export const paymentConfirmationEndpoint = declarePostEndpoint<{ prepayid: string }>('/sandbox/cashier')
function receivePayment(orderId: string) {
  payments.codes.delete(orderId)
  const isRefused = !!reasonFor(orderId)
  if (!isRefused) payments.paid.add(orderId)
  listeners.forEach(run => run(orderId, isRefused))
}
answerPublicly(paymentConfirmationEndpoint, ({ prepayid }) => {
  receivePayment(prepayid)
})
/** Pays all orders whose payment code is on the screen, as if the user had scanned the codes with another phone. */
export const scanPaymentCodes = () => payments.codes.forEach(receivePayment)
