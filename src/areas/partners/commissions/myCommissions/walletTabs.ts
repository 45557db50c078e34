import {
  type WalletEntry,
  WalletPart,
  getTeamPremiumDetails,
  getTeamWithdrawing,
  getWithdrawing,
  myPremiumDetails,
} from '@/api/partners/commissions'
import { usePagedList } from '@/components/pages/usePagedList'

export const PAGE = 20
export const FREE = 0
export const FROZEN = 1
export const ON_ITS_WAY = 2

/** Commissions that can be withdrawn and frozen ones, withdrawals on their way and paid ones. */
export const walletTabs = ['待提现', '已冻结', '提现中', '已提现']
export function walletLists(team: boolean) {
  const earned = team ? getTeamPremiumDetails : myPremiumDetails
  const withdrawn = team ? getTeamWithdrawing : getWithdrawing
  const key = ({ id }: WalletEntry) => id
  return [
    ...([WalletPart.free, WalletPart.frozen] as const).map(type =>
      usePagedList({ load: (page, limit) => earned({ limit, page, type }), key, limit: PAGE }),
    ),
    ...([WalletPart.onItsWay, WalletPart.paid] as const).map(type =>
      usePagedList({ load: (page, limit) => withdrawn({ limit, page, type }), key, limit: PAGE }),
    ),
  ]
}
