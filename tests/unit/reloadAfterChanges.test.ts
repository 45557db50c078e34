import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { getFeedBackSuggestionById } from '@/api/account/feedback'
import { newYxLibrary } from '@/api/library/texts'
import { cancelOrderById, myOrderDetail } from '@/api/orders/order'
import { modifyStoreInfo } from '@/api/shop/shop'
import { creditsRecord, myCredit } from '@/api/studio/painting'
import { usePoints } from '@/api/writing/document'
import { usePagedList } from '@/components/pages/usePagedList'
import { useCredits } from '@/services/payment/useCredits'
import { useRecord } from '@/services/pages/useRecord'
import { loadMyShop } from '@/services/shops/myShop'
import { reloadLostParts, shownFailures } from '@/services/pages/reloadAfterChanges'
import { useProduct } from '@/services/shops/useProduct'
import { reportChange, reportNotice } from '@/utils/calls/subjects'
import { phone, type Answer } from './uni'

const countRequests = (path: string) => phone.sent.filter(({ url }) => url.includes(path)).length
beforeEach(() => {
  vi.useFakeTimers()
  phone.storage.set('token', 'buyer')
  phone.storage.set('userinfo', JSON.stringify({ userId: 1002 }))
  return () => vi.useRealTimers()
})

test.each<[string, Answer]>([
  ['after a payment with points', { data: { code: 200, data: null } }],
  ['when the answer to the payment was lost', { errMsg: 'fail' }],
  ['when the payment was refused', { data: { code: 4001, data: null } }],
])('%s, all places that show points load again by themselves', async (_, payment) => {
  phone.answer = ({ url }) =>
    url.includes('usePoints') ? payment : { data: { code: 200, data: { usableAccount: 7, data: [], total: 0 } } }
  const page = effectScope()
  const [account, records] = page.run(() => [
    useRecord(() => myCredit()),
    usePagedList({ load: (page, limit) => creditsRecord({ page, limit, type: 0, year: 2026, month: 1 }) }),
  ])!
  await Promise.all([account.reload(), records.reload(), useCredits().refresh()])
  phone.sent = []
  await usePoints({ key: 'AI_PPT' }).catch(() => {})
  await account.reload() // this record loads again by itself, so it isn't loaded twice
  await vi.advanceTimersByTimeAsync(1000)
  expect([countRequests('myCredit'), countRequests('creditsRecord')]).toEqual([2, 1])
  page.stop()
})

test('after a notice, data that others may change loads again, and stays when this fails', async () => {
  const isOnline = vi.fn(() => true)
  phone.answer = () => (isOnline() ? { data: { code: 200, data: { usableAccount: 7 } } } : { errMsg: 'fail' })
  const page = effectScope()
  const [order, account] = page.run(() => [
    useRecord(() => myOrderDetail({ orderId: 1 })),
    useRecord(() => myCredit()),
  ])!
  await Promise.all([order.reload(), account.reload()])
  phone.sent = []
  isOnline.mockReturnValue(false)
  reportNotice()
  await vi.advanceTimersByTimeAsync(1000)
  expect([countRequests('myOrderDetail'), countRequests('myCredit')]).toEqual([1, 0])
  expect(order.record.value).toBeTruthy()
  page.stop()
})

test('after a lost answer, the shown record stays when it cannot be loaded again', async () => {
  const isOnline = vi.fn(() => true)
  phone.answer = () => (isOnline() ? { data: { code: 200, data: { orderId: 1 } } } : { errMsg: 'fail' })
  const page = effectScope()
  const order = page.run(() => useRecord(() => myOrderDetail({ orderId: 1 })))!
  await order.reload()
  isOnline.mockReturnValue(false)
  phone.sent = []
  await cancelOrderById({ orderId: 1 }).catch(() => {})
  await vi.advanceTimersByTimeAsync(1000)
  expect(countRequests('myOrderDetail')).toBe(1)
  expect(order.record.value).toBeTruthy()
  page.stop()
})

test.each(['by itself', 'by the page'])(
  'after a change, outdated rows that cannot be loaded again %s disappear',
  async by => {
    const isOnline = vi.fn(() => true)
    phone.answer = () =>
      isOnline() ? { data: { code: 200, data: { data: [{ id: 1 }], total: 1 } } } : { errMsg: 'fail' }
    const page = effectScope()
    const list = page.run(() =>
      usePagedList({ load: (page, limit) => creditsRecord({ page, limit, type: 0, year: 2026, month: 1 }) }),
    )!
    await list.reload()
    isOnline.mockReturnValue(false)
    reportChange('points')
    await (by === 'by itself' ? vi.advanceTimersByTimeAsync(1000) : list.reload())
    expect([list.rows.value, list.state.value]).toEqual([[], 'failed'])
    page.stop()
  },
)

