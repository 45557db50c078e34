import { addRecordFunction } from '@/api/store'
import type { BehaviorRecord } from '@/api/common'
import { silent } from '@/utils/request'

/** Records what the user did; nobody waits for it or hears of a failure. */
export const $addRecordFunction = (record: BehaviorRecord) => void addRecordFunction(record, silent).catch(() => {})
