import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type AiAnswerOrderItem, aiAnswerMulti } from '@/api/essays/essay'
import { useAiAnswerJob } from '@/areas/essays/services/useAiAnswerJob'
import { signOutLocally } from '@/services/session/session'
import { useStore } from '@/store'
import { loginExpiry } from '@/utils/calls/token'
import { phone } from './uni'

const { job, outcomes, order, resume, stop } = useAiAnswerJob()
const set = { id: 41, areaCode: 10 }
const items: AiAnswerOrderItem[] = [5, 6].map(qid => ({ areaCode: 10, qid, materialIds: [1] }))
const accepted = { code: 200, data: items.map(({ qid }) => ({ questionId: qid, answerId: Number(qid) * 10 })) }
const answered = { id: 50, questionId: 5, answers: '{}', status: 1 }
const RUNNING = { code: 2002, data: null }

/**
 * The answers of the platform. The key is the last part of the request's address. Each request takes the next answer; the last one is
 * repeated. `undefined` means that the request is lost.
 */
let platformAnswers: Record<string, (object | undefined)[]>
const requestsTo = (name: string) => phone.sent.filter(({ url }) => url.endsWith(name))
const begin = () => order(set, [5, 6], () => aiAnswerMulti(items))

function signIn(userId: number) {
  phone.storage.set('token', `token${userId}`)
  phone.storage.set('userinfo', JSON.stringify({ userId }))
  useStore().setUserInfo({ userId })
}
beforeEach(() => {
  vi.useFakeTimers()
  signIn(1)
  platformAnswers = { aiAnswerMulti: [accepted], queryAiAnswerMulti: [RUNNING], stopAiAnswer: [{ code: 200 }] }
  phone.answer = ({ url }) => {
    const list = platformAnswers[url.split('/').pop()!]
    if (!list) return { data: { code: 200, data: 3 } }
    const data = list.length > 1 ? list.shift() : list[0]
    return data ? { data } : { errMsg: 'request:fail' }
  }
})
afterEach(async () => {
  platformAnswers.queryAiAnswerMulti = [{ code: 2001 }] // ends the job, which would otherwise go on in the next test
  await vi.advanceTimersByTimeAsync(10_000)
  signOutLocally()
  vi.useRealTimers()
})

const unsure = [5, 6].map(qid => ({ qid, unsure: true }))
test.each([
  [
    'when the platform refuses one question',
    [{ code: 4001, message: '不足', data: [{ qid: 6 }] }],
    [],
    [{ qid: 6 }],
    '不足',
  ],
  ['when the platform does not answer', [undefined], [], unsure, '网络异常，请先查看答案记录'],
  ['when the platform’s answer has no id', [{ code: 200, data: null }], [], unsure, '网络异常，请先查看答案记录'],
  [
    'with one answer and one failure, although a request was lost in between',
    [accepted],
    [RUNNING, undefined, { code: 200, data: [{ id: 60, questionId: 6, status: 0 }, answered] }],
    [{ qid: 5, result: answered }, { qid: 6 }],
  ],
  [
    'when loading the answers fails',
    [accepted],
    [{ code: 500, message: '系统错误', data: null }],
    [{ qid: 5 }, { qid: 6 }],
  ],
  ['when the user has stopped it on another device', [accepted], [{ code: 2001, data: null }], []],
])(
  'an order for AI answers ends %s, and the failed questions are known',
  async (_, orders, answers, end, toast?: string) => {
    platformAnswers = { ...platformAnswers, aiAnswerMulti: orders, queryAiAnswerMulti: answers }
    begin()
    await expect(begin()).rejects.toThrow('请等上一个AI专业作答完成')
    await vi.advanceTimersByTimeAsync(10_000)
    expect(outcomes.value).toEqual(end)
    expect(job.value).toBeUndefined()
    expect(phone.storage.has('draft:essayAnswers:1')).toBe(false)
    expect(phone.toasts).toEqual(toast ? [toast] : [])
    expect(requestsTo('/aiAnswerMulti')).toHaveLength(1)
  },
)

test('a refused request to stop changes nothing; stopping the last question ends the job', async () => {
  platformAnswers.stopAiAnswer = [{ code: 500, message: '系统错误' }, { code: 200 }]
  begin()
  await vi.advanceTimersByTimeAsync(3000)
  await expect(stop(5)).rejects.toMatchObject({ code: 500 })
  expect(job.value!.items).toHaveLength(2)
  await stop(5)
  await vi.advanceTimersByTimeAsync(4000)
  expect(requestsTo('/queryAiAnswerMulti').map(({ data }) => data)).toEqual([{ ids: '50,60' }, { ids: '60' }])
  await stop(6)
  await vi.advanceTimersByTimeAsync(9000)
  expect(job.value).toBeUndefined()
  expect(requestsTo('/queryAiAnswerMulti')).toHaveLength(2)
})

test('after a restart or a new login, the job goes on for the user who has started it, and its time counts from the start', async () => {
  const stored = { userId: 1, ...set, start: Date.now() - 250_000, items: [{ qid: 5, answerId: 50 }] }
  phone.storage.set('draft:essayAnswers:1', JSON.stringify(stored))
  resume()
  await vi.advanceTimersByTimeAsync(3000)
  expect(requestsTo('/queryAiAnswerMulti')).toHaveLength(1)

  signOutLocally()
  signIn(2)
  await vi.advanceTimersByTimeAsync(9000)
  expect(requestsTo('/queryAiAnswerMulti')).toHaveLength(1)
  expect(job.value).toBeUndefined()

  signOutLocally()
  signIn(1)
  await expect(begin()).rejects.toThrow('请等上一个AI专业作答完成')
  await vi.advanceTimersByTimeAsync(3000)
  expect(job.value?.items).toEqual(stored.items)
  expect(requestsTo('/queryAiAnswerMulti')).toHaveLength(2)
})

test('when the login expires before an order is answered, the user finds the job after he has signed in again', async () => {
  const { answer } = phone
  phone.answer = sent => {
    if (!sent.url.endsWith('/aiAnswerMulti')) return answer(sent)
    loginExpiry.refused = 'token1'
    signOutLocally()
    return answer(sent)
  }
  begin()
  await vi.advanceTimersByTimeAsync(100)
  expect(job.value).toBeUndefined()
  signIn(1)
  await vi.advanceTimersByTimeAsync(100)
  expect(job.value?.items.map(({ answerId }) => answerId)).toEqual([50, 60])
})
