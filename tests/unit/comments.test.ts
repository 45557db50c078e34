import { beforeEach, expect, test, vi } from 'vitest'
import type { WorkComment } from '@/api/works/works'
import { useThread } from '@/components/works/WorkComments/useThread'
import { useWorkComments } from '@/components/works/WorkComments/useWorkComments'
import { commentSource } from '@/services/works/commentSource'
import { userOf } from '../../sandbox/accounts'
import { findAnswer, endpointKey } from '../../sandbox/answers'
import { workOf } from '../../sandbox/shopping/catalogue'
import { comments } from '../../sandbox/shopping/comments'
import { reset } from '../../sandbox/world'
import { phone } from './uni'

vi.mock('@/services/files/upload', async original => ({
  ...(await original<object>()),
  uploadFiles: async () => [{ path: '/oss/uploads/park.jpg' }],
}))

const settle = () => new Promise(resolve => setTimeout(resolve, 5))

beforeEach(() => {
  reset()
  phone.storage.set('token', 'buyer')
  phone.storage.set('userinfo', JSON.stringify(userOf(1002)))
  phone.answer = ({ method, url, data }) => {
    const { entry } = findAnswer(endpointKey(method, url))
    return {
      data: { code: 200, data: entry?.give(data as never, { user: userOf(1002)!, token: '', origin: '' }) ?? null },
    }
  }
})

function popup(kind: Parameters<typeof commentSource>[0] = 'discover') {
  const counts: number[] = []
  const popup = useWorkComments({
    source: commentSource(kind),
    counted: total => counts.push(total),
  })
  return {
    ...popup,
    counts,
    threadOf: (comment: WorkComment) =>
      useThread(comment, (...page) => popup.loadReplies(comment.id, ...page), commentSource(kind).thread),
  }
}

test('a reply with a picture stands on top of its thread and names whom it answers; the work counts one more', async () => {
  const { comentPopup, list, threadOf, reply, attach, text, send, counts, scrollTo, editing } = popup()
  comentPopup({ id: 700, commentTotal: 27 })
  await settle()
  const [first] = list.rows.value
  const thread = threadOf(first!)
  await thread.more()
  const answered = thread.replies.value[1]!
  reply(answered, first!, thread)
  await attach()
  text.value = '谢谢'
  await Promise.all([send(), send()])
  await settle()

  const posted = thread.replies.value[0]!
  expect(posted).toMatchObject({
    content: '谢谢',
    files: '/oss/uploads/park.jpg',
    parentId: answered.id,
    parentNickName: answered.nickName,
    rootId: first!.id,
  })
  expect([counts, workOf(700)!.comments, thread.total.value, editing.value, scrollTo.value]).toEqual([
    [28],
    28,
    14,
    false,
    `list${posted.id}`,
  ])
  while (thread.hasMore.value) await thread.more()
  expect(thread.replies.value.map(({ id }) => id)).toEqual([...new Set(thread.replies.value.map(({ id }) => id))])
  expect(thread.replies.value).toHaveLength(14)
  expect(threadOf(first!).replies.value).toHaveLength(14) // the comments were closed and opened again
})

test("one's own comment comes up although others have written in the meantime", async () => {
  const { comentPopup, list, text, send } = popup()
  comentPopup({ id: 702, commentTotal: 3 })
  await settle()
  comments.entries.push(
    ...Array.from({ length: 12 }, (_, n) => ({
      id: 5000 + n,
      type: 19,
      target: 702,
      userId: 1003,
      content: '同感',
      createTime: '',
    })),
  )
  text.value = '我的话'
  await send()
  expect(list.rows.value[0]!.content).toBe('我的话')
})

test('a refused comment can be mended; an answer does not follow to another work', async () => {
  const { comentPopup, list, threadOf, reply, text, send, counts, placeholder } = popup()
  comentPopup({ id: 700, commentTotal: 27 })
  await settle()
  const answer = phone.answer
  phone.answer = () => ({ data: { code: 4001, data: '内容不合适', message: '评论失败' } })
  reply(list.rows.value[0]!, list.rows.value[0]!, threadOf(list.rows.value[0]!))
  text.value = '一段话'
  await send()
  expect([text.value, counts, phone.toasts]).toEqual(['一段话', [], ['内容不合适']])

  phone.answer = answer
  comentPopup({ id: 701, commentTotal: 2 })
  expect(placeholder.value).toBe('评论一下吧')
  await send()
  expect(comments.entries.at(-1)).toMatchObject({ target: 701, rootId: '', content: '一段话' })
})

