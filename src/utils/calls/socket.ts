import { getToken } from './token'

let latest = 0
/**
 * Opens a websocket. The phone's runtime names it after the present millisecond, and of two with one name the first is
 * deaf: so the next one waits until the clock has moved.
 */
export function connectSocket(url: string) {
  let turns = 0
  while (Date.now() === latest && turns < 1e5) turns++
  if (turns === 1e5) console.warn('the clock stands still') // the bundler drops a loop that nothing depends on
  const task = uni.connectSocket({ url, complete() {} }) as unknown as UniApp.SocketTask
  latest = Date.now()
  return task
}

interface Options {
  url: () => string
  /** Asked before opening and at each heartbeat: false closes the socket for good. */
  alive: () => boolean
  heartbeat: string
  /** `again`: the connection had been lost, and what was sent meanwhile has not arrived. */
  onOpen?: (again: boolean) => void
  onMessage: (data: string) => void
}

const opened = new Set<() => void>()
/** The login has ended: nothing that is on its way to its user arrives any more. */
export const closeSockets = () => opened.forEach(close => close())

/** A websocket that lives as long as the login that opened it: heartbeat every 12 s, reopened when lost. */
export function longSocket(o: Options) {
  let owner = ''
  let task: UniApp.SocketTask | undefined
  let beat: ReturnType<typeof setInterval> | undefined
  let retry: ReturnType<typeof setTimeout> | undefined
  let steady = true // false from a loss until the new connection has lived for 12 s
  let losses = 0
  let again = false

  function close() {
    clearInterval(beat)
    clearTimeout(retry)
    const old = task
    task = undefined
    old?.close({})
  }
  function end() {
    opened.delete(end)
    close()
  }
  const isOwners = () => getToken() === owner
  function lost(from: UniApp.SocketTask, slowly = false) {
    if (from !== task) return // already replaced, or this loss was reported before
    const quick = steady && !slowly && ++losses % 9 !== 0
    steady = false
    again = true
    close()
    retry = setTimeout(connect, quick ? 500 : 10500)
  }
  function connect() {
    close()
    if (!isOwners() || !o.alive()) return
    opened.add(end)
    const mine = (task = connectSocket(o.url()))
    const beatOnce = () =>
      isOwners() && o.alive() ? mine.send({ data: o.heartbeat, fail: () => lost(mine) }) : close()
    mine.onOpen(() => {
      if (mine !== task) return
      o.onOpen?.(again)
      again = false
      beat = setInterval(() => {
        steady = true
        beatOnce()
      }, 12000)
      beatOnce()
    })
    mine.onMessage(({ data }) => {
      if (mine === task && isOwners()) o.onMessage(String(data))
    })
    mine.onError(() => lost(mine, true))
    mine.onClose(() => lost(mine))
  }
  return {
    open() {
      owner = getToken()
      connect()
    },
    close: end,
    send: (data: string) => task?.send({ data }),
    /** The backend refused this connection: try again, but not at once. */
    refused: () => {
      if (task) lost(task, true)
    },
  }
}
