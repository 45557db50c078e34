import { expect, test } from 'vitest'
import { usePagedList } from '@/components/pages/usePagedList'
import { useRecord } from '@/services/pages/useRecord'
import { useRecommendations } from '@/services/works/useBatches'
import { useStore } from '@/store'
import { reportChange } from '@/utils/calls/subjects'
import { dialogsOfOpenPages } from '@/utils/pages/confirm'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'

const deferred = () => {
  let release = (_rows: number[], _total?: number, _code?: number) => {}
  const answer = new Promise<never>(resolve => {
    release = (rows, total = 25, code = 200) =>
      resolve({ code, message: '', data: { data: rows, total }, shows: ['tasks'] } as never)
  })
  return { answer, release }
}
const page = (from: number, count = 10) => Array.from({ length: count }, (_, index) => from + index)

function list() {
  const calls: { page: number; query: string; release: ReturnType<typeof deferred>['release'] }[] = []
  let filter = 'a'
  const paged = usePagedList<number, string>({
    query: () => filter,
    key: row => row,
    load(page, _limit, query) {
      const { answer, release } = deferred()
      calls.push({ page, query, release })
      return answer
    },
  })
  return {
    paged,
    calls,
    setFilter: (next: string) => {
      filter = next
    },
  }
}
const settle = () => new Promise(resolve => setTimeout(resolve))

test('an answer for a previous filter is ignored, and further pages use the same filter as the first one', async () => {
  const { paged, calls, setFilter } = list()
  paged.reload()
  setFilter('b')
  paged.reload()
  calls[1]!.release(page(100))
  await settle()
  calls[0]!.release(page(0))
  setFilter('c')
  paged.more()
  paged.more() // nothing happens, because a page is loading already
  expect(calls.map(({ page, query }) => [page, query])).toEqual([
    [1, 'a'],
    [1, 'b'],
    [2, 'b'],
  ])
  expect(paged.rows.value).toEqual(page(100))
})

test('a page that has failed is requested again, and after rows were deleted, the next page leaves no row out', async () => {
  const { paged, calls } = list()
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  paged.more()
  calls[1]!.release([], 0, 500)
  await settle()
  expect(paged.state.value).toBe('failed')
  paged.more()
  calls[2]!.release(page(10))
  await settle()
  paged.drop(row => row < 5)
  paged.more()
  calls[3]!.release(page(15, 5).concat(page(20, 5)), 20)
  await settle()
  expect(calls.map(({ page }) => page)).toEqual([1, 2, 2, 2])
  expect(paged.rows.value).toEqual(page(5, 20))
  expect(paged.state.value).toBe('ended')
})

test('a page that loads while a row is deleted is requested again: no row is missing, and the deleted one does not return', async () => {
  const { paged, calls } = list()
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  paged.more()
  paged.drop(0)
  calls[1]!.release(page(10))
  await settle()
  calls[2]!.release(page(1), 24)
  await settle()
  expect(calls.map(({ page }) => page)).toEqual([1, 2, 1])
  expect(paged.rows.value).toEqual(page(1))
  paged.reload()
  paged.drop(1)
  calls[3]!.release(page(1), 24)
  await settle()
  calls[4]!.release(page(2), 23)
  await settle()
  expect(paged.rows.value).toEqual(page(2))
})

test('with another filter the old rows disappear at once; with the same filter they stay, even if loading fails', async () => {
  const { paged, calls, setFilter } = list()
  expect(paged.total.value).toBe('–')
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  for (const [filter, rowCount, total] of [
    ['a', 10, 25],
    ['b', 0, '–'],
  ] as const) {
    setFilter(filter)
    paged.reload()
    const whileLoading = [paged.rows.value.length, paged.total.value]
    calls.at(-1)!.release([], 0, 500)
    await settle()
    expect([...whileLoading, paged.rows.value.length, paged.total.value]).toEqual([rowCount, total, rowCount, total])
    expect(paged.failure.value).toMatchObject({ code: 500 })
  }
})

