// Requests that the app sends when it starts, and its reports of what the user does
import { addRecordFunction, behaviorFun, getAuditSwitch, getTencentId } from '@/api/basics'
import { ReactionTargetKind } from '@/api/works/works'
import { answerSuccess, allowVisitors, answerPublicly } from '../answers'
import { setInteraction } from '../interactions'
import { SHOWROOM_TARGET_KIND, recordVisit } from '../shop/visits'

answerPublicly(getTencentId, () => ({ sdkAppID: 1400000000 }))
answerPublicly(getAuditSwitch, () => [
  { id: 1, text: 'IOS', value: 1, values: 1 },
  { id: 2, text: 'huawei_audit_flag', value: 0, values: 0 },
])
// A visit to the showroom passes `subsidiaryId` as the thing visited and `targetId` as the last
// argument.
answerPublicly(addRecordFunction, ({ actionKey, targetId, subsidiaryId }, { user }) => {
  if (actionKey === '3DView-001') recordVisit(SHOWROOM_TARGET_KIND, subsidiaryId!, user.userId, targetId)
  // The explicit `true` matters: without it `setInteraction` would toggle, and a second view would
  // delete the first. With it, a repeated view replaces the old record and moves to the front.
  if (actionKey === 'FindDetail-001' && user.userId)
    setInteraction('see', user.userId, ReactionTargetKind.work, targetId!, true)
})
answerSuccess(behaviorFun)
allowVisitors(behaviorFun)
