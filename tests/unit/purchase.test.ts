import { ref } from 'vue'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useMinutesPurchase } from '@/areas/consult/services/useMinutes'
import { usePurchase } from '@/services/payment/usePurchase'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'

const wechat = vi.hoisted(() => ({ failure: '' }))
vi.mock('@/platform/wechat', () => ({
  hasWechat: async () => true,
  requestPayment: async () => {
    if (wechat.failure) throw new Error(wechat.failure)
  },
}))
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
})

const FAILED = 'requestPayment:fail [payment微信:-1]'
test.each<[string, { failure?: string; confirmed?: boolean; thing?: string; orders: number; toast: string }]>([
  ['confirmed late', { confirmed: true, orders: 1, toast: '支付成功' }],
  ['never confirmed', { orders: 1, toast: '支付结果确认中，请在订单中查看' }],
  ['reported as failed, although it was paid', { failure: FAILED, confirmed: true, orders: 1, toast: '支付成功' }],
  ['failed', { failure: FAILED, orders: 2, toast: '支付失败' }],
  ['cancelled', { failure: 'requestPayment:fail cancel', orders: 2, toast: '取消支付' }],
  ['for another product', { confirmed: true, thing: 'points', orders: 2, toast: '支付成功' }],
])(
  'a second purchase after a payment that was %s creates a new order only if the first one cannot be used',
  async (_, { failure = '', confirmed, thing, orders, toast }) => {
    wechat.failure = failure
    let result = { code: 4001, message: '' }
    phone.answer = ({ url }) => ({
      data: url.endsWith('/pay')
        ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
        : url.endsWith('/myOrderDetail')
          ? { code: 200, data: { payPrice: 25 } }
          : result,
    })
    let orderCount = 0
    const create = async () => ({ code: 200, data: ++orderCount, message: '' })
    usePurchase().buy({ thing: 'membership', body: { skuId: 1 }, price: 25, create })
    await vi.advanceTimersByTimeAsync(3000)

    if (confirmed) result = { code: 200, message: '' }
    usePurchase().buy({ thing: thing ?? 'membership', body: { skuId: 2 }, price: 25, create }) // the user has left the page and opened it again
    await vi.advanceTimersByTimeAsync(700000)
    expect(orderCount).toBe(orders)
    expect(phone.toasts.at(-1)).toBe(toast)
  },
)

test.each([
  { paid: 'and whose payment has been confirmed since', code: 200, orderStatus: 200, again: true },
  { paid: 'and whose payment is not confirmed yet', code: 4001, again: true, state: '正在确认付款结果' },
  {
    paid: 'elsewhere, after he had cancelled here',
    failure: 'requestPayment:fail cancel',
    orderStatus: 200,
    again: false,
  },
])(
  'a user who has paid $paid is asked before he buys the same again',
  async ({ code, failure = '', orderStatus, again, state = '已支付成功' }) => {
    wechat.failure = failure
    const order: object = { payPrice: 25 }
    const result = { code: 4001, message: '' }
    phone.answer = ({ url }) => ({
      data: url.endsWith('/pay')
        ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
        : url.endsWith('/myOrderDetail')
          ? { code: 200, data: order }
          : result,
    })
    let orderCount = 0
    const create = async () => ({ code: 200, data: ++orderCount, message: '' })
    const buy = () => usePurchase().buy({ thing: 'minutes', body: { skuId: 1 }, price: 25, create })
    void buy()
    await vi.advanceTimersByTimeAsync(3000)
    vi.stubGlobal('getCurrentPages', () => [order]) // he leaves the page
    Object.assign(order, { orderStatus })
    Object.assign(result, { code })
    await vi.advanceTimersByTimeAsync(30000)
    phone.agrees = again
    void buy()
    await vi.advanceTimersByTimeAsync(3000)
    expect(phone.modals).toEqual([`上次的购买${state}，是否再次购买？`])
    expect(orderCount).toBe(again ? 2 : 1)
  },
)

