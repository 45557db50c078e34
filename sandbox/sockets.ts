import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { userByToken } from './accounts'
import { createSandboxData } from './sandboxData'

const server = new WebSocketServer({ noServer: true })
const sockets = new Set<{ kind: 'messages' | 'calls'; userId: string; socket: WebSocket }>()

/** The paths at which the app can open a socket. The paths for messages and phone calls are declared here; other files add more. */
export const socketRoutes: {
  path: RegExp
  connect: (socket: WebSocket, request: IncomingMessage, match: RegExpExecArray) => void
}[] = [
  { path: /^\/inkvaleapi\/websocket\/(.+)$/, connect: (socket, _, [, token]) => addSocket('messages', socket, token!) },
  {
    path: /^\/cim\/wss\/\?token=(.+)$/,
    connect: (socket, _, [, token]) => {
      const entry = addSocket('calls', socket, token!)
      socket.on('message', data => {
        const { type, content } = JSON.parse(String(data)) as { type: number; content: string }
        if (type !== 3 || !entry) return
        // the app and a web page inside the app each have a connection; the `uid` that they send distinguishes them
        entry.userId = (JSON.parse(content) as { data: { uid: string } }).data.uid
        socket.send(JSON.stringify({ type: 4, content: JSON.stringify({ code: 200 }) }))
      })
    },
  },
]

function addSocket(kind: 'messages' | 'calls', socket: WebSocket, token: string) {
  const user = userByToken(token)
  if (!user) return void socket.close()
  const entry = { kind, userId: String(user.userId), socket }
  sockets.add(entry)
  socket.on('close', () => sockets.delete(entry))
  return entry
}

export function acceptSocket(request: IncomingMessage, stream: Duplex, head: Buffer) {
  const route = socketRoutes.find(({ path }) => path.test(request.url!))
  if (!route) return stream.destroy()
  server.handleUpgrade(request, stream, head, socket => route.connect(socket, request, route.path.exec(request.url!)!))
}

/** The number of messages is a part of the data. So a request that sends one counts as a change, and `createSubjectCheck` never repeats it. */
const traffic = createSandboxData(() => ({ messages: 0 }))
function sendTo(kind: string, userId: string | number, text: string) {
  traffic.messages++
  sockets.forEach(entry => {
    if (entry.kind === kind && entry.userId === String(userId)) entry.socket.send(text)
  })
}

/** Sends a chat message or a notice to all phones of this user. */
export const sendToPhones = (userId: string | number, frame: MessageSocketFrame) =>
  sendTo('messages', userId, JSON.stringify(frame))

/** Sends data to one side of an online editor: to its web page, or to the page of the app around it. */
export const sendToEditor = (receiver: string, record: object) =>
  sendTo('calls', receiver, JSON.stringify({ type: 2, content: JSON.stringify(record) }))

/** Sends a step of a phone call, such as hanging up, to the other user. The message is JSON that contains further JSON as text. */
export const signal = (
  receiver: string | number,
  action: number,
  sender: string | number,
  card?: { name: string; icon?: string; roomId: string | number },
) =>
  sendTo(
    'calls',
    receiver,
    JSON.stringify({
      type: 2,
      content: JSON.stringify({ action, sender, receiver, ...(card && { content: JSON.stringify(card) }) }),
    }),
  )

export const socketsOf = (userId: string | number) =>
  [...sockets]
    .filter(entry => entry.userId === String(userId))
    .map(({ kind }) => kind)
    .sort()
export function dropSockets() {
  sockets.forEach(({ socket }) => socket.terminate())
  sockets.clear()
}
