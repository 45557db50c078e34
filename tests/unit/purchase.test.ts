import { ref } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useMinutes } from '@/areas/consult/services/useMinutes'
import { usePurchase } from '@/services/payment/usePurchase'
import { phone } from './uni'

const wechat = vi.hoisted(() => ({ says: '' }))
vi.mock('@/platform/native', () => ({
  hasWechat: async () => true,
  requestPayment: async () => {
    if (wechat.says) throw new Error(wechat.says)
  },
}))
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
})

const FAILED = 'requestPayment:fail [payment微信:-1]'
test.each<[string, { says?: string; confirmed?: boolean; thing?: string; orders: number; toast: string }]>([
  ['confirmed late', { confirmed: true, orders: 1, toast: '支付成功' }],
  ['never confirmed', { orders: 1, toast: '支付结果确认中，请在订单中查看' }],
  ['told as failed, but paid', { says: FAILED, confirmed: true, orders: 1, toast: '支付成功' }],
  ['failed', { says: FAILED, orders: 2, toast: '支付失败' }],
  ['cancelled', { says: 'requestPayment:fail cancel', orders: 2, toast: '取消支付' }],
  ['for something else', { confirmed: true, thing: 'points', orders: 2, toast: '支付成功' }],
])('another package after a payment that was %s', async (_, { says = '', confirmed, thing, orders, toast }) => {
  wechat.says = says
  let result = { code: 4001, message: '' }
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay')
      ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
      : url.endsWith('/myOrderDetail')
        ? { code: 200, data: { payPrice: 25 } }
        : result,
  })
  let made = 0
  const create = async () => ({ code: 200, data: ++made, message: '' })
  usePurchase().buy({ skuId: 1 }, 25, create, 'membership')
  await vi.advanceTimersByTimeAsync(3000)

  if (confirmed) result = { code: 200, message: '' }
  usePurchase().buy({ skuId: 2 }, 25, create, thing ?? 'membership') // the page was left and opened again
  await vi.advanceTimersByTimeAsync(700000)
  expect(made).toBe(orders)
  expect(phone.toasts.at(-1)).toBe(toast)
})

test.each([
  { paid: 'and it is confirmed since', code: 200, again: true },
  { paid: 'and it is not confirmed yet', code: 4001, again: true },
  { paid: 'elsewhere, after he had cancelled', says: 'requestPayment:fail cancel', orderStatus: 200, again: false },
])('who has paid $paid is asked before he buys the same again', async ({ code, says = '', orderStatus, again }) => {
  wechat.says = says
  const order: object = { payPrice: 25 }
  const result = { code: 4001, message: '' }
  phone.answer = ({ url }) => ({
    data: url.endsWith('/pay')
      ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
      : url.endsWith('/myOrderDetail')
        ? { code: 200, data: order }
        : result,
  })
  let made = 0
  const create = async () => ({ code: 200, data: ++made, message: '' })
  const buy = () => usePurchase().buy({ skuId: 1 }, 25, create, 'minutes')
  void buy()
  await vi.advanceTimersByTimeAsync(3000)
  Object.assign(order, { orderStatus })
  Object.assign(result, { code })
  phone.agrees = again
  void buy()
  await vi.advanceTimersByTimeAsync(3000)
  expect(phone.modals).toEqual(['上次的购买已支付成功，是否再次购买？'])
  expect(made).toBe(again ? 2 : 1)
})

test('whoever leaves while the order is made is not asked to pay', async () => {
  let pages = [{}]
  vi.stubGlobal('getCurrentPages', () => pages)
  const create = async () => {
    pages = [{}]
    return { code: 200, data: 5, message: '' }
  }
  await expect(usePurchase().buy({ skuId: 1 }, 25, create, 'membership')).resolves.toMatchObject({ outcome: 'stopped' })
  expect(phone.sent).toEqual([])
  expect(phone.toasts).toEqual(['订单已提交，请在订单中付款'])
})

test('minutes of a professional, in another quantity while the payment for the first ones is not confirmed', async () => {
  wechat.says = ''
  phone.answer = ({ url }) => ({
    data: url.endsWith('/addSmOrder')
      ? { code: 200, data: { orderId: 5 } }
      : url.endsWith('/pay')
        ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
        : url.endsWith('/myOrderDetail')
          ? { code: 200, data: { payPrice: 5 } }
          : { code: 4001, message: '' },
  })
  for (const quantity of [1, 2]) {
    const { numberValue, purchase } = useMinutes(
      () => [{ skuId: 1, price: 5, stockNum: 9, properties: [] }],
      () => {},
      () => {},
    )
    numberValue.value = quantity
    purchase()
    await vi.advanceTimersByTimeAsync(3000)
  }
  expect(phone.sent.filter(({ url }) => url.endsWith('/addSmOrder'))).toHaveLength(1)
})

/** A platform where minutes cost `due`, and each order gets the next id. */
function sellMinutes(due: number) {
  wechat.says = ''
  let orderId = 0
  phone.answer = ({ url }) => ({
    data: url.endsWith('/addSmOrder')
      ? { code: 200, data: { orderId: ++orderId } }
      : url.endsWith('/pay')
        ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
        : url.endsWith('/myOrderDetail')
          ? { code: 200, data: { payPrice: due, orderStatus: 100 } }
          : { code: 200 },
  })
}
const sent = (path: string) => phone.sent.filter(({ url }) => url.endsWith(path)).map(({ data }) => data)

test('who declines a price that has risen sees the new one, and pays the same order for it', async () => {
  sellMinutes(8)
  const units = ref([{ skuId: 1, price: 5, stockNum: 9, properties: [] }])
  const paid = vi.fn()
  const { amount, purchase } = useMinutes(
    () => units.value,
    paid,
    () => (units.value = [{ ...units.value[0]!, price: 8 }]),
  )
  await purchase()
  expect(phone.modals).toEqual(['订单金额为￥8.00，页面显示为￥5.00，是否继续支付？'])
  expect(amount.value).toBe(8)
  await purchase()
  expect(paid).toHaveBeenCalled()
  expect(phone.modals).toHaveLength(1)
  expect(sent('/addSmOrder')).toHaveLength(1)
})

test('an order that arrives after the same thing was ordered again and paid is not offered for payment', async () => {
  sellMinutes(25)
  let arrive = () => {}
  const slow = new Promise<{ code: number; data: number; message: string }>(resolve => {
    arrive = () => resolve({ code: 200, data: 1, message: '' })
  })
  const first = usePurchase().buy({ skuId: 1 }, 25, () => slow, 'membership')
  await vi.advanceTimersByTimeAsync(1000)
  const second = usePurchase().buy({ skuId: 1 }, 25, async () => ({ code: 200, data: 2, message: '' }), 'membership')
  await vi.advanceTimersByTimeAsync(3000)
  await expect(second).resolves.toMatchObject({ outcome: 'paid' })
  arrive()
  await expect(first).resolves.toMatchObject({ outcome: 'stopped' })
  expect(phone.toasts).toEqual(['支付成功'])
  expect(sent('/pay')).toHaveLength(1)
})
