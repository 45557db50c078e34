import { createRenderer } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { useLongJob } from '@/services/longJobs/useLongJob'
import { pollJob } from '@/utils/calls/pollJob'
import { hasChangedSince, latestReport } from '@/utils/calls/subjects'
import { phone } from './uni'

// In a component of a visible page, the runtime calls the function of `onShow` at once.
vi.mock('@dcloudio/uni-app', () => ({
  onShow: (run: () => void) => run(),
  onHide() {},
  onReady() {},
  onBackPress() {},
}))

/** The state of the only job on the platform: 2001 running, 200 done, 2002 failed. */
let code: number
const onEnd = vi.fn()
/** Called with each job whose failure the app has noticed. */
const onFailure = vi.fn()
const createJob = () =>
  createLongJob<number, string>({
    name: 'test',
    title: '核校',
    changes: ['documents'],
    async follow({ job, poll }) {
      const answer = await poll({
        ask: async () => ({ code, data: null, message: '' }),
        every: 1000,
        isRunning: state => state.code === 2001,
      })
      if (answer.code !== 200) {
        onFailure(job)
        throw new Error('核校失败')
      }
      return `result of ${job}`
    },
  })
const { createApp } = createRenderer<object, object>({
  insert() {},
  remove() {},
  patchProp() {},
  setText() {},
  setElementText() {},
  createElement: () => ({}),
  createText: () => ({}),
  createComment: () => ({}),
  parentNode: () => null,
  nextSibling: () => null,
})
/** Opens the page of the tool. */
function visit(job: ReturnType<typeof createJob>) {
  let tool!: ReturnType<typeof useLongJob<number, string>>
  const app = createApp({
    setup() {
      tool = useLongJob(job, onEnd)
      return () => null
    },
  })
  app.mount({})
  return { ...tool, leave: () => app.unmount() }
}
beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  code = 2001
  phone.storage.set('token', 't').set('userinfo', JSON.stringify({ userId: 1 }))
})
afterEach(() => vi.useRealTimers())

test.each([
  ['while the page was closed', false],
  ['after a restart of the app', true],
])('a job that ends %s shows its result once, at the next visit', async (_, restarts) => {
  let job = createJob()
  const page = visit(job)
  await page.begin(async () => 7)
  await expect(page.begin(async () => 8)).rejects.toThrow('请等上一个核校完成')
  page.leave()
  if (restarts) job = createJob()
  code = 200
  const before = latestReport()
  await vi.advanceTimersByTimeAsync(2000)
  expect(hasChangedSince(['documents'], before)).toBe(true) // the lists of documents load again
  const next = visit(job)
  await vi.advanceTimersByTimeAsync(2000)
  expect(onEnd.mock.calls).toEqual([['result of 7', 7]])
  expect(next.isRunning.value).toBe(false)
  next.leave()
  visit(job)
  await vi.advanceTimersByTimeAsync(2000)
  expect(onEnd).toHaveBeenCalledOnce()
})

test('a failed job tells the reason, and the user can order the next one', async () => {
  const page = visit(createJob())
  await expect(page.begin(() => Promise.reject(new Error('网络错误')))).rejects.toThrow('网络错误')
  await page.begin(async () => 7)
  code = 2002
  await vi.advanceTimersByTimeAsync(1000)
  expect(phone.toasts).toEqual(['核校失败'])
  expect(onEnd.mock.calls).toEqual([[undefined, 7]])
  await page.begin(async () => 8)
  expect(page.isRunning.value).toBe(true)
})

test('after five minutes without a result, the user can stop waiting and begin anew', async () => {
  const job = createJob()
  const page = visit(job)
  await page.begin(async () => 7)
  await vi.advanceTimersByTimeAsync(301_000)
  expect(phone.modals).toEqual(['核校还没有结果，是否继续等待？'])
  expect(page.isRunning.value).toBe(false)
  expect(visit(job).isRunning.value).toBe(false)
  await page.begin(async () => 8)
  code = 2002
  await vi.advanceTimersByTimeAsync(5000)
  expect(onFailure.mock.calls.flat().sort()).toEqual([7, 8])
})

test('the app requests the state of a job that never ends less and less often', async () => {
  const ask = vi.fn(async () => ({ data: null, message: '' }))
  const { stop } = pollJob({ ask, every: 1000, isRunning: () => true })
  await vi.advanceTimersByTimeAsync(86_400_000)
  stop()
  expect(ask.mock.calls.length).toBeLessThan(1000)
})

test('jobs that the user no longer waits for are followed until they end, also after a restart of the app', async () => {
  const { begin, run } = visit(createJob())
  let accept = (_job: number) => {}
  void begin(() => new Promise(resolve => (accept = resolve)))
  run.value!.release()
  accept(7)
  await begin(async () => 8)
  run.value!.release()
  await begin(async () => 9)

  vi.clearAllTimers() // the user closes the app
  code = 2002
  for (let restarts = 0; restarts < 2; restarts++) {
    const job = createJob()
    visit(job).leave()
    visit(job)
    await vi.advanceTimersByTimeAsync(3000)
  }
  expect(onFailure.mock.calls).toEqual([[7], [8], [9]])
  expect(phone.toasts).toEqual(['核校失败'])
})

test('the next job stays stored when another window shows the end of the job before', async () => {
  const first = visit(createJob())
  await first.begin(async () => 7)
  const second = visit(createJob())
  first.run.value!.release()
  await first.begin(async () => 8)
  second.run.value!.forget() // as after each end that a page has shown
  expect(visit(createJob()).run.value?.job).toBe(8) // after a restart of the app
})
