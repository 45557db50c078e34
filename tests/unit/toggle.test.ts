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
