// the platform's own figures, for its administrators
import type { Endpoint } from '@/api/endpoint'
import {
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

/** Each figure in all and for today, which is a hundredth of it. */
const withToday = <Name extends string>(figures: Record<Name, number>) =>
  Object.fromEntries(
    Object.entries<number>(figures).flatMap(([name, value]) => [
      [name, value],
      [`today${name[0]!.toUpperCase()}${name.slice(1)}`, Math.round(value / 100)],
    ]),
  ) as never

const people = { total: 20864, interior: 12, city: 146, promoter: 1820, noNature: 1240, nature: 580 }
function tell<Data>(endpoint: Endpoint<void, Data>, give: (caller: Caller) => NoInfer<Data>) {
  answer(endpoint, (_, caller) => (caller.user.admin ? give(caller) : new Refusal(30001, '无权限访问')))
}
tell(getAdminUserInfo, ({ user }) => ({
  headImg: user.headImg,
  nickName: user.nickName,
  number: String(user.number),
  mobile: user.mobile,
  totalUser: people.total,
  todayUser: 36,
  totalSalesVolume: 2148000,
  todaySalesVolume: 21480,
  totalCommission: 236400,
  frozenCommission: 42800,
  thawCommission: 193600,
  withdrawnCommission: 120600,
}))
tell(getIdentityDistribution, () => ({
  totalUser: people.total,
  todayUser: 36,
  totalInterior: people.interior,
  todayInterior: 0,
  totalCity: people.city,
  todayCity: 1,
  totalPromoter: people.promoter,
  todayPromoter: 9,
  noNatureUser: people.noNature,
  todayNoNatureUser: 6,
  natureUser: people.nature,
  todayNatureUser: 3,
}))
tell(getProductSalesVolumeInfo, () => ({
  totalSalesVolume: 2148000,
  todaySalesVolume: 21480,
  totalOrder: 5150,
  todayOrder: 52,
  noPlatformSalesVolume: 1286000,
  todayNoPlatformSalesVolume: 12860,
  noPlatformOrder: 3400,
  todayNoPlatformOrder: 34,
  platformSalesVolume: 862000,
  todayPlatformSalesVolume: 8620,
  platformOrder: 1750,
  todayPlatformOrder: 18,
}))
tell(getStandingSalesVolume, () =>
  withToday({
    interiorSalesVolume: 402000,
    interiorOrder: 510,
    citySalesVolume: 640000,
    cityOrder: 1100,
    promoterNoNatureSalesVolume: 820000,
    promoterNoNatureOrder: 2600,
    promoterSalesVolume: 286000,
    promoterOrder: 940,
  }),
)
tell(getLatelyOrder, () => ({
  dateTimeList: ['12-17', '12-18', '12-19', '12-20', '12-21', '12-22', '12-23'],
  orderNumberList: [38, 44, 41, 62, 58, 47, 52],
}))
tell(getCommission, () => ({ totalCommission: 236400, thawCommission: 193600, frozenCommission: 42800 }))
const kinds = {
  disburseCommission: 236400,
  noPlatformCommission: 98200,
  platformCommission: 86100,
  aloneCommission: 31400,
  stimulateCommission: 20700,
}
tell(getProductCommission, () => withToday(kinds))
tell(getStandingCommission, () =>
  withToday({
    disburseCommission: 236400,
    interiorCommission: 72300,
    cityCommission: 96000,
    promoterNoNatureCommission: 51600,
    promoterCommission: 16500,
  }),
)
