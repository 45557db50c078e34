import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readFrame, useWorkProgress } from '@/services/useWorkProgress'

test.each([
  ['连接成功', undefined],
  ['{"progress":"37"}', { progress: 37 }],
  ['{"progress":0}', undefined],
  ['{"progress":"abc"}', { progress: 0 }],
  ['null', undefined],
  ['{"progress":100,"imageUrl":"a.png"}', { progress: 100, imageUrl: 'a.png' }],
])('the frame %s', (text, frame) => expect(readFrame(text)).toEqual(frame))

type Line = { url: string; closed: boolean; say: (text: string) => void }
let lines: Line[]
const finished = vi.fn()
const scope = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  lines = []
  finished.mockClear()
  vi.stubGlobal('uni', {
    showToast: vi.fn(),
    connectSocket({ url }: { url: string }) {
      const line = { url, closed: false } as Line
      lines.push(line)
      return {
        onMessage: (run: (news: { data: string }) => void) => {
          line.say = data => run({ data })
        },
        onError() {},
        close: () => {
          line.closed = true
        },
      }
    },
  })
})
afterEach(() => vi.useRealTimers())
const works = () => scope.run(() => useWorkProgress({ prefix: () => 'VIDEO', onFinished: finished }))!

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
