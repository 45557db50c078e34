import { getToken } from './token'

let lastOpenedAt = 0
/**
 * Opens a WebSocket. The phone's runtime names each socket after the current millisecond. Of two sockets with the same name, the first one
 * would receive nothing. So this function never opens two sockets in the same millisecond.
 */
export function connectSocket(url: string) {
  let waits = 0
  while (Date.now() === lastOpenedAt && waits < 1e5) waits++
  // without this line, the bundler would remove the loop, because it has no other effect
  if (waits === 1e5) console.warn('the clock stands still')
  const task = uni.connectSocket({ url, complete() {} }) as unknown as UniApp.SocketTask
  lastOpenedAt = Date.now()
  return task
}

interface Options {
  url: () => string
  /**
   * Whether the socket is still needed. It is called before connecting and before each heartbeat. When it returns false, the socket is
   * closed for good.
   */
  isWanted: () => boolean
  heartbeat: string
  /** Called when the socket is open. `isReconnected` is true after a lost connection. */
  onOpen?: (isReconnected: boolean) => void
  onMessage: (data: string) => void
}

const openSockets = new Set<() => void>()
/** Closes all sockets when the user signs out, so that the next user doesn't receive his messages. */
export const closeSockets = () => openSockets.forEach(close => close())

/** A WebSocket that stays open until the user signs out. It sends a heartbeat every 12 s and connects again after a loss. */
export function createLastingSocket(o: Options) {
  let owner = ''
  let task: UniApp.SocketTask | undefined
  let heartbeatTimer: ReturnType<typeof setInterval> | undefined
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let isStable = true // Whether the connection is stable: false from a loss until the new connection has lasted for 12 s.
  let losses = 0
  let isReconnected = false

  function close() {
    clearInterval(heartbeatTimer)
    clearTimeout(retryTimer)
    const old = task
    task = undefined
    old?.close({})
  }
  function closeForGood() {
    openSockets.delete(closeForGood)
    close()
  }
  const isSameLogin = () => getToken() === owner
  function connectionLost(from: UniApp.SocketTask, slowly = false) {
    if (from !== task) return // the socket was already replaced, or has already reported this loss
    const isSoon = isStable && !slowly && ++losses % 9 !== 0
    isStable = false
    isReconnected = true
    close()
    retryTimer = setTimeout(connect, isSoon ? 500 : 10500)
  }
  function connect() {
    close()
    if (!isSameLogin() || !o.isWanted()) return
    openSockets.add(closeForGood)
    const socket = (task = connectSocket(o.url()))
    const sendHeartbeat = () =>
      isSameLogin() && o.isWanted() ? socket.send({ data: o.heartbeat, fail: () => connectionLost(socket) }) : close()
    socket.onOpen(() => {
      if (socket !== task) return
      o.onOpen?.(isReconnected)
      isReconnected = false
      heartbeatTimer = setInterval(() => {
        isStable = true
        sendHeartbeat()
      }, 12000)
      sendHeartbeat()
    })
    socket.onMessage(({ data }) => {
      if (socket === task && isSameLogin()) o.onMessage(String(data))
    })
    socket.onError(() => connectionLost(socket, true))
    socket.onClose(() => connectionLost(socket))
  }
  return {
    open() {
      owner = getToken()
      connect()
    },
    close: closeForGood,
    send: (data: string) => task?.send({ data }),
    /** To be called when the backend refuses the connection. The socket then connects again after ten seconds. */
    refused: () => {
      if (task) connectionLost(task, true)
    },
  }
}
