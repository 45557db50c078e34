import { page } from '@/utils/page'
import type { KindQuery } from './components/kindQuery'
import type { MemberQuery } from './components/memberQuery'
import type { DataCenterQuery } from './dataCenter/dataCenterQuery'
import type { LevelQuery } from './identityData/levelQuery'

type Id = string | number
const kind = JSON.stringify({ title: '非自营商品', type: 1, icon: 'wallet_amount_icon_1.png' })

export default {
  'administrator/details/details': page<{ nav?: number }>('详情'),
  'administrator/index/index': page('营销管理'),
  'allCityDetails/allCityDetails': page('城市合伙人'),
  'auditManagement/auditManagement': page('城市合伙人申请列表'),
  'cityPartner/cityPartner': page('城市合伙人权益'),
  'cityPromotion/cityPromotion': page('加盟城市合伙人'),
  'commissionDetails/commissionDetails': page<{ hisId: Id }>('佣金详情', { hisId: 3101 }),
  'dataCenter/dataCenter': page<DataCenterQuery>('数据中心'),
  'generalization/generalization': page('推广产品'),
  'identityData/identityData': page<LevelQuery>('列表', { standing: 2 }),
  'identityData/identityDetails': page<{ userId: Id }>('用户详情', { userId: 3102 }),
  'inviteDetails/inviteDetails': page<{ hisId: Id }>('邀请列表', { hisId: 3101 }),
  'kickbackDetails/kickbackDetails': page<KindQuery>('佣金详情', { commissionType: kind }),
  'marketing/marketing': page('营销中心'),
  'masterPartner/masterPartner': page('推广达人权益'),
  'memberDetails/memberDetails': page<MemberQuery>('用户详情', { userId: 3102 }),
  /** `standing`: whose rules; the internal partner's, if nothing is said. */
  'strategy/strategy': page<{ standing?: string | number }>('收益规则'),
  'superPartner/superPartner': page('内部合伙人权益'),
  'userDetails/userDetails': page<MemberQuery>('用户详情', { userId: 3101, userSource: 2 }),
  'userStatistics/userStatistics': page<LevelQuery>('列表', { standing: 3 }),
  'wallet/wallet': page('佣金钱包'),
  'wallet/walletDetails': page<KindQuery>('详情', { commissionType: kind }),
}