test('a user who leaves the page while the order is created, or looked up the next time, is asked nothing', async () => {
  let pages = [{}]
  vi.stubGlobal('getCurrentPages', () => pages)
  const create = vi.fn(async () => {
    pages = [{}]
    return { code: 200, data: 5, message: '' }
  })
  await expect(
    usePurchase().buy({ thing: 'membership', body: { skuId: 1 }, price: 25, create }),
  ).resolves.toMatchObject({ outcome: 'stopped' })
  expect(phone.sent).toEqual([])
  expect(phone.toasts).toEqual(['订单已提交，请在订单中付款'])

  phone.answer = () => {
    queueMicrotask(() => (pages = [{}])) // he leaves the page after the request was sent
    return { data: { code: 200, data: { orderStatus: 200 } } }
  }
  await expect(
    usePurchase().buy({ thing: 'membership', body: { skuId: 1 }, price: 25, create }),
  ).resolves.toBeUndefined()
  expect(phone.modals).toEqual([])
  expect(create).toHaveBeenCalledTimes(1)
})

test('a user who closes the sheet while his order is created is not asked to pay', async () => {
  let isOpen = true
  const create = async () => {
    isOpen = false
    return { code: 200, data: 5, message: '' }
  }
  const { buy } = usePurchase({ isOpen: () => isOpen })
  await expect(buy({ thing: 'teamCards', body: {}, price: 25, create })).resolves.toMatchObject({ outcome: 'stopped' })
  expect(phone.sent).toEqual([])
  expect(phone.toasts).toEqual(['订单已提交，请在订单中付款'])
})

const refusal = { code: 5000, data: 0, message: '库存不足' }
test.each([
  { by: 'the platform', toasts: ['库存不足'], create: async () => refusal },
  { by: 'the platform because of its further data', toasts: ['库存不足'], accept: async () => refusal },
  { by: 'the platform, as the page tells him itself', toasts: [], create: async () => undefined },
])(
  'a user whose order is refused by $by reads the reason once and pays nothing',
  async ({ toasts, accept, create = async () => ({ code: 200, data: 5, message: '' }) }) => {
    await expect(
      usePurchase().buy({ thing: 'baby', body: { skuId: 1 }, price: 25, create, accept }),
    ).resolves.toBeUndefined()
    expect(phone.toasts).toEqual(toasts)
    expect(phone.sent).toEqual([])
  },
)

test('while a payment for minutes is not confirmed, another quantity creates no second order', async () => {
  wechat.failure = ''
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
    const { numberValue, purchase } = useMinutesPurchase(
      () => [{ skuId: 1, price: 5, stockNum: 9, properties: [] }],
      () => {},
    )
    numberValue.value = quantity
    purchase()
    await vi.advanceTimersByTimeAsync(3000)
  }
  expect(phone.sent.filter(({ url }) => url.endsWith('/addSmOrder'))).toHaveLength(1)
})

