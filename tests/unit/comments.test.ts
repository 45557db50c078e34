import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { WorkComment } from '@/api/works/works'
import { useReplyThread } from '@/components/works/WorkComments/useThread'
import { useWorkComments } from '@/components/works/WorkComments/useWorkComments'
import { getCommentSource } from '@/services/works/getCommentSource'
import { userOf } from '../../sandbox/accounts'
import { findAnswer, endpointKey } from '../../sandbox/answers'
import { workOf } from '../../sandbox/shopping/catalogue'
import { comments } from '../../sandbox/shopping/comments'
import { reset } from '../../sandbox/sandboxData'
import { phone } from './uni'

vi.mock('@/services/files/upload', async original => ({
  ...(await original<object>()),
  uploadFiles: async () => [{ path: '/oss/uploads/park.jpg' }],
}))

const settle = () => new Promise(resolve => setTimeout(resolve, 5))

beforeEach(() => {
  reset()
  setActivePinia(createPinia())
  phone.storage.set('token', 'buyer')
  phone.storage.set('userinfo', JSON.stringify(userOf(1002)))
  phone.answer = ({ method, url, data }) => {
    const { entry } = findAnswer(endpointKey(method, url))
    return {
      data: { code: 200, data: entry?.give(data as never, { user: userOf(1002)!, token: '', origin: '' }) ?? null },
    }
  }
})

function popup(kind: Parameters<typeof getCommentSource>[0] = 'discover') {
  const counts: number[] = []
  const popup = useWorkComments({
    source: getCommentSource(kind),
    counted: total => counts.push(total),
  })
  return {
    ...popup,
    counts,
    threadOf: (comment: WorkComment) =>
      useReplyThread(comment, (...page) => popup.loadReplies(comment.id, ...page), getCommentSource(kind).thread),
  }
}

test('a reply with a picture is the first in its thread, names the author of the comment it answers, and adds one to the number of comments', async () => {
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
  expect(threadOf(first!).replies.value).toHaveLength(14) // The loaded replies are still there after the user has closed the comments and opened them again.
})

test('a reply or comment whose answer was lost is found on the platform, and is not written twice', async () => {
  const { comentPopup, list, threadOf, reply, text, send } = popup()
  comentPopup({ id: 700, commentTotal: 27 })
  await settle()
  const [first] = list.rows.value
  const thread = threadOf(first!)
  const answer = phone.answer
  /** The platform stores the next comment, but its answer is lost. With `isOffline`, the app can't look for the comment either. */
  function loseAnswer(isOffline: boolean) {
    phone.answer = sent => {
      const result = answer(sent)
      const isComment = 'content' in (sent.data as object)
      if (!isOffline && isComment) phone.answer = answer
      return isOffline || isComment ? { errMsg: 'request:fail' } : result
    }
  }
  const countOf = (content: string) => comments.entries.filter(entry => entry.content === content).length

  reply(first!, first!, thread)
  text.value = '说得好'
  loseAnswer(false)
  await send()
  expect([text.value, thread.replies.value[0]!.content, countOf('说得好')]).toEqual(['', '说得好', 1])

  text.value = '学到了'
  loseAnswer(true)
  await send()
  expect(text.value).toBe('学到了')
  phone.answer = answer
  await send()
  expect([text.value, list.rows.value[0]!.content, countOf('学到了')]).toEqual(['', '学到了', 1])
  expect(phone.modals).toEqual([])
})

test('the user’s own new replies hide none of the others when the comments are opened again', async () => {
  const { comentPopup, list, threadOf, reply, text, send } = popup()
  comentPopup({ id: 700, commentTotal: 27 })
  await settle()
  const [first] = list.rows.value
  const thread = threadOf(first!)
  await thread.more()
  for (const content of ['一', '二', '三']) {
    reply(first!, first!, thread)
    text.value = content
    await send()
  }
  const reopened = threadOf(first!)
  while (reopened.hasMore.value) await reopened.more()
  expect(reopened.replies.value).toHaveLength(16)
})

