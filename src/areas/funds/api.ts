import { shop } from '@/api/services'
import type { RedPacketEntry } from '@/api/finance'
import type { PageQuery, PageResult } from '@/utils/calls/request'

type Amount = number | string

export interface WalletFigures {
  /** 1 certified. */
  authenticationStatus: number
  realName?: string
  balance?: Amount
  /** All red packets. */
  income?: Amount
  /** All commissions. */
  commission?: Amount
}

export const myWallet = shop.get<void, WalletFigures>('user/myWallet')
/** `yearMonth` as "2024-02"; without it all. */
export const getRedPacketDetail = shop.post<PageQuery & { yearMonth?: string }, PageResult<RedPacketEntry>>(
  'smfinance/tsm-user-red-record/getRedPacketDetail',
)
