import { expect, test } from 'vitest'
import { noteUses, seeUses, settleUses, spendUse } from '@/services/payment/spendUse'
import { REFUSED } from '@/utils/calls/token'
import { phone } from './uni'

test.each([
  ['it has begun', 4, true],
  ['it never arrived', 5, false],
])('uses that are bought after a lost order do not hide it: %s', async (_, left, stops) => {
  await expect(spendUse('essay', 5, () => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  phone.answer = () => ({ data: { code: 200, data: left } })
  await noteUses('essay')
  const next = () => settleUses('essay', left + 10)
  if (stops) expect(next).toThrow('上一次已经开始')
  expect(next).not.toThrow() // he has heard of it
})

test('who finds a lost order in his history orders the next one at once', async () => {
  const time = (ms: number) => new Date(Date.now() + 8 * 3600000 + ms).toISOString().slice(0, 19).replace('T', ' ')
  const see = (createTime: string) =>
    seeUses('essay')({ code: 200, message: '', data: { data: [{ createTime }], total: 1 } })
  await expect(spendUse('essay', 5, () => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  see(time(-20000)) // the one before
  const next = () => settleUses('essay', 4)
  expect(next).toThrow('上一次已经开始')
  await expect(spendUse('essay', 5, () => Promise.reject(new Error('lost')))).rejects.toThrow('lost')
  see(time(0))
  expect(next).not.toThrow()
})

test('an order that the platform has turned away with its login leaves no doubt', async () => {
  await expect(spendUse('essay', 5, () => Promise.reject(REFUSED))).rejects.toBe(REFUSED)
  expect(() => settleUses('essay', 4)).not.toThrow()
})
