// what the app asks for at its start
import { addRecordFunction, behaviorFun, getAuditSwitch, getTencentId } from '@/api/basics'
import { TargetKind } from '@/api/works/works'
import { answer, done, open } from '../answers'
import { setMark } from '../marks'
import { SHOWROOM, visit } from '../shop/visits'

answer(getTencentId, () => ({ sdkAppID: 1400000000 }))
answer(getAuditSwitch, () => [
  { id: 1, text: 'IOS', value: 1, values: 1 },
  { id: 2, text: 'huawei_audit_flag', value: 0, values: 0 },
])
answer(addRecordFunction, ({ actionKey, targetId, subsidiaryId }, { user }) => {
  if (actionKey === '3DView-001') visit(SHOWROOM, subsidiaryId!, user.userId, targetId)
  if (actionKey === 'FindDetail-001' && user.userId) setMark('see', user.userId, TargetKind.work, targetId!, true)
})
done(behaviorFun)
open(getTencentId, getAuditSwitch, addRecordFunction, behaviorFun)
