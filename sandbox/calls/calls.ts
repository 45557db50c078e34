// each step of a call goes on to the other party
import {
  type CallInvitation,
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
import type { Endpoint } from '@/api/endpoint'
import { answer, done, Whole } from '../answers'
import { endUnanswered } from '../consult/consultCalls'
import { signal } from '../sockets'

const steps: [endpoint: Endpoint<CallInvitation, null>, action: number][] = [
  [webrtcVoice, 900],
  [webrtcVideo, 901],
  [accept, 902],
  [reject, 903],
  [busy, 904],
  [hangup, 905],
  [cancel, 906],
  [recording, 928],
  [agreeRecording, 929],
  [refuseRecording, 930],
  [closeRecording, 931],
]
for (const [endpoint, action] of steps)
  answer(endpoint, ({ targetId, ...card }, { user }) => {
    if (action >= 903 && action <= 906) endUnanswered(user.userId, targetId)
    signal(targetId, action, user.userId, card.roomId ? card : undefined)
  })
answer(join, (_, { token }) => new Whole({ code: 200, token: `call-${token}` }))
done(mobilePush)
