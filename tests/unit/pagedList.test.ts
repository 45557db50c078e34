import { expect, test } from 'vitest'
import { usePagedList } from '@/components/pages/usePagedList'
import { useRecord } from '@/services/pages/useRecord'
import { useRecommendations } from '@/services/works/useBatches'
import { useStore } from '@/store'
import { questionHosts } from '@/utils/pages/confirm'
import { phone } from './uni'

const deferred = () => {
  let release = (_rows: number[], _total?: number, _code?: number) => {}
  const answer = new Promise<never>(resolve => {
    release = (rows, total = 25, code = 200) => resolve({ code, message: '', data: { data: rows, total } } as never)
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

test('an answer to an outdated filter is dropped, and further pages repeat the filter of the first', async () => {
  const { paged, calls, setFilter } = list()
  paged.reload()
  setFilter('b')
  paged.reload()
  calls[1]!.release(page(100))
  await settle()
  calls[0]!.release(page(0))
  setFilter('c')
  paged.more()
  paged.more() // one load at a time
  expect(calls.map(({ page, query }) => [page, query])).toEqual([
    [1, 'a'],
    [1, 'b'],
    [2, 'b'],
  ])
  expect(paged.rows.value).toEqual(page(100))
})

test('a failed page is asked again; after a deletion no row is skipped', async () => {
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

test('a page that was on its way during a deletion is asked for again: no row is skipped, none comes back', async () => {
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
  paged.refresh()
  paged.drop(1)
  calls[3]!.release(page(1), 24)
  await settle()
  calls[4]!.release(page(2), 23)
  await settle()
  expect(paged.rows.value).toEqual(page(2))
})

test('rows of another filter go at once, those of the same one stay, also when they cannot be loaded again', async () => {
  const { paged, calls, setFilter } = list()
  expect(paged.total.value).toBe('–')
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  for (const [filter, left, total] of [
    ['a', 10, 25],
    ['b', 0, '–'],
  ] as const) {
    setFilter(filter)
    paged.reload()
    const seen = [paged.rows.value.length, paged.total.value, paged.state.value]
    calls.at(-1)!.release([], 0, 500)
    await settle()
    expect([...seen, paged.rows.value.length, paged.total.value]).toEqual([left, total, 'loading', left, total])
    expect(paged.failure.value).toMatchObject({ code: 500 })
  }
})

test('rows without an id all show, also those that look the same; one of them can go', async () => {
  const line = () => ({ order: 7 })
  const paged = usePagedList({
    load: async () => ({ code: 200, message: '', data: { data: [line(), line(), line()], total: 3 } }),
  })
  await paged.reload()
  paged.drop(paged.rows.value[1]!)
  expect([paged.rows.value, paged.total.value]).toEqual([[line(), line()], 2])
})

test('a refresh reads all loaded pages again, not those of a word that one has begun to type', async () => {
  const { paged, calls, setFilter } = list()
  paged.reload()
  calls[0]!.release(page(0))
  await settle()
  paged.more()
  calls[1]!.release(page(10))
  await settle()
  setFilter('half a w')
  paged.refresh()
  calls[2]!.release(page(50))
  calls[3]!.release(page(60))
  await settle()
  expect(paged.rows.value).toEqual(page(50, 20))
  expect(calls.map(({ query }) => query)).toEqual(['a', 'a', 'a', 'a'])
})

test('a deletion without an answer reads the list again', async () => {
  const platform = [1, 2]
  const paged = usePagedList<number>({
    load: async () => ({ code: 200, message: '', data: { data: [...platform], total: platform.length } }),
    key: row => row,
  })
  await paged.reload()
  questionHosts.push({ shows: true, ask: async () => true })
  const gone = await paged.remove(2, '确定删除？', async () => {
    platform.pop()
    throw new Error('网络错误')
  })
  questionHosts.pop()
  expect([gone, paged.rows.value, phone.toasts]).toEqual([false, [1], ['网络错误']])
})

test('what is confirmed while another deletion runs goes next, and once', async () => {
  const platform = new Set([1, 2, 3])
  const paged = usePagedList<number>({
    load: async () => ({ code: 200, message: '', data: { data: [...platform], total: platform.size } }),
    key: row => row,
  })
  await paged.reload()
  questionHosts.push({ shows: true, ask: async () => true })
  const remove = (row: number) =>
    paged.remove(row, '确定删除？', async () => {
      await settle()
      return { code: platform.delete(row) ? 200 : 404, message: '', data: undefined }
    })
  const gone = await Promise.all([remove(1), remove(2), remove(2)])
  questionHosts.pop()
  expect([gone, paged.rows.value, phone.toasts]).toEqual([[true, true, false], [3], ['删除成功', '删除成功']])
})

test('a page that comes while a deletion waits for its answer leaves no row out', async () => {
  const platform = new Set(page(0, 30))
  const paged = usePagedList<number>({
    load: async (number, limit) => {
      const data = [...platform].slice((number - 1) * limit, number * limit)
      return { code: 200, message: '', data: { data, total: platform.size } }
    },
    key: row => row,
  })
  await paged.reload()
  questionHosts.push({ shows: true, ask: async () => true })
  await paged.remove(3, '确定删除？', async () => {
    platform.delete(3)
    await paged.more()
    return { code: 200, message: '', data: undefined }
  })
  questionHosts.pop()
  await settle()
  expect(paged.rows.value).toEqual([...platform].slice(0, 20))
})

const signIn = (userId?: number) => {
  phone.storage.set('token', userId ? 'token' : '')
  phone.storage.set('userinfo', userId ? JSON.stringify({ userId }) : '')
  useStore().setUserInfo(userId ? { userId } : {})
}

test('what a user has read is gone once he has left and it cannot be loaded again', async () => {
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

test('where the platform sets the size of a page, a short one is not the last', async () => {
  const asked: number[] = []
  const paged = usePagedList<number>({
    limit: 0,
    key: row => row,
    load: async number => (
      asked.push(number),
      { code: 200, message: '', data: { data: page(number * 6, 6), total: 12 } }
    ),
  })
  await paged.reload()
  expect(paged.state.value).toBe('ready')
  await paged.more()
  expect([paged.state.value, paged.rows.value.length, asked]).toEqual(['ended', 12, [1, 2]])
})

test('after an accepted change the old state is not offered again, whether the new one comes or not', async () => {
  let code = 200
  const answer = <Data>(data: Data) => Promise.resolve({ code, message: '', data })
  const account = useRecord(() => answer({ bound: false }))
  const orders = usePagedList({ load: () => answer({ data: ['待付款'], total: 1 }), key: row => row })
  await Promise.all([account.reload(), orders.reload()])
  code = 500
  const renewed = Promise.all([account.renew(), orders.renew()])
  expect([account.record.value, account.state.value]).toEqual([undefined, 'loading'])
  await renewed
  expect([account.record.value, account.state.value]).toEqual([undefined, 'failed'])
  expect([orders.rows.value, orders.state.value]).toEqual([[], 'failed'])
})

test('what has been asked for loads again after a login and for another user, in its place; what has not, waits', async () => {
  const asked: string[] = []
  const load = (what: string) => async () => {
    asked.push(what)
    return { code: 200, message: '', data: { data: page(0), total: 20 } }
  }
  const record = useRecord(load('record'))
  const list = usePagedList<number>({ load: load('list'), key: row => row })
  const feed = useRecommendations<number>({
    ahead: false,
    key: row => row,
    async fetch() {
      asked.push('feed')
      return { code: 200, message: '', data: page(0) }
    },
  })
  useRecord(load('later'))
  signIn()
  await Promise.all([record.reload(), list.reload(), feed.reload()])
  asked.length = 0
  signIn(1)
  await settle()
  expect(asked).toEqual(['record', 'list', 'feed'])
  signIn()
  await settle()
  signIn(1) // he is back, and finds what he has left
  await settle()
  expect(asked).toHaveLength(3)
  signIn(2)
  expect(record.record.value).toBeDefined()
  await Promise.resolve()
  expect([record.record.value, list.rows.value, feed.rows.value]).toEqual([undefined, [], []])
  await settle()
  expect(asked).toHaveLength(6)
})

test('a page that is asked for during a refresh leaves no row out, whichever of the two comes first', async () => {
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
    paged.refresh()
    paged.more()
    for (const place of [...order, 3, 4, 5, 6]) {
      if (calls[place]) await answer(place)
      if (paged.rows.value.length < 30) paged.more() // its end is in sight
    }
    expect(paged.rows.value).toEqual(page(0, 30))
  }
})
