import { expect, test, vi } from 'vitest'
import { phone } from './uni'

test('two windows of a browser order the expansion of an essay only once', async () => {
  vi.useFakeTimers()
  phone.storage.set('token', 't').set('userinfo', JSON.stringify({ userId: 1 }))
  const job = { text: '基层治理', areacode: 10, recordId: 5 }
  phone.storage.set('draft:essayExpansion:1', JSON.stringify(job))
  phone.answer = ({ url }) => {
    if (url.endsWith('getExpansionResultByExpandId')) return { data: { code: 2004 } }
    return { data: { code: 200, data: url.endsWith('finalExpansionResult') ? 7 : [] } }
  }
  for (let windows = 0; windows < 2; windows++) {
    vi.resetModules()
    const { expansion } = await import('@/areas/essays/home/expansion')
    expansion.resume()
    await vi.advanceTimersByTimeAsync(500)
  }
  await vi.advanceTimersByTimeAsync(3000)
  expect(phone.sent.filter(({ url }) => url.endsWith('finalExpansionResult'))).toHaveLength(1)
  vi.useRealTimers()
})
