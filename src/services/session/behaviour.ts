import { addRecordFunction, type BehaviorRecord } from '@/api/basics'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'

/** Records what the user did. It doesn't wait for the platform's answer, and a failure is ignored. */
export const $addRecordFunction = (record: BehaviorRecord) =>
  void addRecordFunction(record, inBackground).catch(ignoreFailure)
