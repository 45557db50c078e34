import { beforeEach, expect, test } from 'vitest'
import { createAuthorSequence, createListSequence, type WorkSequence } from '@/areas/works/aiWorks/workSequences'
import { useWorkSequence } from '@/areas/works/aiWorks/useWorkSequence'
import '../../sandbox/works/aiWorks'
import { catalogue, workOf } from '../../sandbox/shopping/catalogue'
import { findAnswer, endpointKey, RawAnswer } from '../../sandbox/answers'
import { userOf } from '../../sandbox/accounts'
import { reset } from '../../sandbox/sandboxData'
import { phone } from './uni'

const settle = () => new Promise(resolve => setTimeout(resolve, 10))
const countRequests = (path: string) => phone.sent.filter(({ url }) => url.includes(path)).length
/** Requests about the work with this id get no answer. */
let lostWorkId = ''

beforeEach(() => {
  reset()
  lostWorkId = ''
  phone.answer = ({ method, url, data }) => {
    const query = Object.fromEntries(new URL(url, 'http://app').searchParams)
    if (lostWorkId && query.id === lostWorkId) return { errMsg: 'request:fail' }
    const { entry } = findAnswer(endpointKey(method, url.replace(/\?.*/, '')))
    const answer = entry!.give({ ...query, ...(data as object) } as never, {
      user: userOf(1002)!,
      token: '',
      origin: '',
    })
    return { data: answer instanceof RawAnswer ? answer.body : { code: 200, data: answer } }
  }
})
const deleteWorks = (...ids: number[]) => {
  catalogue.works = catalogue.works.filter(({ id }) => !ids.includes(Number(id)))
}
async function walk(trail: WorkSequence, side: -1 | 1) {
  const ids = []
  for (let work = await trail.next(side); work; work = await trail.next(side)) ids.push(work.id)
  return ids
}

test('the viewer skips deleted works of a list, and after its end goes on with the results of the search', async () => {
  deleteWorks(7103, 7105)
  workOf(7100)!.images = []
  const ids = Array.from({ length: 7 }, (_, index) => 7100 + index)
  const trail = createListSequence({ ids, index: 4, page: 1, keyword: '云海', type: 2 })
  expect(await trail.start()).toMatchObject({ id: 7104 })
  expect(await walk(trail, -1)).toEqual([7102, 7101])
  expect(await walk(trail, 1)).toEqual([7106])
  expect(trail.end(1)).toBe('当前图文已浏览完毕')
  expect(phone.toasts).toEqual([]) // the user has not reached the end yet
  expect(countRequests('searchWork')).toBe(1)
})

test('after a list of the plaza, the viewer shows ten recommended works and then ends', async () => {
  const trail = createListSequence({ ids: [7100, 7104], index: 1, plaza: true })
  await trail.start()
  expect(await walk(trail, 1)).toHaveLength(8) // two of the ten works are in the list already
  expect(await walk(trail, 1)).toEqual([])
  expect(countRequests('Recommend')).toBe(1)
})

test('among the works of an author, earlier ones follow below and newer ones above, and private ones are skipped', async () => {
  workOf(7110)!.isPrivate = true
  const trail = createAuthorSequence(7115, 1102)
  expect(await trail.start()).toMatchObject({ id: 7115 })
  expect((await walk(trail, 1)).slice(0, 2)).toEqual([7120, 7125])
  expect(await walk(trail, -1)).toEqual([7105, 7100])
  expect(await createAuthorSequence(7110, 1102).start()).toMatchObject({ id: 7115 })
})

test('a neighbouring work whose answer was lost is requested again at the next touch, and each work is listed once', async () => {
  lostWorkId = '7101'
  const { rows, reload, reach, state } = useWorkSequence(
    createListSequence({ ids: [7100, 7101, 7102], index: 0, plaza: true }),
  )
  await reload()
  await settle()
  expect(rows.value.map(({ id }) => id)).toEqual([7100])
  lostWorkId = ''
  reach()
  reach()
  await settle()
  expect(rows.value.map(({ id }) => id)).toEqual([7100, 7101])
  expect(state.value).toBe('ready')
})
