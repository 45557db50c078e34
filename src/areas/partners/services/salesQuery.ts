import type { SalesRoute } from '@/areas/partners/queries'
import type { SalesPerformanceQuery } from '@/api/partners/commissions'
import { noSpan, type DateSpan } from '@/components/filters/dateSpan'
import type { FilterField } from '@/components/filters/useFilter'
import { ALL, businessField, sortField, unlessAll } from './businessTypes'
import { dayTimes, todaySpan } from './memberFilter'
import { isTrue } from './teamQuery'

export interface SalesConditions {
  number: string
  mobile: string
  days: DateSpan
  timeSort: 0 | 1 | ''
  orderType: number
}
export const allSales = (): SalesConditions => ({
  number: '',
  mobile: '',
  days: noSpan(),
  timeSort: 0,
  orderType: ALL,
})
export const openedSales = ({ today }: SalesRoute): SalesConditions => ({
  ...allSales(),
  ...(isTrue(today) && { days: todaySpan() }),
})

/** The company's own sales are searched by the buyer. */
export function salesFields(company: boolean): FilterField[] {
  const who = company ? '' : '推荐人'
  return [
    { key: 'number', kind: 'text', label: `${who}编码`, hint: `请输入${who}编码`, number: true },
    { key: 'mobile', kind: 'text', label: `${who}手机号`, hint: `请输入${who}手机号`, number: true },
    {
      key: 'days',
      kind: 'days',
      label: company ? '时间' : '下单时间',
      startText: company ? '注册开始时间' : '下单开始时间',
      endText: '结束时间',
    },
    sortField(company ? '注册时间排序' : '下单时间排序', company),
    ...(company ? [] : [businessField]),
  ]
}

/** What the sales are asked for. `productType` is empty at first, and left out for "全部". */
export function salesBody(
  { userId, new: isNew, standing = '' }: SalesRoute,
  { number, mobile, days, timeSort, orderType }: SalesConditions,
  { productType, orderNo, company }: { productType?: string | number; orderNo: string; company: boolean },
): Omit<SalesPerformanceQuery, 'page' | 'limit'> {
  return {
    ...(productType !== undefined && { productType }),
    new: String(isNew) === '1',
    orderNo,
    standing,
    timeSort,
    mobile,
    ...(company ? { name: number, memberlevel: [] } : { number, orderType: unlessAll(orderType) }),
    ...dayTimes(days),
    ...(userId && { userId }),
  }
}
