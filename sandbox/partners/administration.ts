// the platform's figures for its administrators, counted over everybody in the programme
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import {
  type ProductCommission,
  type ProductSalesVolume,
  type StandingCommission,
  type StandingSalesVolume,
  getAdminUserInfo,
  getCommission,
  getIdentityDistribution,
  getLatelyOrder,
  getProductCommission,
  getProductSalesVolumeInfo,
  getStandingCommission,
  getStandingSalesVolume,
} from '@/api/partners/statistics'
import { answer, Refusal, type Caller } from '../answers'
import { commissions, walletOf } from './commissions'
import { newcomers, team } from './members'

function tell<Data>(endpoint: Endpoint<void, Data>, give: (caller: Caller) => NoInfer<Data>) {
  answer(endpoint, (_, caller) => (caller.user.admin ? give(caller) : new Refusal(30001, '无权限访问')))
}
type Entry = (typeof commissions.entries)[number]
const figuresOf = (is: (entry: Entry) => boolean = () => true) => walletOf(commissions.entries.filter(is))
const todayName = (name: string) => `today${name[0]!.toUpperCase()}${name.slice(1)}`
/** Sales and commissions of some parts, each by its name, in all and for today. */
type Part = Record<keyof ProductSalesVolume | keyof StandingSalesVolume, number>
type Figures = Part & Record<keyof ProductCommission | keyof StandingCommission, number>
const parts = (rows: Record<string, (entry: Entry) => boolean>) =>
  Object.fromEntries(
    Object.entries(rows).flatMap(([name, is]) => {
      const figures = figuresOf(is)
      return [
        [`${name}SalesVolume`, figures.totalSaleroom],
        [todayName(`${name}SalesVolume`), figures.todaySaleroom],
        [`${name}Order`, figures.totalOrderCount],
        [todayName(`${name}Order`), figures.todayOrderCount],
        [`${name}Commission`, figures.totalCommission],
        [todayName(`${name}Commission`), figures.todayCommission],
      ]
    }),
  ) as Figures
const by = (standing: number) => (entry: Entry) => Number(entry.receiptorStanding) === standing
const levels = { interior: by(1), city: by(2), promoterNoNature: by(3), promoter: by(0) }
const kind = (place: number) => (entry: Entry) => entry.id % 4 === place
const kinds = { disburse: () => true, noPlatform: kind(0), platform: kind(1), alone: kind(2), stimulate: kind(3) }

tell(getAdminUserInfo, ({ user }) => {
  const { frozenCommission, withdrawnCommission, ...figures } = figuresOf()
  return {
    headImg: user.headImg,
    nickName: user.nickName,
    number: String(user.number),
    mobile: user.mobile,
    totalUser: team.length,
    todayUser: newcomers(team).length,
    totalSalesVolume: figures.totalSaleroom,
    todaySalesVolume: figures.todaySaleroom,
    totalCommission: figures.totalCommission,
    frozenCommission,
    withdrawnCommission,
    thawCommission: figures.availableCommission,
  }
})
tell(getIdentityDistribution, () => {
  const count = (name: string, ...standings: number[]) => {
    const members = team.filter(({ standing }) => !standings.length || standings.includes(standing))
    return [
      [`total${name}`, members.length],
      [`today${name}`, newcomers(members).length],
    ]
  }
  const [[, noNatureUser], [, todayNoNatureUser]] = count('', 3) as [[string, number], [string, number]]
  const [[, natureUser], [, todayNatureUser]] = count('', 0) as [[string, number], [string, number]]
  return {
    ...Object.fromEntries([...count('User'), ...count('Interior', 1), ...count('City', 2), ...count('Promoter', 3)]),
    noNatureUser,
    todayNoNatureUser,
    natureUser,
    todayNatureUser,
  }
})
tell(getProductSalesVolumeInfo, () => {
  const all = figuresOf()
  return {
    ...parts({
      noPlatform: ({ productType }) => productType === 2,
      platform: ({ productType }) => productType !== 2,
    }),
    totalSalesVolume: all.totalSaleroom,
    todaySalesVolume: all.todaySaleroom,
    totalOrder: all.totalOrderCount,
    todayOrder: all.todayOrderCount,
  }
})
tell(getStandingSalesVolume, () => parts(levels))
tell(getLatelyOrder, () => {
  const days = Array.from({ length: 7 }, (_, place) => dayjs().subtract(6 - place, 'day'))
  const ordersOn = (day: dayjs.Dayjs) =>
    commissions.entries.filter(({ createTime }) => createTime!.startsWith(day.format('YYYY-MM-DD'))).length
  return { dateTimeList: days.map(day => day.format('MM-DD')), orderNumberList: days.map(ordersOn) }
})
tell(getCommission, () => {
  const { totalCommission, availableCommission: thawCommission, frozenCommission } = figuresOf()
  return { totalCommission, thawCommission, frozenCommission }
})
tell(getProductCommission, () => parts(kinds))
tell(getStandingCommission, () => parts({ disburse: () => true, ...levels }))
