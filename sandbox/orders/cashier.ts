// paying, for every kind of order
import { getOpenId, orderPayment, payOrderQuery } from '@/api/basics'
import { answer, openAnswer, posted, Refusal } from '../answers'
import { world } from '../world'

const none = () => ({ paid: new Set<string>(), codes: new Set<string>() })
const cash = world(none)
type Listener = (orderId: string, isRefused: boolean) => void
const listeners: Listener[] = []
/** Runs once somebody has paid for an order; what is refused goes back to him. */
export const onPaid = (run: Listener) => listeners.push(run)

/** Why an order cannot be paid; each subject knows its own orders. */
export const unpayable: ((orderId: string) => string | undefined)[] = []
const reasonFor = (orderId: string) => unpayable.map(check => check(orderId)).find(Boolean)

const WECHAT = { appId: 'wx', partnerId: 'sandbox', package: 'Sign=WXPay', nonceStr: '0', timeStamp: '0', sign: '0' }
answer(orderPayment, (order, { origin }) => {
  const { orderId, wayCode } = order as unknown as { orderId: string; wayCode: string }
  const reason = reasonFor(String(orderId))
  if (reason) return new Refusal(4008, reason)
  if (wayCode === 'WX_NATIVE') {
    cash.codes.add(String(orderId))
    return { payData: `${origin}/files/yx/qrcode.png`, payOrderId: String(orderId) }
  }
  return { payData: JSON.stringify({ ...WECHAT, prepayId: String(orderId) }), payOrderId: String(orderId) }
})
answer(getOpenId, (_, { user }) => `wx-${user.userId}`)
answer(payOrderQuery, ({ payOrderId }) => (cash.paid.has(String(payOrderId)) ? null : new Refusal(4002, '订单未支付')))
/** The cashier of the browser's payment stand-in. */
export const cashier = posted<{ prepayid: string }>('/sandbox/cashier')
function take(orderId: string) {
  cash.codes.delete(orderId)
  const isRefused = !!reasonFor(orderId)
  if (!isRefused) cash.paid.add(orderId)
  listeners.forEach(run => run(orderId, isRefused))
}
openAnswer(cashier, ({ prepayid }) => {
  take(prepayid)
})
/** Somebody scans the codes that are shown. */
export const scanCodes = () => cash.codes.forEach(take)
