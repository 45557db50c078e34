import { expect, test } from 'vitest'
import { sendOnce } from '@/utils/state/sendOnce'
import { REFUSED } from '@/utils/calls/token'
import { phone } from './uni'

const done = { code: 200, message: '', data: undefined }
const lose =
  (failure: unknown = new Error('lost')) =>
  () =>
    Promise.reject(failure)

test('after a lost answer the next of its kind asks, once', async () => {
  await expect(sendOnce('任务', lose())).rejects.toThrow('lost')
  await sendOnce('评论', async () => done)
  expect(phone.modals).toEqual([])

  await expect(sendOnce('任务', async () => done)).rejects.toThrow('cancel')
  phone.agrees = true
  await sendOnce('任务', async () => done)
  await sendOnce('任务', async () => done)
  expect(phone.modals).toEqual(Array(2).fill('刚刚提交的任务没有收到结果，可能已经成功。是否再次提交？'))
})

test('who leaves while it is on its way, and sends another, is asked, too', async () => {
  phone.agrees = true
  void sendOnce('任务', () => new Promise(() => {}))
  await sendOnce('任务', async () => done)
  expect(phone.modals).toHaveLength(1)
})

test('what the platform has turned away leaves no doubt', async () => {
  await expect(sendOnce('任务', lose(REFUSED))).rejects.toBe(REFUSED)
  await sendOnce('任务', async () => done)
  expect(phone.modals).toEqual([])
})

test('the question says where to look; a full storage keeps nobody from sending', async () => {
  uni.setStorageSync = () => {
    throw new Error('QuotaExceededError')
  }
  await expect(sendOnce('发票申请', lose())).rejects.toThrow('lost')
  phone.agrees = true
  expect(await sendOnce('发票申请', async () => done, '开票记录')).toBe(done)
  expect(phone.modals).toEqual(['刚刚提交的发票申请没有收到结果，可能已经成功，可在“开票记录”中查看。是否再次提交？'])
  await sendOnce('发票申请', async () => done)
  expect(phone.modals).toHaveLength(1)
})
