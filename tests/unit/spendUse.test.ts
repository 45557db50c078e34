import { expect, test } from 'vitest'
import { noteUses, settleUses, spendUse } from '@/services/payment/spendUse'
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
