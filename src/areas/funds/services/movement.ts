import type { TopUpRecord, WithdrawalRecord } from '@/api/funds'

export type FundMovement = { kind: '充值' | '提现' } & Partial<TopUpRecord & WithdrawalRecord>