test('a list of several pages that could not be loaded again is loaded at the next opportunity', async () => {
  const isOnline = vi.fn(() => true)
  const rows = () => Array.from({ length: 10 }, () => ({}))
  phone.answer = () => (isOnline() ? { data: { code: 200, data: { data: rows(), total: 60 } } } : { errMsg: 'fail' })
  const page = effectScope()
  const list = page.run(() => usePagedList({ load: (page, limit) => creditsRecord({ page, limit } as never) }))!
  await list.reload()
  await list.more()
  isOnline.mockReturnValue(false)
  await usePoints({ key: 'AI_PPT' }).catch(() => {})
  await vi.advanceTimersByTimeAsync(1000)
  isOnline.mockReturnValue(true)
  phone.sent = []
  reportChange('cards') // the list doesn't show cards, but looks again whether it is outdated, as when the user comes back to its page
  await vi.advanceTimersByTimeAsync(1000)
  expect(countRequests('creditsRecord')).toBe(2)
  expect(list.rows.value).toHaveLength(20)
  page.stop()
})

test.each<[string, Answer]>([
  ['whose answer was lost', { errMsg: 'fail' }],
  ['that failed because of a fault of the platform', { data: { code: 500, data: null } }],
])('a tap on 重试 loads everything again %s, once, unless it has a button 重试 of its own', async (_, failure) => {
  let isOnline = false
  phone.answer = ({ url }) =>
    isOnline || url.includes('myOrderDetail') ? { data: { code: 200, data: { orderId: 1 } } } : failure
  const page = effectScope()
  const [order, report, library] = page.run(() => [
    useRecord(() => myOrderDetail({ orderId: 1 })),
    useRecord(() => getFeedBackSuggestionById({ id: 1 })),
    useRecord(() => newYxLibrary({ parentId: 12 })),
  ])!
  await Promise.all([order.reload(), report.reload(), library.reload()])
  shownFailures.add(library.failure.value as object)
  phone.sent = []
  reloadLostParts()
  await vi.advanceTimersByTimeAsync(1000)
  expect(['myOrderDetail', 'getFeedBackSuggestionById', 'newYxLibrary'].map(countRequests)).toEqual([0, 1, 0])
  isOnline = true
  reloadLostParts()
  await vi.advanceTimersByTimeAsync(1000)
  expect([countRequests('getFeedBackSuggestionById'), report.state.value]).toEqual([2, 'ready'])
  page.stop()
})

test('when the user tries to load a list again, also by scrolling, the parts beside it that were lost come back, too', async () => {
  phone.answer = () => ({ errMsg: 'fail' })
  const page = effectScope()
  const [list, report] = page.run(() => [
    usePagedList({ load: (page, limit) => creditsRecord({ page, limit } as never) }),
    useRecord(() => getFeedBackSuggestionById({ id: 1 })),
  ])!
  await Promise.all([list.reload(), report.reload()])
  phone.answer = () => ({ data: { code: 200, data: { data: [] } } })
  phone.sent = []
  await list.more()
  await vi.advanceTimersByTimeAsync(1000)
  expect(['creditsRecord', 'getFeedBackSuggestionById'].map(countRequests)).toEqual([1, 1])
  expect(report.state.value).toBe('ready')
  page.stop()
})

test('a product that a buyer looks at does not load again by itself, because that would count as another visit', async () => {
  phone.answer = () => ({ data: { code: 200, data: { id: 1 } } })
  const page = effectScope()
  const goods = page.run(useProduct)!
  await goods.open({ buyId: '1' })
  reportNotice()
  await vi.advanceTimersByTimeAsync(1000)
  expect(countRequests('products/detail')).toBe(1)
  page.stop()
})

test('a record also loads again when its request was sent after an await', async () => {
  phone.answer = () => ({ data: { code: 200, data: { orderId: 1 } } })
  const page = effectScope()
  const order = page.run(() => useRecord(() => Promise.resolve().then(() => myOrderDetail({ orderId: 1 }))))!
  await order.reload()
  phone.sent = []
  await cancelOrderById({ orderId: 1 })
  await vi.advanceTimersByTimeAsync(1000)
  expect(countRequests('myOrderDetail')).toBe(1)
  page.stop()
})

test("the stored record of the user's shop is only loaded again after he has changed the shop", async () => {
  phone.answer = () => ({ data: { code: 200, data: { storeId: 1, storeStatus: 1 } } })
  phone.sent = []
  await loadMyShop()
  await loadMyShop()
  expect(countRequests('queryMyStore')).toBe(1)
  await modifyStoreInfo({ name: '新店名', headImg: '', disputeType: 1, categoryIds: [] })
  await loadMyShop()
  expect(countRequests('queryMyStore')).toBe(2)
})
