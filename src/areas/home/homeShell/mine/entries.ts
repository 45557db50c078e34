import { PartnerStanding, type UserRecord } from '@/api/account/user'
import type { AuditSwitchEntry } from '@/api/basics'
import { type MyStoreInfo, StoreStatus } from '@/api/shop/shop'
import { pageUrl } from '@/utils/pages/page'

interface Entry {
  label: string
  icon: string
  url?: string
  /**
   * Whether the page of this entry may enter the consultation room (咨询室) at once. The user has already asked for it by tapping the entry.
   */
  startsAtOnce?: boolean
}

const IN_SERVICE: number[] = [StoreStatus.open, StoreStatus.changing, 6, 22]

/**
 * Returns the entries of the tab "我的" for this user. On an iPhone the marketing pages appear only when the platform's switch allows it. The
 * entry without an address opens the customer service.
 */
export function getUserMenuEntries(
  user: Partial<UserRecord>,
  shop: Partial<MyStoreInfo> | null,
  ios: false | AuditSwitchEntry[],
  isProfessional = false,
): Entry[] {
  const hasMarketing = !!user.userId && (!ios || ios.some(({ text, value }) => text === 'IOS' && Number(value) === 1))
  const isInternal = Number(user.standing) === PartnerStanding.internal || !!user.admin
  return [
    { label: '订单中心', icon: 'i-lucide-clipboard-list', url: pageUrl('/pages_invoice/myOrderPage/myOrderPage') },
    ...(hasMarketing
      ? [
          {
            label: isInternal ? '营销管理' : '营销中心',
            icon: 'i-lucide-megaphone',
            url: pageUrl('/pages_invoice/marketingCenter/marketingCenter'),
          },
        ]
      : []),
    {
      label: '认证管理',
      icon: 'i-lucide-badge-check',
      url: pageUrl('/pages_first_one/certificationPage/certificationPage'),
    },
    {
      label: '我的红包',
      icon: 'i-lucide-ticket-percent',
      url: pageUrl('/pages_potential_stores/redPacket/myRedPacket'),
    },
    { label: '我的钱包', icon: 'i-lucide-wallet', url: pageUrl('/pages_invoice/myWallet/myWallet') },
    { label: '我的积分', icon: 'i-lucide-coins', url: pageUrl('/pages_draw/points/points') },
    {
      label: '我的画板',
      icon: 'i-lucide-palette',
      url: pageUrl('/pages_draw/pages_drawIndex/pages_drawIndex', { index: 3 }),
    },
    { label: '收藏中心', icon: 'i-lucide-star', url: pageUrl('/pages_invoice/collectCenter/collectCenter') },
    { label: '下载中心', icon: 'i-lucide-download', url: pageUrl('/pages_invoice/userPortfolio/userPortfolio') },
    { label: '邀请码', icon: 'i-lucide-qr-code', url: pageUrl('/pages_draw/InviteIIndex/InviteIIndex') },
    ...(IN_SERVICE.includes(shop?.storeStatus ?? StoreStatus.none)
      ? [
          {
            label: '工作台',
            icon: 'i-lucide-layout-dashboard',
            url: pageUrl('/pages_potential_stores/workbench/workbench'),
          },
        ]
      : []),
    ...(isProfessional
      ? [
          {
            label: '开启咨询',
            icon: 'i-lucide-phone-call',
            url: pageUrl('/pages_invoice/trtc/index', { userID: user.userId }),
            startsAtOnce: true,
          },
        ]
      : []),
    { label: '平台客服', icon: 'i-lucide-headset' },
  ]
}
