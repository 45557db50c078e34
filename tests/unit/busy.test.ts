import { beforeEach, expect, test, vi } from 'vitest'
import { useRecord } from '@/services/pages/useRecord'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { goBack, whileHere } from '@/utils/pages/page'
import { sendOnce } from '@/utils/state/sendOnce'
import { sleep } from '@/utils/state/timing'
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

test('a fault in the code is written to the console once, and the user reads a short message', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const fault = new TypeError("Cannot read properties of undefined (reading 'name')")
  const send = () => Promise.reject(fault)
  const { run } = useBusy()
  await run(() => sendOnce('任务', send))
  await run(send)
  const page = useRecord(send)
  await page.reload()
  expect(page.state.value).toBe('failed')
  expect(log.mock.calls).toEqual([['Fault in the app:', fault, fault.stack]])
  expect(phone.toasts).toEqual(Array(2).fill('程序出错了，请稍后重试'))
  expect(phone.modals).toEqual([])
})

test('an ignored or replaced failure is silent, but a fault in the code is written to the console', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const lost = Promise.reject(new Error('request:fail'))
  expect(await lost.catch(ignoreFailure)).toBeUndefined()
  await expect(lost.catch(failWith('图片保存失败'))).rejects.toThrow('图片保存失败')
  expect(log).not.toHaveBeenCalled()
  expect(await Promise.reject(new TypeError()).catch(ignoreFailure)).toBeUndefined()
  await expect(Promise.reject(new TypeError()).catch(failWith('图片保存失败'))).rejects.toThrow('图片保存失败')
  expect(log).toHaveBeenCalledTimes(2)
})

test('an action ends without a message when the user leaves its page while it loads, even if loading fails', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const pages = ['home', 'tool']
  vi.stubGlobal('getCurrentPages', () => pages)
  const charge = vi.fn()
  const loads = [() => 6, () => Promise.reject({ errMsg: 'request:fail' }), () => Promise.reject(new TypeError())]
  /** Taps three buttons. Each loads a price and then charges it. */
  async function tapAll() {
    const buttons = loads.map(load => {
      const { busy, run } = useBusy()
      run(async () => charge(await whileHere(sleep(1000).then(load))))
      return busy
    })
    await vi.advanceTimersByTimeAsync(500)
    expect(buttons.map(busy => busy.value)).toEqual([true, true, true])
    return buttons
  }
  await tapAll()
  await vi.advanceTimersByTimeAsync(500)
  expect(charge.mock.calls).toEqual([[6]])
  expect(phone.toasts).toEqual(['网络错误，请稍后重试', '程序出错了，请稍后重试'])

  vi.stubGlobal('uni', { ...uni, navigateBack: () => {} }) // a slow browser still shows the page after `goBack`
  for (const leave of [goBack, () => pages.pop()]) {
    const buttons = await tapAll()
    leave()
    await vi.advanceTimersByTimeAsync(500)
    expect(buttons.map(busy => busy.value)).toEqual([false, false, false])
  }
  expect(charge).toHaveBeenCalledTimes(1)
  expect(phone.toasts).toHaveLength(2)
  expect(log).toHaveBeenCalledTimes(3) // a fault in the code is still written to the console
})
