import {
  type WalletEntry,
  WalletListType,
  getTeamPremiumDetails,
  getTeamWithdrawing,
  getWithdrawing,
  myPremiumDetails,
} from '@/api/partners/commissions'
import { usePagedList } from '@/components/pages/usePagedList'

export const WALLET_PAGE_SIZE = 20
export const WITHDRAWABLE_TAB = 0
export const FROZEN_TAB = 1
export const PROCESSING_TAB = 2

/** The titles of the tabs: commissions that can be withdrawn, frozen commissions, withdrawals in progress, paid withdrawals. */
export const walletTabs = ['待提现', '已冻结', '提现中', '已提现']
/** Returns one list of commissions for each tab, in the order of the tabs. */
export function createWalletLists(isTeam: boolean) {
  const earned = isTeam ? getTeamPremiumDetails : myPremiumDetails
  const withdrawn = isTeam ? getTeamWithdrawing : getWithdrawing
  const key = ({ id }: WalletEntry) => id
  return [
    ...([WalletListType.free, WalletListType.frozen] as const).map(type =>
      usePagedList({ load: (page, limit) => earned({ limit, page, type }), key, limit: WALLET_PAGE_SIZE }),
    ),
    ...([WalletListType.onItsWay, WalletListType.paid] as const).map(type =>
      usePagedList({ load: (page, limit) => withdrawn({ limit, page, type }), key, limit: WALLET_PAGE_SIZE }),
    ),
  ]
}
