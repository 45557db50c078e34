import { addRecordFunction, type BehaviorRecord } from '@/api/basics'
import { silent } from '@/utils/calls/request'

/** Records what the user did; nobody waits for it or hears of a failure. */
export const $addRecordFunction = (record: BehaviorRecord) => void addRecordFunction(record, silent).catch(() => {})
