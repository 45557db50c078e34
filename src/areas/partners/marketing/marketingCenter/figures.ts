import { PartnerStanding } from '@/api/account/user'
import { CommissionStatus } from '@/api/partners/commissions'
import type { FigureTile } from '@/components/cards/FigureTiles.vue'
import { pageUrl } from '@/utils/pages/page'

// --- the pages with the details of a figure ---
const fans = (current: 0 | 1, today: boolean) =>
  pageUrl('/pages_draw/myFans/myFans', { current, today, new: today, mySelf: true })
const sales = (today: boolean, shopCommission: boolean) =>
  pageUrl('/pages_draw/performance/performance', { today, team: false, shopCommission })
const commission = (today: boolean, status: CommissionStatus | '', shopCommission = false) =>
  pageUrl('/pages_draw/accumulatedCommission/accumulatedCommission', {
    today,
    team: false,
    status,
    isSettleAccounts: status === CommissionStatus.withdrawable,
    shopCommission,
  })

export const memberTiles: FigureTile[] = [
  { label: '我的会员总数(人)', field: 'userTotalNumber', to: fans(0, false) },
  { label: '今日新增会员(人)', field: 'userTodayNumber', to: fans(0, true) },
  { label: '直绑人数', field: 'totalDirectNumber', to: fans(0, false) },
  { label: '今日直绑人数', field: 'todayDirectNumber', to: fans(0, true) },
  { label: '间绑人数', field: 'totalIndirectNumber', to: fans(1, false) },
  { label: '今日间绑人数', field: 'todayIndirectNumber', to: fans(1, true) },
]
export const salesTiles: FigureTile[] = [
  { label: '我的销售总额(元)', field: 'totalSaleroom', to: sales(false, false) },
  { label: '我的单量(单)', field: 'totalOrderCount', to: sales(false, false) },
  { label: '今日销售额', field: 'todaySaleroom', to: sales(true, false) },
  { label: '今日单量', field: 'todayOrderCount', to: sales(true, false) },
]
export const getShopTiles = (standing?: number): FigureTile[] => {
  const shopsPage = (isToday: boolean) =>
    pageUrl('/pages_draw/storeStatistics/storeStatistics', { isToday, standing, isMy: true })
  return [
    { label: '小店销售总额(元)', field: 'shopTotalSaleroom', to: sales(false, true) },
    { label: '小店总单量(单)', field: 'shopTotalOrderCount', to: sales(false, true) },
    { label: '今日销售额', field: 'shopTodaySaleroom', to: sales(true, true) },
    { label: '今日单量', field: 'shopTodayOrderCount', to: sales(true, true) },
    { label: '我开拓的店铺数', field: 'shopCount', to: shopsPage(false) },
    { label: '今日数量', field: 'todayShopCount', to: shopsPage(true) },
  ]
}
export const commissionTiles: FigureTile[] = [
  { label: '我的佣金总额(元)', field: 'totalCommission', kind: 'amount', to: commission(false, '') },
  { label: '我的今日佣金(元)', field: 'todayCommission', kind: 'amount', to: commission(true, '') },
  { label: '冻结(元)', field: 'frozenCommission', kind: 'amount', to: commission(false, CommissionStatus.frozen) },
  {
    label: '今日冻结(元)',
    field: 'todayFrozenCommission',
    kind: 'amount',
    to: commission(true, CommissionStatus.frozen),
  },
  {
    label: '可提现(元)',
    field: 'availableCommission',
    kind: 'amount',
    to: commission(false, CommissionStatus.withdrawable),
  },
  {
    label: '今日可提现(元)',
    field: 'todayAvailableCommission',
    kind: 'amount',
    to: commission(true, CommissionStatus.withdrawable),
  },
  { label: '小店佣金(元)', field: 'shopTotalCommission', kind: 'amount', to: commission(false, '', true) },
  { label: '小店今日佣金(元)', field: 'todayShopTotalCommission', kind: 'amount', to: commission(true, '', true) },
]

// --- the whole platform, for administrators ---
const teamSales = (today: boolean, standing: number | '') =>
  pageUrl('/pages_draw/performance/performance', { today, team: true, standing, admin: standing === '' })
const teamCommission = (today: boolean, standing: number | '', status: CommissionStatus | '') =>
  pageUrl('/pages_draw/accumulatedCommission/accumulatedCommission', {
    today,
    team: true,
    standing,
    status,
    isSettleAccounts: standing !== '' && status === CommissionStatus.withdrawable,
    all: standing === '' && status === '',
  })