test('rows without an id are all shown, even if they look the same, and one of them can be removed', async () => {
  const line = () => ({ order: 7 })
  const platform = [line(), line(), line()]
  const paged = usePagedList({
    load: async () => ({ code: 200, message: '', data: { data: [...platform], total: platform.length } }),
    limit: Infinity,
  })
  await paged.reload()
  platform.pop()
  paged.drop(paged.rows.value[1]!)
  expect([paged.rows.value, paged.total.value]).toEqual([[line(), line()], 2])
  platform.pop()
  await paged.reload()
  expect(paged.rows.value).toEqual([line()])
})

test('after a change or when the user comes back, all pages load again with their own filter, not with a word that the user is still typing', async () => {
  const { paged, calls, setFilter } = list()
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  paged.more()
  calls[1]!.release(page(10))
  await settle()
  setFilter('half a w')
  for (const loadAgain of [() => reportChange('tasks'), paged.reloadShown]) {
    const sent = calls.length
    void loadAgain()
    await sleep(60)
    calls[sent]!.release(page(sent * 10))
    calls[sent + 1]!.release(page(sent * 10 + 10))
    await settle()
    expect(paged.rows.value).toEqual(page(sent * 10, 20))
  }
  expect(new Set(calls.map(({ query }) => query))).toEqual(new Set(['a']))
})

test('on a bad line, a long list can load again, and a second tap on 重试 sends nothing', async () => {
  let lostAnswers = 0
  let requests = 0
  const paged = usePagedList<number>({
    key: row => row,
    async load(number) {
      requests++
      if (lostAnswers-- > 0) throw new Error('网络错误')
      return { code: 200, message: '', data: { data: page(number * 10), total: 50 } }
    },
  })
  await paged.reload()
  await paged.more()
  for (const [lost, state] of [
    [2, 'ready'],
    [4, 'failed'],
  ] as const) {
    lostAnswers = lost
    await paged.reload()
    expect(paged.state.value).toBe(state)
  }
  requests = 0
  await Promise.all([paged.more(), paged.more()])
  expect([paged.state.value, requests]).toEqual(['ready', 2])
})

test('pulling down a long list requests only its first page', async () => {
  const { paged, calls } = list()
  void paged.reload()
  for (const from of [0, 10]) {
    calls.at(-1)!.release(page(from))
    await settle()
    void (from ? paged.reload('top') : paged.more())
  }
  expect([calls.length, paged.rows.value.length]).toEqual([3, 20])
  calls[2]!.release(page(100))
  await settle()
  expect([paged.rows.value, paged.state.value]).toEqual([page(100), 'ready'])
})

test('when the answer to a deletion is lost, the list loads again, and keeps its rows if that fails', async () => {
  const platform = [1, 2]
  let code = 200
  const paged = usePagedList<number>({
    load: async () => ({ code, message: '', data: { data: [...platform], total: platform.length } }),
    key: row => row,
  })
  await paged.reload()
  dialogsOfOpenPages.push({ shows: true, ask: async () => true })
  const isDeleted = await paged.remove(2, '确定删除？', async () => {
    platform.pop()
    throw new Error('网络错误')
  })
  expect([isDeleted, paged.rows.value, phone.toasts]).toEqual([false, [1], ['网络错误']])
  code = 500
  await paged.remove(1, '确定删除？', () => Promise.reject(new Error('网络错误')))
  dialogsOfOpenPages.pop()
  expect([paged.rows.value, paged.state.value]).toEqual([[1], 'failed'])
})

test('a deletion that the user confirms while another one runs follows that one, and runs only once', async () => {
  const platform = new Set([1, 2, 3])
  const paged = usePagedList<number>({
    load: async () => ({ code: 200, message: '', data: { data: [...platform], total: platform.size } }),
    key: row => row,
  })
  await paged.reload()
  dialogsOfOpenPages.push({ shows: true, ask: async () => true })
  const remove = (row: number) =>
    paged.remove(row, '确定删除？', async () => {
      await settle()
      return { code: platform.delete(row) ? 200 : 404, message: '', data: undefined }
    })
  const areDeleted = await Promise.all([remove(1), remove(2), remove(2)])
  dialogsOfOpenPages.pop()
  expect([areDeleted, paged.rows.value, phone.toasts]).toEqual([[true, true, false], [3], ['删除成功', '删除成功']])
})

