// each step of a call goes on to the other party
import {
  accept,
  agreeRecording,
  busy,
  cancel,
  closeRecording,
  hangup,
  join,
  mobilePush,
  recording,
  refuseRecording,
  reject,
  webrtcVideo,
  webrtcVoice,
} from '@/api/calls/call'
import { answer, done, Whole } from '../answers'
import { signal } from '../sockets'

const steps = [
  [accept, 902],
  [reject, 903],
  [busy, 904],
  [hangup, 905],
  [cancel, 906],
  [recording, 928],
  [agreeRecording, 929],
  [refuseRecording, 930],
  [closeRecording, 931],
] as const
steps.forEach(([endpoint, action]) =>
  answer(endpoint, ({ targetId }, { user }) => {
    signal(targetId, action, user.userId)
  }),
)
answer(join, (_, { token }) => new Whole({ code: 200, token: `call-${token}` }))
const invitations = [
  [webrtcVoice, 900],
  [webrtcVideo, 901],
] as const
invitations.forEach(([endpoint, action]) =>
  answer(endpoint, ({ targetId, ...card }, { user }) => {
    signal(targetId, action, user.userId, card)
  }),
)
done(mobilePush)
