import { beforeEach, expect, test, vi } from 'vitest'
import { PayOrder } from '@/services/payOrder'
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
  Object.assign(wechat, { there: true, says: '' })
})

const payData = { payData: '{"prepayId":"p"}', payOrderId: 7 }
const refused = { code: 4001, message: '订单已关闭' }

test.each<[string, { there?: boolean; says?: string }, object, object[], object[], string[]]>([
  ['paid', {}, {}, [{ code: 200 }], [{ code: 200 }], ['支付成功']],
  ['paid, confirmed late', {}, {}, [refused, refused, { code: 200 }], [{ code: 200 }], ['支付成功']],
  [
    'paid, never confirmed',
    {},
    {},
    [refused, refused, refused],
    [{ code: 400, message: '支付结果确认中，请在订单中查看' }],
    ['支付成功'],
  ],
  ['cancelled', { says: 'requestPayment:fail cancel' }, {}, [], [{ code: 400 }], ['取消支付']],
  ['failed', { says: 'requestPayment:fail' }, {}, [], [{ code: 400 }], ['支付失败']],
  ['pay data refused', {}, refused, [], [], ['订单已关闭']],
  ['without WeChat', { there: false }, {}, [], [], ['该支付需要微信支持才能购买']],
])('%s', async (_, phoneSays, payAnswer, results, callbacks, toasts) => {
  Object.assign(wechat, phoneSays)
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay') ? { code: 200, data: payData, ...payAnswer } : results.shift(),
  })
  const heard: object[] = []
  new PayOrder({ orderId: 1, flag: 2 }, result => heard.push(result))
  await vi.advanceTimersByTimeAsync(3000)
  expect(heard).toEqual(callbacks)
  expect(phone.toasts).toEqual(toasts)
  expect(phone.covers).toBe(0)
})