test('the user’s new comment is shown first, although others have written in the meantime', async () => {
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

test('after a refusal, the text stays in the field; when the user opens another work, it is no reply any more', async () => {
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

test('a comment whose answer comes late counts for its own work; the next work begins without picture and reply', async () => {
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
  'comments of AI works (%s): HTML is shown as plain text, and a new comment is listed once, even after the next page has loaded',
  async kind => {
    const storedComments = Array.from({ length: 12 }, (_, id) => ({
      id: id + 1,
      userId: 1101,
      content: '<p>真好</p>',
      rootId: 0,
    }))
    phone.answer = ({ url, data }) => {
      const { rootId = 0, content, page = 1, limit = 0, pageSize = limit } = data as Record<string, never>
      if (content) storedComments.push({ id: storedComments.length + 1, userId: 1002, content, rootId })
      const rows = storedComments
        .filter(row => row.rootId === rootId)
        .map(row => ({ ...row, childNum: storedComments.filter(({ rootId }) => rootId === row.id).length }))
      if (url.includes('getWorkCommentById')) Object.assign(rows[0]!, { comment: storedComments.length })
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
    expect(storedComments.at(-1)!.content).toBe('<p>a&lt;b</p><p>&amp;c</p>')

    const thread = threadOf(rows.value[1]!)
    reply(rows.value[1]!, rows.value[1]!, thread)
    text.value = '同感'
    await send()
    expect([total.value, thread.replies.value.map(({ content }) => content)]).toEqual([14, ['同感']])
  },
)

test.each([
  // the columns: the number of replies, the number of loaded pages, and whether the user can load more replies, fold the thread and open
  // the thread
  [3, 1, [false, true, false]],
  [10, 1, [true, false, false]],
  [10, 2, [true, true, false]],
  [10, 4, [false, true, false]],
  [5, 0, [false, false, true]],
])(
  'with %i replies and %i loaded pages: whether the user can load more replies, fold the thread and open the thread: %j',
  async (total, pages, controls) => {
    const { hasMore, canFold, canOpen, more, fold } = useReplyThread(
      { id: 1, childNum: total } as WorkComment,
      async (page, limit) => ({
        code: 200,
        message: '',
        data: {
          total,
          data: Array.from({ length: total }, (_, id) => ({ id }) as WorkComment).slice(
            (page - 1) * limit,
            page * limit,
          ),
        },
      }),
    )
    for (let page = 0; page < pages; page++) await more()
    expect([hasMore.value, canFold.value, canOpen.value]).toEqual(controls)
    fold()
    expect([hasMore.value, canFold.value, canOpen.value]).toEqual([false, false, true])
  },
)

test('a thread that came with only some of its replies offers the others until no more arrive', async () => {
  const replies = Array.from({ length: 6 }, (_, id) => ({ id, content: `${id}` }) as WorkComment)
  const page = async (page: number) => ({
    code: 200,
    message: '',
    data: { data: page > 1 ? [] : replies, total: 7 }, // the platform still counts a reply that was deleted
  })
  const thread = useReplyThread({ id: 1, childNum: 7, childList: replies.slice(0, 2) } as WorkComment, page, 10)
  const readThread = () => [thread.replies.value.length, thread.hasMore.value]
  expect(readThread()).toEqual([2, true])
  await thread.more()
  expect(readThread()).toEqual([6, true])
  await thread.more()
  expect(readThread()).toEqual([6, false])
})

test.each([
  [25, 10, [10, true, true]],
  [5, 3, [3, true, false]], // a thread with more than three replies can only be folded while it shows more than three
  [3, 3, [3, false, true]],
])(
  'with %i replies in pages of %i: how many replies the thread shows, whether it has more, and whether it can be folded: %j',
  async (...args) => {
    const [total, limit, shown] = args
    const data = Array.from({ length: limit }, (_, id) => ({ id, content: `${id}` }) as WorkComment)
    const page = async () => ({ code: 200, message: '', data: { data, total } })
    const thread = useReplyThread({ id: 1, childNum: total } as WorkComment, page, limit)
    await thread.more()
    expect([thread.replies.value.length, thread.hasMore.value, thread.canFold.value]).toEqual(shown)
  },
)
