// The rooms in which users have phone and video calls, and the recordings of these calls in the cloud
import { sameId, type Id } from '@/utils/text/id'
import type { WebSocket } from 'ws'
import { createCloudRecording, deleteCloudRecording, generateUserSig } from '@/api/calls/call'
import type { RoomParticipant } from '@/platform/room'
import { userOf } from '../accounts'
import { answer, requireFound, Refusal } from '../answers'
import { findCallBill } from '../consult/consultCalls'
import { socketRoutes } from '../sockets'
import { createSandboxData } from '../sandboxData'

// --- who may enter a call's room ---
const signatureOf = (userId: unknown) => `sandbox-${String(userId)}`
// The signature lets a user enter a room. An id without an account also gets a signature, such as the id 4096 in the sample link to the
// meeting room.
answer(generateUserSig, ({ userId }, { user }) =>
  userOf(userId) && !sameId(userId, user.userId) ? new Refusal(4001, '只能以本人身份进入房间') : signatureOf(userId),
)

// --- who is in a call's room ---
interface Member extends RoomParticipant {
  socket: WebSocket
}
const rooms = new Map<string, Member[]>()
const sendMembers = (members: Member[]) =>
  members.forEach(({ socket }) =>
    socket.send(JSON.stringify({ members: members.map(({ socket: _socket, ...member }) => member) })),
  )

socketRoutes.push({
  path: /^\/sandbox\/room\/([^/]+)\/([^/?]+)\?userSig=(.*)$/,
  connect(socket, _request, [, room, userID, userSig]) {
    if (decodeURIComponent(userSig!) !== signatureOf(userID)) return socket.close()
    const before = rooms.get(room!) ?? []
    const members = before.filter(member => member.userID !== userID)
    // the user has returned before the sandbox noticed his lost connection: the others first get a list without him, so that they close
    // their dead connections to him
    if (members.length < before.length) sendMembers(members)
    const me: Member = { userID: userID!, mic: true, camera: true, socket }
    members.push(me)
    rooms.set(room!, members)
    sendMembers(members)
    socket.on('message', data => {
      const { to, ...more } = JSON.parse(String(data)) as Partial<RoomParticipant> & { to?: string }
      const present = rooms.get(room!) ?? []
      if (to)
        return present.find(member => member.userID === to)?.socket.send(JSON.stringify({ from: userID, ...more }))
      Object.assign(me, more)
      sendMembers(present)
    })
    socket.on('close', () => {
      lastSeen.set(userID!, Date.now())
      const remaining = (rooms.get(room!) ?? []).filter(member => member !== me)
      rooms.set(room!, remaining)
      sendMembers(remaining)
    })
  },
})
/** Returns the ids of all users in the room of a call. */
export const membersOf = (room: string | number) => (rooms.get(String(room)) ?? []).map(({ userID }) => userID)
/** When each user has left a room for the last time, in ms. */
const lastSeen = new Map<string, number>()
/** Whether the user was in the room of a call at this time or later. */
export const wasInRoomSince = (userId: Id, time: number) =>
  [...rooms.keys()].some(room => membersOf(room).includes(String(userId))) ||
  (lastSeen.get(String(userId)) ?? 0) >= time

// --- recordings of calls in the cloud ---
export const cloudRecordings = createSandboxData<{ tasks: { TaskId: string; UserId: string; runs: boolean }[] }>(
  () => ({
    tasks: [],
  }),
)
/** Returns the user id under which the recording service joins a phone call. It contains the id of the call's bill. */
const recorderOf = (billingId: Id) => `recorder_${billingId}`
/** Whether the user may have this call recorded. Only the caller may, because he pays for the call. */
const isOwnRecording = ({ UserId }: { UserId: string }, userId: Id) =>
  !!findCallBill(UserId.replace(recorderOf(''), ''), userId)
answer(createCloudRecording, ({ UserId }, { user }) => {
  if (!isOwnRecording({ UserId }, user.userId)) return new Refusal(4002, '通话不存在')
  const TaskId = `recording-${cloudRecordings.tasks.length + 1}`
  cloudRecordings.tasks.push({ TaskId, UserId, runs: true })
  return TaskId
})
answer(deleteCloudRecording, ({ TaskId }, { user }) => {
  const task = cloudRecordings.tasks.find(
    task => task.TaskId === TaskId && task.runs && isOwnRecording(task, user.userId),
  )
  requireFound(task, '录制任务不存在', 4002).runs = false
})
export const isCallRecorded = (billingId: number) =>
  cloudRecordings.tasks.some(({ UserId }) => UserId === recorderOf(billingId))
