// real-time rooms, and their recordings in the cloud
import { sameId, type Id } from '@/utils/text/id'
import type { WebSocket } from 'ws'
import { createCloudRecording, deleteCloudRecording, generateUserSig } from '@/api/calls/call'
import type { Player } from '@/platform/room'
import { userOf } from '../accounts'
import { answer, need, Refusal } from '../answers'
import { ownBill } from '../consult/consultCalls'
import { routes } from '../sockets'
import { world } from '../world'

// --- who may enter ---
const signatureOf = (userId: unknown) => `sandbox-${String(userId)}`
// ids that are nobody's serve to try a room out
answer(generateUserSig, ({ userId }, { user }) =>
  userOf(userId) && !sameId(userId, user.userId) ? new Refusal(4001, '只能以本人身份进入房间') : signatureOf(userId),
)

// --- who is in ---
interface Member extends Player {
  socket: WebSocket
}
const rooms = new Map<string, Member[]>()
const tell = (members: Member[]) =>
  members.forEach(({ socket }) =>
    socket.send(JSON.stringify({ members: members.map(({ socket: _socket, ...member }) => member) })),
  )

routes.push({
  path: /^\/sandbox\/room\/([^/]+)\/([^/?]+)\?userSig=(.*)$/,
  take(socket, _request, [, room, userID, userSig]) {
    if (decodeURIComponent(userSig!) !== signatureOf(userID)) return socket.close()
    const before = rooms.get(room!) ?? []
    const members = before.filter(member => member.userID !== userID)
    // he comes back before his broken line was noticed: the others must see him leave, as their connections to him are dead
    if (members.length < before.length) tell(members)
    const me: Member = { userID: userID!, mic: true, camera: true, socket }
    members.push(me)
    rooms.set(room!, members)
    tell(members)
    socket.on('message', data => {
      const { to, ...more } = JSON.parse(String(data)) as Partial<Player> & { to?: string }
      const present = rooms.get(room!) ?? []
      if (to)
        return present.find(member => member.userID === to)?.socket.send(JSON.stringify({ from: userID, ...more }))
      Object.assign(me, more)
      tell(present)
    })
    socket.on('close', () => {
      const left = (rooms.get(room!) ?? []).filter(member => member !== me)
      rooms.set(room!, left)
      tell(left)
    })
  },
})
/** Who is in a room, as its members see it. */
export const membersOf = (room: string | number) => (rooms.get(String(room)) ?? []).map(({ userID }) => userID)
export const isInRoom = (userId: Id) => [...rooms.keys()].some(room => membersOf(room).includes(String(userId)))

// --- recordings ---
export const recordings = world<{ tasks: { TaskId: string; UserId: string; runs: boolean }[] }>(() => ({ tasks: [] }))
/** The recorder of a consultation is named after its bill. */
const recorderOf = (billingId: Id) => `recorder_${billingId}`
/** He who pays has the call recorded. */
const isHis = ({ UserId }: { UserId: string }, userId: Id) => !!ownBill(UserId.replace(recorderOf(''), ''), userId)
answer(createCloudRecording, ({ UserId }, { user }) => {
  if (!isHis({ UserId }, user.userId)) return new Refusal(4002, '通话不存在')
  const TaskId = `recording-${recordings.tasks.length + 1}`
  recordings.tasks.push({ TaskId, UserId, runs: true })
  return TaskId
})
answer(deleteCloudRecording, ({ TaskId }, { user }) => {
  const task = recordings.tasks.find(task => task.TaskId === TaskId && task.runs && isHis(task, user.userId))
  need(task, '录制任务不存在', 4002).runs = false
})
export const isRecorded = (billingId: number) => recordings.tasks.some(({ UserId }) => UserId === recorderOf(billingId))
