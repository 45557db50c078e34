import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { useDialogue } from '@/areas/messages/services/useDialogue'
import './uni'

interface Line {
  id?: number
  text: string
}
/** The messages that the platform has stored, the newest first. Each request returns three of them. */
let server: Line[]
let online: boolean
const loadPage = async (number: number) => {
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
const deliver = async ({ text }: Line) => say(text)
const open = (send: (line: Line) => Promise<unknown> = deliver, place?: string, begin = useDialogue<Line>) =>
  begin({ load: loadPage, send, same: (a, b) => a.text === b.text, limit: 3, place })
const texts = ({ rows }: ReturnType<typeof open>) => rows.value.map(({ record }) => record.text).join('')

beforeEach(() => {
  online = true
  server = []
  ;[...'abcdefgh'].forEach(say)
})

test('older messages load without gaps or repetitions, even if new ones have arrived in the meantime', async () => {
  const chat = open()
  await chat.older()
  for (const text of 'ijkl') chat.take(say(text))
  while (chat.state.value === 'ready') await chat.older()
  expect(texts(chat)).toBe('abcdefghijkl')
  expect(chat.take(server[0]!)).toBe(false)
})

test('messages are sent one after the other; a failed one that is sent again becomes the newest', async () => {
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

test('a message counts as sent when the platform sends it back, even if the answer to its request is lost', async () => {
  const chat = open(async ({ text }) => {
    chat.take(say(text))
    throw new Error('network')
  })
  await chat.older()
  expect(await chat.send({ text: 'x' })).toBe(true)
  expect(texts(chat)).toBe('fghx')
})

test('a message whose answer was lost is sent again only if the platform does not have it', async () => {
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

test('unsent messages are still there when the user returns to the chat, and after a restart they are marked as failed; refused ones are gone', async () => {
  let arrive = () => {}
  const formerChat = open(async ({ text }) => {
    if (text === 'y') throw new Error('network')
    if (text === 'z') throw { code: 415, message: '内容包含敏感词' }
    await new Promise<void>(resolve => (arrive = resolve)) // The connection is slow: the answer arrives only when the test calls `arrive`.
  }, 'chat')
  await formerChat.send({ text: 'y' })
  await formerChat.send({ text: 'z' })
  const sent = formerChat.send({ text: 'x' })
  await nextTick()
  const states = async (begin?: typeof useDialogue<Line>) => {
    const chat = open(deliver, 'chat', begin)
    await chat.older()
    return () => chat.rows.value.slice(-2).map(({ record, state }) => `${record.text} ${state}`)
  }
  vi.resetModules()
  const restartedApp = await import('@/areas/messages/services/useDialogue')
  expect((await states(restartedApp.useDialogue))()).toEqual(['y failed', 'x failed'])
  const readStates = await states()
  expect(readStates()).toEqual(['y failed', 'x sending'])
  arrive()
  await sent
  expect(readStates()).toEqual(['y failed', 'x sent'])
  say('x')
  expect((await states(restartedApp.useDialogue))()).toEqual(['y failed', 'x sent'])
})

test('all messages that others have sent while the connection was lost are loaded, however many there are', async () => {
  const chat = open()
  await chat.older()
  chat.put({ text: '!' }, 'note')
  await chat.send({ text: 'i' }) // the copy of this message that the platform sends back to the app is lost, too
  for (const text of 'jklmno') say(text)
  online = false
  await chat.refresh()
  online = true
  await chat.refresh()
  expect(texts(chat)).toBe('fgh!ijklmno')
})

test('a message that is sent before the history has loaded stays in the chat', async () => {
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

test('when the login has expired, the chat fails with that reason', async () => {
  const ended = { code: 401 }
  const chat = useDialogue<Line>({ load: () => Promise.reject(ended), send: async () => {}, same: () => false })
  await chat.older()
  expect([chat.state.value, chat.failure.value]).toEqual(['failed', ended])
})
