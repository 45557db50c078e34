import { createPinia, setActivePinia } from 'pinia'
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { returnUse, usePaidToolAccess } from '@/areas/writing/services/usePaidToolAccess'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import '@/services/session/session'
import { phone } from './uni'

/** Simulates a platform where each use of a tool costs 10 points. `answers` is false when the platform's answers to payments are lost. */
const platform = { points: 100, paid: 0, answers: true }
const open = (key: Parameters<typeof usePaidToolAccess>[0]) => effectScope().run(() => usePaidToolAccess(key))!
const succeed = async () => {}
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

test('a use of a tool that the user has paid for is kept until he starts the tool, even if the answer was lost and he has left the page', async () => {
  const scope = effectScope()
  const page = scope.run(() => usePaidToolAccess('AI_PPT'))!
  expect(await page.allow()).toBe(false)
  platform.answers = false
  expect(await page.pay()).toBe(true)

  scope.stop()
  const reopenedPage = open('AI_PPT')
  expect(await reopenedPage.allow()).toBe(true)
  phone.storage.set('userinfo', JSON.stringify({ userId: 8 }))
  expect(await reopenedPage.allow()).toBe(false)
  phone.storage.set('userinfo', JSON.stringify({ userId: 7 }))
  await reopenedPage.spend(succeed)
  expect(await reopenedPage.allow()).toBe(false)
  expect(platform.paid).toBe(1)
})

test('a payment that has not reached the platform is sent at the next tap', async () => {
  const { pay } = open('AI_LEGAL')
  const { answer } = phone
  phone.answer = sent => (sent.url.endsWith('usePoints') ? { errMsg: 'request:fail timeout' } : answer(sent))
  expect(await pay()).toBeUndefined()
  phone.agrees = true
  phone.answer = answer
  expect(await Promise.all([pay(), pay()])).toEqual([true, undefined])
  expect(platform.paid).toBe(1)
})

test('when a user has more documents than he has paid for, he pays only for the others', async () => {
  const { allow, pay } = open('DOC_TOOL')
  expect(await allow(2)).toBe(false)
  expect(await pay()).toBe(true)
  expect(await allow(5)).toBe(false)
  expect(await pay()).toBe(true)
  expect(await allow(5)).toBe(true)
  const bodies = phone.sent.filter(({ url }) => url.endsWith('usePoints')).map(({ data }) => data)
  expect(bodies).toMatchObject([{ count: 2 }, { count: 3 }])
})

test('a payment whose answer was lost is found as soon as the balance can be read again; each start of the tool takes one paid use', async () => {
  const { allow, pay, spend } = open('AI_LEGAL')
  const { answer } = phone
  let failures = 0
  platform.answers = false
  phone.answer = sent => {
    if (sent.url.endsWith('usePoints')) failures = 2
    return sent.url.includes('myCredit') && failures-- > 0 ? { errMsg: 'request:fail' } : answer(sent)
  }
  expect(await pay()).toBeUndefined()
  expect(await pay()).toBeUndefined() // the balance is still unknown
  phone.answer = answer
  expect(await pay()).toBe(true)
  expect([platform.paid, phone.modals]).toEqual([1, []])

  platform.answers = true
  expect(await pay()).toBe(true) // the app asks the user no question before this payment
  expect([platform.paid, phone.modals]).toEqual([2, []])
  for (const isLeft of [true, true, false]) {
    expect(await allow()).toBe(isLeft)
    await spend(succeed).catch(() => {})
  }
})

test('when the answer to a payment arrives while the user is asked whether to pay again, he does not pay twice', async () => {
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
  await page.spend(succeed)
  expect(await page.allow()).toBe(false)
})

test('when no dialog explains a refusal, the user reads the message of the platform', async () => {
  phone.answer = () => ({ data: { code: 4003, message: '该工具正在维护' } })
  expect(await open('AI_PPT').allow()).toBe(false)
  expect(phone.toasts).toEqual(['该工具正在维护'])
})

test('after a restart of the app during an order, the user still has his use; a failed job gives back only one use', async () => {
  const { pay, spend } = open('SET_TYPE')
  await pay()
  void spend(() => new Promise(() => {}))
  vi.resetModules()
  const restarted = await import('@/areas/writing/services/usePaidToolAccess')
  const page = effectScope().run(() => restarted.usePaidToolAccess('SET_TYPE'))!
  expect(await page.allow()).toBe(true)
  await page.spend(succeed)
  for (const notice of [returnUse, restarted.returnUse]) notice('SET_TYPE', 31)
  expect(phone.storage.get('draft:uses:SET_TYPE:7')).toBe(1)
})

test('each job takes one use at its start; a failed job gives it back', async () => {
  const { allow, pay, spend } = open('TEXT_CHECK')
  await pay()
  await vi.waitFor(() => expect(useCredits().points.value).toBe(90)) // other pages show the new balance
  let fail = () => {}
  expect(await allow()).toBe(true)
  const job = spend(() => new Promise((_, reject) => (fail = () => reject(new Error('核校失败')))))
  expect(await allow()).toBe(false) // a second job isn't free
  fail()
  await expect(job).rejects.toThrow('核校失败')
  expect(await allow()).toBe(true)
})

test('when the user leaves the page before the platform has answered, no dialog waits for him on the next page, and a granted use stays his', async () => {
  const pages = ['home']
  vi.stubGlobal('getCurrentPages', () => pages)
  const { allow } = open('AI_PPT')
  const store = useStore()
  store.setBugDialog(false)
  for (const code of [7003, 200]) {
    pages.push('tool')
    phone.answer = () => ({ data: { code, data: {} } })
    const allowed = allow()
    pages.pop()
    expect(await allowed).toBe(false)
    expect(store.bugDialog).toBe(false)
  }
  expect(await allow()).toBe(true)
  expect(phone.sent).toHaveLength(2)
})

test('the points are loaded before the user reads that he has too few', async () => {
  const { answer } = phone
  phone.storage.set('userinfo', JSON.stringify({ userId: 9 }))
  const { afford } = useCredits()
  phone.answer = () => ({ errMsg: 'request:fail' })
  await expect(afford(20)).rejects.toThrow('积分查询失败，请重试')
  phone.answer = answer
  expect([await afford(20), await afford(200)]).toEqual([true, false])
  expect(phone.modals).toEqual(['您的可用积分为:100,本次需要消耗积分为:200,是否前去充值？'])
})

test('a user whose login has ended unnoticed is asked to log in when he wants to pay', async () => {
  phone.storage.set('token', '').set('userinfo', '')
  phone.answer = () => ({ statusCode: 401 })
  expect(await open('TEXT_CHECK').pay()).toBeUndefined()
  expect([phone.modals, phone.toasts]).toEqual([['当前功能需要登录才能使用'], []])
})
