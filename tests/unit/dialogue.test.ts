import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { useDialogue } from '@/areas/messages/services/useDialogue'
import './uni'

interface Line {
  id?: number
  text: string
}
/** The platform's side of a conversation, the newest first, in pages of three. */
let server: Line[]
let online: boolean
const page = async (number: number) => {
  if (!online) throw new Error('request:fail')
  const data = server.slice((number - 1) * 3, number * 3).map(line => ({ ...line }))
  return { code: 200, data: { data, total: server.length }, message: '' }
}
let next = 100
const say = (text: string) => {
  const line = { id: next++, text }
  server.unshift(line)
  return line
}
const arrives = async ({ text }: Line) => say(text)
const open = (send: (line: Line) => Promise<unknown> = arrives, place?: string, begin = useDialogue<Line>) =>
  begin({ load: page, send, same: (a, b) => a.text === b.text, limit: 3, place })
const texts = ({ rows }: ReturnType<typeof open>) => rows.value.map(({ record }) => record.text).join('')

beforeEach(() => {
  online = true
  server = []
  ;[...'abcdefgh'].forEach(say)
})

test('older pages follow on, however much has arrived meanwhile', async () => {
  const chat = open()
  await chat.older()
  for (const text of 'ijkl') chat.take(say(text))
  while (chat.state.value === 'ready') await chat.older()
  expect(texts(chat)).toBe('abcdefghijkl')
  expect(chat.take(server[0]!)).toBe(false)
})

test('messages leave one after the other; a failed one goes again as the newest', async () => {
  let fail = true
  const chat = open(async ({ text }) => {
    if (text === 'y' && fail) throw new Error('network')
    say(text)
  })
  await chat.older()
  await Promise.all([...'xyz'].map(text => chat.send({ text })))
  expect(chat.rows.value.map(({ state }) => state)).toEqual(['sent', 'sent', 'sent', 'sent', 'failed', 'sent'])
  fail = false
  await chat.retry(chat.rows.value[4]!)
  expect(texts(chat)).toBe('fghxzy')
  expect(server.map(({ text }) => text).join('')).toBe('yzxhgfedcba')
})

test('an echo gives a sent message its id, also when the answer to it is lost', async () => {
  const chat = open(async ({ text }) => {
    chat.take(say(text))
    throw new Error('network')
  })
  await chat.older()
  expect(await chat.send({ text: 'x' })).toBe(true)
  expect(texts(chat)).toBe('fghx')
})

test('a lost message is not sent again before it is known whether it has arrived', async () => {
  const chat = open(async ({ text }) => {
    say(text)
    throw new Error('network')
  })
  await chat.older()
  await chat.send({ text: 'x' })
  online = false
  await chat.retry(chat.rows.value.at(-1)!)
  expect(chat.rows.value.at(-1)!.state).toBe('failed')
  online = true
  await chat.retry(chat.rows.value.at(-1)!)
  expect(chat.rows.value.at(-1)!.state).toBe('sent')
  expect(server.filter(({ text }) => text === 'x')).toHaveLength(1)
})

test('what had not arrived when one left waits there: on its way, or marked; after a restart all of it is marked; what was refused is gone', async () => {
  let arrive = () => {}
  const left = open(async ({ text }) => {
    if (text === 'y') throw new Error('network')
    if (text === 'z') throw { code: 415, message: '内容包含敏感词' }
    await new Promise<void>(resolve => (arrive = resolve)) // a slow line
  }, 'chat')
  await left.send({ text: 'y' })
  await left.send({ text: 'z' })
  const sent = left.send({ text: 'x' })
  await nextTick()
  const states = async (begin?: typeof useDialogue<Line>) => {
    const chat = open(arrives, 'chat', begin)
    await chat.older()
    return () => chat.rows.value.slice(-2).map(({ record, state }) => `${record.text} ${state}`)
  }
  vi.resetModules()
  const anew = await import('@/areas/messages/services/useDialogue')
  expect((await states(anew.useDialogue))()).toEqual(['y failed', 'x failed'])
  const now = await states()
  expect(now()).toEqual(['y failed', 'x sending'])
  arrive()
  await sent
  expect(now()).toEqual(['y failed', 'x sent'])
  say('x')
  expect((await states(anew.useDialogue))()).toEqual(['y failed', 'x sent'])
})

test('what was said while the connection was lost is fetched, however much it is', async () => {
  const chat = open()
  await chat.older()
  chat.put({ text: '!' }, 'note')
  await chat.send({ text: 'i' }) // its echo is lost too
  for (const text of 'jklmno') say(text)
  online = false
  await chat.refresh()
  online = true
  await chat.refresh()
  expect(texts(chat)).toBe('fgh!ijklmno')
})

test('what is said before the history has loaded stays', async () => {
  const chat = open()
  online = false
  await chat.older()
  expect(chat.state.value).toBe('failed')
  online = true
  const loading = chat.older()
  await chat.send({ text: 'x' })
  await loading
  expect(texts(chat)).toBe('fghx')
})

test('a login that has ended is told as such', async () => {
  const ended = { code: 401 }
  const chat = useDialogue<Line>({ load: () => Promise.reject(ended), send: async () => {}, same: () => false })
  await chat.older()
  expect([chat.state.value, chat.failure.value]).toEqual(['failed', ended])
})
