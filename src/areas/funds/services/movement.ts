import type { TopUpRecord, WithdrawalRecord } from '@/api/funds'
import { handover } from '@/utils/pages/handover'

export type FundMovement = { kind: '充值' | '提现' } & Partial<TopUpRecord & WithdrawalRecord>
/** One top-up or withdrawal, on its way from the list to its own page: no call gives a single one. */
export const movement = handover<FundMovement>('fundMovement')