/** Simulates a platform that sells minutes for the price `due`. Each new order gets the next id. */
function sellMinutes(due: number) {
  wechat.failure = ''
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
const requestsTo = (path: string) => phone.sent.filter(({ url }) => url.endsWith(path)).map(({ data }) => data)

test('a user who declines a higher price then sees that price, and can pay the same order', async () => {
  sellMinutes(8)
  const units = ref([{ skuId: 1, price: 5, stockNum: 9, properties: [] }])
  const paid = vi.fn()
  const { amount, purchase } = useMinutesPurchase(
    () => units.value,
    () => (units.value = [{ ...units.value[0]!, price: 8 }]),
    paid,
  )
  await purchase()
  expect(phone.modals).toEqual(['订单金额为￥8.00，页面显示为￥5.00，是否继续支付？'])
  expect(amount.value).toBe(8)
  await purchase()
  expect(paid).toHaveBeenCalled()
  expect(phone.modals).toHaveLength(1)
  expect(requestsTo('/addSmOrder')).toHaveLength(1)
})

test.each([
  { after: 5000, paid: 1, orders: 1 },
  { after: 20000, paid: 2, orders: 2 },
])(
  'a user who orders the same again while the first order is being created pays once: the answer comes after $after ms',
  async ({ after, paid, orders }) => {
    sellMinutes(25)
    let orderCount = 0
    const buy = (delay: number) => {
      const create = async () => {
        const data = ++orderCount
        await sleep(delay)
        return { code: 200, data, message: '' }
      }
      return usePurchase().buy({ thing: 'membership', body: { skuId: 1 }, price: 25, create })
    }
    const first = buy(after)
    await vi.advanceTimersByTimeAsync(1000)
    const second = buy(0)
    await vi.advanceTimersByTimeAsync(30000)
    await expect(second).resolves.toMatchObject({ outcome: 'paid', order: { orderId: paid } })
    await expect(first).resolves.toMatchObject({ outcome: 'stopped' })
    expect(orderCount).toBe(orders)
    expect(phone.toasts).toEqual(['支付成功'])
    expect(requestsTo('/pay')).toHaveLength(1)
  },
)

test('a user who orders the same on two pages and leaves both reads that there is an order to pay', async () => {
  sellMinutes(25)
  let page = {}
  vi.stubGlobal('getCurrentPages', () => [page])
  const create = vi.fn(() => sleep(15000).then(() => ({ code: 200, data: 1, message: '' })))
  for (const _ of ['first page', 'second page']) {
    page = {}
    void usePurchase().buy({ thing: 'membership', body: { skuId: 1 }, price: 25, create })
    await vi.advanceTimersByTimeAsync(1000)
  }
  page = {}
  await vi.advanceTimersByTimeAsync(30000)
  expect(phone.toasts).toEqual(['订单已提交，请在订单中付款'])
  expect(create).toHaveBeenCalledTimes(1)
})

test.each([
  { now: 'orders the same again', quantity: 1, shown: 200, agrees: false, asked: 0, outcome: 'paid', orders: 1 },
  {
    now: 'orders more, and frees the red packet',
    quantity: 2,
    shown: 400,
    agrees: true,
    asked: 1,
    outcome: 'stopped',
    orders: 1,
  },
  {
    now: 'orders more, without red packet',
    quantity: 2,
    shown: 400,
    agrees: false,
    asked: 1,
    outcome: 'paid',
    orders: 2,
  },
])(
  'an unpaid order keeps its red packet: a user who $now does not pay the full price unasked',
  async ({ quantity, shown, agrees, asked, outcome, orders }) => {
    phone.agrees = agrees
    let orderId = 0
    phone.answer = ({ url }) => ({
      data: url.endsWith('/pay')
        ? { code: 200, data: { payData: '{}', payOrderId: 7 } }
        : url.endsWith('/myOrderDetail')
          ? { code: 200, data: { payPrice: orderId > 1 ? 400 : 182, orderStatus: 100, redPacketId: 5 } }
          : { code: 200 },
    })
    const create = async () => ({ code: 200, data: ++orderId, message: '' })
    const reloadPrices = vi.fn()
    const buy = (body: object, price: number) =>
      usePurchase({ reloadPrices }).buy({ thing: 'card', body, price, create })
    wechat.failure = 'requestPayment:fail cancel'
    await buy({ skuId: 1, quantity: 1, redPacketId: 5 }, 182)
    expect(reloadPrices).not.toHaveBeenCalled()

    wechat.failure = ''
    const purchase = buy({ skuId: 1, quantity, redPacketId: '' }, shown)
    await vi.advanceTimersByTimeAsync(3000)
    await expect(purchase).resolves.toMatchObject({ outcome })
    expect([phone.modals.length, orderId, requestsTo('/cancelOrderById').length]).toEqual([
      asked,
      orders,
      Number(agrees),
    ])
    expect(reloadPrices).toHaveBeenCalledTimes(Number(agrees))
  },
)

/** Simulates a platform where an unpaid order keeps its red packet 5, which reduces the price of 200 yuan by 18. */
function sellWithRedPacket() {
  const orders: { orderId: number; payPrice: number; orderStatus: number; redPacketId?: number }[] = []
  phone.answer = ({ url, data }) => {
    const { orderId } = data as { orderId?: number }
    const order = orders.find(order => order.orderId === orderId)
    if (url.endsWith('/cancelOrderById')) order!.orderStatus = 110
    if (url.endsWith('/pay')) return { data: { code: 200, data: { payData: '{}', payOrderId: 7 } } }
    if (url.endsWith('/myOrderDetail')) return { data: { code: 200, data: order } }
    const unpaid = orders.filter(({ orderStatus }) => orderStatus === 100)
    return { data: { code: 200, data: { data: unpaid, total: unpaid.length } } }
  }
  const purchase = usePurchase()
  return {
    orders,
    loadPrice: (skuId: number) =>
      purchase.findPriceToPay(
        'card',
        { skuId },
        Promise.resolve({ code: 200, data: { orderPrice: 200 }, message: '' }),
      ),
    async buy(skuId: number, redPacketId?: number, isAnswerLost = false) {
      const isFree = !orders.some(order => order.redPacketId === redPacketId && order.orderStatus !== 110)
      const payPrice = redPacketId && isFree ? 182 : 200
      async function create() {
        const order = {
          orderId: orders.length + 1,
          payPrice,
          orderStatus: 100,
          redPacketId: isFree ? redPacketId : undefined,
        }
        orders.unshift(order)
        if (isAnswerLost) throw new Error('网络错误')
        return { code: 200, data: order.orderId, message: '' }
      }
      const result = purchase.buy({
        thing: 'card',
        body: { skuId, redPacketId },
        price: redPacketId ? 182 : 200,
        create,
      })
      await vi.advanceTimersByTimeAsync(3000)
      return result
    },
  }
}

test('a user who has ordered something else in between comes back to his unpaid order with the red packet', async () => {
  const { orders, buy, loadPrice } = sellWithRedPacket()
  wechat.failure = 'requestPayment:fail cancel'
  phone.agrees = false // he keeps the first order
  await buy(1, 5)
  await buy(2)
  expect((await loadPrice(1)).data.orderPrice).toBe(182)
  wechat.failure = ''
  await expect(buy(1)).resolves.toMatchObject({ outcome: 'paid', order: { orderId: 1 } })
  expect(orders).toHaveLength(2)
})

test('when the answer to an order with a red packet was lost, the user can cancel that order and use the red packet again', async () => {
  wechat.failure = ''
  phone.agrees = true
  const { orders, buy } = sellWithRedPacket()
  await buy(1, 5, true)
  await expect(buy(1, 5)).resolves.toMatchObject({ outcome: 'stopped' })
  await expect(buy(1, 5)).resolves.toMatchObject({ outcome: 'paid' })
  expect(orders.map(({ payPrice, orderStatus }) => [payPrice, orderStatus])).toEqual([
    [182, 100],
    [182, 110],
  ])
})

test('when the answer to an order without a SKU was lost, the user is asked before he orders again', async () => {
  wechat.failure = ''
  phone.answer = () => ({ data: { code: 200, data: { payPrice: 500, payData: '{}', payOrderId: 7 } } })
  const create = vi.fn(async () => ({ code: 200, data: 5, message: '' }))
  create.mockRejectedValueOnce(new Error('网络错误'))
  const buy = async (agrees: boolean) => {
    phone.agrees = agrees
    const result = usePurchase().buy({ thing: 'margin', body: { payEnsureMoney: 500 }, price: 500, create })
    await vi.advanceTimersByTimeAsync(3000)
    return result
  }
  await buy(true)
  expect(phone.toasts).toEqual(['网络错误，订单可能已经提交，可在“我的订单”中查看'])
  await buy(false)
  expect(create).toHaveBeenCalledTimes(1)
  await expect(buy(true)).resolves.toMatchObject({ outcome: 'paid' })
  expect(create).toHaveBeenCalledTimes(2)
  expect(phone.modals).toHaveLength(2)
})
