import { PeriodFilter } from '@/api/funds'
/** One filter of a list. `title` is shown as long as there is no option with the chosen index. */
export interface FilterMenu {
  title?: string
  options: string[]
}

/** The periods that a list of payments can be limited to. */
export const paymentPeriods: { label: string; dayType: PeriodFilter }[] = [
  { label: '全部', dayType: '' },
  { label: '最近30天', dayType: PeriodFilter.month },
  { label: '最近半年', dayType: PeriodFilter.halfYear },
  { label: '最近一年', dayType: PeriodFilter.year },
]
export const periodFilter: FilterMenu = { options: paymentPeriods.map(({ label }) => label) }
