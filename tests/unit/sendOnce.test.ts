import { expect, test } from 'vitest'
import { sendOnce } from '@/utils/state/sendOnce'
import './uni'

const done = { code: 200, message: '', data: undefined }
interface Row {
  id?: number
  name: string
  createTime?: string
}
/** By the platform's clock. */
const at = (hours: number) => new Date(Date.now() + (hours + 8) * 3600000).toISOString().slice(0, 19).replace('T', ' ')

/** A list on the platform, with a form that is made anew for each request, as after a reload. */
function listOf(name: string, rows: Row[] = []) {
  const line = { breaks: undefined as 'before' | 'after' | undefined, sent: 0 }
  async function send(row: Row) {
    line.sent++
    if (line.breaks !== 'before') rows.push({ ...row, id: rows.length, createTime: at(0) })
    if (line.breaks) throw new Error('lost')
    return done
  }
  const post = (body: Row) =>
    sendOnce(
      name,
      send,
      async () => ({ ...done, data: { data: rows } }),
      (row: Row, { name }: Row, isNew) => row.name === name && isNew(row.createTime),
    )(body)
  return {
    line,
    rows,
    post,
    async lose(body: Row, breaks: 'before' | 'after') {
      line.breaks = breaks
      await expect(post(body)).rejects.toThrow('lost')
      line.breaks = undefined
    },
  }
}
const wish = { name: '好的' }

test.each<[what: string, rows: Row[], breaks: 'before' | 'after', sent: number]>([
  ['it is there', [], 'after', 1],
  ['only an older one of that name is there', [{ name: '好的', createTime: at(-1) }], 'before', 2],
  ['it never arrived', [], 'before', 2],
])('after a lost answer the same request looks first, also after a reload: %s', async (_, rows, breaks, sent) => {
  const { line, post, lose } = listOf('folder', rows)
  await lose(wish, breaks)
  expect(await post(wish)).toMatchObject({ code: 200 })
  expect(line.sent).toBe(sent)
  await post(wish) // another one, wanted
  expect(line.sent).toBe(sent + 1)
})

test('a form that was left and comes back with its fields in another order is the same request', async () => {
  const { line, post, lose } = listOf('address')
  await lose({ name: '好的', id: 7 }, 'after')
  await post({ id: 7, name: '好的' })
  expect(line.sent).toBe(1)
})

test('the same words twice within a minute: the first ones are not taken for the second', async () => {
  const { rows, post, lose } = listOf('comment')
  await post(wish)
  await lose(wish, 'before')
  await post(wish)
  expect(rows).toHaveLength(2)
  await lose(wish, 'after')
  await post(wish)
  expect(rows).toHaveLength(3)
})

test('what was added a moment ago is not taken for a lost request that only looks like it', async () => {
  const { rows, post, lose } = listOf('task')
  const forAnother = { ...wish, id: 7 }
  await post(wish)
  await lose(forAnother, 'before')
  await post(forAnother)
  expect(rows).toHaveLength(2)
})

test('a request of another kind that looks the same is another one', async () => {
  const [comments, answers] = [listOf('comment'), listOf('answer', [{ ...wish, createTime: at(0) }])]
  await comments.lose(wish, 'before')
  await answers.post(wish)
  expect(answers.line.sent).toBe(1)
})
