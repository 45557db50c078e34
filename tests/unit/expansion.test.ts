/*
 * Runs the expansion of an essay against a faked phone and clock, and checks that a paid step is
 * not repeated by accident: neither by a second window nor by a user whose first answer got lost.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { phone } from './uni'

vi.mock('@/platform/system', () => ({ isIos: () => false }))

beforeEach(() => {
  vi.useFakeTimers()
  phone.storage.set('token', 't').set('userinfo', JSON.stringify({ userId: 1 }))
})
afterEach(() => vi.useRealTimers())

test('two windows of a browser order the expansion of an essay only once', async () => {
  // The job waits in storage under a key that ends in 1, the userId stored above.
  const job = { text: '基层治理', areacode: 10, recordId: 5 }
  phone.storage.set('draft:essayExpansion:1', JSON.stringify(job))
  phone.answer = ({ url }) => {
    if (url.endsWith('getExpansionResultByExpandId')) return { data: { code: 2004 } }
    return { data: { code: 200, data: url.endsWith('finalExpansionResult') ? 7 : [] } }
  }
  for (let windows = 0; windows < 2; windows++) {
    // A fresh module registry gives each pass its own copy of the module state, as a second window
    // has. What both passes share is the phone with its storage.
    vi.resetModules()
    const { expansion } = await import('@/areas/essays/home/expansion')
    expansion.resume()
    await vi.advanceTimersByTimeAsync(500)
  }
  await vi.advanceTimersByTimeAsync(3000)
  expect(phone.sent.filter(({ url }) => url.endsWith('finalExpansionResult'))).toHaveLength(1)
})

test('after an order whose answer was lost, the user is asked before he orders the same essay again, but not before another one', async () => {
  phone.answer = ({ url }) =>
    url.endsWith('finalExpansionResult') ? { errMsg: 'request:fail' } : { data: { code: 200, data: { id: 5 } } }
  vi.resetModules()
  const { orderExpansion } = await import('@/areas/essays/home/expansion')
  const questions = []
  for (const text of ['基层治理', '乡村振兴', '基层治理']) {
    await orderExpansion(text, 10)
    await vi.advanceTimersByTimeAsync(2000)
    questions.push(phone.modals.length)
  }
  // The count of modals is a running total, so [0, 0, 1] means that the repeated third text raised
  // the question.
  expect(questions).toEqual([0, 0, 1])
})
