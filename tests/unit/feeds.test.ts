/*
 * Tests how lists of works are loaded, converted and kept in step with the user's likes and
 * follows. Answers of two services are turned into one kind of work, and the marks on such works
 * are shared, so a tap in one list must show in the others. Some tests hand in their own answers;
 * the rest go through the faked phone to the sandbox, which replies as user 1002. The sandbox
 * itself is also asked directly, to check whom it shows a private work.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { findCurrentWorkIndex } from '@/components/works/WorkFeed/currentWorkIndex'
import { usePublishedWorks, type PublishedWorksQuery } from '@/areas/works/publishedWorks/usePublishedWorks'
import { toFeedWork, aiWorkToFeedWork, type FeedWork } from '@/services/works/feedWork'
import { useRecommendations } from '@/services/works/useBatches'
import { useWorkActions } from '@/services/works/useWorkActions'
import { useListedWorkActions } from '@/services/works/useListedWorkActions'
import { itemFromHistory } from '@/areas/home/homeShell/mine/saved'
import { discoveryPageWorksList, uploadOriginalWorks } from '@/api/works/works'
import { userOf } from '../../sandbox/accounts'
import { findAnswer, endpointKey } from '../../sandbox/answers'
import '../../sandbox/home/userPages'
import '../../sandbox/works/originals'
import { reset } from '../../sandbox/sandboxData'
import { phone } from './uni'

/**
 * Each letter becomes one work with that letter as its id, so 'abc' is a list of three works.
 */
const works = (ids: string) => [...ids].map(id => ({ id }))

// In the last three rows the old and the new list have no work in common, so there is no neighbour
// to fall back on and the index returns to 0.
test.each([
  ['abc', 1, 'xabc', 2], // A work was added before the shown one, so the shown work has moved by one place.
  ['abc', 1, 'ac', 1], // The shown work was removed, so the next work takes its place.
  ['abc', 2, 'ab', 1], // The shown work was removed and was the last one, so the work before it is shown.
  ['abc', 2, 'xyz', 0],
  ['', 0, 'abc', 0],
  ['abc', 2, '', 0],
])(
  'in the feed "%s" the user sees the work at index %i; when the feed changes to "%s", he sees the work at index %i',
  (before, current, now, place) => expect(findCurrentWorkIndex(works(now), works(before), current)).toBe(place),
)

test('a feed loads one batch in advance, shows each work once, and ends after two empty batches', async () => {
  // One entry per request. The reload shows 'a' and 'bc' and already holds 'cd' in reserve, which
  // makes three requests for 'abc'.
  const answers = ['a', 'bc', 'cd', 'ef', '', '', 'x']
  let requestCount = 0
  const { rows, state, reload, more } = useRecommendations({
    fetch: async () => ({ code: 200, message: '', data: works(answers[requestCount++] ?? '') }),
    key: ({ id }) => id,
  })
  const readFeed = () => [rows.value.map(({ id }) => id).join(''), requestCount, state.value]
  await reload()
  expect(readFeed()).toEqual(['abc', 3, 'ready']) // the first batch has only one work, so the feed already shows the next batch, too
  // Two overlapping calls must neither lose nor repeat a batch. 'cd' adds just d because c is
  // already shown, 'ef' follows, and the two empty batches bring the count to 6.
  await Promise.all([more(), more()])
  expect(readFeed()).toEqual(['abcdef', 6, 'ended'])
  // Once the feed has ended, no request goes out, so the 'x' that is still waiting is not fetched.
  await more()
  expect(requestCount).toBe(6)
})

test('a batch that has failed is requested again', async () => {
  let tries = 0
  // The first answer has code 500 but carries works all the same; they must not appear, as the
  // code decides and not the data.
  const { rows, state, reload, more } = useRecommendations({
    fetch: async () => ({ code: tries++ ? 200 : 500, message: '', data: works('ab') }),
    key: ({ id }) => id,
    ahead: false,
  })
  await reload()
  expect([rows.value.length, state.value]).toEqual([0, 'failed'])
  await more()
  expect([rows.value.length, state.value]).toEqual([2, 'ready'])
})

/**
 * In this service giveLike 0 means liked and 1 means not liked. The separators at the end of img
 * and topic must not produce an empty picture or topic.
 */
