import { expect, test } from 'vitest'
import { isAnswerLost, request, type RequestOptions } from '@/utils/calls/request'
import { getFailureReason } from '@/utils/text/refusals'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'
import '@/services/session/session'

const url = 'a/b'
const json =
  (data: unknown, statusCode = 200, header = {}) =>
  () => ({ statusCode, data, header })

test.each<[string, Partial<RequestOptions>, string | undefined, string, string | undefined]>([
  ['the default prefix is used', {}, undefined, '/inkvaleapi/a/b', 'bearer t'],
  ['no prefix is used', {}, '', 'a/b', 'bearer t'],
  ['a leading slash stays', { url: '/a' }, '/yxvbapi/', '/yxvbapi//a', 'bearer t'],
  ['a foreign host gets no login', { baseUrl: 'https://files/' }, '/x/', 'https://files/a/b', undefined],
  ['the caller’s own credential is used', { header: { Authorization: 'Basic x' } }, '/x/', '/x/a/b', 'Basic x'],
])('a request has the right address and credential: %s', async (_, options, prefix, address, credential) => {
  phone.storage.set('token', 't')
  await request({ url, ...options }, prefix)
  expect(phone.sent[0]).toMatchObject({ url: address })
  expect(phone.sent[0]!.header.Authorization).toBe(credential)
})

test('form fields without a value are not sent as the words "undefined" or "null"', async () => {
  await request({
    url,
    method: 'POST',
    data: { a: 1, b: undefined, c: null },
    header: { 'content-type': 'application/x-www-form-urlencoded' },
  })
  expect(phone.sent[0]!.data).toEqual({ a: 1, c: '' })
})

test.each([
  [{ code: 200, data: 1 }, '网络错误', []],
  [{ code: 500, message: 'x' }, 'x', ['系统错误']],
  [{ code: 7003, message: '用完了', data: { title: '开通' } }, '用完了', []],
  [{ code: 9002, message: '已下架', data: {} }, '已下架', []],
  [{ code: 9002, message: '已下架', data: 'x' }, '已下架', ['已下架']],
  [{ error: 'invalid_grant', error_description: '密码错误' }, '密码错误', []],
  ['<html>', '网络错误', []],
])('the answer %j has the message %s; with the option toast, the user reads %j', async (body, message, toasts) => {
  phone.answer = json(body)
  expect(await request({ url })).toMatchObject({ message })
  expect(phone.toasts).toEqual([])
  await request({ url, toast: true })
  expect(phone.toasts).toEqual(toasts)
})

test('a failed request rejects, shows no message and closes its loading cover', async () => {
  for (const [status, code, reason] of [
    [502, 502, '系统错误'],
    [504, undefined, '网络错误，请稍后重试'],
  ] as const) {
    phone.answer = json('<html>', status)
    const failure = await request({ url, showLoading: true }).catch(failure => failure)
    expect([failure.code, isAnswerLost(failure), getFailureReason(failure)]).toEqual([code, true, reason])
  }
  phone.answer = json({ code: 4001, message: '维护中' }, 503) // the status is an error, but the answer comes from the platform itself and not from a gateway
  expect(await request({ url })).toMatchObject({ code: 4001 })
  phone.answer = () => ({ errMsg: 'request:fail abort' })
  await expect(request({ url, showLoading: true })).rejects.toThrow('request:fail abort')
  expect(phone).toMatchObject({ covers: 0, toasts: [] })
})

test('a file is returned as it is', async () => {
  phone.answer = json('bytes', 200, { 'content-disposition': 'attachment' })
  expect(await request({ url, responseType: 'arraybuffer' })).toMatchObject({ statusCode: 200, data: 'bytes' })
})

test('HTTP 401 signs the user out and asks for a login, unless he has signed in again since the request was sent', async () => {
  phone.storage.set('token', 'old')
  let release = () => {}
  phone.answer = () =>
    new Promise(resolve => {
      release = () => resolve({ statusCode: 401 })
    })
  const late = request({ url }).catch(reason => reason)
  await Promise.resolve()
  phone.storage.set('token', 'new')
  release()
  expect(await late).toEqual({ code: 401, message: 'Unauthorized' })
  expect(phone.storage.get('token')).toBe('new')
  expect(phone.modals).toEqual([])

  phone.answer = json({}, 401)
  await request({ url, hideLoginModal: true }).catch(() => {})
  expect(phone.storage.get('token')).toBe('')
  expect(phone.modals).toEqual([])
  phone.storage.set('token', 'new')
  await Promise.all([1, 2, 3].map(() => request({ url }).catch(() => {})))
  // The user has declined, so he isn't asked again for requests that were sent before, or that the page sends at once to load again.
  await request({ url }).catch(() => {})
  expect(phone.modals).toEqual(['当前功能需要登录才能使用'])
  await sleep(201)
  await request({ url }).catch(() => {})
  expect(phone.modals).toHaveLength(2)
  await sleep(201)
})

test('the loading cover of a request closes before the question about the login, and a newer cover stays', async () => {
  let coversAtQuestion = -1
  let answer = () => {}
  uni.showModal = (({ success }: { success: (answer: { confirm: boolean }) => void }) => {
    coversAtQuestion = phone.covers
    answer = () => success({ confirm: false })
  }) as unknown as typeof uni.showModal
  phone.answer = json({}, 401)
  const refused = withLoadingCover(() => request({ url })).catch(() => {})
  expect(phone.covers).toBe(1)
  await expect.poll(() => coversAtQuestion).toBe(0)
  withLoadingCover(() => new Promise(() => {}))
  answer()
  await refused
  expect(phone.covers).toBe(1)
})

test('after a sign-out, an answer for the previous user is refused without a message; answers to requests without his login still arrive', async () => {
  const signOutMeanwhile = async (before: string, next: string, answer: object, options = {}) => {
    let release = () => {}
    phone.storage.set('token', before)
    phone.answer = () => new Promise(resolve => (release = () => resolve(answer)))
    const late = request({ url, ...options }).then(
      ({ code }) => code,
      ({ code }) => `refused ${code}`,
    )
    await Promise.resolve()
    phone.storage.set('token', next)
    release()
    return late
  }
  const good = { data: { code: 200, data: 'of A' } }
  for (const answer of [good, { statusCode: 401 }, { statusCode: 502 }, { errMsg: 'request:fail' }])
    for (const next of ['B', '']) expect(await signOutMeanwhile('A', next, answer)).toBe('refused 401')
  expect([phone.toasts, phone.modals]).toEqual([[], []])

  expect(await signOutMeanwhile('', 'B', good)).toBe(200)
  expect(await signOutMeanwhile('A', 'B', good, { header: { Authorization: 'Basic x' } })).toBe(200)
  phone.answer = json({}, 401)
  phone.storage.set('token', 'C')
  await request({ url, hideLoginModal: true }).catch(() => {})
  expect(await signOutMeanwhile('C', '', good)).toBe(200)
})
