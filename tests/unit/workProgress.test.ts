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
])('the frame %s', (text, frame) => expect(parseProgress(text)).toEqual(frame))

type Line = { url: string; closed: boolean; say: (text: string) => void; open: () => void; cut: () => void }
let lines: Line[]
const finished = vi.fn()
const back = vi.fn()
const scope = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  lines = []
  vi.clearAllMocks()
  vi.stubGlobal('uni', {
    showToast: vi.fn(),
    connectSocket({ url }: { url: string }) {
      const line = { url, closed: false } as Line
      lines.push(line)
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

test('each work has one socket, leaves when it is finished and is dropped after 11 minutes', () => {
  const { running, sync } = works()
  sync([{ id: 1 }, { id: 2 }])
  sync([{ id: 1 }, { id: 2 }, { id: 3 }])
  expect(lines.map(({ url }) => url.split('/').pop())).toEqual(['VIDEO1', 'VIDEO2', 'VIDEO3'])

  lines[1]!.say('{"progress":100,"imageUrl":"a.png"}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledWith('2', { progress: 100, imageUrl: 'a.png' })
  expect(lines[1]!.closed).toBe(true)
  sync([{ id: 3 }])
  expect(running.value.map(({ id }) => id)).toEqual(['3'])

  vi.advanceTimersByTime(660_000)
  expect(running.value).toEqual([])
  expect(lines.every(({ closed }) => closed)).toBe(true)
})

test('a work ends with its result, whatever its progress says', () => {
  const { running, sync } = works()
  sync([{ id: 1 }])
  lines[0]!.say('{"progress":100}')
  vi.advanceTimersByTime(5000)
  expect(running.value).toEqual([{ id: '1', progress: 100 }])
  lines[0]!.say('{"progress":100,"imageUrl":"a.png"}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledOnce()

  const prompts = works({ isResult: (frame: WorkProgressFrame) => !!frame.prompts })
  prompts.sync([{ id: 2 }])
  lines[1]!.say('{"progress":90,"prompts":["a hill"]}')
  vi.advanceTimersByTime(500)
  expect(finished).toHaveBeenCalledTimes(2)
})

test('a lost connection is opened again, and the page looks what has happened meanwhile', () => {
  const { running, sync } = works()
  sync([{ id: 1 }])
  lines[0]!.open()
  lines[0]!.say('{"progress":40}')
  lines[0]!.cut()
  vi.advanceTimersByTime(5000)
  lines[1]!.cut() // still no network
  vi.advanceTimersByTime(5000)
  expect(back).not.toHaveBeenCalled()
  lines[2]!.open()
  expect(back).toHaveBeenCalledOnce()
  lines[2]!.say('{"progress":70}')
  expect(running.value).toEqual([{ id: '1', progress: 70 }])
})
