import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { parseProgress, useWorkProgress, type WorkProgressFrame } from '@/areas/studio/services/useWorkProgress'

test.each([
  ['连接成功', undefined],
  ['{"progress":"37"}', { progress: 37 }],
  ['{"progress":0}', undefined],
  ['{"progress":"abc"}', { progress: 0 }],
  ['null', undefined],
  ['{"progress":100,"imageUrl":"a.png"}', { progress: 100, imageUrl: 'a.png' }],
])('the message %s is read as %j', (text, frame) => expect(parseProgress(text)).toEqual(frame))

type FakeSocket = { url: string; closed: boolean; say: (text: string) => void; open: () => void; cut: () => void }
let sockets: FakeSocket[]
const finished = vi.fn()
const back = vi.fn()
const scope = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  sockets = []
  vi.clearAllMocks()
  vi.stubGlobal('uni', {
    showToast: vi.fn(),
    connectSocket({ url }: { url: string }) {
      const line = { url, closed: false } as FakeSocket
      sockets.push(line)
      return {
        onOpen: (run: () => void) => (line.open = run),
        onMessage: (run: (news: { data: string }) => void) => (line.say = data => run({ data })),
        onError() {},
        onClose: (run: () => void) => (line.cut = run),
        close: () => (line.closed = true),
      }
    },
  })
})
afterEach(() => vi.useRealTimers())
const works = (more = {}) =>
  scope.run(() => useWorkProgress({ prefix: () => 'VIDEO', onFinished: finished, onBack: back, ...more }))!

test('each work in progress has one socket, which closes when the work is finished, removed or older than 11 minutes', () => {
  const { running, sync } = works()
  sync([{ id: 1 }, { id: 2 }])
  sync([{ id: 1 }, { id: 2 }, { id: 3 }])
  expect(sockets.map(({ url }) => url.split('/').pop())).toEqual(['VIDEO1', 'VIDEO2', 'VIDEO3'])

  sockets[1]!.say('{"progress":100,"imageUrl":"a.png"}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledWith('2', { progress: 100, imageUrl: 'a.png' })
  expect(sockets[1]!.closed).toBe(true)
  sync([{ id: 3 }])
  expect(running.value.map(({ id }) => id)).toEqual(['3'])

  vi.advanceTimersByTime(660_000)
  expect(running.value).toEqual([])
  expect(sockets.every(({ closed }) => closed)).toBe(true)
})

test('a work is finished when its result arrives, whatever its progress says', () => {
  const { running, sync } = works()
  sync([{ id: 1 }])
  sockets[0]!.say('{"progress":100}')
  vi.advanceTimersByTime(5000)
  expect(running.value).toEqual([{ id: '1', progress: 100 }])
  sockets[0]!.say('{"progress":100,"imageUrl":"a.png"}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledOnce()

  const prompts = works({ isResult: (frame: WorkProgressFrame) => !!frame.prompts })
  prompts.sync([{ id: 2 }])
  sockets[1]!.say('{"progress":90,"prompts":["a hill"]}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledTimes(2)
})

test('a lost connection is opened again, and then the page loads what it has missed', () => {
  const { running, sync } = works()
  sync([{ id: 1 }])
  sockets[0]!.open()
  sockets[0]!.say('{"progress":40}')
  sockets[0]!.cut()
  vi.advanceTimersByTime(5000)
  sockets[1]!.cut() // The network is still down, so the second socket closes, too.
  vi.advanceTimersByTime(5000)
  expect(back).not.toHaveBeenCalled()
  sockets[2]!.open()
  expect(back).toHaveBeenCalledOnce()
  sockets[2]!.say('{"progress":70}')
  expect(running.value).toEqual([{ id: '1', progress: 70 }])
})
