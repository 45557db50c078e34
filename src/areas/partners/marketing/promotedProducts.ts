import { pageUrl } from '@/utils/pages/page'

export interface PromotedProduct {
  title: string
  icon: string
  url: string
  /** Whether a tap on the product opens the user's own shop instead of `url`. */
  isShop?: boolean
}

/**
 * Returns the platform's own products. The first two products need a shop. For a user without a shop, they open the page that explains how
 * to open one.
 */
export const sellingItemsList = (hasStore: boolean): PromotedProduct[] => {
  const opening = pageUrl('/pages_invoice/releasePage/openingastore')
  return [
    {
      title: 'Drelby小店',
      icon: 'i-lucide-store',
      url: hasStore ? pageUrl('/pages_potential_stores/smallpage/smallpage') : opening,
      isShop: hasStore,
    },
    {
      title: '团队账号',
      icon: 'i-lucide-users-round',
      url: hasStore ? pageUrl('/pages_shop/memberList/memberList') : opening,
    },
    { title: '定制3D小宇宙', icon: 'i-lucide-box', url: pageUrl('/pages_potential_stores/Custom/Custom') },
    { title: '平台VIP', icon: 'i-lucide-crown', url: pageUrl('/pages_adhibition/vipPage/vipPage') },
    { title: '积分充值', icon: 'i-lucide-coins', url: pageUrl('/pages_draw/topUp/topUp') },
    { title: 'AI助理包', icon: 'i-lucide-bot', url: pageUrl('/pages_potential_stores/buyAiNum/buyAiNum') },
    { title: 'AI申论', icon: 'i-lucide-pen-line', url: pageUrl('/pages_adhibition/essayModule/essayModule') },
  ]
}
export const serviceList: PromotedProduct[] = [
  {
    title: '即时付费咨询',
    icon: 'i-lucide-phone-call',
    url: pageUrl('/pages_first_one/paidConsultationPage/paidConsultationPage'),
  },
  { title: '推荐工作', icon: 'i-lucide-briefcase-business', url: pageUrl('/pages_invoice/professional/index/index') },
  {
    title: '专业服务',
    icon: 'i-lucide-handshake',
    url: pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
  },
]
