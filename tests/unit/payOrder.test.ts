import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { checkEarlierPayment, payForOrder, waitForPaymentConfirmation } from '@/services/payment/payOrder'
import { phone } from './uni'

const wechat = vi.hoisted(() => ({ installed: true, failure: '', staysOpen: false }))
vi.mock('@/platform/wechat', () => ({
  hasWechat: async () => wechat.installed,
  requestPayment: async () => {
    if (wechat.failure) throw new Error(wechat.failure)
    if (wechat.staysOpen) await new Promise(() => {})
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  Object.assign(wechat, { installed: true, failure: '', staysOpen: false })
})

/** An order that costs 88 yuan. */
const detail = { code: 200, data: { payPrice: 88 } }
const payData = { payData: '{"prepayId":"p"}', payOrderId: 7 }
const refused = { code: 4001, message: '订单已关闭' }
const confirming = '支付结果确认中，请在订单中查看'
const never = Array(60).fill(refused)

/** Pays an order. The returned list gets the outcome and, if that is "unconfirmed", whether the payment is confirmed later. */
function payment() {
  const reported: unknown[] = []
  void payForOrder(1, { shown: 88 }).then(async outcome => {
    reported.push(outcome)
    if (outcome === 'unconfirmed') reported.push(await waitForPaymentConfirmation(1))
  })
  return reported
}
test.each<[string, { installed?: boolean; failure?: string }, object, object[], unknown[], string[]]>([
  ['paid', {}, {}, [{ code: 200 }], ['paid'], ['支付成功']],
  ['paid and confirmed within seconds', {}, {}, [refused, refused, { code: 200 }], ['paid'], ['支付成功']],
  [
    'paid and confirmed late',
    {},
    {},
    [...never.slice(55), { code: 200 }],
    ['unconfirmed', true],
    ['支付成功', confirming],
  ],
  ['paid and never confirmed', {}, {}, never, ['unconfirmed', false], ['支付成功', confirming]],
  ['cancelled', { failure: 'requestPayment:fail cancel' }, {}, [], ['cancelled'], ['取消支付']],
  [
    'left without a decision',
    { failure: 'requestPayment:fail [payment微信:-2]未知错误' },
    {},
    [],
    ['cancelled'],
    ['取消支付'],
  ],
  ['failed', { failure: 'requestPayment:fail [payment微信:-1]' }, {}, [], ['failed'], ['支付失败']],
  ['refused by the platform before WeChat opens', {}, refused, [], ['stopped'], ['订单已关闭']],
  ['made on a phone without WeChat', { installed: false }, {}, [], ['stopped'], ['该支付需要微信支持才能购买']],
  ['made in a browser', { failure: '请在手机App中完成支付' }, {}, [], ['stopped'], ['请在手机App中完成支付']],
])(
  'a payment that is %s ends with the right outcome and message',
  async (_, phoneSays, payAnswer, results, outcomes, toasts) => {
    Object.assign(wechat, phoneSays)
    const answers = [...results]
    phone.answer = ({ url }) => ({
      data: url.endsWith('/pay')
        ? { code: 200, data: payData, ...payAnswer }
        : url.endsWith('/myOrderDetail')
          ? detail
          : answers.shift(),
    })
    const reported = payment()
    await vi.advanceTimersByTimeAsync(700000)
    expect(reported).toEqual(outcomes)
    expect(phone.toasts).toEqual(toasts)
    expect(phone.covers).toBe(0)
  },
)

test('while a payment is not confirmed, the same order cannot be paid again', async () => {
  let result: object = refused
  const countPayments = () => phone.sent.filter(({ url }) => url.endsWith('/pay')).length
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData } : url.endsWith('/myOrderDetail') ? detail : result,
  })
  const first = payForOrder(1, { shown: 88 })
  await vi.advanceTimersByTimeAsync(3000)
  expect(await first).toBe('unconfirmed')
  expect(await payForOrder(1, { shown: 88 })).toBe('unconfirmed')
  result = { code: 200 }
  expect(await payForOrder(1, { shown: 88 })).toBe('paid')
  expect(countPayments()).toBe(1)
})

test('when neither WeChat nor the platform answers, but the user says that he has paid, the order cannot be paid again', async () => {
  wechat.failure = 'requestPayment:fail no answer'
  phone.agrees = true
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData } : url.endsWith('/myOrderDetail') ? detail : refused,
  })
  const first = payForOrder(1, { shown: 88 })
  await vi.advanceTimersByTimeAsync(3000)
  expect(await first).toBe('unconfirmed')
  expect(await payForOrder(1, { shown: 88 })).toBe('unconfirmed')
  expect(phone.sent.filter(({ url }) => url.endsWith('/pay'))).toHaveLength(1)
})

