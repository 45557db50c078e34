import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { usePointsGate } from '@/areas/writing/services/usePointsGate'
import { phone } from './uni'

vi.mock('@/platform/native', () => ({}))

/** A platform that sells a use for 10 points; `answers`: whether its word arrives. */
const platform = { points: 100, paid: 0, answers: true }
const open = (key: Parameters<typeof usePointsGate>[0]) => effectScope().run(() => usePointsGate(key))!
beforeEach(() => {
  setActivePinia(createPinia())
  Object.assign(platform, { points: 100, paid: 0, answers: true })
  phone.storage.set('token', 't').set('userinfo', JSON.stringify({ userId: 7 }))
  phone.answer = ({ url }) => {
    if (url.includes('myCredit')) return { data: { code: 200, data: { usableAccount: platform.points } } }
    if (!url.endsWith('usePoints')) return { data: { code: 7003, data: {} } }
    platform.points -= 10
    platform.paid++
    return platform.answers ? { data: { code: 200, data: null } } : { errMsg: 'request:fail timeout' }
  }
})

test('a use that was paid is there until a run begins, even if the answer was lost and the page has been left', async () => {
  const scope = effectScope()
  const page = scope.run(() => usePointsGate('AI_PPT'))!
  expect(await page.allow()).toBe(false)
  platform.answers = false
  expect(await page.pay()).toBe(true)

  scope.stop()
  const again = open('AI_PPT')
  expect(await again.allow()).toBe(true)
  phone.storage.set('userinfo', JSON.stringify({ userId: 8 }))
  expect(await again.allow()).toBe(false)
  phone.storage.set('userinfo', JSON.stringify({ userId: 7 }))
  again.spent()
  expect(await again.allow()).toBe(false)
  expect(platform.paid).toBe(1)
})

test('a payment that never arrived is made at the next tap', async () => {
  const { pay } = open('AI_LEGAL')
  const { answer } = phone
  phone.answer = sent => (sent.url.endsWith('usePoints') ? { errMsg: 'request:fail timeout' } : answer(sent))
  expect(await pay()).toBeUndefined()
  phone.agrees = true
  phone.answer = answer
  expect(await Promise.all([pay(), pay()])).toEqual([true, undefined])
  expect(platform.paid).toBe(1)
})

test('more documents than were paid for: only the rest is asked for and paid', async () => {
  const { allow, pay } = open('DOC_TOOL')
  expect(await allow(2)).toBe(false)
  expect(await pay()).toBe(true)
  expect(await allow(5)).toBe(false)
  expect(await pay()).toBe(true)
  expect(await allow(5)).toBe(true)
  const bodies = phone.sent.filter(({ url }) => url.endsWith('usePoints')).map(({ data }) => data)
  expect(bodies).toMatchObject([{ count: 2 }, { count: 3 }])
})

test('after a lost payment whose balance could not be read, the next try finds it paid; a run uses up one use', async () => {
  const { allow, pay, spent } = open('AI_LEGAL')
  const { answer } = phone
  let isPaying = false
  platform.answers = false
  phone.answer = sent => {
    isPaying ||= sent.url.endsWith('usePoints')
    return isPaying && sent.url.includes('myCredit') ? { errMsg: 'request:fail' } : answer(sent)
  }
  expect(await pay()).toBeUndefined()
  expect(await pay()).toBeUndefined() // the balance is still unknown
  phone.answer = answer
  expect(await pay()).toBe(true)
  expect([platform.paid, phone.modals]).toEqual([1, []])

  platform.answers = true
  expect(await pay()).toBe(true) // this one is not asked about, either
  expect([platform.paid, phone.modals]).toEqual([2, []])
  for (const isLeft of [true, true, false]) {
    expect(await allow()).toBe(isLeft)
    spent()
  }
})

test('a payment whose answer comes while the user is asked whether to pay again is not repeated', async () => {
  const { answer } = phone
  let arrive = () => {}
  phone.answer = sent => {
    if (!sent.url.endsWith('usePoints')) return answer(sent)
    return new Promise(resolve => (arrive = () => resolve(answer(sent))))
  }
  const first = open('AI_LEGAL').pay()
  await vi.waitFor(() => expect(phone.sent.some(({ url }) => url.endsWith('usePoints'))).toBe(true))
  uni.showModal = ({ success }: UniApp.ShowModalOptions) => {
    arrive()
    void first.then(() => success!({ confirm: true, cancel: false } as UniApp.ShowModalRes))
  }
  const page = open('AI_LEGAL')
  expect(await page.pay()).toBe(true)
  expect(platform.paid).toBe(1)
  expect(await page.allow()).toBe(true)
  page.spent()
  expect(await page.allow()).toBe(false)
})

test('a refusal that no dialog explains is told in the words of the platform', async () => {
  phone.answer = () => ({ data: { code: 4003, message: '该工具正在维护' } })
  expect(await open('AI_PPT').allow()).toBe(false)
  expect(phone.toasts).toEqual(['该工具正在维护'])
})
