import type { CommissionListQuery } from '@/areas/partners/queries'
import type { CommissionLedgerQuery } from '@/api/partners/commissions'
import type { StandingOption } from '@/api/partners/members'
import { createEmptyDateSpan, type DateSpan } from '@/components/filters/dateSpan'
import type { FilterField } from '@/components/filters/useFilter'
import {
  ALL_OPTION_ID,
  businessFilterField,
  sortField,
  convertAllOptionToNull,
} from '@/areas/partners/services/businessTypes'
import { convertDaysToTimes, getTodaySpan } from '@/areas/partners/services/memberFilter'
import { isTrueQueryValue } from '@/areas/partners/services/isTrueQueryValue'

export interface CommissionFilterValues {
  standing: number | ''
  number: string
  mobile: string
  status: number
  days: DateSpan
  timeSort: 0 | 1 | ''
  orderType: number
}
export const createEmptyCommissionFilter = (): CommissionFilterValues => ({
  standing: '',
  number: '',
  mobile: '',
  status: ALL_OPTION_ID,
  days: createEmptyDateSpan(),
  timeSort: 0,
  orderType: ALL_OPTION_ID,
})
const numberOr = <None>(text: string | number | undefined, none: None) =>
  text === undefined || text === '' || Number.isNaN(Number(text)) ? none : Number(text)
/** Returns the conditions that the list of commissions opens with. They come from the page's address. */
export const getInitialCommissionFilterValues = ({
  standing,
  status,
  today,
}: CommissionListQuery): CommissionFilterValues => ({
  ...createEmptyCommissionFilter(),
  standing: numberOr(standing, ''),
  status: numberOr(status, ALL_OPTION_ID),
  days: isTrueQueryValue(today) ? getTodaySpan() : createEmptyDateSpan(),
})

const STATES = ['可提现', '冻结', '提现中', '提现成功', '审核通过', '审核不通过', '退单']
/**
 * Returns the fields of the filter for commissions. In a team's list, the user searches by the member who gets the commission. In a list of
 * his own, he searches by the member who recommended the buyer.
 */
export function getCommissionFilterFields(team: boolean, standings: StandingOption[]): FilterField[] {
  const personLabel = team ? '收益人' : '推荐人'
  const standing: FilterField = {
    key: 'standing',
    kind: 'choice',
    label: '身份',
    options: standings.map(({ id, name }) => ({ id, value: name })),
  }
  return [
    ...(team ? [standing] : []),
    { key: 'number', kind: 'text', label: `${personLabel}编码`, hint: `请输入${personLabel}编码`, number: true },
    { key: 'mobile', kind: 'text', label: `${personLabel}手机号`, hint: `请输入${personLabel}手机号`, number: true },
    {
      key: 'status',
      kind: 'choice',
      always: true,
      label: '佣金状态',
      options: [{ id: ALL_OPTION_ID, value: '全部' }, ...STATES.map((value, id) => ({ id, value }))],
    },
    { key: 'days', kind: 'days', label: '佣金分配时间', startText: '佣金分配开始时间', endText: '结束时间' },
    sortField('佣金分配时间排序'),
    businessFilterField,
  ]
}

/**
 * Returns the body of the request for commissions, without the page number. `productType` is undefined for the tab "全部": then the body
 * doesn't contain it.
 */
export function toCommissionListRequest(
  { team, userId, new: isNew, isSettleAccounts, all }: CommissionListQuery,
  { standing, number, mobile, status, days, timeSort, orderType }: CommissionFilterValues,
  productType: string | number | undefined,
): Omit<CommissionLedgerQuery, 'page' | 'limit'> {
  return {
    ...(productType !== undefined && { productType }),
    new: String(isNew) === '2',
    standing: isTrueQueryValue(team) ? standing : '',
    timeSort,
    number,
    mobile,
    ...convertDaysToTimes(days),
    memberlevel: [],
    commissionStatus: convertAllOptionToNull(status),
    orderType: convertAllOptionToNull(orderType),
    ...(userId && { userId }),
    ...(isTrueQueryValue(isSettleAccounts) && { settleAccounts: true as const }),
    ...(isTrueQueryValue(all) && { all: true as const }),
  }
}