test.each([true, false])(
  'when the phone has closed the app while WeChat was open, the user is asked whether he has paid; he says %s',
  async hasPaid => {
    const question = '暂未查询到付款结果，您在微信中已经付款了吗？'
    phone.answer = ({ url }) => ({
      data: url.endsWith('/pay') ? { code: 200, data: payData } : url.endsWith('/myOrderDetail') ? detail : refused,
    })
    wechat.staysOpen = true
    payment()
    await vi.advanceTimersByTimeAsync(3000)
    wechat.staysOpen = false
    phone.agrees = hasPaid
    // He may have tapped the wrong answer, so he is asked again.
    for (const _ of [1, 2]) {
      const second = payForOrder(1, { shown: 88 })
      await vi.advanceTimersByTimeAsync(5000)
      expect(await second).toBe('unconfirmed')
      if (!hasPaid) break
    }
    expect(phone.modals).toEqual(Array(hasPaid ? 2 : 1).fill(question))
    expect(phone.sent.filter(({ url }) => url.endsWith('/pay'))).toHaveLength(hasPaid ? 1 : 2)
    await vi.advanceTimersByTimeAsync(700000)
  },
)

test.each([
  { now: 'pays', paid: 8, orderStatus: 200 },
  { now: 'cancels the payment', failure: 'requestPayment:fail cancel', orderStatus: 100 },
])(
  'when a user has tapped 已付款 by mistake and then $now on another page, the first page stops waiting',
  async ({ paid, failure = '', orderStatus }) => {
    let payOrderId = 7
    let isSettled = false
    phone.answer = ({ url, data }) => {
      if (url.endsWith('/pay')) return { data: { code: 200, data: { payData: '{}', payOrderId } } }
      if (url.endsWith('/myOrderDetail'))
        return { data: { code: 200, data: { payPrice: 88, orderStatus: isSettled ? orderStatus : 100 } } }
      return { data: (data as typeof payData).payOrderId === paid ? { code: 200 } : refused }
    }
    wechat.failure = 'requestPayment:fail no answer'
    phone.agrees = true
    const reported = payment()
    await vi.advanceTimersByTimeAsync(20000)
    expect(reported).toEqual(['unconfirmed'])

    Object.assign(wechat, { failure })
    phone.agrees = false
    payOrderId = 8
    isSettled = true
    expect(await payForOrder(1, { shown: 88 })).toBe(paid ? 'paid' : 'cancelled')
    await vi.advanceTimersByTimeAsync(30000)
    expect(reported).toEqual(['unconfirmed', !!paid])
  },
)

test('a connection without answers does not keep the user waiting for the result of his payment', async () => {
  phone.answer = sent => {
    const { url, timeout } = sent as typeof sent & { timeout: number }
    if (url.endsWith('payOrderQuery'))
      return new Promise(answer => setTimeout(answer, timeout, { errMsg: 'request:fail timeout' }))
    return { data: url.endsWith('/pay') ? { code: 200, data: payData } : detail }
  }
  const reported = payment()
  await vi.advanceTimersByTimeAsync(15000)
  expect(reported).toEqual(['unconfirmed'])
  await vi.advanceTimersByTimeAsync(700000)
})

test('when the order is cancelled in the meantime, the app stops waiting for its payment', async () => {
  let orderStatus = 100
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData } : { code: 200, data: { payPrice: 88, orderStatus } },
    ...(url.endsWith('payOrderQuery') && { data: refused }),
  })
  const reported = payment()
  await vi.advanceTimersByTimeAsync(3000)
  orderStatus = 110
  await vi.advanceTimersByTimeAsync(4000)
  expect(reported).toEqual(['unconfirmed', false])
  expect(phone.toasts.at(-1)).toBe('订单已取消，款项将原路退回')
  expect(await checkEarlierPayment(1)).toBeUndefined()
  const isPaid = waitForPaymentConfirmation(1) // another page only asks now
  await vi.advanceTimersByTimeAsync(3000)
  expect(await isPaid).toBe(false)
})

test.each<[string, { shown?: string | number; answer?: object; question?: string }]>([
  ['as much as the page shows', { shown: '88.00' }],
  ['less than the page shows', { shown: 90 }],
  [
    '0.01 yuan more than the page shows',
    { shown: 87.99, question: '订单金额为￥88.00，页面显示为￥87.99，是否继续支付？' },
  ],
  ['an amount that no page has shown', { question: '订单金额为￥88.00，是否继续支付？' }],
  [
    'an amount that the platform does not return',
    { shown: 88, answer: { code: 4001 }, question: '暂时无法确认订单金额，页面显示为￥88.00，是否继续支付？' },
  ],
])(
  'before the user pays an order, he is asked about a price that he does not know yet: it costs %s',
  async (_, { shown, answer = detail, question }) => {
    phone.answer = ({ url }) => ({ data: url.endsWith('/myOrderDetail') ? answer : { code: 200, data: payData } })
    expect(await payForOrder(1, { shown })).toBe(question ? 'stopped' : 'paid') // in these tests, the user declines every question
    expect(phone.modals).toEqual(question ? [question] : [])
    expect(phone.sent.some(({ url }) => url.endsWith('/pay'))).toBe(!question)
  },
)
