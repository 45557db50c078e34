import { expect, test, vi } from 'vitest'
import { useToggle } from '@/utils/state/useToggle'
import { phone } from './uni'

test.each([
  ['it was done, and is not taken back', true, 1],
  ['it never arrived, and is sent', false, 2],
])('as long as nobody knows how a thing stands, a tap asks first: %s', async (_, done, sent) => {
  const answer = { code: 200, message: '', data: undefined }
  const send = vi.fn(async () => answer).mockRejectedValueOnce(new Error('没有网络'))
  const look = vi.fn(async () => done).mockRejectedValueOnce(new Error('没有网络'))
  const toggle = useToggle()
  expect(await toggle('star', send, look)).toBe(false)
  expect(phone.toasts).toEqual(['没有网络'])
  expect(await toggle('star', send, look)).toBe(!done)
  expect(send).toHaveBeenCalledTimes(sent)
  expect(look).toHaveBeenCalledTimes(2)
})
