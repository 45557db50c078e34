import type { TopUpRecord, WithdrawalRecord } from '@/api/funds'

/** A top-up (充值) or a withdrawal (提现) of a shop's account. */
export type FundMovement = { kind: '充值' | '提现' } & Partial<TopUpRecord & WithdrawalRecord>
