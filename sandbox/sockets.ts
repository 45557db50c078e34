import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { userByToken } from './accounts'

const server = new WebSocketServer({ noServer: true })
const sockets = new Set<{ kind: 'messages' | 'calls'; userId: string; socket: WebSocket }>()

/** Takes the app's two long-lived sockets; other subjects add theirs to `routes`. */
export const routes: {
  path: RegExp
  take: (socket: WebSocket, request: IncomingMessage, match: RegExpExecArray) => void
}[] = [
  { path: /^\/inkvaleapi\/websocket\/(.+)$/, take: (socket, _, [, token]) => keep('messages', socket, token!) },
  {
    path: /^\/cim\/wss\/\?token=(.+)$/,
    take: (socket, _, [, token]) => {
      const entry = keep('calls', socket, token!)
      socket.on('message', data => {
        const { type, content } = JSON.parse(String(data)) as { type: number; content: string }
        if (type !== 3 || !entry) return
        // a web page of the user and the app around it listen under names of their own
        entry.userId = (JSON.parse(content) as { data: { uid: string } }).data.uid
        socket.send(JSON.stringify({ type: 4, content: JSON.stringify({ code: 200 }) }))
      })
    },
  },
]

function keep(kind: 'messages' | 'calls', socket: WebSocket, token: string) {
  const user = userByToken(token)
  if (!user) return void socket.close()
  const entry = { kind, userId: String(user.userId), socket }
  sockets.add(entry)
  socket.on('close', () => sockets.delete(entry))
  return entry
}

export function upgrade(request: IncomingMessage, stream: Duplex, head: Buffer) {
  const route = routes.find(({ path }) => path.test(request.url!))
  if (!route) return stream.destroy()
  server.handleUpgrade(request, stream, head, socket => route.take(socket, request, route.path.exec(request.url!)!))
}

const sendTo = (kind: string, userId: string | number, text: string) =>
  sockets.forEach(entry => {
    if (entry.kind === kind && entry.userId === String(userId)) entry.socket.send(text)
  })

/** A chat message or notice arrives at this user's phones. */
export const push = (userId: string | number, frame: MessageSocketFrame) =>
  sendTo('messages', userId, JSON.stringify(frame))

/** One end of an editor says something to the other. */
export const relay = (receiver: string, record: object) =>
  sendTo('calls', receiver, JSON.stringify({ type: 2, content: JSON.stringify(record) }))

/** A step of a call arrives. `content` is JSON text inside JSON. */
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
