import { DayType } from '@/api/funds'
/** `title` stands in the box while its options are not there. */
export interface FilterBox {
  title?: string
  options: string[]
}

/** How far back a list of money goes. */
export const periods: { label: string; dayType: DayType }[] = [
  { label: '全部', dayType: '' },
  { label: '最近30天', dayType: DayType.month },
  { label: '最近半年', dayType: DayType.halfYear },
  { label: '最近一年', dayType: DayType.year },
]
export const periodBox: FilterBox = { options: periods.map(({ label }) => label) }
