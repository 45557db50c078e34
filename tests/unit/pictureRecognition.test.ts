import { afterEach, expect, test, vi } from 'vitest'
import { pictureRecognition } from '@/areas/studio/painting/picturePrompts/pictureRecognition'
import { phone } from './uni'

afterEach(() => vi.useRealTimers())

test('a picture whose prompts never arrive blocks the tool for 11 minutes, also if the app was closed meanwhile', async () => {
  vi.useFakeTimers()
  phone.storage.set('token', 't').set('userinfo', JSON.stringify({ userId: 1 }))
  phone.storage.set('draft:picturePrompts:1', JSON.stringify({ id: 7, start: Date.now() - 600_000 }))
  phone.answer = () => ({ data: { code: 4001, data: null, message: '记录不存在' } })
  pictureRecognition.resume()
  await vi.advanceTimersByTimeAsync(50_000)
  expect(pictureRecognition.isRunning.value).toBe(true)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(pictureRecognition.isRunning.value).toBe(false)
})
