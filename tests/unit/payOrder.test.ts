import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { checkEarlierPayment, payForOrder, awaitPayment } from '@/services/payment/payOrder'
import { phone } from './uni'

const wechat = vi.hoisted(() => ({ there: true, says: '' }))
vi.mock('@/platform/native', () => ({
  hasWechat: async () => wechat.there,
  requestPayment: async () => {
    if (wechat.says) throw new Error(wechat.says)
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  Object.assign(wechat, { there: true, says: '' })
})

/** Orders cost 88 yuan. */
const detail = { code: 200, data: { payPrice: 88 } }
const payData = { payData: '{"prepayId":"p"}', payOrderId: 7 }
const refused = { code: 4001, message: '订单已关闭' }
const confirming = '支付结果确认中，请在订单中查看'
const never = Array(60).fill(refused)

/** How it ends, and after an unconfirmed end whether it is confirmed later. */
function payment() {
  const heard: unknown[] = []
  void payForOrder(1, { shown: 88 }).then(async outcome => {
    heard.push(outcome)
    if (outcome === 'unconfirmed') heard.push(await awaitPayment(1))
  })
  return heard
}
test.each<[string, { there?: boolean; says?: string }, object, object[], unknown[], string[]]>([
  ['paid', {}, {}, [{ code: 200 }], ['paid'], ['支付成功']],
  ['paid, confirmed within seconds', {}, {}, [refused, refused, { code: 200 }], ['paid'], ['支付成功']],
  [
    'paid, confirmed late',
    {},
    {},
    [...never.slice(55), { code: 200 }],
    ['unconfirmed', true],
    ['支付成功', confirming],
  ],
  ['paid, never confirmed', {}, {}, never, ['unconfirmed', false], ['支付成功', confirming]],
  ['cancelled', { says: 'requestPayment:fail cancel' }, {}, [], ['cancelled'], ['取消支付']],
  ['left', { says: 'requestPayment:fail [payment微信:-2]未知错误' }, {}, [], ['cancelled'], ['取消支付']],
  ['failed', { says: 'requestPayment:fail [payment微信:-1]' }, {}, [], ['failed'], ['支付失败']],
  ['pay data refused', {}, refused, [], ['stopped'], ['订单已关闭']],
  ['without WeChat', { there: false }, {}, [], ['stopped'], ['该支付需要微信支持才能购买']],
  ['in a browser', { says: '请在手机App中完成支付' }, {}, [], ['stopped'], ['请在手机App中完成支付']],
])('%s', async (_, phoneSays, payAnswer, results, outcomes, toasts) => {
  Object.assign(wechat, phoneSays)
  const answers = [...results]
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay')
      ? { code: 200, data: payData, ...payAnswer }
      : url.endsWith('/myOrderDetail')
        ? detail
        : answers.shift(),
  })
  const heard = payment()
  await vi.advanceTimersByTimeAsync(700000)
  expect(heard).toEqual(outcomes)
  expect(phone.toasts).toEqual(toasts)
  expect(phone.covers).toBe(0)
})

test('while a payment is not confirmed, the order takes no second one', async () => {
  let result: object = refused
  const asked = () => phone.sent.filter(({ url }) => url.endsWith('/pay')).length
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData } : url.endsWith('/myOrderDetail') ? detail : result,
  })
  const first = payForOrder(1, { shown: 88 })
  await vi.advanceTimersByTimeAsync(3000)
  expect(await first).toBe('unconfirmed')
  expect(await payForOrder(1, { shown: 88 })).toBe('unconfirmed')
  result = { code: 200 }
  expect(await payForOrder(1, { shown: 88 })).toBe('paid')
  expect(asked()).toBe(1)
})

test('nobody waits for the payment of an order that was cancelled meanwhile', async () => {
  let orderStatus = 100
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData } : { code: 200, data: { payPrice: 88, orderStatus } },
    ...(url.endsWith('payOrderQuery') && { data: refused }),
  })
  const heard = payment()
  await vi.advanceTimersByTimeAsync(3000)
  orderStatus = 110
  await vi.advanceTimersByTimeAsync(4000)
  expect(heard).toEqual(['unconfirmed', false])
  expect(phone.toasts.at(-1)).toBe('订单已取消，款项将原路退回')
  expect(await checkEarlierPayment(1)).toBeUndefined()
})

test.each<[string, { shown?: string | number; answer?: object; question?: string }]>([
  ['as shown', { shown: '88.00' }],
  ['less than shown', { shown: 90 }],
  ['a fen more than shown', { shown: 87.99, question: '订单金额为￥88.00，页面显示为￥87.99，是否继续支付？' }],
  ['what no page has shown', { question: '订单金额为￥88.00，是否继续支付？' }],
  [
    'what the platform does not tell',
    { shown: 88, answer: { code: 4001 }, question: '暂时无法确认订单金额，页面显示为￥88.00，是否继续支付？' },
  ],
])('an order that costs %s', async (_, { shown, answer = detail, question }) => {
  phone.answer = ({ url }) => ({ data: url.endsWith('/myOrderDetail') ? answer : { code: 200, data: payData } })
  expect(await payForOrder(1, { shown })).toBe(question ? 'stopped' : 'paid') // the phone of the tests says no
  expect(phone.modals).toEqual(question ? [question] : [])
  expect(phone.sent.some(({ url }) => url.endsWith('/pay'))).toBe(!question)
})
