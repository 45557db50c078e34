import { page } from '@/utils/pages/page'
import type {
  PartnerCitiesQuery,
  RecruitedMembersQuery,
  InvitedUsersQuery,
  OtherMemberQuery,
  BecomePartnerQuery,
  CommissionKindQuery,
  CommissionListQuery,
  MembersWithRoleQuery,
  MemberQuery,
  TeamMembersQuery,
  SalesPageQuery,
  ServicePageQuery,
  ShopsQuery,
  TeamPageQuery,
  AllUsersQuery,
  WalletPageQuery,
} from './queries'

const kind = JSON.stringify({ title: '非自营商品', type: 1, icon: 'wallet_amount_icon_1.png' })

/** The addresses of the pages for partners, each with the file that shows the page. */
export default {
  'pages_draw/InviteIIndex/InviteIIndex': page<{ code?: string }>(
    'invitations/myInvitations/myInvitations.vue',
    '我的邀请码',
    { login: true },
  ),
  'pages_draw/InviteLogin/InviteLogin': page<{ inviteCode?: string; isShare?: string }>(
    'invitations/inviteLogin/inviteLogin.vue',
    '登录',
    { signsIn: true, sample: { inviteCode: 'YD1005' } },
  ),
  'pages_draw/SaveImage/SaveImage': page('promotion/promotionPoster.vue'),
  'pages_draw/accumulatedCommission/accumulatedCommission': page<CommissionListQuery>(
    'commissions/commissionList/commissionList.vue',
    '我的佣金列表',
    { login: true },
  ),
  'pages_draw/adminPage/adminPage': page<AllUsersQuery>('administration/allUsers.vue', '用户列表', {
    login: true,
    admin: true,
  }),
  'pages_draw/adminPage/performance': page<SalesPageQuery>('components/SalesList.vue', '销售业绩', {
    props: { company: true },
    login: true,
    admin: true,
  }),
  'pages_draw/brokerage/applicationForm': page(
    'commissions/withdrawalApplications/withdrawalApplications.vue',
    '提现申请',
    { login: true },
  ),
  'pages_draw/brokerage/applicationFormDetail': page<{ order: string }>(
    'commissions/withdrawalApplicationDetails.vue',
    '申请单详情',
    { login: true, sample: { order: 'TX20269002' } },
  ),
  'pages_draw/brokerage/brokerage': page<WalletPageQuery>('commissions/myCommissions/myCommissions.vue', '我的佣金', {
    login: true,
  }),
  'pages_draw/brokerage/detail': page<{ id: string | number }>('commissions/withdrawalDetails.vue', '提现详情', {
    login: true,
    sample: { id: 9001 },
  }),
  'pages_draw/cityPartnerList/cityPartnerList': page<TeamPageQuery>('members/partnerTeam.vue', '城市合伙人列表', {
    login: true,
    props: { name: '城市合伙人', kind: 'team' },
    sample: { standing: 2, today: false },
  }),
  'pages_draw/extend/extend': page('plan/promoterActivation/promoterActivation.vue', '推广代理', {
    login: true,
  }),
  'pages_draw/marketingCart/bridge': page<{ id?: string | number }>('promotion/promotionLink.vue', '', {
    sample: { id: 2 },
  }),
  'pages_draw/myCity/myCity': page<PartnerCitiesQuery>('cities/myCities.vue', '我的城市', {
    login: true,
    sample: { flag: true, code: 'D002' },
  }),
  'pages_draw/myFans/myFans': page<InvitedUsersQuery>('invitations/invitedMembers.vue', '我的邀请', {
    login: true,
    sample: { mySelf: true },
  }),
  'pages_draw/onMyApply/onMyApply': page<PartnerCitiesQuery>('cities/cityApplications.vue', '我申请的城市', {
    login: true,
    sample: { flag: true, code: 'D002' },
  }),
  'pages_draw/overallTeam/overallTeam': page<TeamPageQuery>('members/wholeTeam.vue', '他的团队', {
    login: true,
    sample: { standing: 2, today: false },
  }),
  'pages_draw/partner/partner': page<{ code?: string }>('plan/partnerApplication/partnerApplication.vue', '申请', {
    login: true,
    sample: { code: 'D002' },
  }),
  'pages_draw/partnerProject/agency': page<{ id?: string | number }>('plan/partnerFigures.vue', '总代数据', {
    props: { agency: true },
    sample: { id: 77 },
  }),
  'pages_draw/partnerProject/hotList': page('plan/bestSellers.vue', '热销产品'),
  'pages_draw/partnerProject/partnerProject': page('plan/partnerPlan/partnerPlan.vue', '合伙人计划', { login: true }),
  'pages_draw/partnerProject/todayNewPerformance': page('plan/todaySales/todaySales.vue', '今日新增业绩', {
    login: true,
  }),
  'pages_draw/performance/performance': page<SalesPageQuery>('commissions/salesPerformance.vue', '销售业绩'),
  'pages_draw/productDetails/productDetails': page<ServicePageQuery>(
    'promotion/selectedService/selectedService.vue',
    '',
    {
      login: true,
      sample: { serviceId: 7301, dataType: 2 },
    },
  ),
  'pages_draw/promoterList/promoterList': page<TeamPageQuery>('members/partnerTeam.vue', '推广达人列表', {
    login: true,
    props: { name: '推广达人', kind: 'team' },
    sample: { standing: 3, today: false },
  }),
  'pages_draw/shoping/shoping': page<{ index?: number | string; scene?: string }>(
    'promotion/serviceSelection/serviceSelection.vue',
    '选品中心',
  ),
  'pages_draw/storeStatistics/storeStatistics': page<ShopsQuery>('members/shopStatistics.vue', '店铺统计', {
    login: true,
    sample: { standing: 2, isMy: true },
  }),
  'pages_draw/straightPipe/straightPipe': page<TeamPageQuery>('members/managedMembers.vue', '直管会员列表', {
    login: true,
    sample: { standing: 2, today: false },
  }),
  'pages_draw/superPartner/details': page<{ id: string | number }>('plan/partnerFigures.vue', '合伙人数据', {
    sample: { id: 1008 },
  }),
  'pages_draw/superPartner/superPartner': page<TeamPageQuery>('members/partnerTeam.vue', '内部合伙人列表', {
    login: true,
    props: { name: '内部合伙人', kind: 'mixed' },
    sample: { standing: 1, today: false },
  }),
  'pages_draw/teamManagement/teamManagement': page<TeamMembersQuery>(
    'members/teamMembers/teamMembers.vue',
    '团队成员',
    {
      login: true,
    },
  ),
  'pages_invoice/InviteUser/InviteUser': page('marketing/inviteMembers.vue', '邀请用户注册会员', { login: true }),
  'pages_invoice/cityPartner/cityPartner': page('marketing/partnerRights.vue', '城市合伙人权益', {
    props: { generation: 'first', standing: 2 },
  }),
  'pages_invoice/cityPromotion/cityPromotion': page(
    'marketing/becomeCityPartner/becomeCityPartner.vue',
    '加盟城市合伙人',
    { props: { generation: 'first' }, login: true },
  ),
  'pages_invoice/exitCity/exitCity': page('cities/leaveCity.vue', '已加盟的城市', { login: true }),
  'pages_invoice/joinPartner/joinPartner': page<BecomePartnerQuery>('marketing/becomePromoter.vue', '诚邀合伙人', {
    login: '登录后即可加入',
  }),
  'pages_invoice/marketSet/marketSet': page('marketing/marketingTabs.vue', '', { login: true }),
  'pages_invoice/marketingCenter/marketingCenter': page('marketing/marketingCenter/marketingCenter.vue', '营销中心', {
    login: true,
  }),
  'pages_invoice/masterPartner/masterPartner': page('marketing/partnerRights.vue', '推广达人权益', {
    props: { generation: 'first', standing: 3 },
  }),
  'pages_invoice/modifiedCity/modifiedCity': page('cities/changeCities.vue', '所属城市', {
    login: true,
  }),
  'pages_invoice/myComment/myComment': page('members/memberRemarks.vue', '收到的点评', {
    props: { received: true },
    login: true,
  }),
  'pages_invoice/myReview/myReview': page('members/memberRemarks.vue', '我的点评', {
    props: { received: false },
    login: true,
  }),
  'pages_invoice/normalList/normalList': page<TeamPageQuery>('members/ordinaryUsers.vue', '普通用户列表', {
    login: true,
    sample: {
      id: 1005,
      standingInfo: '{"nickName":"欧阳若曦","standingName":"城市合伙人","total":25}',
    },
  }),
  'pages_invoice/partnerPromotion/partnerPromotion': page('marketing/becomeInternalPartner.vue', '晋升内部合伙人'),
  'pages_invoice/promoteProduct/promoteProduct': page('marketing/promoteProducts.vue', '推广产品'),
  'pages_invoice/superPartner/superPartner': page('marketing/partnerRights.vue', '内部合伙人权益', {
    props: { generation: 'first', standing: 1 },
  }),
  'pages_marketing/administrator/details/details': page<{ nav?: number }>(
    'administration/platformFigures/platformFigures.vue',
    '详情',
    { login: true },
  ),
  'pages_marketing/administrator/index/index': page(
    'administration/platformOverview/platformOverview.vue',
    '营销管理',
    { login: true },
  ),
  'pages_marketing/allCityDetails/allCityDetails': page(
    'administration/allCityPartners/allCityPartners.vue',
    '城市合伙人',
    { login: true },
  ),
  'pages_marketing/auditManagement/auditManagement': page(
    'administration/auditCityPartners.vue',
    '城市合伙人申请列表',
    { login: true, admin: true },
  ),
  'pages_marketing/cityPartner/cityPartner': page('marketing/partnerRights.vue', '城市合伙人权益', {
    props: { generation: 'second', standing: 2 },
  }),
  'pages_marketing/cityPromotion/cityPromotion': page(
    'marketing/becomeCityPartner/becomeCityPartner.vue',
    '加盟城市合伙人',
    { props: { generation: 'second' }, login: true },
  ),
  'pages_marketing/commissionDetails/commissionDetails': page<OtherMemberQuery>(
    'commissions/memberCommissions.vue',
    '佣金详情',
    { login: true, sample: { hisId: 3101 } },
  ),
  'pages_marketing/dataCenter/dataCenter': page<RecruitedMembersQuery>('invitations/invitationData.vue', '数据中心', {
    login: true,
  }),
  'pages_marketing/generalization/generalization': page('marketing/dashboard/promoteProducts.vue', '推广产品'),
  'pages_marketing/identityData/identityData': page<MembersWithRoleQuery>('administration/levelSales.vue', '列表', {
    login: true,
    sample: { standing: 2 },
  }),
  'pages_marketing/identityData/identityDetails': page<MemberQuery>(
    'members/memberProfile/memberProfile.vue',
    '用户详情',
    { login: true, sample: { userId: 3102 } },
  ),
  'pages_marketing/inviteDetails/inviteDetails': page<OtherMemberQuery>(
    'invitations/memberInvitations.vue',
    '邀请列表',
    {
      login: true,
      sample: { hisId: 3101 },
    },
  ),
  'pages_marketing/kickbackDetails/kickbackDetails': page<CommissionKindQuery>(
    'administration/paidCommissions.vue',
    '佣金详情',
    {
      login: true,
      sample: { commissionType: kind },
    },
  ),
  'pages_marketing/marketing/marketing': page('marketing/dashboard/dashboard.vue', '营销中心', { login: true }),
  'pages_marketing/masterPartner/masterPartner': page('marketing/partnerRights.vue', '推广达人权益', {
    props: { generation: 'second', standing: 3 },
  }),
  'pages_marketing/memberDetails/memberDetails': page<MemberQuery>('members/memberDetails.vue', '用户详情', {
    props: { cities: true },
    login: true,
    sample: { userId: 3102 },
  }),
  /** `standing` is the role whose rules the page shows. Without it, the page shows those of internal partners. */
  'pages_marketing/strategy/strategy': page<{ standing?: string | number }>('marketing/earningRules.vue', '收益规则'),
  'pages_marketing/superPartner/superPartner': page('marketing/partnerRights.vue', '内部合伙人权益', {
    props: { generation: 'second', standing: 1 },
  }),
  'pages_marketing/userDetails/userDetails': page<MemberQuery>('members/memberDetails.vue', '用户详情', {
    login: true,
    sample: { userId: 3101, userSource: 2 },
  }),
  'pages_marketing/userStatistics/userStatistics': page<MembersWithRoleQuery>(
    'administration/levelMembers.vue',
    '列表',
    {
      login: true,
      sample: { standing: 3 },
    },
  ),
  'pages_marketing/wallet/wallet': page('commissions/commissionWallet/commissionWallet.vue', '佣金钱包', {
    login: true,
  }),
  'pages_marketing/wallet/walletDetails': page<CommissionKindQuery>('commissions/commissionKindDetails.vue', '详情', {
    login: true,
    sample: { commissionType: kind },
  }),
}
