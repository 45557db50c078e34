import dayjs from 'dayjs'
import type { MemberFilter } from '@/api/partners/members'
import { createEmptyDateSpan, type DateSpan } from '@/components/filters/dateSpan'
import type { FilterField } from '@/components/filters/useFilter'
import { sortField } from './businessTypes'

/** The conditions by which lists of users are filtered. */
export interface MemberFilterValues {
  standing: string | number
  number: string
  name: string
  mobile: string
  joined: DateSpan
  timeSort: 0 | 1 | ''
  memberlevel: (string | number)[]
}
export const createEmptyMemberFilterValues = (): MemberFilterValues => ({
  standing: '',
  number: '',
  name: '',
  mobile: '',
  joined: createEmptyDateSpan(),
  timeSort: 0,
  memberlevel: [],
})
/** The period that contains only today. */
export const getTodaySpan = (): DateSpan => {
  const day = dayjs().format('YYYY-MM-DD')
  return { from: day, to: day }
}

const fields: Record<keyof MemberFilterValues, FilterField> = {
  standing: { key: 'standing', kind: 'choice', label: '身份', options: [] },
  number: { key: 'number', kind: 'text', label: '编码', hint: '请输入编码', number: true },
  name: { key: 'name', kind: 'text', label: '昵称', hint: '请输入昵称' },
  mobile: { key: 'mobile', kind: 'text', label: '手机号', hint: '请输入手机号', number: true },
  joined: { key: 'joined', kind: 'days', label: '注册时间', startText: '注册开始时间', endText: '结束时间' },
  timeSort: sortField('注册时间排序', true),
  memberlevel: { key: 'memberlevel', kind: 'choices', label: '会员等级', options: [] },
}
/** Returns the fields of the filter panel, in the order of `keys`. `options` contains the options that the platform sends. */
export const getMemberFilterFields = (
  keys: (keyof MemberFilterValues)[],
  options: Partial<Record<keyof MemberFilterValues, { id: string | number; name: string }[]>> = {},
) =>
  keys.map(key => ({
    ...fields[key],
    ...(options[key] && { options: options[key].map(({ id, name }) => ({ id, value: name })) }),
  })) as FilterField[]

const dayOf = (day: string) => dayjs(day.replace(/-/g, '/')).format('YYYY-MM-DD')
/**
 * Turns two days into times, from the first second of the first day to the last second of the last one. When a day is missing, its time is
 * empty.
 */
export const convertDaysToTimes = ({ from, to }: DateSpan) => ({
  startTime: from && `${dayOf(from)} 00:00:00`,
  endTime: to && `${dayOf(to)} 23:59:59`,
})
/** Returns the conditions of the filter in the form that the requests for lists of users expect. */
export function toMemberFilterRequest({
  joined,
  standing: _,
  ...conditions
}: MemberFilterValues): Omit<MemberFilter, 'page' | 'limit' | 'key' | 'new' | 'userId'> {
  return {
    ...conditions,
    number: conditions.number.trim(),
    ...convertDaysToTimes(joined),
  }
}