test('a comment sent late counts for its own work; another work begins without picture and answer', async () => {
  const { comentPopup, list, text, picture, attach, send, counts, total } = popup()
  comentPopup({ id: 702, commentTotal: 3 })
  await settle()
  await attach()
  text.value = '慢慢来'
  const sending = send()
  comentPopup({ id: 701, commentTotal: 2 })
  await sending
  await settle()
  expect([counts, total.value, picture.value]).toEqual([[4], 2, ''])
  expect(list.rows.value.some(({ content }) => content === '慢慢来')).toBe(false)
})

test.each(['painting', 'square', 'video'] as const)(
  'AI works (%s): plain words both ways; with 12 comments the 13th stands once, on top and then in its place',
  async kind => {
    const said = Array.from({ length: 12 }, (_, id) => ({
      id: id + 1,
      userId: 1101,
      content: '<p>真好</p>',
      rootId: 0,
    }))
    phone.answer = ({ url, data }) => {
      const { rootId = 0, content, page = 1, limit = 0, pageSize = limit } = data as Record<string, never>
      if (content) said.push({ id: said.length + 1, userId: 1002, content, rootId })
      const rows = said
        .filter(row => row.rootId === rootId)
        .map(row => ({ ...row, childNum: said.filter(({ rootId }) => rootId === row.id).length }))
      if (url.includes('getWorkCommentById')) Object.assign(rows[0]!, { comment: said.length })
      return {
        data: { code: 200, data: { data: rows.slice((page - 1) * pageSize, page * pageSize), total: rows.length } },
      }
    }
    const { comentPopup, list, rows, text, send, reply, threadOf, total } = popup(kind)
    comentPopup({ id: 7101 })
    await settle()
    expect([total.value, rows.value[0]!.content]).toEqual([12, '真好'])
    text.value = 'a<b\n&c'
    await send()
    expect(rows.value.map(({ content }) => content).slice(0, 2)).toEqual(['a<b\n&c', '真好'])
    await list.more()
    expect(rows.value).toHaveLength(13)
    expect(said.at(-1)!.content).toBe('<p>a&lt;b</p><p>&amp;c</p>')

    const thread = threadOf(rows.value[1]!)
    reply(rows.value[1]!, rows.value[1]!, thread)
    text.value = '同感'
    await send()
    expect([total.value, thread.replies.value.map(({ content }) => content)]).toEqual([14, ['同感']])
  },
)

test.each([
  // replies, pages loaded: more, fold, open
  [3, 1, [false, true, false]],
  [10, 1, [true, false, false]],
  [10, 2, [true, true, false]],
  [10, 4, [false, true, false]],
  [5, 0, [false, false, true]],
])('of %i replies, after %i pages, one can load more, fold, open: %j', async (total, pages, controls) => {
  const { hasMore, canFold, canOpen, more, fold } = useThread(
    { id: 1, childNum: total } as WorkComment,
    async (page, limit) => ({
      code: 200,
      message: '',
      data: {
        total,
        data: Array.from({ length: total }, (_, id) => ({ id }) as WorkComment).slice((page - 1) * limit, page * limit),
      },
    }),
  )
  for (let page = 0; page < pages; page++) await more()
  expect([hasMore.value, canFold.value, canOpen.value]).toEqual(controls)
  fold()
  expect([hasMore.value, canFold.value, canOpen.value]).toEqual([false, false, true])
})

test('a thread of which only some replies came along offers the others, until no more come', async () => {
  const replies = Array.from({ length: 6 }, (_, id) => ({ id, content: `${id}` }) as WorkComment)
  const page = async (page: number) => ({
    code: 200,
    message: '',
    data: { data: page > 1 ? [] : replies, total: 7 }, // one of them was deleted
  })
  const thread = useThread({ id: 1, childNum: 7, childList: replies.slice(0, 2) } as WorkComment, page, 10)
  const seen = () => [thread.replies.value.length, thread.hasMore.value]
  expect(seen()).toEqual([2, true])
  await thread.more()
  expect(seen()).toEqual([6, true])
  await thread.more()
  expect(seen()).toEqual([6, false])
})

test.each([
  [25, 10, [10, true, true]],
  [5, 3, [3, true, false]], // as short as this it stays open
  [3, 3, [3, false, true]],
])('of %i replies, %i at a time: how many show, and whether there are more and they can be folded', async (...args) => {
  const [total, limit, shown] = args
  const data = Array.from({ length: limit }, (_, id) => ({ id, content: `${id}` }) as WorkComment)
  const page = async () => ({ code: 200, message: '', data: { data, total } })
  const thread = useThread({ id: 1, childNum: total } as WorkComment, page, limit)
  await thread.more()
  expect([thread.replies.value.length, thread.hasMore.value, thread.canFold.value]).toEqual(shown)
})