const salesOf = (to: (today: boolean) => string): FigureTile[] => [
  { label: '销售总额(元)', field: 'totalSaleroom', kind: 'amount', to: to(false) },
  { label: '总单量(单)', field: 'totalOrderCount', to: to(false) },
  { label: '今日销售额', field: 'todaySaleroom', kind: 'amount', to: to(true) },
  { label: '今日单量', field: 'todayOrderCount', to: to(true) },
]
const commissionOf = (standing: number | ''): FigureTile[] => [
  { label: '佣金总额(元)', field: 'totalCommission', kind: 'amount', to: teamCommission(false, standing, '') },
  { label: '今日佣金(元)', field: 'todayCommission', kind: 'amount', to: teamCommission(true, standing, '') },
  {
    label: '冻结(元)',
    field: 'frozenCommission',
    kind: 'amount',
    to: teamCommission(false, standing, CommissionStatus.frozen),
  },
  {
    label: '今日冻结(元)',
    field: 'todayFrozenCommission',
    kind: 'amount',
    to: teamCommission(true, standing, CommissionStatus.frozen),
  },
  {
    label: '可提现(元)',
    field: 'availableCommission',
    kind: 'amount',
    to: teamCommission(false, standing, CommissionStatus.withdrawable),
  },
  {
    label: '今日可提现(元)',
    field: 'todayAvailableCommission',
    kind: 'amount',
    to: teamCommission(true, standing, CommissionStatus.withdrawable),
  },
]
interface Part {
  title?: string
  tiles: FigureTile[]
}
const members = (isNew: boolean) => pageUrl('/pages_draw/teamManagement/teamManagement', { new: isNew, today: isNew })
export const platformFigureSections: Part[] = [
  {
    tiles: [
      { label: '平台会员总数(人)', field: 'totalNumber', to: members(false) },
      { label: '今日新增会员(人)', field: 'todayNumber', to: members(true) },
    ],
  },
  { title: '总销售', tiles: salesOf(today => teamSales(today, '')) },
  { title: '所有团队佣金', tiles: commissionOf('') },
]

const groupPages = {
  [PartnerStanding.internal]: '/pages_draw/superPartner/superPartner',
  [PartnerStanding.city]: '/pages_draw/cityPartnerList/cityPartnerList',
  [PartnerStanding.promoter]: '/pages_draw/promoterList/promoterList',
} as const
/** The groups of partners, in the same order as in the platform's answer. */
export const partnerGroups = [PartnerStanding.promoter, PartnerStanding.city, PartnerStanding.internal].map(
  standing => {
    const name = {
      [PartnerStanding.internal]: '内部合伙人',
      [PartnerStanding.city]: '城市合伙人',
      [PartnerStanding.promoter]: '推广达人',
    }[standing]
    const list = (today: boolean) => pageUrl(groupPages[standing], { standing, today })
    const bound = (today: boolean) => pageUrl('/pages_draw/overallTeam/overallTeam', { today, standing })
    const managed = (today: boolean) => pageUrl('/pages_draw/straightPipe/straightPipe', { today, standing })
    const parts: Part[] = [
      {
        tiles: [
          { label: `${name}人数(人)`, field: 'totalStandingNumber', to: list(false) },
          { label: `今日新增${name}(人)`, field: 'todayStandingNumber', to: list(true) },
          { label: '绑定会员总人数', field: 'totalNumber', to: bound(false) },
          { label: '今日新增会员人数', field: 'todayNumber', to: bound(true) },
          ...(standing === PartnerStanding.promoter
            ? []
            : [
                { label: '直管会员人数', field: 'straightTubeTotalNumber', to: managed(false) },
                { label: '新增直管会员人数', field: 'straightTubeTodayNumber', to: managed(true) },
              ]),
        ],
      },
      { title: '团队销售额', tiles: salesOf(today => teamSales(today, standing)) },
      { title: '团队佣金', tiles: commissionOf(standing) },
    ]
    return { name, more: standing === PartnerStanding.promoter ? '查看个人' : '查看团队', list: list(false), parts }
  },
)

const organicPage = (today: boolean) => pageUrl('/pages_draw/adminPage/adminPage', { today })
export const organicTrafficFigureSections: Part[] = [
  {
    tiles: [
      { label: '绑定会员总数(人)', field: 'totalNumber', to: organicPage(false) },
      { label: '今日新增会员(人)', field: 'todayNumber', to: organicPage(true) },
    ],
  },
  {
    title: '销售额',
    tiles: salesOf(today => pageUrl('/pages_draw/adminPage/performance', { today, team: true, standing: '' })),
  },
  {
    title: '积分',
    tiles: [
      { label: '可用积分总额', field: 'availableCommission' },
      { label: '今日可用积分', field: 'todayAvailableCommission' },
      { label: '冻结积分总额', field: 'frozenCommission' },
      { label: '今日冻结积分', field: 'todayFrozenCommission' },
    ],
  },
]
