import { beforeEach, expect, test, vi } from 'vitest'
import { connectSocket, createLastingSocket } from '@/utils/calls/socket'

type Handler = () => void
let sockets: {
  opened: Handler
  closed: Handler
  failed: Handler
  receive: (message: { data: string }) => void
  sent: string[]
}[]
let token: string
const received: string[] = []

beforeEach(() => {
  vi.useFakeTimers()
  sockets = []
  token = 'a'
  received.length = 0
  vi.stubGlobal('uni', {
    getStorageSync: () => token,
    connectSocket() {
      const socket = { sent: [] as string[] } as (typeof sockets)[number]
      sockets.push(socket)
      return {
        onOpen: (f: Handler) => {
          socket.opened = f
        },
        onClose: (f: Handler) => {
          socket.closed = f
        },
        onError: (f: Handler) => {
          socket.failed = f
        },
        onMessage: (f: (typeof sockets)[number]['receive']) => {
          socket.receive = f
        },
        close() {},
        send: ({ data }: { data: string }) => {
          socket.sent.push(data)
        },
      }
    },
  })
  createLastingSocket({
    url: () => '',
    isWanted: () => token !== '',
    heartbeat: '-',
    onMessage: text => received.push(text),
  }).open()
  sockets[0]!.opened()
})

test('two sockets never open in the same millisecond', () => {
  vi.useRealTimers()
  const opened: number[] = []
  vi.stubGlobal('uni', { connectSocket: () => opened.push(Date.now()) })
  for (let count = 0; count < 20; count++) connectSocket('')
  expect(new Set(opened).size).toBe(20)
})

test('connects again at once after a loss, but only every 10 seconds if the backend keeps closing the connection', () => {
  sockets[0]!.closed()
  vi.advanceTimersByTime(500)
  expect(sockets).toHaveLength(2)
  sockets[1]!.opened()
  sockets[1]!.closed()
  vi.advanceTimersByTime(10000)
  expect(sockets).toHaveLength(2)
  vi.advanceTimersByTime(500)
  expect(sockets).toHaveLength(3)
})

test.each(['', 'b'])(
  'the connection ends with the login that has opened it, after a sign-out and after another login: %j',
  next => {
    sockets[0]!.receive({ data: 'mine' })
    vi.advanceTimersByTime(12000)
    expect(sockets[0]!.sent).toEqual(['-', '-'])
    token = next
    sockets[0]!.receive({ data: 'too late' })
    expect(received).toEqual(['mine'])
    vi.advanceTimersByTime(12000)
    sockets[0]!.closed()
    vi.advanceTimersByTime(60000)
    expect(sockets).toHaveLength(1)
    expect(sockets[0]!.sent).toHaveLength(2)
  },
)
