import { expect, test, vi } from 'vitest'
import { useToggle } from '@/utils/state/useToggle'
import { phone } from './uni'

test.each([
  ['it has arrived, and is not undone', true, 1],
  ['it has not arrived, and is sent again', false, 2],
])(
  'after a lost answer, the next tap first asks the platform whether the change has arrived: %s',
  async (_, done, sent) => {
    const answer = { code: 200, message: '', data: undefined }
    const send = vi.fn(async () => answer).mockRejectedValueOnce(new Error('没有网络'))
    const readState = vi.fn(async () => done).mockRejectedValueOnce(new Error('没有网络'))
    const toggle = useToggle()
    expect(await toggle('star', send, readState)).toBe(false)
    expect(phone.toasts).toEqual(['没有网络'])
    expect(await toggle('star', send, readState)).toBe(!done)
    expect(send).toHaveBeenCalledTimes(sent)
    expect(readState).toHaveBeenCalledTimes(2)
  },
)

test('after a lost answer, a tap on a row is not sent before its list has loaded again, because it could undo the change', async () => {
  const send = vi
    .fn(async () => ({ code: 200, message: '', data: undefined }))
    .mockRejectedValueOnce(new Error('没有网络'))
  const reload = vi.fn<() => Promise<{ code: number } | undefined>>(async () => undefined)
  const toggle = useToggle(0)
  await toggle('star', send, reload)
  expect(await toggle('star', send, reload)).toBe(false)
  expect(phone.toasts).toEqual(['没有网络', '网络错误，请稍后重试'])
  reload.mockResolvedValue({ code: 200 })
  expect(await toggle('star', send, reload)).toBe(false)
  expect(send).toHaveBeenCalledTimes(1)
  expect(await toggle('star', send, reload)).toBe(true)
})