const painting = (more: object) =>
  aiWorkToFeedWork({
    id: 1,
    userId: 5,
    img: '/1.png,/2.png,',
    upvote: 3,
    giveLike: 1,
    topic: '#山 #水 ',
    ...more,
  } as never)

test('works of both services are converted to the same fields', () => {
  expect(painting({ giveLike: 0, follow: null })).toMatchObject({
    pictures: ['/1.png', '/2.png'],
    topics: ['山', '水'],
    isPraise: true,
    isAttention: false,
    praiseNum: 3,
  })
  // A video keeps its img out of the pictures, and a product id of 0 means that no product is
  // attached.
  const original = { id: 1, fileType: 3, fileUrl: '/1.mp4', img: '/1.png', label: '#a##b#', tsmProductId: 0 }
  expect(toFeedWork(original as never)).toMatchObject({ pictures: [], video: '/1.mp4', topics: ['a', 'b'] })
  expect(toFeedWork(original as never)).not.toHaveProperty('product')
})

test('a like is shown at once and removed again when it is refused; a second tap sends nothing', async () => {
  phone.storage.set('token', 'buyer')
  const works = ref<FeedWork[]>([painting({}), painting({ id: 2 })])
  const { like } = useWorkActions('painting', works)
  const marks = () => works.value.map(({ isPraise, praiseNum }) => [isPraise, praiseNum])
  phone.answer = () => ({ data: { code: 4001, data: null, message: '作品已删除' } })
  // The second tap comes before the first is answered. Both calls give false, yet one request and
  // one message are all that may result.
  const tapped = [like(works.value[0]!), like(works.value[0]!)]
  // Read before any answer has arrived: the count goes from 3 to 4 at once, and the refusal below
  // must bring it back to 3.
  expect(marks()[0]).toEqual([true, 4])
  expect(await Promise.all(tapped)).toEqual([false, false])
  expect([marks()[0], phone.sent.length, phone.toasts]).toEqual([[false, 3], 1, ['作品已删除']])
  // The like gets no answer at all, so its outcome is unknown and the work is read again. That
  // second read decides, and it can finish after like() has returned, hence the polling below.
  phone.answer = ({ url }) =>
    url.includes('getWorkByID')
      ? { data: { code: 200, data: { id: 1, img: '', giveLike: 0, upvote: 4 } } }
      : { errMsg: 'fail' }
  await like(works.value[0]!)
  await expect.poll(() => marks()[0]).toEqual([true, 4]) // only the answer was lost: the platform has counted the like
})

test('a like or a follow shows in all places, also in works that load later, until the platform says otherwise', () => {
  vi.useFakeTimers()
  // The author's id is a string here and a number in the painting; the two must still count as the
  // same author.
  const original = (more: object) => toFeedWork({ id: 1, userId: '5', praiseNum: 3, ...more } as never)
  const open = ref([painting({}), original({}), original({ userId: 6 }), painting({ id: 2 })])
  // Only the first work is changed. A like reaches works with the same id and author, a follow
  // reaches all works of the author, so painting 2 is followed but not liked.
  Object.assign(open.value[0]!, { isAttention: true, isPraise: true, praiseNum: 4 })
  const marksOf = (works: FeedWork[]) => works.map(({ isPraise, isAttention }) => [isPraise, isAttention])
  const shown = marksOf(open.value)
  expect(shown).toEqual([
    [true, true],
    [true, true], // the same work in the other service
    [false, false], // another author's work, which has the same id in the other service
    [false, true],
  ])
  expect(marksOf([painting({})])).toEqual([[true, true]]) // this answer was sent before the user's taps
  vi.advanceTimersByTime(60_000)
  expect(marksOf([painting({})])).toEqual([[false, false]]) // meanwhile, the user has changed both on another phone
  // The newer answer counts for the works built from it; those already on the screen keep the
  // marks the user has seen.
  expect(marksOf(open.value)).toEqual(shown)
  vi.useRealTimers()
})

