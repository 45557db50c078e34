import type { TopUpRecord, WithdrawalRecord } from '@/api/finance'

export type FundMovement = { kind: '充值' | '提现' } & Partial<TopUpRecord & WithdrawalRecord>
