import { expect, test } from 'vitest'
import { fetchUserRecord, userInfo } from '@/services/userInfo'
import { useStore } from '@/store'
import { phone } from './uni'

test("a record that comes after another user's login, or after the end of its own, counts for nobody", async () => {
  const store = useStore()
  for (const [next, signedIn] of [
    ['B', true],
    ['', false],
  ] as const) {
    let arrive = () => {}
    phone.answer = () =>
      new Promise(resolve => {
        arrive = () => resolve({ data: { code: 200, data: { userId: 1, nickName: 'A' } } })
      })
    phone.storage.set('token', 'A')
    const late = userInfo()
    phone.storage.set('token', next)
    phone.storage.set('userinfo', '')
    store.setIsLogin(signedIn)
    arrive()
    await expect(late).rejects.toThrow('cancel')
    expect([phone.storage.get('userinfo'), store.userInfo, store.isLogin]).toEqual(['', {}, signedIn])
  }
  expect(phone.toasts).toEqual([])
})

test('an answer without a record leaves the known one', async () => {
  phone.storage.set('token', 'A')
  phone.storage.set('userinfo', '{"userId":1,"nickName":"A"}')
  await userInfo()
  expect(useStore().userInfo.nickName).toBe('A')
  expect((await fetchUserRecord()).code).toBe(200)
})
