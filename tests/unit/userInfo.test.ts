import { expect, test, vi } from 'vitest'
import { getTokenParameter } from '@/platform/plugins'
import { signOutLocally } from '@/services/session/session'
import { signOut } from '@/areas/account/services/signOut'
import { completeLogin } from '@/services/session/finishLogin'
import { fetchUserRecord, userInfo } from '@/services/session/userInfo'
import { useStore } from '@/store'
import { getToken, storedUser } from '@/utils/calls/token'
import { getInvitationCode } from '@/utils/pages/invitation'
import { phone } from './uni'

test('a user record that arrives after a sign-out or after the login of another user is ignored', async () => {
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
    await expect(late).rejects.toMatchObject({ code: 401 })
    expect([phone.storage.get('userinfo'), store.userInfo, store.isLogin]).toEqual(['', {}, signedIn])
  }
  expect(phone.toasts).toEqual([])
})

test('the record of a user whom the phone does not know yet is requested until it arrives', async () => {
  vi.useFakeTimers()
  phone.storage.set('token', 'A')
  phone.answer = () => ({ errMsg: 'request:fail' })
  await expect(userInfo()).rejects.toThrow()
  await vi.advanceTimersByTimeAsync(5000)
  phone.answer = () => ({ data: { code: 200, data: { userId: 1, nickName: 'A' } } })
  await vi.advanceTimersByTimeAsync(5000)
  expect(useStore().userInfo.nickName).toBe('A')
  expect(phone.sent).toHaveLength(3)
  vi.useRealTimers()
})

test('an answer without a record does not delete the stored one', async () => {
  phone.storage.set('token', 'A')
  phone.storage.set('userinfo', '{"userId":1,"nickName":"A"}')
  await userInfo()
  expect(useStore().userInfo.nickName).toBe('A')
  expect((await fetchUserRecord()).code).toBe(200)
})

test('a sign-out first ends the push messages to this phone, and then deletes what belongs to the user, except his drafts', async () => {
  const readRequests = () => phone.sent.map(({ url }) => url.split('/').pop()!.split('?')[0])
  let unbound = () => {}
  phone.answer = ({ url }) =>
    url.includes('unbind')
      ? new Promise(resolve => {
          unbound = () => resolve({ data: { code: 200 } })
        })
      : { data: { code: 200 } }
  phone.storage = new Map([
    ['token', 'A'],
    ['keywordlist', '["离婚"]'],
    ['draft:essay:1', '草稿'],
    ['oderInfo', '{}'],
    ['isExpired', '{"inviteCode":"ABC"}'],
  ])
  const out = signOut()
  await new Promise(resolve => setTimeout(resolve))
  expect(readRequests()).toEqual(['unbind'])
  unbound()
  await out
  expect(readRequests()).toEqual(['unbind', 'logout'])
  expect([...phone.storage.keys()].sort()).toEqual(['appShow', 'draft:essay:1', 'isExpired', 'token', 'userinfo'])
  expect(getInvitationCode()).toBe('ABC') // the invitation still counts for the next user who registers

  for (const key of ['keywordlist', 'workSearchHistory']) phone.storage.set(key, '["离婚"]')
  signOutLocally() // the login has expired
  expect([...phone.storage.keys()].filter(key => /^keyword|^workSearch/.test(key))).toEqual([])
})

test('a user can log in, stay signed in and sign out although the storage is full', async () => {
  phone.storage.set('token', 'former')
  uni.setStorageSync = () => {
    throw new Error('QuotaExceededError')
  }
  phone.answer = () => ({ data: { code: 200, data: { userId: 1 } } })
  await completeLogin('A', 'password')
  expect([getToken(), storedUser().userId]).toEqual(['A', 1])
  expect(getTokenParameter()).toEqual({ token: 'bearer A' })
  signOutLocally()
  expect(getToken()).toBe('')
})