// The hook runs before every test of the file, also before those above it, which set their own
// answers where they need them. An endpoint without an entry in the sandbox answers with null
// data.
beforeEach(() => {
  reset()
  phone.answer = ({ method, url, data }) => ({
    data: {
      code: 200,
      data:
        findAnswer(endpointKey(method, url)).entry?.give(data as never, {
          user: userOf(1002)!,
          token: '',
          origin: '',
        }) ?? null,
    },
  })
})
// Values arrive as strings or numbers, as they do from a page address. A page holds five works, so
// page 2 is 705 to 709. In the second row, 707 is not on page 1 and is put in front of 700 to 704.
test.each<[PublishedWorksQuery, (string | number)[]]>([
  [{ id: '707', page: '2', firstLevelTab: '1', secondLevelTab: '1' }, [705, 706, 707, 708, 709]],
  [{ id: 707, page: 1 }, [707, 700, 701, 702, 703, 704]], // since the list was opened, the work has moved to another page of the list
  [{ id: 707, isManageWorks: 'false' }, [707]],
  [{ id: 709, page: 1, isUser: 'true' }, [708, 709, 710]],
  [{ userId: 1103 }, [7102, 782, 7107, 776, 7112]],
])('the list of works opens with the right works for %j', async (query, ids) => {
  phone.storage.set('token', 'buyer')
  const { rows, reload, more } = usePublishedWorks(query)
  await reload()
  expect(rows.value.map(({ id }) => id)).toEqual(ids)
  if (ids.length > 4) {
    await more()
    // A set drops repeated ids, so equal sizes mean that a work put in front did not come back
    // with its own page.
    expect(rows.value).toHaveLength(new Set(rows.value.map(({ id }) => id)).size)
  }
})

test('when a work was removed from the platform, the page says so and shows no other work', async () => {
  // The answer of the hook is kept, so that just the request for the details is refused and the
  // others still reach the sandbox.
  const { answer } = phone
  const gone = { code: 4001, message: '该作品已不存在' }
  phone.answer = call => (call.url.includes('originalWorksDetail') ? { data: gone } : answer(call))
  const { rows, failure, reload } = usePublishedWorks({ id: 99, page: 1 })
  await reload()
  expect([rows.value, failure.value]).toMatchObject([[], gone])
})

test('a like in the history counts for the work itself, and changes with the like in the viewer, where the work has another id', async () => {
  phone.storage.set('token', 'buyer')
  const { work } = itemFromHistory({ id: 1, dataType: 'ZPJ', targetId: 700, workId: 9, praiseNum: 3 } as never)
  const works = ref([work!])
  const bodies: unknown[] = []
  const { answer } = phone
  phone.answer = call => {
    bodies.push(call.data)
    return answer(call)
  }
  await useListedWorkActions(works).like(works.value[0]!)
  // The like must name targetId 700, neither the id 1 of the history entry nor the workId 9.
  expect(bodies).toEqual([{ type: 19, target: 700, status: 0 }])
  expect(works.value[0]).toMatchObject({ isPraise: true, praiseNum: 4 })
  // The viewer knows the work as 9. Taking the like back there must reach the row, although its
  // own like was sent for 700.
  toFeedWork({ id: 9 } as never).isPraise = false
  expect(works.value[0]).toMatchObject({ isPraise: false })
})

test('the sandbox shows a private work only to its author', () => {
  const as = (userId: number) => ({ user: userOf(userId)!, token: '', origin: '' })
  const ask = ({ method, path }: { method: string; path: string }, body: object, userId: number) =>
    findAnswer(endpointKey(method, path)).entry!.give(body as never, as(userId)) as { data: { content: string }[] }
  const content = '只给自己看'
  const draft = { content, fileName: 'image', fileType: 2, privilege: 0, upAndDownShelfStatus: 0, img: '/oss/a.png' }
  ask(uploadOriginalWorks, { ...draft, tsmProductId: '', paramJson: '' }, 1002)
  // The same list is read once as the author and once as another user. The limit of 99 keeps the
  // new work from being hidden on a later page.
  const isVisible = [1002, 1003].map(userId =>
    ask(discoveryPageWorksList, { firstLevelTab: 1, secondLevelTab: 1, page: 1, limit: 99 }, userId).data.some(
      work => work.content === content,
    ),
  )
  expect(isVisible).toEqual([true, false])
})
