import type { SalesPageQuery } from '@/areas/partners/queries'
import type { SalesPerformanceQuery } from '@/api/partners/commissions'
import { createEmptyDateSpan, type DateSpan } from '@/components/filters/dateSpan'
import type { FilterField } from '@/components/filters/useFilter'
import { ALL_OPTION_ID, businessFilterField, sortField, convertAllOptionToNull } from './businessTypes'
import { convertDaysToTimes, getTodaySpan } from './memberFilter'
import { isTrueQueryValue } from './isTrueQueryValue'

export interface SalesFilterValues {
  number: string
  mobile: string
  days: DateSpan
  timeSort: 0 | 1 | ''
  orderType: number
}
export const createEmptySalesFilter = (): SalesFilterValues => ({
  number: '',
  mobile: '',
  days: createEmptyDateSpan(),
  timeSort: 0,
  orderType: ALL_OPTION_ID,
})
export const getInitialSalesFilterValues = ({ today }: SalesPageQuery): SalesFilterValues => ({
  ...createEmptySalesFilter(),
  ...(isTrueQueryValue(today) && { days: getTodaySpan() }),
})

/**
 * Returns the fields of the filter for sales. In the company's list the user searches by the buyer, in other lists by the member who
 * recommended the buyer.
 */
export function getSalesFilterFields(company: boolean): FilterField[] {
  const personLabel = company ? '' : '推荐人'
  return [
    { key: 'number', kind: 'text', label: `${personLabel}编码`, hint: `请输入${personLabel}编码`, number: true },
    { key: 'mobile', kind: 'text', label: `${personLabel}手机号`, hint: `请输入${personLabel}手机号`, number: true },
    {
      key: 'days',
      kind: 'days',
      label: company ? '时间' : '下单时间',
      startText: company ? '注册开始时间' : '下单开始时间',
      endText: '结束时间',
    },
    sortField(company ? '注册时间排序' : '下单时间排序', company),
    ...(company ? [] : [businessFilterField]),
  ]
}

/**
 * Returns the body of the request for sales, without the page number. `productType` is undefined for the tab "全部": then the body doesn't
 * contain it.
 */
export function toSalesListRequest(
  { userId, new: isNew, standing = '' }: SalesPageQuery,
  { number, mobile, days, timeSort, orderType }: SalesFilterValues,
  { productType, orderNo, company }: { productType?: string | number; orderNo: string; company: boolean },
): Omit<SalesPerformanceQuery, 'page' | 'limit'> {
  return {
    ...(productType !== undefined && { productType }),
    new: String(isNew) === '1',
    orderNo,
    standing,
    timeSort,
    mobile,
    ...(company ? { name: number, memberlevel: [] } : { number, orderType: convertAllOptionToNull(orderType) }),
    ...convertDaysToTimes(days),
    ...(userId && { userId }),
  }
}
