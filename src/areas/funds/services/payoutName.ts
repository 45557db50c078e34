import type { WithdrawalRecord } from '@/api/funds'

/** Returns the name of the account that a withdrawal was paid to. */
export const getPayoutAccountName = ({ type, alipayAccount, unitName }: Partial<WithdrawalRecord>) =>
  ['微信', `支付宝${alipayAccount ?? ''}`][Number(type)] ?? unitName ?? ''
