import { expect, test, vi } from 'vitest'
import { addEntryOnce, sendOnce } from '@/utils/state/sendOnce'
import { TOKEN_REFUSED } from '@/utils/calls/token'
import { phone } from './uni'

const done = { code: 200, message: '', data: undefined }
const loseAnswer =
  (failure: unknown = new Error('lost')) =>
  () =>
    Promise.reject(failure)

test('after a lost answer, the user is asked before he sends the same kind of request again', async () => {
  await expect(sendOnce('任务', loseAnswer())).rejects.toThrow('lost')
  await sendOnce('评论', async () => done)
  expect(phone.modals).toEqual([])

  await expect(sendOnce('任务', async () => done)).rejects.toThrow('cancel')
  phone.agrees = true
  await sendOnce('任务', async () => done)
  await sendOnce('任务', async () => done)
  expect(phone.modals).toEqual(Array(2).fill('刚刚提交的任务没有收到结果，可能已经成功。是否再次提交？'))
})

test('a user who sends a second request while the first one is running is asked, too', async () => {
  phone.agrees = true
  void sendOnce('任务', () => new Promise(() => {}))
  await sendOnce('任务', async () => done)
  expect(phone.modals).toHaveLength(1)
})

test('after a fault in the app’s own code, the user is asked, because the platform may have carried out the request', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const readAnswer = async () => (undefined as never as { id: number }).id
  await expect(sendOnce('任务', readAnswer)).rejects.toThrow(TypeError)
  await expect(sendOnce('任务', async () => done)).rejects.toThrow('cancel')
})

test('after a refusal by the platform, the user can send again without a question', async () => {
  await expect(sendOnce('任务', loseAnswer(TOKEN_REFUSED))).rejects.toBe(TOKEN_REFUSED)
  await sendOnce('任务', async () => done)
  expect(phone.modals).toEqual([])
})

test('the question says where the user can check the result; a full storage does not keep him from sending', async () => {
  uni.setStorageSync = () => {
    throw new Error('QuotaExceededError')
  }
  await expect(sendOnce('发票申请', loseAnswer())).rejects.toThrow('lost')
  phone.agrees = true
  expect(await sendOnce('发票申请', async () => done, '开票记录')).toBe(done)
  expect(phone.modals).toEqual(['刚刚提交的发票申请没有收到结果，可能已经成功，可在“开票记录”中查看。是否再次提交？'])
  await sendOnce('发票申请', async () => done)
  expect(phone.modals).toHaveLength(1)
})

test('a request without a network is not remembered, but an earlier lost answer still is', async () => {
  const request = loseAnswer(new Error('request:fail'))
  const offline = { message: '没有网络，请检查网络后重试' }
  vi.stubGlobal('navigator', { onLine: false })
  await expect(sendOnce('任务', request)).rejects.toMatchObject(offline)
  expect(phone.storage.size).toBe(0)

  vi.stubGlobal('navigator', { onLine: true })
  await expect(sendOnce('任务', request, '任务管理')).rejects.toThrow(
    '网络错误，任务可能已经提交，可在“任务管理”中查看',
  )
  phone.agrees = true
  vi.stubGlobal('navigator', { onLine: false })
  await expect(sendOnce('任务', request)).rejects.toMatchObject(offline)
  expect(phone.modals).toHaveLength(1)
  vi.stubGlobal('navigator', { onLine: true })
  await sendOnce('任务', async () => done)
  expect(phone.modals).toHaveLength(2)
})

test('after a lost answer, the user is asked only before he adds the same entry again, and not if the list already shows the entry', async () => {
  const [first, other] = [{ content: '好' }, { content: '很好' }]
  const add = vi.fn(async () => done)
  await expect(addEntryOnce('评论', first, loseAnswer(), 1)).rejects.toThrow('lost')
  await addEntryOnce('评论', other, add, 0)
  await expect(addEntryOnce('评论', first, add, 1)).rejects.toThrow('cancel')
  expect(phone.modals).toHaveLength(1)

  expect(await addEntryOnce('评论', first, add, 2)).toMatchObject({
    code: 200,
    message: '评论已提交成功，无需再次提交',
  })
  await addEntryOnce('评论', first, add, 2)
  expect(phone.modals).toHaveLength(1)
  expect(add).toHaveBeenCalledTimes(2)
})
