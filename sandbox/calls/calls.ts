// Phone calls between users: passes each step, such as hanging up, on to the other user.
import * as calls from '@/api/calls/call'
import type { Endpoint } from '@/api/endpoint'
import { answer, answerSuccess, RawAnswer } from '../answers'
import { endUnansweredCalls } from '../consult/consultCalls'
import { signal } from '../sockets'

const steps: [endpoint: Endpoint<calls.CallInvitation, null>, action: number][] = [
  [calls.webrtcVoice, 900],
  [calls.webrtcVideo, 901],
  [calls.accept, 902],
  [calls.reject, 903],
  [calls.busy, 904],
  [calls.hangup, 905],
  [calls.cancel, 906],
  [calls.recording, 928],
  [calls.agreeRecording, 929],
  [calls.refuseRecording, 930],
  [calls.closeRecording, 931],
]
for (const [endpoint, action] of steps)
  answer(endpoint, ({ targetId, ...card }, { user }) => {
    if (action >= 903 && action <= 906) endUnansweredCalls(user.userId, targetId)
    signal(targetId, action, user.userId, card.roomId ? card : undefined)
  })
answer(calls.join, (_, { token }) => new RawAnswer({ code: 200, token: `call-${token}` }))
answerSuccess(calls.mobilePush)