test('a page that loads before the answer to a deletion has arrived leaves no row out', async () => {
  const platform = new Set(page(0, 30))
  const paged = usePagedList<number>({
    load: async (number, limit) => {
      const data = [...platform].slice((number - 1) * limit, number * limit)
      return { code: 200, message: '', data: { data, total: platform.size } }
    },
    key: row => row,
  })
  await paged.reload()
  dialogsOfOpenPages.push({ shows: true, ask: async () => true })
  await paged.remove(3, '确定删除？', async () => {
    platform.delete(3)
    await paged.more()
    return { code: 200, message: '', data: undefined }
  })
  dialogsOfOpenPages.pop()
  await settle()
  expect(paged.rows.value).toEqual([...platform].slice(0, 20))
})

const signIn = (userId?: number) => {
  phone.storage.set('token', userId ? 'token' : '')
  phone.storage.set('userinfo', userId ? JSON.stringify({ userId }) : '')
  useStore().setUserInfo(userId ? { userId } : {})
}

test('after a sign-out, the data of the previous user disappears, even if nothing new can be loaded', async () => {
  let code = 200
  const answer = <Data>(data: Data) => Promise.resolve({ code, message: '', data })
  const wallet = useRecord(() => answer({ balance: 12 }))
  const orders = usePagedList({ load: () => answer({ data: [1], total: 1 }), key: row => row })
  const reload = () => Promise.all([wallet.reload(), orders.reload()])
  signIn(1)
  await reload()
  code = 500
  await reload()
  expect([wallet.record.value, orders.rows.value]).toEqual([{ balance: 12 }, [1]])
  signIn()
  await reload()
  expect([wallet.record.value, orders.rows.value, wallet.state.value]).toEqual([undefined, [], 'failed'])
})

test('when the platform decides how many rows a page has, a short page is not taken for the last one', async () => {
  const requestedPages: number[] = []
  const paged = usePagedList<number>({
    limit: 0,
    key: row => row,
    load: async number => (
      requestedPages.push(number),
      { code: 200, message: '', data: { data: page(number * 6, 6), total: 12 } }
    ),
  })
  await paged.reload()
  expect(paged.state.value).toBe('ready')
  paged.drop(6)
  paged.drop(7)
  await paged.more() // loads the first page again, because rows have moved up
  await paged.more()
  expect([paged.state.value, paged.rows.value.length, requestedPages]).toEqual(['ended', 12, [1, 1, 2]])
})

test('renewing a record removes the old one at once, even if the new one cannot be loaded', async () => {
  let code = 200
  const account = useRecord(() => Promise.resolve({ code, message: '', data: { bound: false } }))
  await account.reload()
  code = 500
  const renewed = account.renew()
  expect([account.record.value, account.state.value]).toEqual([undefined, 'loading'])
  await renewed
  expect([account.record.value, account.state.value]).toEqual([undefined, 'failed'])
})

test('after a login, everything that was loaded before loads again, and nothing else', async () => {
  const requests: string[] = []
  const load = (name: string) => async () => {
    requests.push(name)
    return { code: 200, message: '', data: { data: page(0), total: 20 } }
  }
  const record = useRecord(load('record'))
  const list = usePagedList<number>({ load: load('list'), key: row => row })
  const feed = useRecommendations<number>({
    ahead: false,
    key: row => row,
    async fetch() {
      requests.push('feed')
      return { code: 200, message: '', data: page(0) }
    },
  })
  useRecord(load('later'))
  signIn()
  await Promise.all([record.reload(), list.reload(), feed.reload()])
  requests.length = 0
  signIn(1)
  await settle()
  expect(requests).toEqual(['record', 'list', 'feed'])
  signIn()
  await settle()
  signIn(1) // the same user signs in again, so nothing has to load
  await settle()
  expect(requests).toHaveLength(3)
})

test('a page that is requested during a reload leaves no row out, whichever answer arrives first', async () => {
  for (const order of [
    [1, 2],
    [2, 1],
  ]) {
    const { paged, calls } = list()
    const answer = (place: number) => {
      calls[place]!.release(page(calls[place]!.page * 10 - 10), 45)
      return settle()
    }
    paged.reload()
    await answer(0)
    paged.reload()
    paged.more()
    for (const place of [...order, 3, 4, 5, 6]) {
      if (calls[place]) await answer(place)
      if (paged.rows.value.length < 30) paged.more() // the user has reached the end of the list
    }
    expect(paged.rows.value).toEqual(page(0, 30))
  }
})
