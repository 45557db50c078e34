import { beforeEach, expect, test, vi } from 'vitest'
import { sentRequestCount, useBusy } from '@/utils/state/useBusy'
import { phone } from './uni'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})
const actionOf = (ms: number) => vi.fn(() => new Promise(resolve => setTimeout(resolve, ms)))

test('a double tap runs an action once; another action is refused with a message until the first one has ended', async () => {
  const { busy, run } = useBusy()
  const [deliver, refund] = [actionOf(3000), actionOf(10)]
  run(deliver)
  await vi.advanceTimersByTimeAsync(300)
  run(deliver)
  expect(phone.toasts).toEqual([])
  await vi.advanceTimersByTimeAsync(1000)
  run(refund)
  expect(phone.toasts).toEqual(['上一步还在进行，请稍候'])
  await vi.advanceTimersByTimeAsync(2000)
  expect(busy.value).toBe(false)
  run(refund)
  expect([deliver, refund].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})

test('an action that has sent a request is counted, and one that the form has refused is not', async () => {
  const { run } = useBusy()
  const before = sentRequestCount.value
  run(async () => {
    throw '请填写标题'
  })
  await vi.advanceTimersByTimeAsync(100)
  expect([phone.toasts, sentRequestCount.value]).toEqual([['请填写标题'], before])
  run(actionOf(20))
  await vi.advanceTimersByTimeAsync(100)
  expect(sentRequestCount.value).toBe(before + 1)
})
