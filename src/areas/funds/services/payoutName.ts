import type { WithdrawalRecord } from '@/api/funds'

/** Where a withdrawal went. */
export const payoutName = ({ type, alipayAccount, unitName }: Partial<WithdrawalRecord>) =>
  ['微信', `支付宝${alipayAccount ?? ''}`][Number(type)] ?? unitName ?? ''
